/*
 * Plays decoded sounds on OpenAL sources that are created once and reused. play gets the file's
 * buffer from load, picks a source with findVoice, sets it up and starts it. Each start takes the
 * next number as its id, so a smaller id means an older effect.
 */
#include "audio/GxEffectPlayer.h"

#include "audio/GxSoundFile.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double kMaxEffectSeconds = 60;
constexpr float kMinPitch = 0.1f;
constexpr float kMaxPitch = 8;

} // namespace

bool GxEffectPlayer::Voice::isPlaying() const {
    // Keeps this value if the query fails, so the voice counts as free.
    ALint state = AL_STOPPED;
    alGetSourcei(source, AL_SOURCE_STATE, &state);
    return state == AL_PLAYING;
}

GxEffectPlayer::GxEffectPlayer() {
    for (Voice& voice : voices_)
        alGenSources(1, &voice.source);
}

GxEffectPlayer::~GxEffectPlayer() {
    // Sources go first, as OpenAL doesn't delete a buffer that a source still uses.
    for (const Voice& voice : voices_)
        alDeleteSources(1, &voice.source);
    for (const auto& [file, buffer] : buffers_)
        alDeleteBuffers(1, &buffer);
}

ALuint GxEffectPlayer::load(const std::string& file) {
    if (const auto found = buffers_.find(file); found != buffers_.end())
        return found->second;
    const auto sound = GxSoundFile::open(file);
    // A failure isn't stored, so the next call tries the file again.
    if (!sound)
        return 0;
    ALuint& buffer = buffers_[file];
    alGenBuffers(1, &buffer);
    // Only a single channel can be panned.
    gxFillSoundBuffer(buffer, sound->read(kMaxEffectSeconds, true), false, sound->getRate());
    return buffer;
}

GxEffectPlayer::Voice* GxEffectPlayer::findVoice() {
    Voice* oldest = nullptr;
    for (Voice& voice : voices_) {
        if (!voice.isPlaying())
            return &voice;
        // Loops are passed over. When all 32 voices loop, the result is null and the new effect
        // isn't played.
        if (!voice.loops && (!oldest || voice.effect < oldest->effect))
            oldest = &voice;
    }
    return oldest;
}

GxAudio::EffectId GxEffectPlayer::play(const GxEffect& effect, float volume) {
    const ALuint buffer = load(effect.file);
    Voice* voice = buffer ? findVoice() : nullptr;
    if (!voice)
        return GxAudio::kNoEffect;
    voice->gain = gxLimit(effect.gain, 0, 1);
    voice->loops = effect.loop;

    const ALuint source = voice->source;
    // A voice that gives way is still playing, and OpenAL refuses it a new buffer until it is
    // stopped.
    alSourceStop(source);
    alSourcei(source, AL_BUFFER, buffer);
    alSourcei(source, AL_LOOPING, effect.loop);
    alSourcef(source, AL_PITCH, gxLimit(effect.pitch, kMinPitch, kMaxPitch));
    alSourcef(source, AL_GAIN, voice->gain * volume);
    // On the arc in front of the listener between two loudspeakers, which stand 30 degrees to each side.
    const float side = gxLimit(effect.pan, 0, 1) - 0.5f;
    // The distance is 1 for any pan, so only the direction changes: pan 0 gives x = -0.5 and z =
    // -0.87, which is 30 degrees to the left.
    alSource3f(source, AL_POSITION, side, 0, -std::sqrt(1 - side * side));
    alSourcePlay(source);
    return voice->effect = ++lastEffect_;
}

void GxEffectPlayer::stopAll() {
    for (const Voice& voice : voices_)
        alSourceStop(voice.source);
}

void GxEffectPlayer::setVolume(float volume) {
    // Worked out from the effect's own gain, so repeated changes don't add up: 0.5 at volume 0.4
    // gives 0.2.
    for (const Voice& voice : voices_)
        alSourcef(voice.source, AL_GAIN, voice.gain * volume);
}

std::size_t GxEffectPlayer::getPlayingCount() const {
    return std::count_if(voices_.begin(), voices_.end(), [](const Voice& voice) { return voice.isPlaying(); });
}

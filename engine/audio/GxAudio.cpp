/*
 * Opens the sound device on demand and passes requests on to an effect player and one music
 * stream, both kept in Output. Calls that start or load a sound go through open; the others act
 * only on an existing output_, so a volume change or a stop doesn't open the device. Volumes are
 * stored here too, and so hold for sounds started later. After a failed opening, deviceFailed_
 * keeps the game silent without further tries.
 */
#include "audio/GxAudio.h"

#include "audio/GxEffectPlayer.h"
#include "audio/GxMusicStream.h"
#include "base/GxLog.h"

#include <AL/alc.h>
#include <AL/alext.h>
#include <AL/efx.h>
#include <cstdlib>
#include <dlfcn.h>

namespace {

constexpr std::size_t kRecentEffectCount = 64;

// The device is fetched while the context still exists, and the context must not be current when
// it is destroyed. The device closes last, since it can't close while it has a context.
struct CloseContext {
    void operator()(ALCcontext* context) const {
        ALCdevice* device = alcGetContextsDevice(context);
        alcMakeContextCurrent(nullptr);
        alcDestroyContext(context);
        alcCloseDevice(device);
    }
};
using Context = std::unique_ptr<ALCcontext, CloseContext>;

void ignoreAlsaError(const char*, int, const char*, int, const char*, ...) {}

/// Without a sound card, ALSA fills the terminal with each step of its search. OpenAL loads it only when it needs it.
void quietenAlsa() {
    using ErrorHandler = void (*)(const char*, int, const char*, int, const char*, ...);
    // Where the library is missing, nothing happens. The handle stays open, since the handler is
    // stored inside the library and would be lost if that were unloaded.
    void* alsa = dlopen("libasound.so.2", RTLD_LAZY);
    if (void* setHandler = alsa ? dlsym(alsa, "snd_lib_error_set_handler") : nullptr)
        reinterpret_cast<int (*)(ErrorHandler)>(setHandler)(ignoreAlsaError);
}

Context openContext() {
    quietenAlsa();
    ALCdevice* device = alcOpenDevice(nullptr);
    if (!device)
        return nullptr;
    // Without the room for effects that nothing sends a sound to.
    const ALCint plainStereo[] = {ALC_HRTF_SOFT, ALC_FALSE, ALC_MAX_AUXILIARY_SENDS, 0, 0};
    // Once there is a context, its deleter closes the device too; without one, the branch below
    // has to.
    Context context(alcCreateContext(device, plainStereo));
    if (context)
        alcMakeContextCurrent(context.get());
    else
        alcCloseDevice(device);
    return context;
}

} // namespace

struct GxAudio::Output {
    explicit Output(Context context) : context(std::move(context)) {}

    // Declared first and so destroyed last: the players delete their sources and buffers while the
    // context is still current.
    Context context;
    GxEffectPlayer effects;
    std::unique_ptr<GxMusicStream> music;
};

GxAudio::GxAudio() = default;
GxAudio::~GxAudio() = default;

GxAudio* GxAudio::get() {
    // Never deleted; the device is closed by the exit handler that open registers.
    static auto* audio = new GxAudio();
    return audio;
}

GxAudio::Output* GxAudio::open() {
    if (output_ || deviceFailed_)
        return output_.get();
    Context context = openContext();
    if (!context) {
        gxLogError("GxAudio: there is no sound device; the game is silent");
        deviceFailed_ = true;
        return nullptr;
    }
    // The music's thread must be gone before the sound library takes itself down.
    std::atexit([] { get()->shutDown(); });
    output_ = std::make_unique<Output>(std::move(context));
    return output_.get();
}

void GxAudio::shutDown() {
    output_.reset();
}

GxAudio::EffectId GxAudio::playEffect(const std::string& file, bool loop, float pitch, float pan, float gain) {
    const GxEffect effect{file, loop, pitch, pan, gain};
    const EffectId id = open() ? output_->effects.play(effect, effectsVolume_) : kNoEffect;
    if (id == kNoEffect)
        return id;
    // The 65th start drops the oldest entry. Effects that didn't start are not listed, and the
    // values are kept as asked for, before any limit.
    if (recentEffects_.size() == kRecentEffectCount)
        recentEffects_.erase(recentEffects_.begin());
    recentEffects_.push_back(effect);
    return id;
}

void GxAudio::preloadEffect(const std::string& file) {
    if (open())
        output_->effects.load(file);
}

void GxAudio::stopAllEffects() {
    if (output_)
        output_->effects.stopAll();
}

void GxAudio::setEffectsVolume(float volume) {
    // Limited and kept even without a device: 1.5 becomes 1, and the first effect then starts with
    // it.
    effectsVolume_ = gxLimit(volume, 0, 1);
    if (output_)
        output_->effects.setVolume(effectsVolume_);
}

std::size_t GxAudio::getPlayingEffectCount() const {
    return output_ ? output_->effects.getPlayingCount() : 0;
}

void GxAudio::playMusic(const std::string& file, bool loop) {
    // Comes first, so the old music ends even when the new file can't be opened. The file is tried
    // before the device, so a bad name doesn't open one.
    stopMusic();
    auto sound = GxSoundFile::open(file);
    if (!sound || !open())
        return;
    output_->music = std::make_unique<GxMusicStream>(std::move(sound), loop, musicVolume_);
    musicFile_ = file;
}

void GxAudio::stopMusic() {
    if (output_)
        output_->music.reset();
}

void GxAudio::pauseMusic() {
    if (GxMusicStream* music = getMusic())
        music->setPaused(true);
}

void GxAudio::resumeMusic() {
    if (GxMusicStream* music = getMusic())
        music->setPaused(false);
}

bool GxAudio::isMusicPlaying() const {
    const GxMusicStream* music = getMusic();
    return music && !music->isPaused();
}

void GxAudio::setMusicVolume(float volume) {
    musicVolume_ = gxLimit(volume, 0, 1);
    if (GxMusicStream* music = getMusic())
        music->setVolume(musicVolume_);
}

std::string GxAudio::getMusicFile() const {
    // The name stays in musicFile_ after a stop, so it counts only while there is a stream.
    return getMusic() ? musicFile_ : "";
}

GxMusicStream* GxAudio::getMusic() const {
    // A stream that has played to its end stays in output_ until it is stopped or replaced, so its
    // end has to be checked here.
    GxMusicStream* music = output_ ? output_->music.get() : nullptr;
    return music && !music->hasEnded() ? music : nullptr;
}

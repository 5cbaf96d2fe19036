/*
 * Opens sound files with libsndfile, turns their samples into 16-bit values and hands these to
 * OpenAL. open accepts one or two channels within a range of rates. Each read goes on where the
 * last one stopped, until rewind.
 */
#include "audio/GxSoundFile.h"

#include "base/GxLog.h"
#include "files/GxFileUtils.h"

#include <algorithm>

namespace {

constexpr int kMinRate = 1000;
constexpr int kMaxRate = 192000;

// Decoders of compressed formats may go beyond the full scale, and a damaged file may give anything.
std::int16_t toSample(float value) {
    // "Not a number" fails the comparison and counts as -1; 1.3 becomes 1, which gives 32767.
    return static_cast<std::int16_t>((value > -1 ? std::min(value, 1.0f) : -1) * INT16_MAX);
}

} // namespace

std::unique_ptr<GxSoundFile> GxSoundFile::open(const std::string& name) {
    const std::string path = GxFileUtils::get()->fullPathForFilename(name);
    // Zeroed, because libsndfile wants the format to be 0 when it opens a file for reading.
    SF_INFO info{};
    SNDFILE* file = path.empty() ? nullptr : sf_open(path.c_str(), SFM_READ, &info);
    // Takes over the handle at once, so a file refused below is closed again.
    auto sound = file ? std::make_unique<GxSoundFile>(file, info) : nullptr;
    if (sound && info.frames > 0 && info.channels <= 2 && info.samplerate >= kMinRate && info.samplerate <= kMaxRate)
        return sound;
    gxLogOnce("GxAudio: the sound %s is %s", name.c_str(), path.empty() ? "missing" : "unreadable");
    return nullptr;
}

GxSoundFile::Samples GxSoundFile::read(double seconds, bool mixToMono) {
    // A frame has one value per channel: 0.2 seconds at 44100 Hz are 8820 frames, or 17640 values
    // in stereo. The cap keeps a short file from taking room for all the time asked for.
    const auto wanted = std::min(static_cast<sf_count_t>(seconds * getRate()), info_.frames);
    std::vector<float> values(wanted * info_.channels);
    // A short read near the end shrinks the result, and a negative count is taken as none.
    values.resize(std::max<sf_count_t>(sf_readf_float(file_.get(), values.data(), wanted), 0) * info_.channels);

    const bool mixes = mixToMono && isStereo();
    Samples samples(mixes ? values.size() / 2 : values.size());
    // Mixing averages pairs: sample 3 comes from values 6 and 7.
    for (std::size_t index = 0; index < samples.size(); ++index)
        samples[index] = toSample(mixes ? (values[2 * index] + values[2 * index + 1]) / 2 : values[index]);
    return samples;
}

void GxSoundFile::rewind() {
    sf_seek(file_.get(), 0, SEEK_SET);
}

void gxFillSoundBuffer(ALuint buffer, const GxSoundFile::Samples& samples, bool stereo, int rate) {
    // The size is in bytes. OpenAL copies the samples, so they may be freed after the call.
    alBufferData(buffer, stereo ? AL_FORMAT_STEREO16 : AL_FORMAT_MONO16, samples.data(),
                 static_cast<ALsizei>(samples.size() * sizeof samples[0]), rate);
}

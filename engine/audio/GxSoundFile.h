#pragma once

#include <AL/al.h>
#include <cstdint>
#include <memory>
#include <sndfile.h>
#include <string>
#include <vector>

/// Decodes a sound file piece by piece. The format (mp3, ogg, wav) is told by the content.
class GxSoundFile {
public:
    using Samples = std::vector<std::int16_t>;

    /// Null when the file is missing or broken, which is logged once.
    static std::unique_ptr<GxSoundFile> open(const std::string& name);
    GxSoundFile(SNDFILE* file, const SF_INFO& info) : file_(file, sf_close), info_(info) {}

    int getRate() const { return info_.samplerate; }
    bool isStereo() const { return info_.channels == 2; }
    /// The next samples, the channels interleaved unless they are mixed into one. Empty at the end.
    Samples read(double seconds, bool mixToMono);
    void rewind();

private:
    std::unique_ptr<SNDFILE, int (*)(SNDFILE*)> file_;
    SF_INFO info_;
};

void gxFillSoundBuffer(ALuint buffer, const GxSoundFile::Samples& samples, bool stereo, int rate);

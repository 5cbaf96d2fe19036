#pragma once

#include "audio/GxAudio.h"

#include <AL/al.h>
#include <array>
#include <unordered_map>

/// Plays effects on a fixed number of voices. A file is decoded once and kept.
class GxEffectPlayer {
public:
    GxEffectPlayer();
    GxEffectPlayer(const GxEffectPlayer&) = delete;
    GxEffectPlayer& operator=(const GxEffectPlayer&) = delete;
    ~GxEffectPlayer();

    /// 0 for a file that can't be played.
    ALuint load(const std::string& file);
    /// When all voices are busy, the oldest effect that doesn't loop gives way.
    GxAudio::EffectId play(const GxEffect& effect, float volume);
    void stopAll();
    void setVolume(float volume);
    std::size_t getPlayingCount() const;

private:
    struct Voice {
        ALuint source = 0;
        GxAudio::EffectId effect = GxAudio::kNoEffect;
        float gain = 1;
        bool loops = false;

        bool isPlaying() const;
    };

    Voice* findVoice();

    std::array<Voice, 32> voices_;
    std::unordered_map<std::string, ALuint> buffers_;
    GxAudio::EffectId lastEffect_ = GxAudio::kNoEffect;
};

/// Keeps a value from data between its limits; "not a number" counts as the lower one.
inline float gxLimit(float value, float low, float high) {
    return value > low ? (value < high ? value : high) : low;
}

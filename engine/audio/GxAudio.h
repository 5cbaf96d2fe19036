#pragma once

#include <memory>
#include <string>
#include <vector>

class GxMusicStream;

/// An effect as it was asked for.
struct GxEffect {
    std::string file;
    bool loop = false;
    float pitch = 1;
    float pan = 0.5f;
    float gain = 1;
};

/// Sound effects and one music. The device is opened for the first sound. A missing or broken file is logged once and
/// is silent. Main thread only.
class GxAudio {
public:
    using EffectId = unsigned;
    static constexpr EffectId kNoEffect = 0;

    static GxAudio* get();

    /// `pan` goes from 0 (left) to 1 (right), `gain` from 0 to 1; more counts as the limit.
    EffectId playEffect(const std::string& file, bool loop = false, float pitch = 1, float pan = 0.5f, float gain = 1);
    void preloadEffect(const std::string& file);
    void stopAllEffects();
    void setEffectsVolume(float volume);
    float getEffectsVolume() const { return effectsVolume_; }

    /// Takes the place of the music before, and starts from the beginning.
    void playMusic(const std::string& file, bool loop = false);
    void stopMusic();
    void pauseMusic();
    void resumeMusic();
    /// False while paused and after the end.
    bool isMusicPlaying() const;
    void setMusicVolume(float volume);
    float getMusicVolume() const { return musicVolume_; }

    /// The music that is playing or paused; empty when there is none.
    std::string getMusicFile() const;
    /// The last effects that were started, oldest first.
    const std::vector<GxEffect>& getRecentEffects() const { return recentEffects_; }
    std::size_t getPlayingEffectCount() const;

    /// Stops everything and closes the device.
    void shutDown();

private:
    struct Output;

    GxAudio();
    ~GxAudio();
    Output* open();
    /// Null when there is none, or it has ended.
    GxMusicStream* getMusic() const;

    std::unique_ptr<Output> output_;
    std::vector<GxEffect> recentEffects_;
    std::string musicFile_;
    float effectsVolume_ = 1;
    float musicVolume_ = 1;
    bool deviceFailed_ = false;
};

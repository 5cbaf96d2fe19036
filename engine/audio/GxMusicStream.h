#pragma once

#include "audio/GxSoundFile.h"

#include <array>
#include <atomic>
#include <condition_variable>
#include <mutex>
#include <thread>

/// Plays one file for as long as it lives. A thread of its own decodes a second ahead, so no frame waits for the
/// music, and the music waits for no frame.
class GxMusicStream {
public:
    GxMusicStream(std::unique_ptr<GxSoundFile> file, bool loop, float volume);
    ~GxMusicStream();

    void setVolume(float volume);
    void setPaused(bool paused);
    bool isPaused() const { return paused_; }
    bool hasEnded() const { return ended_; }

private:
    void run();
    void queueNextPiece(ALuint buffer);
    ALint ask(ALenum property) const;

    std::unique_ptr<GxSoundFile> file_;
    bool loop_;
    ALuint source_ = 0;
    std::array<ALuint, 5> buffers_{};
    std::mutex mutex_;
    std::condition_variable changed_;
    bool paused_ = false;
    bool stopping_ = false;
    std::atomic<bool> ended_{false};
    std::thread thread_;
};

/*
 * Streams a file through a few OpenAL buffers that a thread keeps refilling. The constructor sets
 * up the source and starts run, which queues the first pieces and then loops: start the source if
 * needed, wait, take back played buffers and fill them again. From then on file_ is used by that
 * thread alone, while the mutex guards changes of paused_ and stopping_. When nothing is queued
 * any more, ended_ is set.
 */
#include "audio/GxMusicStream.h"

#include "base/GxLog.h"

#include <system_error>

namespace {

// Five buffers of 0.2 seconds hold one second, against a check about every 50 milliseconds.
constexpr double kPieceSeconds = 0.2;
constexpr std::chrono::milliseconds kRefillInterval{50};

} // namespace

GxMusicStream::GxMusicStream(std::unique_ptr<GxSoundFile> file, bool loop, float volume)
    : file_(std::move(file)), loop_(loop) {
    alGenSources(1, &source_);
    alGenBuffers(buffers_.size(), buffers_.data());
    setVolume(volume);
    try {
        thread_ = std::thread(&GxMusicStream::run, this);
    } catch (const std::system_error& error) {
        gxLogError("GxAudio: cannot start the music's thread (%s)", error.what());
        // Without the thread nothing is ever queued, so the stream counts as ended.
        ended_ = true;
    }
}

GxMusicStream::~GxMusicStream() {
    {
        // Set under the lock, so that run can't miss it between its check and its wait. The thread
        // must be gone before the source and buffers it uses are deleted.
        const std::lock_guard lock(mutex_);
        stopping_ = true;
    }
    changed_.notify_one();
    if (thread_.joinable())
        thread_.join();
    alDeleteSources(1, &source_);
    alDeleteBuffers(buffers_.size(), buffers_.data());
}

void GxMusicStream::setVolume(float volume) {
    alSourcef(source_, AL_GAIN, volume);
}

void GxMusicStream::setPaused(bool paused) {
    const std::lock_guard lock(mutex_);
    paused_ = paused;
    // Only pausing touches the source here. After a resume, run finds it not playing and starts it
    // again.
    if (paused)
        alSourcePause(source_);
    changed_.notify_one();
}

void GxMusicStream::run() {
    for (ALuint buffer : buffers_)
        queueNextPiece(buffer);

    std::unique_lock lock(mutex_);
    for (;;) {
        changed_.wait(lock, [this] { return stopping_ || !paused_; });
        if (stopping_ || ask(AL_BUFFERS_QUEUED) == 0)
            break;
        // A source that has run dry goes on once its played pieces are replaced; sooner, it would repeat them.
        if (ask(AL_SOURCE_STATE) != AL_PLAYING && ask(AL_BUFFERS_PROCESSED) == 0)
            alSourcePlay(source_);
        changed_.wait_for(lock, kRefillInterval);

        // Decoding happens without the lock, so setPaused doesn't have to wait for it.
        lock.unlock();
        std::vector<ALuint> played(ask(AL_BUFFERS_PROCESSED));
        alSourceUnqueueBuffers(source_, played.size(), played.data());
        if (ask(AL_SOURCE_STATE) == AL_STOPPED && ask(AL_BUFFERS_QUEUED) == 0)
            alSourceRewind(source_); // To a stopped source even new pieces count as played.
        for (ALuint buffer : played)
            queueNextPiece(buffer);
        lock.lock();
    }
    ended_ = true;
}

void GxMusicStream::queueNextPiece(ALuint buffer) {
    GxSoundFile::Samples samples = file_->read(kPieceSeconds, false);
    // A loop starts over once the file is used up: 0.5 seconds come as 0.2, 0.2 and 0.1, then from
    // the front.
    if (samples.empty() && loop_) {
        file_->rewind();
        samples = file_->read(kPieceSeconds, false);
    }
    // The buffer stays out of the queue. Once this has happened to all of them, run ends, even for
    // a loop whose file gives nothing.
    if (samples.empty())
        return;
    gxFillSoundBuffer(buffer, samples, file_->isStereo(), file_->getRate());
    alSourceQueueBuffers(source_, 1, &buffer);
}

ALint GxMusicStream::ask(ALenum property) const {
    ALint value = 0;
    alGetSourcei(source_, property, &value);
    return value;
}

#pragma once

#include <string>

/// Records the screen for the player to share. The game starts and stops recordings around its best moments; while
/// one runs that the player started by hand, those starts and stops do nothing.
class LiveRecordingService {
public:
    static LiveRecordingService* get();
    void init() { manual_ = false; }

    bool isRecordingSupported() const;
    bool isCurrentlyRecording() const;
    bool isManualRecording() const { return manual_; }
    void startReplayRecording();
    void stopReplayRecording();
    void startManualReplayRecording();
    void stopManualReplayRecording();
    /// The type, "auto" or "manual", goes to the analytics.
    void startRecording(const std::string& type);
    void displaySharingReplayModal();

    void startFrontCameraDisplay();
    bool isFrontCameraActive() const;
    void stopFrontCameraDisplay();

private:
    LiveRecordingService() { init(); }

    bool manual_ = false;
};

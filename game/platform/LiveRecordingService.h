#pragma once

#include <string>

/// Records the screen for the player to share. The game starts and stops recordings around its best moments; while
/// one runs that the player started by hand, those starts and stops do nothing.
class LiveRecordingService {
public:
    static LiveRecordingService* get();

    bool isRecordingSupported() const;
    bool isCurrentlyRecording() const;
    bool isManualRecording() const { return manual_; }
    void startReplayRecording();
    void stopReplayRecording();
    void startManualReplayRecording();
    void stopManualReplayRecording();
    void displaySharingReplayModal();

    void startFrontCameraDisplay();
    bool isFrontCameraActive() const;
    void stopFrontCameraDisplay();

private:
    void startRecording(const std::string& type);

    bool manual_ = false;
};

#pragma once

#include "scene/GxNode.h"
#include "ui/GUILevelLocker.h"
#include "ui/RHMenuInterface.h"

#include <functional>
#include <string>
#include <vector>

class GxCloudError;
class GxCloudFile;
class GxSprite;
class HDLabelTTF;

/// Shows the progress of one exchange with the cloud storage. It puts itself on the screen, counts the answers that are
/// reported to it, shows its verdict and closes a second later. Whoever reports to it keeps it alive.
class EventUploadDataWindow : public GxNode, public RHMenuInterface {
public:
    enum class Mode { Upload, Download, FileList, ReferalCheck, Message };

    static EventUploadDataWindow* createUploadWindow();
    /// After a success, its closing restarts the game on the downloaded files.
    static EventUploadDataWindow* createDownloadWindow();
    /// Ends by itself when its bar is full.
    static EventUploadDataWindow* createFetchingListOfFileWindow();
    /// Waits for `setReferalCodeFile`, and hands that file to the player when it closes.
    static EventUploadDataWindow* createCheckIfReferalCodeExist();
    /// Never shown, so only `exitMenu` ends it.
    static EventUploadDataWindow* createForSendingMessage();

    EventUploadDataWindow();
    ~EventUploadDataWindow() override;
    bool init(Mode mode);

    void setNumberOfCallBackToWait(int count) { numberOfCallBackToWait_ = count; }
    /// The save files whose downloads are awaited.
    void setFilesToRestore(std::vector<std::string> names);
    /// Who plays the downloaded game.
    void setUserOfRestoredGame(std::string userId) { userOfRestoredGame_ = std::move(userId); }
    /// Called last when the window closes, unless its job has failed.
    void setWhenDone(std::function<void()> step) { whenDone_ = std::move(step); }
    /// Deleted when the window closes.
    void setFileToErase(std::string path) { fileToErase_ = std::move(path); }

    /// One of the awaited answers has come.
    void increaseProgression();
    void uploadFinishAnimation();
    /// The ending, with the failure verdict whatever else is reported.
    void finishWithError();
    /// The old save's download has ended.
    void saveUploadedCallback(const GxCloudError* error, const std::string& path);
    /// Null when the code has no file.
    void setReferalCodeFile(GxCloudFile* file);
    void exitMenu() override;

private:
    enum class Phase { Waiting, Succeeded, Failed };

    void drawWindow();
    GxSprite* makeLoadingBar(GxSize windowSize);
    float getFullBarScale() const;
    void updateLoadingBarToPercentage(float percent, float seconds);
    void updateLoadingBarLabel();
    void setLoadingBarLabelToValue(int percent);
    void end(Phase verdict);
    /// False when the game on this device has stayed.
    bool restoreDownloadedGame();

    Mode mode_ = Mode::Upload;
    Phase phase_ = Phase::Waiting;
    bool closed_ = false;
    int numberOfCallBackToWait_ = 0;
    int numberOfCallBackReceived_ = 0;
    std::vector<std::string> filesToRestore_;
    std::string userOfRestoredGame_;
    std::function<void()> whenDone_;
    std::string fileToErase_;
    GxPointer<GxCloudFile> referalCodeFile_;
    GxPointer<GxSprite> loadingBar_, loadingBarFill_;
    GxPointer<HDLabelTTF> messageLabel_, percentLabel_;
    GUILevelLocker locker_{false};
};

/*
 * Shows what became of the crash dump and offers to start the game or to send the save files.
 * Setting up the screen starts the dump's upload, and its result brings the message, the report id
 * and, with a connection, the send button. Sending switches both buttons off, starts one upload
 * per existing save file and counts the answers. When as many have come as were started, the
 * outcome is shown and the buttons are switched on again.
 */
#include "app/CrashLayer.h"

#include "S3/GxCloud.h"
#include "app/AppDelegate.h"
#include "app/StartUpLayer.h"
#include "base/GxText.h"
#include "ext/GxLocalize.h"
#include "graphics/GxLayerGradient.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "scene/GxDirector.h"
#include "ui/Layout.h"

namespace {

constexpr std::uint8_t kDimmed = 100;
// Only the label is cut to this length; the upload folder uses the whole id.
constexpr std::size_t kShownIdLength = 8;

void log(const char* text) {
    gxLog("Veridev crash catching: %s", text);
}

} // namespace

CrashButton* CrashButton::create(const std::string& file) {
    CrashButton* button = gxAutorelease(new CrashButton());
    return button->initWithPicture(file) ? button : nullptr;
}

void CrashButton::setEnabled(bool enabled) {
    // `exchange` stores the new state and returns the old one, so the opacity is set only when the
    // state changes.
    if (std::exchange(enabled_, enabled) != enabled)
        setOpacity(enabled ? 255 : kDimmed);
}

GxScene* CrashLayer::scene() {
    CrashLayer* layer = gxCreate<CrashLayer>();
    return layer ? GxScene::createWithChild(layer) : nullptr;
}

bool CrashLayer::init() {
    log("crash layer initialization started.");
    addChild(GxLayerGradient::create({53, 105, 159, 255}, {28, 53, 96, 255}), -1);
    addLabel(this, GxLocalize("title_crash_scene"), 16, ofScreen(0.5f, 0.9f)).color({147, 245, 255});
    uploadMessageLabel_ =
        addLabel(this, GxLocalize("msg_crash_upload"), 12, ofScreen(0.5f, 0.8f)).color({255, 238, 144});
    addColoredText(this, GxLocalize("msg_crash_repeats"), 12, ofScreen(0.5f, 0.6f), 0.8f * screenSize().width);
    statusLabel_ = addLabel(this, GxLocalize("msg_crash_uploading_status"), 12, ofScreen(0.5f, 0.3f)).visible(false);
    playButton_ = addButton("blueButton.png", GxLocalize("btn_crash_scene_play"), 0.3f, &CrashLayer::actionRunGame);
    sendButton_ =
        addButton("greenButton.png", GxLocalize("btn_crash_scene_send"), 0.7f, &CrashLayer::actionSendGameSave);
    // A missing picture leaves a null button, which the lines below would use.
    if (!playButton_ || !sendButton_) {
        log("crash layer initialization failed.");
        return false;
    }
    playButton_->setOpacity(kDimmed);
    // Off until the dump's result is in, because the report id names the folder for the save
    // files.
    sendButton_->setEnabled(false);
    setTouchEnabled(true);

    if (PlatformInterface::isConnectedToNet()) {
        // With nothing to send, the callback runs before this call returns, so the labels and
        // buttons have to exist by now. After an upload it may come long after `init`, so it
        // carries its own reference to the layer.
        AppDelegate::uploadRecentCrashMinidumps([self = GxPointer(this)](const std::string& reportId) {
            self->actionFinishedCrashUpload(reportId, false);
        });
    } else {
        actionFinishedCrashUpload("", true);
    }
    log("crash layer initialization finished.");
    return true;
}

CrashButton* CrashLayer::addButton(const char* picture, const std::string& text, float x,
                                   void (CrashLayer::*action)()) {
    CrashButton* button = addAt(this, CrashButton::create(picture), ofScreen(x, 0.45f));
    if (button) {
        addLabel(button, text, 12, centered());
        // Dimming alone would not stop a tap, so the tap asks for the state.
        taps_.add(button, action).when([button] { return button->isEnabled(); });
    }
    return button;
}

void CrashLayer::setButtonsEnabled(bool enabled) {
    sendButton_->setEnabled(enabled);
    playButton_->setEnabled(enabled);
}

void CrashLayer::actionFinishedCrashUpload(const std::string& reportId, bool noConnection) {
    log("finished uploading minidump.");
    reportId_ = reportId;
    playButton_->setEnabled(true);
    sendButton_->setEnabled(!noConnection);
    uploadMessageLabel_->setString(!reportId.empty()
                                       ? GxLocalize("msg_crash_your_report_id") + reportId.substr(0, kShownIdLength)
                                   : noConnection ? GxLocalize("msg_crash_no_internet")
                                                  : GxLocalize("msg_crash_failed_upload"));
}

void CrashLayer::actionRunGame() {
    GxDirector::get()->pushScene(StartUpLayer::scene());
}

void CrashLayer::actionSendGameSave() {
    // Keeps a second round from resetting the counters while uploads are still on their way.
    setButtonsEnabled(false);
    std::vector<std::string> names;
    for (const std::string& name : Player::get()->getAllFileToSaveName()) {
        // Missing files are left out, so that the total matches the uploads that are started.
        if (PlatformInterface::fileExists(PlatformInterface::getDocumentPath(name)))
            names.push_back(name);
    }
    // Counted first, since an upload may fail before it returns.
    uploadsStarted_ = static_cast<int>(names.size());
    uploadErrors_ = uploadsFinished_ = 0;
    actionUpdateGameSaveUploadStatus();

    // With the report id ab12 the files go to android-saves/ab12/.
    const std::string folder = "android-saves/" + (reportId_.empty() ? "unknown" : reportId_) + '/';
    const auto count = [self = GxPointer(this)](const GxCloudError* error) {
        // The comparison adds 1 for an error and 0 without one. A failed upload counts as finished
        // too; otherwise the total would never be reached.
        self->uploadErrors_ += error != nullptr;
        ++self->uploadsFinished_;
        self->actionUpdateGameSaveUploadStatus();
    };
    GxCloudDir* bucket = GxCloud::createDir(GxCloud::crashBucket());
    for (const std::string& name : names)
        bucket->createFile(folder + name)->uploadToCloud(PlatformInterface::getDocumentPath(name), count);
}

void CrashLayer::actionUpdateGameSaveUploadStatus() {
    statusLabel_->setVisible(true);
    // With no files to send both counts are 0, so this ends the round at once and keeps the
    // division below from a zero total.
    if (uploadsFinished_ == uploadsStarted_)
        return actionFinishedGameSaveUpload();
    const int percent = 100 * uploadsFinished_ / uploadsStarted_;
    statusLabel_->setString(uploadErrors_ == 0
                                ? gxFormatText(GxLocalize("msg_crash_uploading_progress"), percent)
                                : gxFormatText(GxLocalize("msg_crash_uploading_errors"), percent, uploadErrors_));
}

void CrashLayer::actionFinishedGameSaveUpload() {
    log("finished uploading game save.");
    statusLabel_->setString(uploadErrors_ == 0 ? GxLocalize("msg_crash_finished")
                                               : gxFormatText(GxLocalize("msg_crash_finished_errors"), uploadErrors_));
    setButtonsEnabled(true);
}

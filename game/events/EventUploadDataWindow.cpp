/*
 * Shows a cloud exchange as a window with a loading bar and carries out what follows from its
 * outcome. Reported answers raise a counter and move the bar, and a timer compares the counter
 * with the expected number until waiting turns into success or failure. The verdict recolors the
 * bar, logs the result and has the window close a second later. Closing does the lasting work: it
 * installs a downloaded game and restarts on it, erases a file and runs the caller's last step.
 */
#include "events/EventUploadDataWindow.h"

#include "S3/GxCloudFile.h"
#include "S3/GxS3Utils.h"
#include "actions/GxActions.h"
#include "app/FactoryTeardown.h"
#include "audio/GxAudio.h"
#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "ext/GxAfter.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "ext/GxSpriteExt.h"
#include "factory/FactoryHud.h"
#include "factory/HUDLayer.h"
#include "factory/MainGameLayer.h"
#include "graphics/GxLayerGradient.h"
#include "platform/PlatformInterface.h"
#include "player/CloudSaveFiles.h"
#include "player/Player.h"
#include "scene/GxDirector.h"
#include "services/GameManager.h"
#include "ui/EventPrompt.h"
#include "ui/GuiInfo.h"
#include "ui/Layout.h"
#include "ui/Palette.h"

namespace {

struct ModeTexts {
    const char* title;
    const char* progress;
    const char* completion;
    const char* analyticsTag;
};

/// In the order of the modes.
constexpr ModeTexts kModeTexts[] = {
    {"title_event_upload_saving_in_cloud", "msg_event_upload_uploading", "msg_event_upload_upload_complete",
     "&BSAVING &BIN &GCLOUD"},
    {"title_event_upload_loading_cloud", "msg_event_upload_downloading", "msg_event_upload_download_complete",
     "&BLOADING &GCLOUD"},
    {"title_event_upload_reaching_cloud", "msg_event_upload_connecting", "msg_event_upload_connection_complete",
     "&BREACHING &GCLOUD"},
    {"title_event_upload_verifying_code", "msg_event_upload_verifying", "msg_event_upload_verification_complete",
     "&BVERIFYING &OCODE"},
    {"title_event_upload_sending_message", "msg_event_upload_sending", "msg_event_upload_message_sent",
     "&BSENDING &GMESSAGE"},
};

constexpr int kPictureZ = 10;
constexpr int kFillZ = 1;
constexpr int kLabelZ = 4;
constexpr int kMessageLabelTag = 11;
constexpr int kPercentLabelTag = 12;
constexpr int kFillActionTag = 10;

constexpr float kTitleFontSize = 14;
constexpr float kBarFontSize = 8;
constexpr float kBarScale = 2;
constexpr float kFullBarShare = 0.95f;

constexpr GxColor3B kTitleColor{200, 200, 255};
constexpr GxColor4B kTitleShadowColor{0, 0, 50, 255};
constexpr GxColor3B kMessageColor{147, 245, 255};
constexpr GxColor3B kPercentColor{28, 53, 96};
constexpr GxColor3B kEmptyBarColor{255, 102, 0};

constexpr float kSecondsToFill = 2.5f;
constexpr float kSecondsToFillAtEnd = 0.1f;
constexpr float kSecondsBetweenTicks = 0.2f;
constexpr float kSecondsUntilExit = 1;
constexpr int kLastUnfinishedPercent = 98;
constexpr int kAssumedCallBacks = 10;

// The mode is the index, so a new mode needs its row at the same place in the table.
const ModeTexts& textsOf(EventUploadDataWindow::Mode mode) {
    return kModeTexts[static_cast<int>(mode)];
}

HDLabelTTF* addBarLabel(GxNode* bar, const std::string& text, GxColor3B color, GxPoint position, int tag) {
    return addLabel(bar, text, kBarFontSize, position).scale(1 / kBarScale).color(color).z(kLabelZ).tag(tag);
}

// The order matters: the old factory is torn down before the new scene is made, and the save is
// loaded with the animation stopped. The running tutorial is switched off after the loading, so
// that the loading cannot undo it.
void restartOnRestoredSave() {
    tearDownFactory();
    // The save's day and clock values come from another device.
    Player* player = Player::get();
    player->setTimeCheatDetected(true);
    player->setBootCheckSuspended(true);

    GxDirector* director = GxDirector::get();
    director->stopAnimation();
    director->replaceScene(MainGameLayer::scene());
    player->loadGameData();
    director->startAnimation();

    if (HUDLayer* hud = factoryHud())
        hud->setIsMenuLevel(0);
    player->setRunningTutorial(false);
    GameManager::get()->settleGame();
}

} // namespace

EventUploadDataWindow* EventUploadDataWindow::createUploadWindow() {
    return gxCreate<EventUploadDataWindow>(Mode::Upload);
}

EventUploadDataWindow* EventUploadDataWindow::createDownloadWindow() {
    return gxCreate<EventUploadDataWindow>(Mode::Download);
}

EventUploadDataWindow* EventUploadDataWindow::createFetchingListOfFileWindow() {
    return gxCreate<EventUploadDataWindow>(Mode::FileList);
}

EventUploadDataWindow* EventUploadDataWindow::createCheckIfReferalCodeExist() {
    return gxCreate<EventUploadDataWindow>(Mode::ReferalCheck);
}

EventUploadDataWindow* EventUploadDataWindow::createForSendingMessage() {
    return gxCreate<EventUploadDataWindow>(Mode::Message);
}

// Defined here, where the headers of the types behind the GxPointer members are included; the
// class header declares those types without defining them.
EventUploadDataWindow::EventUploadDataWindow() = default;
EventUploadDataWindow::~EventUploadDataWindow() = default;

bool EventUploadDataWindow::init(Mode mode) {
    mode_ = mode;
    Player::get()->setTutorialIsOn(true);
    drawWindow();
    // These modes wait for one answer and let the bar run to full by itself in 2.5 seconds. Upload
    // and Download need their number from outside before the first tick: with 0 awaited, 0
    // received is already enough to end the window, and for an upload that end is a failure.
    if (mode != Mode::Upload && mode != Mode::Download) {
        numberOfCallBackToWait_ = 1;
        updateLoadingBarToPercentage(100, kSecondsToFill);
    }
    gxLog("isGhost=%i", mode == Mode::Message);
    if (mode != Mode::Message) {
        locker_.lock();
        Player::get()->addPopupWindow(this, 0);
    }
    return true;
}

void EventUploadDataWindow::drawWindow() {
    const GxPoint middle = GxDirector::get()->getWinSize().center();
    setPosition(middle);
    // The node sits in the middle of the screen, so the backdrop is shifted back: on a screen of
    // 480 by 320 the node is at (240, 160) and the backdrop at (-240, -160).
    addAt(this, GxSpriteExt::createDarkBackground(), -middle).z(-1);
    GxSprite* picture = addSprite(this, "finishNowWindow.png", {0, 0}).shadow({3, -3}).z(kPictureZ);
    const GxSize size = picture->getContentSize();

    GxNode* title = Player::get()->getColoredLabelWithString(GxLocalize(textsOf(mode_).title),
                                                             {2 * size.width, 2 * size.height}, GxTextAlignment::Center,
                                                             kTitleFontSize, kTitleColor, true, kTitleShadowColor);
    addAt(picture, title, ofParent(0.5f, 0.7f));
    loadingBar_ = addAt(picture, makeLoadingBar(size), ofParent(0.5f, 0.3f)).scale(kBarScale);
    schedule(&EventUploadDataWindow::updateLoadingBarLabel, kSecondsBetweenTicks);
}

GxSprite* EventUploadDataWindow::makeLoadingBar(GxSize windowSize) {
    // Half the visible size, since the bar is doubled afterwards: 0.4 of the picture's width
    // becomes 0.8. The labels are scaled by 1/2 to undo the doubling for the text.
    const GxSize size{0.4f * windowSize.width, 0.08f * windowSize.height};
    GxSprite* frame = GxSprite::createOrEmpty("whiteSquare.png", {{}, size});

    // One point wide, so that its horizontal scale is its width.
    const Place start = ofParent((1 - kFullBarShare) / 2, 0.5f);
    loadingBarFill_ =
        addBand(frame, {1, 0.06f * windowSize.height}, kEmptyBarColor, start).scale(0, 1).anchor(0, 0.5f).z(kFillZ);
    GxSpriteExt::makeSpriteBlink(loadingBarFill_, kBrightBlue, kBrightGreen, /*count*/ 100, /*duration*/ 0.5f);

    messageLabel_ = addBarLabel(frame, GxLocalize(textsOf(mode_).progress), kMessageColor,
                                {0.05f * size.width, 1.1f * size.height}, kMessageLabelTag);
    messageLabel_->setAnchorPoint({0, 0});
    percentLabel_ = addBarLabel(frame, "0 %", kPercentColor, size.center(), kPercentLabelTag);
    return frame;
}

void EventUploadDataWindow::setFilesToRestore(std::vector<std::string> names) {
    filesToRestore_ = std::move(names);
    numberOfCallBackToWait_ = static_cast<int>(filesToRestore_.size());
}

void EventUploadDataWindow::increaseProgression() {
    ++numberOfCallBackReceived_;
    // An answer that comes before the number is known makes it 10, so the first one moves the bar
    // to 10 percent. With 4 awaited, the third moves it to 75. The verdict is left to the next
    // tick.
    if (numberOfCallBackToWait_ == 0)
        numberOfCallBackToWait_ = kAssumedCallBacks;
    if (phase_ == Phase::Waiting && !closed_)
        updateLoadingBarToPercentage(100.0f * numberOfCallBackReceived_ / numberOfCallBackToWait_, kSecondsToFill);
}

float EventUploadDataWindow::getFullBarScale() const {
    // The fill is one point wide, so this scale is also its full width: 95 for a frame of 100,
    // where 50 percent is 47.5.
    return loadingBar_->getContentSize().width * kFullBarShare;
}

void EventUploadDataWindow::updateLoadingBarToPercentage(float percent, float seconds) {
    // Stopping by tag replaces the previous fill but leaves the blinking on the same sprite
    // running.
    loadingBarFill_->stopActionByTag(kFillActionTag);
    loadingBarFill_->runAction(
        GxScaleTo::create(seconds, percent / 100 * getFullBarScale(), loadingBarFill_->getScaleY()), kFillActionTag);
}

void EventUploadDataWindow::updateLoadingBarLabel() {
    // Read from the bar as drawn, so the shown number trails the count of answers. The verdict
    // goes by that count, except that a file list also ends once its bar shows 99. A referral
    // check can therefore stand at 100 and still wait for its file.
    const int percent = gxSaturatedInt(loadingBarFill_->getScaleX() / getFullBarScale() * 100);
    setLoadingBarLabelToValue(percent);
    const bool isFull = mode_ == Mode::FileList && percent > kLastUnfinishedPercent;
    if (isFull || numberOfCallBackReceived_ >= numberOfCallBackToWait_)
        uploadFinishAnimation();
}

void EventUploadDataWindow::setLoadingBarLabelToValue(int percent) {
    percentLabel_->setString(std::to_string(percent) + GxLocalize("lbl_percent_sign"));
}

void EventUploadDataWindow::uploadFinishAnimation() {
    // The first verdict stands against later calls of this method, though finishWithError can
    // still turn a success into a failure.
    if (phase_ != Phase::Waiting)
        return;
    // For a download the count of answers is not enough; the files themselves are checked before
    // it may succeed.
    if (mode_ == Mode::Download && !CloudSaveFiles::areDownloadsComplete(filesToRestore_)) {
        end(Phase::Failed);
        Player::get()->showCloudLoadingError();
    } else {
        end(numberOfCallBackToWait_ > 0 ? Phase::Succeeded : Phase::Failed);
    }
}

void EventUploadDataWindow::finishWithError() {
    end(Phase::Failed);
}

void EventUploadDataWindow::saveUploadedCallback(const GxCloudError* error, const std::string& path) {
    if (error)
        return finishWithError();
    Player::get()->compareOldSaveGameFromServer(path);
    uploadFinishAnimation();
}

void EventUploadDataWindow::setReferalCodeFile(GxCloudFile* file) {
    // Null is an answer too: the check still succeeds, and the null is handed to the player at
    // closing.
    referalCodeFile_ = file;
    uploadFinishAnimation();
}

void EventUploadDataWindow::end(Phase verdict) {
    // A repeated verdict is ignored, but a failure after a success goes through and is drawn over
    // it. That sets a second exit, which closed_ turns into nothing.
    if (std::exchange(phase_, verdict) == verdict || closed_)
        return;
    // The tick has to stop here, or it would overwrite the label set below. Stopping the fill's
    // actions ends its blinking, which would otherwise hide the verdict's color, and so must come
    // before the last fill starts.
    unscheduleAllSelectors();
    loadingBarFill_->stopAllActions();
    updateLoadingBarToPercentage(100, kSecondsToFillAtEnd);
    setLoadingBarLabelToValue(100);

    const bool succeeded = verdict == Phase::Succeeded;
    loadingBarFill_->setColor(succeeded ? kBrightGreen : kBrightRed);
    percentLabel_->setVisible(succeeded);
    messageLabel_->setString(GxLocalize(succeeded ? textsOf(mode_).completion : "msg_event_upload_error_try_again"));
    GxSpriteExt::makeSpriteBlink(messageLabel_, kGxWhite, succeeded ? kBrightGreen : kBrightRed, /*count*/ 3,
                                 /*duration*/ 0.1f);
    GameManager::get()->logGameEvent(textsOf(mode_).analyticsTag + std::string(succeeded ? "_COMPLETE" : "_FAIL"));

    gxAfter(this, kSecondsUntilExit, &EventUploadDataWindow::exitMenu);
    GxAudio::get()->playEffect("casinoPositiveSound.mp3");
}

void EventUploadDataWindow::exitMenu() {
    if (std::exchange(closed_, true))
        return;
    // Leaving the parent may drop the last reference, and the rest of the method still uses the
    // members.
    const GxPointer self(this);
    Player::get()->setTutorialIsOn(false);
    locker_.unlock();
    removeFromParent();
    cleanup(); // One that was never shown has waiting timers and actions too.

    // Closing while still waiting counts as no success: downloads are removed and the last step is
    // not run. For a download it is the installing that decides, not the verdict alone.
    const bool succeeded = mode_ == Mode::Download ? restoreDownloadedGame() : phase_ == Phase::Succeeded;
    if (mode_ == Mode::ReferalCheck && phase_ == Phase::Succeeded)
        Player::get()->setReferalForFile(referalCodeFile_);
    if (!fileToErase_.empty())
        PlatformInterface::removeFile(GxS3Utils::resolveLocalPath(fileToErase_));
    // Taken out of the member in either case, so that whatever the step holds on to is released
    // even when it is not run.
    if (const auto step = std::exchange(whenDone_, {}); step && succeeded)
        step();
}

bool EventUploadDataWindow::restoreDownloadedGame() {
    if (phase_ != Phase::Succeeded) {
        CloudSaveFiles::removeDownloads();
        return false;
    }
    if (CloudSaveFiles::installDownloads(filesToRestore_, userOfRestoredGame_)) {
        restartOnRestoredSave();
        return true;
    }

    // The attempt has displaced whatever of the local game was still waiting for room on the disk.
    Player::get()->shallSaveAllDataTurnOn();
    // Every time, not once a run: the window has just shown a success.
    Player::get()->addPopupWindowDelayed(EventPrompt::createForCloudLoadingError(), 0);
    return false;
}

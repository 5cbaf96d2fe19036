/*
 * Builds the window for the player's name and picture and carries his choices to the local file,
 * the user record and the backend. Both ways of choosing a picture write the one file of
 * `picturePath()`, from which `updatePicture` draws. A name goes from a hidden text field through
 * `pendingName_` to the label, and `validateUpdate` reads it back from that label, so the entry
 * must have ended before. A social picture may arrive after the player has confirmed; `confirmed_`
 * then tells its callback to upload it instead of drawing it.
 */
#include "social/ProfileWindow.h"

#include "customers/CustomerCustomisation.h"
#include "customers/CustomerManager.h"
#include "ext/GxLocalize.h"
#include "ext/GxTextFieldTTFUtils.h"
#include "ext/PartialSprite.h"
#include "ext/StringUtils.h"
#include "graphics/GxRenderTexture.h"
#include "graphics/GxTextureCache.h"
#include "online/GameTypes.h"
#include "platform/LiveRecordingService.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "services/Outbox.h"
#include "social/SocialManager.h"
#include "storage/DiskDataManager.h"
#include "ui/Layout.h"
#include "ui/Toast.h"

namespace {

constexpr const char* kPictureName = "avatarProfileIcon.png";
constexpr const char* kFetchedPictureName = "social-picture.png";
// The label is cut to this and `validateUpdate` takes the name from the label, so it limits the
// typed name that is saved, not just what is seen.
constexpr unsigned kLongestName = 14;
/// In the box that shows the name.
constexpr float kRoomBeforePencil = 180;
constexpr float kLiftForKeyboard = 100;

GxSprite* drawAvatar() {
    return CustomerManager::get()->generateCustomerFrame(Player::get()->getPlayerAvatarDic());
}

// Draws the avatar, four times as large, into a texture of its own and writes that to the path.
// Without a figure or a texture it returns false before anything is written.
bool saveAvatarAs(const std::string& path) {
    constexpr float kEnlargement = 4;
    GxSprite* figure = drawAvatar();
    if (!figure)
        return false;
    const GxSize size = figure->getContentSize();
    PartialSprite* bust = PartialSprite::create(figure);
    bust->setVisibleRect({0, 3, size.width, size.height - 3});
    bust->setScale(kEnlargement);
    const GxSize large = size * kEnlargement;
    bust->setPosition(large.center() + GxPoint{0, 15});

    GxRenderTexture* canvas =
        GxRenderTexture::create(static_cast<int>(large.width), static_cast<int>(large.height), /*density*/ 1);
    if (!canvas)
        return false;
    // Alpha 0 keeps the picture transparent around the figure.
    canvas->beginWithClear(1, 1, 1, 0);
    canvas->draw(bust);
    canvas->end();
    return canvas->saveToFile(path);
}

void announceImport() {
    if (const std::unique_ptr<Toast> toast = Toast::create(GxLocalize("msg_profile_window_import"), 3, 16))
        toast->show();
}

} // namespace

bool ProfileWindow::init() {
    drawBg();
    shareManualRecording();
    return true;
}

void ProfileWindow::onExit() {
    if (textField_) // Another screen may have come in front. On its own way out the field ends no entry.
        textField_->detachKeyboard();
    PopupWindow::onExit();
}

void ProfileWindow::shareManualRecording() {
    LiveRecordingService& recorder = *LiveRecordingService::get();
    if (recorder.isCurrentlyRecording() && recorder.isManualRecording()) {
        recorder.stopManualReplayRecording();
        recorder.displaySharingReplayModal();
    }
}

// Drawing

void ProfileWindow::drawBg() {
    // Higher than the screen, since the window rises above the keyboard.
    addBand(this, {screenSize().width, screenSize().height + kLiftForKeyboard}, kGxBlack, {0, -kLiftForKeyboard})
        .anchor(0, 0)
        .opacity(180)
        .z(-2);
    container_ = addAt(this, GxNode::create(), ofScreen(0.5f, 0.5f));
    // The container's origin is the middle of the box, so half the box's size gives its edges:
    // `half.y` is the top and `-half.y` the bottom.
    const GxPoint half = addSprite(container_, "profileSettingDialogueBox.png", {0, 0})->getContentSize().center();
    GxSprite* banner = addSprite(container_, "profileSettingBanner.png", {0, 0}).scale(0.5f);
    // At scale 0.5 a quarter of the full height is half of what is seen, so the banner's top edge
    // lies 8 below the box's: one 40 high shows 20, and its middle is 18 down.
    banner->setPositionY(half.y - 8 - banner->getContentSize().height / 4);
    addSprite(container_, "profileSettingTitleBand.png", {0, half.y - 69});
    addLabel(container_, GxLocalize("lbl_profile_window_title"), 14, {0, half.y - 69}).shadow();

    taps_
        .add(addSprite(this, "closeButton.png", ofScreen(1, 1) + GxPoint{-24, -24}).scale(2).shadow({0.5f, -0.5f}, 240),
             &ProfileWindow::exitMenu)
        .asCloseButton();
    taps_.add(
        addButton(container_, "greenButton.png", GxLocalize("lbl_profile_window_confirm_btn"), 12, {0, 25 - half.y}),
        &ProfileWindow::validateUpdate);
    drawPictureChoices(half.x / 2);
    drawName(-half.x / 2);
}

void ProfileWindow::drawName(float x) {
    addLabel(container_, GxLocalize("lbl_profile_window_username_label"), 18, {x, 25}).scale(0.5f).shadow();
    GxSprite* box = addSprite(container_, "profileSettingUserNameBox.png", {x, -10}).scale(0.5f);
    const std::string name = GameManager::get()->getCurrentUserNickname();
    nameLabel_ = addLabel(box, " ", 16, centered() + GxPoint{1, 0}).z(1).tag(100);
    // The nickname is shown uncut, so a longer one stays as it is unless the player types. A blank
    // takes the place of an empty one; `validateUpdate` doesn't save blanks.
    showName(name.empty() ? " " : name);
    taps_.add(box, &ProfileWindow::typeUsername).withoutPress();
}

void ProfileWindow::drawPictureChoices(float x) {
    const auto addChoice = [&](const char* picture, float y) {
        return addSprite(container_, picture, {x + 40, y}).scale(0.5f).get();
    };
    addLabel(container_, GxLocalize("lbl_profile_window_picture_label"), 18, {x, 25}).scale(0.5f).shadow();
    pictureBox_ = addSprite(container_, "profileSettingBigBox.png", {x - 15, -30}).scale(0.5f);
    taps_.add(addChoice("profileSettingImportFileIcon.png", 0), announceImport).withoutPress();
    avatarChoiceBox_ = addChoice("profileSettingSmallBox.png", -30);
    taps_.add(avatarChoiceBox_, &ProfileWindow::chooseAvatarAsPicture);
    if (SocialManager::get()->isSessionValid()) {
        GxSprite* socialBox = addChoice("profileSettingSmallBox.png", -60);
        addSprite(socialBox, "profileSettingSocialIcon.png", centered());
        taps_.add(socialBox, &ProfileWindow::chooseFacebookPictureAsPicture);
    }
    GxSprite* customize =
        addButton(container_, "blueButton.png", GxLocalize("lbl_profile_window_customize_btn"), 10, {x + 10, -85})
            .scale(0.8f);
    taps_.add(customize, &ProfileWindow::displayAvatarEditor).withoutPress();
    refreshCurrentAvatar();
    updatePicture();
}

void ProfileWindow::refreshCurrentAvatar() {
    avatarChoiceBox_->removeAllChildren();
    GxSprite* figure = drawAvatar();
    if (!figure)
        return;
    const GxSize size = figure->getContentSize();
    // Shows a band of the figure, 40 % of its height from 20 on: of a figure 100 high, the part
    // from 20 to 60.
    addAt(avatarChoiceBox_, PartialSprite::create(figure), ofParent(0.5f, 0.75f))
        .scale(2)
        .z(3)
        .tag(101)
        ->setVisibleRect({0, 20, size.width, 0.4f * size.height});
}

void ProfileWindow::updatePicture() {
    discard(pictureSprite_);
    GxTextureCache::get()->removeTextureForKey(picturePath()); // The file may have been written anew.
    // Without a file, or when no sprite comes of it, the default icon is shown.
    GxSprite* chosen = PlatformInterface::fileExists(picturePath()) ? GxSprite::create(picturePath()) : nullptr;
    pictureSprite_ = addAt(pictureBox_, chosen ? chosen : GxSprite::createOrEmpty("profileIcon.png"), centered());
}

// The name

void ProfileWindow::showName(const std::string& name) {
    nameLabel_->setString(name);
    // Back to full size first, or a short name would keep the scale of a long one before it.
    Placed(nameLabel_.data()).scale(1).shrinkToWidth(kRoomBeforePencil);
}

void ProfileWindow::typeUsername() {
    // The field only takes the keys: the name's box shows what is typed.
    if (!textField_)
        textField_ = addAt(this, GxTextFieldTTFUtils::createWithSize({}), {0, 0}).visible(false);
    textField_->setDelegate(this);
    // A second entry goes on from all that was typed before, also what the label cut off. Whoever
    // emptied the field starts again from the nickname.
    textField_->setString(pendingName_.empty() ? GameManager::get()->getCurrentUserNickname() : pendingName_);
    textField_->attachKeyboard();
}

bool ProfileWindow::onTextFieldAttach(GxTextField*) {
    schedule(&ProfileWindow::updateUsername);
    setPositionY(kLiftForKeyboard);
    return false;
}

void ProfileWindow::updateUsername() {
    pendingName_ = textField_->getString();
    // The cursor is added after the cut, so it shows even when the name is at its longest.
    showName(StringUtils::truncateUtf8(pendingName_, kLongestName) + "|");
}

bool ProfileWindow::onTextFieldDetach(GxTextField* field) {
    gxLog("ProfileWindow::onTextFieldDetach");
    unschedule(&ProfileWindow::updateUsername);
    pendingName_ = field->getString();
    // Without the cursor now: this is the text that `validateUpdate` reads.
    showName(StringUtils::truncateUtf8(pendingName_, kLongestName));
    setPositionY(0);
    return false;
}

// The picture

std::string ProfileWindow::picturePath() {
    return DiskDataManager::getEncryptedDocumentPath(kPictureName);
}

void ProfileWindow::setPictureType(PictureType type) {
    Player::get()->setProfilePictureType(type);
    Player::get()->setShallSavePlayerData(true);
}

void ProfileWindow::chooseAvatarAsPicture() {
    // When the avatar can't be saved, the picture type stays as it was.
    if (!saveAvatarAs(picturePath()))
        return;
    setPictureType(kAvatarPicture);
    onPictureChosen();
}

void ProfileWindow::chooseFacebookPictureAsPicture() {
    // Must come before the fetch: with `kAvatarPicture` still set, `fetchSocialPicture` would
    // return at once.
    setPictureType(kSocialPicture);
    fetchSocialPicture([window = GxPointer<ProfileWindow>(this)] {
        // If confirmed, `validateUpdate` has already run without this picture, so the upload
        // follows here. A window that has no parent any more and wasn't confirmed does neither.
        if (window->confirmed_)
            Player::get()->uploadProfileIconOnS3();
        else if (window->getParent())
            window->onPictureChosen();
    });
}

void ProfileWindow::fetchSocialPicture(std::function<void()> replaced) {
    // Also true of a type below `kSocialPicture`, such as 0. It is asked again when the answer
    // comes, since the player may have taken the avatar meanwhile and its file would be
    // overwritten.
    const auto isWanted = [] { return Player::get()->getProfilePictureType() <= kSocialPicture; };
    if (!isWanted())
        return;
    // The download has its own file and moves over the old picture only once it has succeeded, so
    // a failed one leaves the old picture in place.
    const std::string fetched = DiskDataManager::getEncryptedDocumentPath(kFetchedPictureName);
    PlatformInterface::removeFile(fetched); // What is there isn't fetched again.
    SocialManager& social = *SocialManager::get();
    social.preloadUserImage(social.getPlayerID(), kFetchedPictureName, [=](bool success, const std::string&) {
        if (success && isWanted() && PlatformInterface::moveFile(fetched, picturePath()))
            replaced();
    });
}

void ProfileWindow::onPictureChosen() {
    pictureChanged_ = true;
    updatePicture();
}

void ProfileWindow::displayAvatarEditor() {
    CustomerCustomisation* editor = CustomerCustomisation::create();
    editor->setSenderAs(this);
    Player::get()->addPopupWindow(editor, 1000);
}

void ProfileWindow::validateUpdate() {
    // Ends the entry first, which takes the cursor off the label; otherwise it would be saved as
    // part of the name.
    if (textField_)
        textField_->detachKeyboard();
    confirmed_ = true; // A picture that is still on its way follows.
    if (pictureChanged_)
        Player::get()->uploadProfileIconOnS3();
    const std::string& name = nameLabel_->getString();
    game::User* user = GameManager::get()->getCurrentUser();
    // An unchanged or blank name is neither saved nor sent; the window closes all the same.
    if (user && name != user->nickname() && !StringUtils::trim(name).empty()) {
        user->setNickname(name);
        const RHDict change = RHDict::create();
        change.setString("user", user->uid());
        change.setString("name", name);
        Outbox::get()->send(Outbox::kName, user->uid(), change);
    }
    exitMenu();
}

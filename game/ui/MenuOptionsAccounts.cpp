/*
 * Draws the options menu's controls for the social login, the platform's game service, the
 * profile, cloud backup and the account link, and answers taps on them. The draw methods create
 * the controls and hand them to `taps_` with the handler to call. The social label then follows
 * the session by a repeated check, the game service icons by a callback when a request is
 * answered. Backup and link go through `passTutorial` first, which opens a lesson as long as it
 * isn't finished; the lesson's action arrives in `performTutorialActionByName`, which closes it
 * and tries again.
 */
#include "ui/MenuOptions.h"

#include "ext/GxLocalize.h"
#include "factory/FactoryHud.h"
#include "player/MarkTags.h"
#include "player/Player.h"
#include "quests/TutorialMenu.h"
#include "services/GameManager.h"
#include "social/ProfileWindow.h"
#include "social/RHGameCenterManager.h"
#include "social/SocialManager.h"
#include "ui/EventPrompt.h"
#include "ui/Layout.h"

namespace {

constexpr const char* kCloudTutorial = "cloudSaving";
constexpr float kSecondsBetweenLoginChecks = 0.5f;
constexpr GxColor3B kLoginLabelColor{190, 200, 210};

} // namespace

// The social network

void MenuOptions::drawSocialLoginLabel() {
    Player::get()->setShallConnectToSocialPlatform(SocialManager::get()->isSessionValid());
    // Created empty: `checkFBlogin` below gives it its text at once, not only after the first
    // interval.
    socialLoginLabel_ = addLabel(this, "", 10, {screenSize().width / 2, 5}).anchor(0.5f, 0).color(kLoginLabelColor);
    taps_.add(socialLoginLabel_, &MenuOptions::validateLogOut);
    checkFBlogin();
    schedule(&MenuOptions::checkFBlogin, kSecondsBetweenLoginChecks); // Linking the game signs in too.
}

void MenuOptions::checkFBlogin() {
    showSocialLogin(SocialManager::get()->isSessionValid());
}

void MenuOptions::showSocialLogin(bool loggedIn) {
    socialLoginLabel_->setString(GxLocalize(loggedIn ? "btn_menu_options_fb_log_out" : "btn_menu_options_fb_log_in"));
}

void MenuOptions::validateLogOut() {
    // Restarting the check gives the wished text a full half second. After a tap 0.4 seconds into
    // the interval the next check would otherwise come 0.1 seconds later and could put the old
    // text back before the login is through.
    unschedule(&MenuOptions::checkFBlogin);
    SocialManager* social = SocialManager::get();
    // Read before the call, which may change the session: the label below needs the state from
    // before the tap.
    const bool wasLoggedIn = social->isSessionValid();
    if (wasLoggedIn)
        social->logOut();
    else
        social->connect(true);
    // The label shows the wish at once, and from the next check on the truth.
    showSocialLogin(!wasLoggedIn);
    schedule(&MenuOptions::checkFBlogin, kSecondsBetweenLoginChecks);
}

// The platform's game service

void MenuOptions::drawGooglePlayButtons() {
    // Both icons are drawn at the same spot, and `updateGooglePlayButtons` shows just one of them.
    const auto draw = [this](const char* picture, const std::string& caption) {
        GxSprite* icon = addSprite(this, picture, ofScreen(0.15f, 0.85f)).scale(1.8f).anchor(0.5f, 0);
        addCaption(icon, caption, /*fontSize*/ 14, /*y*/ -5, /*scale*/ 0.36f, /*widthFactor*/ 4);
        return icon;
    };
    gameServiceSignInIcon_ = draw("googlePlayIconOn.png", GxLocalize("btn_menu_options_ggplayoff"));
    gameServiceSignOutIcon_ = draw("googlePlayIconOff.png", GxLocalize("btn_menu_options_ggplayon"));
    taps_.add(gameServiceSignInIcon_, &MenuOptions::validateGooglePlayLogin);
    taps_.add(gameServiceSignOutIcon_, &MenuOptions::validateGooglePlayLogout);
    // Only now, since it uses both icons.
    updateGooglePlayButtons();
}

void MenuOptions::updateGooglePlayButtons() {
    const bool signedIn = RHGameCenterManager::isGameCenterAvailable();
    gameServiceSignInIcon_->setVisible(!signedIn);
    gameServiceSignOutIcon_->setVisible(signedIn);
}

std::function<void()> MenuOptions::updateWhenAnswered() {
    // The answer may come when the menu is gone. The weak reference is empty then, and the
    // callback does nothing.
    return [menu = GxWeakRef<MenuOptions>(this)] {
        if (menu)
            menu->updateGooglePlayButtons();
    };
}

void MenuOptions::validateGooglePlayLogin() {
    RHGameCenterManager::signInGameCenter(updateWhenAnswered(), true);
}

void MenuOptions::validateGooglePlayLogout() {
    RHGameCenterManager::cleanupGameCenter(updateWhenAnswered());
}

// The profile

void MenuOptions::drawProfileIcon() {
    GxSprite* icon = addSprite(this, "rhgmLoginIcon.png", ofScreen(0.85f, 0.45f)).scale(0.9f);
    addCaption(icon, GxLocalize("btn_menu_options_profile"), /*fontSize*/ 8, /*y*/ -4, /*scale*/ 1);
    taps_.add(icon, &MenuOptions::validateProfile).when([] { return GameManager::get()->isLogin(); });
}

void MenuOptions::validateProfile() {
    if (GameManager::get()->getCurrentUser())
        Player::get()->addPopupWindow(ProfileWindow::create(), 0);
}

// Cloud backup and the account link

void MenuOptions::drawCloudIcons() {
    cloudBackupIcon_ = addSprite(this, "uploadPixelIcon.png", ofScreen(0.15f, 0.3f)).scale(kIconScale).shadow();
    addCaption(cloudBackupIcon_, GxLocalize("btn_menu_options_cloud_backup"), /*fontSize*/ 8, /*y*/ -4, /*scale*/ 0.4f);
    // A child of the icon, so it moves and scales with it; the negative z puts it behind.
    cloudDecoration_ = addSprite(cloudBackupIcon_, "skyCloud1.png", ofParent(0.2f, 1.05f)).scale(0.6f).z(-1);
    taps_.add(cloudBackupIcon_, &MenuOptions::validateUpLoad).rank(kBeforeTheBox);

    GxSprite* link = addSprite(this, "migrateIcon.png", ofScreen(0.15f, 0.65f)).scale(kBoxScale * 0.8f).shadow();
    addCaption(link, GxLocalize("btn_menu_options_migrate"), /*fontSize*/ 14, /*y*/ -4, /*scale*/ 0.4f);
    taps_.add(link, &MenuOptions::validateMigrate).rank(kBeforeTheBox);

    // The link icon is drawn before this exit, so it's there whether or not the lesson is
    // finished. What follows only draws attention to the backup.
    if (Player::get()->isTutorialFinished(kCloudTutorial))
        return;
    if (GxNode* mark = Player::get()->makeIsNewLabelForSprite(cloudDecoration_, "top", 1))
        mark->setScale(0.75f);
    GxSpriteExt::makeButtonScaleToAttract(cloudBackupIcon_);
}

void MenuOptions::validateUpLoad() {
    if (!passTutorial(kCloudTutorial))
        return;
    gxLog("sharedFBMANAGER.playerID %s", SocialManager::get()->getPlayerID().c_str());
    EventPrompt::compareWithCloudSave();
}

void MenuOptions::validateMigrate() {
    if (passTutorial("linkGame"))
        GameManager::get()->linkGame();
}

// Tutorials

bool MenuOptions::passTutorial(const std::string& name) {
    // True only when the lesson is finished. False tells the caller to drop the tap: the lesson
    // has just been opened or is open already, and its action can call the handler again.
    if (Player::get()->isTutorialFinished(name))
        return true;
    if (tutorialMenu_ && tutorialMenu_->getParent())
        return false; // Two quick taps. Only the tutorial that we remember can be closed.
    tutorialMenu_ = TutorialMenu::create(name, 0, this);
    Player::get()->addPopupWindow(tutorialMenu_, 1);
    return false;
}

void MenuOptions::closeTutorial() {
    // The member is emptied before the lesson closes, so a call that comes back here during
    // `exitMenu` finds nothing to close a second time.
    if (TutorialMenu* tutorial = std::exchange(tutorialMenu_, nullptr))
        tutorial->exitMenu();
}

/// The lesson has brought the bars back.
void MenuOptions::performTutorialEnding() {
    hideHudButDonuts();
}

void MenuOptions::performTutorialActionByName(const std::string& action) {
    if (action == "tutorialSaveNow") {
        closeTutorial();
        // Null until `drawCloudIcons` has run. The decoration is made together with the icon, so
        // one check covers both.
        if (cloudBackupIcon_) {
            cloudDecoration_->removeChildByTag(MarkTags::kNew);
            cloudBackupIcon_->stopActionByTag(GxSpriteExt::kAttractActionTag);
            // Stopping the action leaves the icon at whatever size the pulse had reached.
            cloudBackupIcon_->setScale(kIconScale);
        }
        // This asks `passTutorial` again, so the lesson had to be closed first: an open one that
        // doesn't count as finished would end the call at the check for quick taps.
        validateUpLoad();
    } else if (action == "linkGame") {
        closeTutorial();
        validateMigrate();
    } else if (action == "linkLater") {
        closeTutorial();
    } else {
        gxLog("MenuOptions does not support such TutorialMenuDelegate action: %s", action.c_str());
    }
}

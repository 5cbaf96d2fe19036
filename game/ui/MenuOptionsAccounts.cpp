#include "ui/MenuOptions.h"

#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "ext/GxSpriteExt.h"
#include "player/MarkTags.h"
#include "player/Player.h"
#include "quests/TutorialMenu.h"
#include "scene/GxDirector.h"
#include "services/GameManager.h"
#include "social/ProfileWindow.h"
#include "social/RHGameCenterManager.h"
#include "social/SocialManager.h"
#include "ui/EventPrompt.h"

namespace {

constexpr const char* kCloudTutorial = "cloudSaving";
constexpr float kSecondsBetweenLoginChecks = 0.5f;
constexpr GxColor3B kLoginLabelColor{100, 100, 100};

} // namespace

// The social network

void MenuOptions::drawSocialLoginLabel() {
    Player::get()->setShallConnectToSocialPlatform(SocialManager::get()->isSessionValid());
    socialLoginLabel_ = GxLabelTTFUtil::create("", /*fontSize*/ 10);
    socialLoginLabel_->setColor(kLoginLabelColor);
    socialLoginLabel_->setAnchorPoint({0.5f, 0});
    socialLoginLabel_->setPosition({GxDirector::get()->getWinSize().width * 0.5f, 5});
    addChild(socialLoginLabel_);
    checkFBlogin();
}

void MenuOptions::checkFBlogin() {
    showSocialLogin(SocialManager::get()->isSessionValid());
}

void MenuOptions::showSocialLogin(bool loggedIn) {
    socialLoginLabel_->setString(GxLocalize(loggedIn ? "btn_menu_options_fb_log_out" : "btn_menu_options_fb_log_in"));
}

void MenuOptions::validateLogOut() {
    unschedule(&MenuOptions::checkFBlogin);
    SocialManager* social = SocialManager::get();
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
    const auto draw = [this](const char* picture, const std::string& caption) {
        GxSprite* icon = GxSpriteExt::useAliasTexParams(addIcon(picture, {0.15f, 0.85f}, 1.8f));
        icon->setAnchorPoint({0.5f, 0});
        addCaption(icon, caption, /*fontSize*/ 14, /*y*/ -10, /*scale*/ 0.4f, /*boxFactor*/ {4, 8});
        return icon;
    };
    gameServiceSignInIcon_ = draw("googlePlayIconOn.png", GxLocalize("btn_menu_options_ggplayoff"));
    gameServiceSignOutIcon_ = draw("googlePlayIconOff.png", GxLocalize("btn_menu_options_ggplayon"));
    updateGooglePlayButtons();
}

void MenuOptions::updateGooglePlayButtons() {
    const bool signedIn = RHGameCenterManager::isGameCenterAvailable();
    gameServiceSignInIcon_->setVisible(!signedIn);
    gameServiceSignOutIcon_->setVisible(signedIn);
}

std::function<void()> MenuOptions::updateWhenAnswered() {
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
    profileIcon_ = addIcon("rhgmLoginIcon.png", {0.85f, 0.45f}, 0.9f);
    addCaption(profileIcon_, "your profile", /*fontSize*/ 8, /*y*/ -4, /*scale*/ 1);
}

void MenuOptions::validateProfile() {
    if (GameManager::get()->getCurrentUser())
        Player::get()->addPopupWindow(ProfileWindow::create(), 0);
}

// Cloud backup and the account link

void MenuOptions::drawCloudIcons() {
    cloudBackupIcon_ = addIcon("uploadPixelIcon.png", {0.15f, 0.3f}, kIconScale);
    GxSpriteExt::makeShadowSprite(cloudBackupIcon_);
    addCaption(cloudBackupIcon_, GxLocalize("btn_menu_options_cloud_backup"), /*fontSize*/ 8, /*y*/ -4, /*scale*/ 0.4f);

    const GxSize iconSize = cloudBackupIcon_->getContentSize();
    cloudDecoration_ = GxSprite::createOrEmpty("skyCloud1.png");
    cloudDecoration_->setScale(0.6f);
    cloudDecoration_->setPosition({iconSize.width * 0.2f, iconSize.height * 1.05f});
    cloudBackupIcon_->addChild(cloudDecoration_, -1);

    migrateIcon_ = addIcon("migrateIcon.png", {0.15f, 0.65f}, kBoxScale * 0.8f);
    GxSpriteExt::makeShadowSprite(GxSpriteExt::useAliasTexParams(migrateIcon_));
    addCaption(migrateIcon_, GxLocalize("btn_menu_options_migrate"), /*fontSize*/ 14, /*y*/ -4, /*scale*/ 0.4f);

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
    if (Player::get()->isTutorialFinished(name))
        return true;
    tutorialMenu_ = TutorialMenu::create(name, 0, this);
    Player::get()->addPopupWindow(tutorialMenu_, 1);
    return false;
}

void MenuOptions::closeTutorial() {
    if (TutorialMenu* tutorial = std::exchange(tutorialMenu_, nullptr))
        tutorial->exitMenu();
}

void MenuOptions::performTutorialActionByName(const std::string& action) {
    if (action == "tutorialSaveNow") {
        closeTutorial();
        if (cloudBackupIcon_) {
            cloudDecoration_->removeChildByTag(MarkTags::kNew);
            cloudBackupIcon_->stopActionByTag(GxSpriteExt::kAttractActionTag);
            cloudBackupIcon_->setScale(kIconScale);
        }
        validateUpLoad();
    } else if (action == "linkGame") {
        closeTutorial();
        validateMigrate();
    } else {
        gxLog("MenuOptions does not support such TutorialMenuDelegate action: %s", action.c_str());
    }
}

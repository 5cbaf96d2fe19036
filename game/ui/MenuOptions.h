#pragma once

#include "base/GxWeakRef.h"
#include "ext/TargetedTouchHandlerCapture.h"
#include "quests/TutorialMenuDelegate.h"
#include "ui/RHMenuNode.h"

#include <functional>

class GxSprite;
class HDLabelTTF;
class TutorialMenu;

/// The options screen: sound and notification switches in a box, language, accounts and cloud backup around it.
/// Only its close button closes it.
class MenuOptions : public RHMenuNode, public GxTouchDelegate, public TutorialMenuDelegate {
public:
    // ---- The screen (MenuOptions.cpp)

    static void createAndShow();
    void exitMenu() override;

    void toggleSound();
    void toggleNotif();
    void validateRateThisGame();
    void validateFBButton();
    void validateProblemReport();
    void validateLanguageButton();
    void validateCreditsButton();

    void onEnter() override;
    void onExit() override;
    void cleanup() override;
    bool onTouchBegan(const GxTouch& touch) override { return acceptsTouches(); }
    void onTouchEnded(const GxTouch& touch) override;

    // ---- Accounts and cloud backup (MenuOptionsAccounts.cpp)

    /// Logs out of the social network, or in.
    void validateLogOut();
    void validateGooglePlayLogin();
    void validateGooglePlayLogout();
    void validateProfile();
    void validateUpLoad();
    void validateMigrate();
    void performTutorialActionByName(const std::string& action) override;

private:
    static constexpr int kTouchPriority = -1;
    static constexpr float kBoxScale = 2;
    static constexpr float kIconScale = kBoxScale * 1.5f;

    void drawMenu();
    void drawBox();
    GxSprite* drawSwitch(const char* captionKey, float y, bool on);
    void drawButtons();
    void drawLanguageFlag();
    void drawSocialIcon();
    void drawVersion();
    /// The place is in fractions of the screen.
    GxSprite* addIcon(const std::string& picture, GxPoint place, float scale);
    /// Centred under the icon, at `y` in the icon's own points.
    static void addCaption(GxSprite* icon, const std::string& text, float fontSize, float y, float scale,
                           GxSize boxFactor = {8, 8});

    void drawCloudIcons();
    void drawProfileIcon();
    void drawSocialLoginLabel();
    void drawGooglePlayButtons();
    void updateGooglePlayButtons();
    /// A callback that may come after the screen has gone.
    std::function<void()> updateWhenAnswered();
    void checkFBlogin();
    void showSocialLogin(bool loggedIn);
    /// True when the tutorial is finished; else shows it.
    bool passTutorial(const std::string& name);
    void closeTutorial();

    TargetedTouchHandlerCapture touchCapture_{this, kTouchPriority, /*swallows*/ true};
    GxWeakRef<GxSprite> dialogBox_;
    GxWeakRef<GxSprite> closeButton_;
    GxWeakRef<GxSprite> soundSwitch_;
    GxWeakRef<GxSprite> notificationSwitch_;
    GxWeakRef<GxSprite> rateButton_;
    GxWeakRef<GxSprite> problemReportButton_;
    GxWeakRef<GxSprite> creditsButton_;
    GxWeakRef<GxSprite> languageFlag_;
    GxWeakRef<GxSprite> socialIcon_;
    GxWeakRef<HDLabelTTF> socialLoginLabel_;
    GxWeakRef<GxSprite> gameServiceSignInIcon_;
    GxWeakRef<GxSprite> gameServiceSignOutIcon_;
    // Null unless the player is online, or logged in.
    GxWeakRef<GxSprite> cloudBackupIcon_;
    GxWeakRef<GxSprite> cloudDecoration_;
    GxWeakRef<GxSprite> migrateIcon_;
    GxWeakRef<GxSprite> profileIcon_;
    /// The one that this screen opened last.
    GxWeakRef<TutorialMenu> tutorialMenu_;
};

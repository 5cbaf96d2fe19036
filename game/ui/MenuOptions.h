#pragma once

#include "base/GxWeakRef.h"
#include "quests/TutorialMenuDelegate.h"
#include "ui/Window.h"

#include <functional>

class GxSprite;
class HDLabelTTF;
class TutorialMenu;

/// The options screen: sound and notification switches in a box, language, accounts and cloud backup around it.
class MenuOptions : public PopupWindow, public TutorialMenuDelegate {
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

    // ---- Accounts and cloud backup (MenuOptionsAccounts.cpp)

    /// Logs out of the social network, or in.
    void validateLogOut();
    void validateGooglePlayLogin();
    void validateGooglePlayLogout();
    void validateProfile();
    void validateUpLoad();
    void validateMigrate();
    void performTutorialActionByName(const std::string& action) override;
    void performTutorialEnding() override;

private:
    /// Where an icon beside the box overlaps it, these come first.
    static constexpr int kBeforeTheBox = -1;
    static constexpr float kBoxScale = 2;
    static constexpr float kIconScale = kBoxScale * 1.5f;

    void drawMenu();
    void drawBox();
    GxSprite* drawSwitch(const char* captionKey, float y, bool on);
    void drawButtons();
    void drawLanguageFlag();
    void drawSocialIcon();
    void drawVersion();
    /// Centred under the icon, at `y` in the icon's own points.
    static void addCaption(GxSprite* icon, const std::string& text, float fontSize, float y, float scale,
                           float widthFactor = 8);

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

    GxWeakRef<GxSprite> dialogBox_;
    GxWeakRef<GxSprite> soundSwitch_;
    GxWeakRef<GxSprite> notificationSwitch_;
    GxWeakRef<HDLabelTTF> socialLoginLabel_;
    GxWeakRef<GxSprite> gameServiceSignInIcon_;
    GxWeakRef<GxSprite> gameServiceSignOutIcon_;
    // Null unless the player is online.
    GxWeakRef<GxSprite> cloudBackupIcon_;
    GxWeakRef<GxSprite> cloudDecoration_;
    /// The one that this screen opened last.
    GxWeakRef<TutorialMenu> tutorialMenu_;
};

#pragma once

#include "base/GxWeakRef.h"
#include "ext/TargetedTouchHandlerCapture.h"
#include "scene/GxLayer.h"
#include "ui/RHMenuInterface.h"

#include <array>
#include <functional>
#include <string>

class GxArray;
class GxSprite;
class HDLabelTTF;
class LaboratoryMenu;
class RHCloseButton;

/// The currency bars at the top of a screen. Over the factory it also has the action menu and the alerts.
/// Each topic below names the source file that holds it.
class HUDLayer : public GxLayer, public RHMenuInterface {
public:
    /// By which a HUD is found on its screen.
    static constexpr int kTag = 123;

    // The screens that get something else than the coins, cash and donut bars
    static constexpr const char* kFactoryScreen = "MainGame";
    static constexpr const char* kRaceScreen = "dragRacing";
    static constexpr const char* kCollectionScreen = "CollectionLayer";

    /// Also an alert button's tag, and its row at the right edge from the bottom.
    enum AlertType { kGeneralAlert, kToolAlert, kDonutAlert, kOfferAlert, kAlertTypeCount };
    /// Also a menu button's tag, and its place from the left.
    enum MenuSlot { kEmployees, kCollection, kSocial, kMysteryCards, kQuests, kLaboratory, kMenuSlotCount };

    // ---- Life (HUDLayer.cpp)

    /// `layer` becomes the HUD's child and gets the bars.
    static HUDLayer* create(GxLayer* layer, const std::string& screenName);
    HUDLayer();
    ~HUDLayer() override;
    using GxLayer::init;
    bool init(GxLayer* layer, const std::string& screenName);
    void onEnter() override;
    void onExit() override;
    void exitMenu() override { removeFromParent(); }

    /// The HUD takes touches at GUI level 0 from now on, whatever the argument.
    void setIsMenuLevel(int) { menuLevel_ = 0; }
    float getGameScale() const { return gameScale_; }
    void setGameScale(float scale) { gameScale_ = scale; }
    /// Keeps ads loaded, and the banner out of the player's way.
    void checkAds();

    // ---- The bars (HUDLayerBars.cpp)

    /// Adds the fuel bar.
    GxSprite* getFuelBar();
    void disableFuelBar();
    /// Hides the donuts too: only the fuel bar stays.
    void hideAllButDonuts();
    void restoreAllBar();

    GxSprite* getCommunityButton() const { return communityButton_; }
    void setCommunityButton(GxSprite* button);
    bool getEnableCommunityButton() const { return enableCommunityButton_; }
    void setEnableCommunityButton(bool enabled) { enableCommunityButton_ = enabled; }
    void makeCommunityButtonActive(bool animated);
    void makeCommunityButtonInactive() {}

    // ---- Counting and flashing (HUDLayerCounters.cpp)

    /// One step of the shown numbers towards the player's.
    void update(float seconds) override;
    void updateCoins();
    void updateDonuts();
    void updateFuel();
    void flashCoins();
    void flashCash();
    void flashDonuts();
    void flashFuel();
    void flashXp();
    static int signum(int value);

    double getCurCoins() const { return curCoins_; }
    void setCurCoins(double coins) { curCoins_ = coins; }
    int getCurCash() const { return curCash_; }
    void setCurCash(int cash) { curCash_ = cash; }

    // ---- The action menu (HUDLayerActionMenu.cpp)

    /// Null when the picture doesn't exist.
    GxSprite* addButtonToBottomInterface(const std::string& picture, const std::string& caption, int index);
    /// Only ever opens it.
    void toggleActionMenu();
    void hideActionMenu();
    /// By the player, who goes nowhere else.
    void closeActionMenu();
    /// Whether it is open.
    bool getActionMenu() const { return actionMenuIsOn_; }
    // For tutorials and cut-scenes
    void hideActionMenuAndAlert();
    void unhideActionMenuAndAlert();
    void displayOnlineEventButton();
    void displayNoInternetBubble(GxSprite* sprite, GxPoint offset);

    // ---- Badges and alerts (HUDLayerAlerts.cpp)

    void checkAllNotification();
    // How many things wait in each menu
    static int getNotificationNumberForBreedingMenu();
    static int getNotificationNumberForResearchMenu();
    static int getNotificationNumberForCollectionMenu();
    static int getNotificationNumberForMysteryMenu();
    static int getNotificationNumberForEmployeesMenu();
    static int getNotificationNumberForQuestMenu();
    static int getNotificationNumberForSocialMenu();

    void checkAlert();
    void unhideAlert();
    /// Makes the button when `sprite` is null.
    GxSprite* displayAlertButtonSprite(GxSprite* sprite, const std::string& name, int type);
    GxSprite* makeAlertButtonWithName(const std::string& name, int type);
    void hideAlertButton(int type);
    /// Takes the player to what raised the alert.
    void viewAlert(int type);
    /// Brings the first place that calls for the player to this part of the window's width.
    void aimAtAlert(int type, float across);

    // ---- Banners across the screen, which remove themselves (HUDLayerBanners.cpp)

    // For the current quest
    void missionAccepted();
    void missionFailed();
    void missionCompleted();
    void stageCompleted();
    /// Whether a finished quest or stage is being told right now.
    bool isCelebrating() const;
    /// The icon may be null. `onDone` runs when the banner is gone.
    void drawMissionAccepted(const std::string& title, const std::string& text, GxSprite* icon,
                             std::function<void()> onDone = {});
    static void killObject(GxNode* node);

    // ---- Touches and the scroll bar (HUDLayerTouches.cpp)

    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchMoved(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;
    void onTouchCancelled(const GxTouch& touch) override { letGo(); }
    /// Whether the finger is on anything that can be tapped here.
    bool isOnButton(const GxTouch& touch) const;
    void updateBottomScrollBar();

    // ---- What the buttons open (HUDLayerOpenings.cpp)

    void validateMysteryCard();
    void validateDonutButton();
    void validateCoinButton();
    void validateCashButton();
    void validateEmployee();
    void validateCollection();
    void validateMarketing();
    void validateQuest();
    /// Whether the action menu leads there yet.
    bool isLaboratoryKnown() const { return menuButtons_[kLaboratory].data(); }
    LaboratoryMenu* validateLab();
    void validateOptionButton();
    void displayCommunity();
    void displayRecordingMenu();
    void displayRecordingIcon();
    void hideRecordingIcon();

private:
    static constexpr int kTouchPriority = -20;
    static constexpr float kMenuButtonScale = 2;

    bool isOnFactory() const { return gameScreen_ == kFactoryScreen; }
    static bool isCameraLocked();
    /// A user is logged in, or the cheats stand in for one.
    static bool hasAccount();
    static void click();
    static void showBannerIfWanted();
    static void hideBanner();

    // HUDLayerBars.cpp
    void addCommunityButton();
    void addBars();
    GxSprite* addBar(const std::string& picture, GxPoint position, int zOrder, GxPoint shadowOffset);
    void addDonutBar();
    void adaptBarsToScreen();

    // HUDLayerCounters.cpp
    void addLabels();
    void addFuelLabel();
    void showXpGauge();
    void countCoins();
    void countCash();
    void countXp();
    void advanceFactoryHud();
    void flashBar(GxSprite* bar);

    // HUDLayerActionMenu.cpp
    void addActionMenu();
    void addBottomBar();
    void addCloseButton();
    void addMenuButtons(MenuSlot first, MenuSlot last);
    void placeActionButton();
    void placeOnlineEventButton();
    void scaleActionButtons(float scale);
    void clearActionButtonMarks();
    void greyOutOnlineButtons();
    void markNewButtons();
    void slideMenuIn();
    void slideMenuOut();
    float getBottomBarHeight() const;
    void showMenuBadges();
    void explainGreyButtons();

    // HUDLayerAlerts.cpp
    static int getNotificationNumberForLaboratory();
    void scaleAlerts(float scale);

    // HUDLayerTouches.cpp
    void addScrollBar();
    bool beginOnFactory(const GxTouch& touch);
    bool beginOnLevelBar(const GxTouch& touch);
    /// Enlarges the first button under the finger.
    void holdButton(const GxArray* buttons, const GxTouch& touch, float scale);
    void letGoOfButton();
    void fadeScrollBar();
    /// Whatever becomes of the finger.
    void letGo();
    bool tapCommunityButton(const GxTouch& touch);
    void tapBarsOffFactory(const GxTouch& touch);
    void tapOnFactory(const GxTouch& touch);
    void tapAlerts(const GxTouch& touch);
    void tapMenuButton(GxSprite* button);
    void tapDonutBar();
    void tapMoneyBars(const GxTouch& touch);

    std::string gameScreen_;
    float gameScale_ = 1;
    int menuLevel_ = 0; // The GUI level at which this HUD takes touches.
    GxWeakRef<GxLayer> barLayer_;
    TargetedTouchHandlerCapture touchCapture_{this, kTouchPriority, true};

    // The shown values trail the player's.
    double curCoins_ = 0;
    int curCash_ = 0;
    int curXp_ = 0;

    GxPointer<GxSprite> communityButton_;
    bool enableCommunityButton_ = true;
    GxWeakRef<GxSprite> coinsBar_, cashBar_, levelBar_, donutBar_, fuelBar_;
    GxWeakRef<GxSprite> xpProgressBar_, donutProgressBar_, fuelProgressBar_;
    GxWeakRef<HDLabelTTF> coinsLabel_, cashLabel_, xpLabel_, levelLabel_, donutLabel_, fuelLabel_;

    // The rest exists over the factory only.
    GxWeakRef<GxSprite> actionMenu_; // The button that opens the menu.
    GxWeakRef<GxSprite> onlineEventButton_;
    GxWeakRef<GxSprite> scrollTrack_, scrollThumb_;
    GxWeakRef<GxNode> bottomInterface_; // Holds the menu and the alerts.
    GxWeakRef<GxSprite> bottomBar_, optionButton_;
    GxWeakRef<RHCloseButton> closeButton_;
    std::array<GxWeakRef<GxSprite>, kMenuSlotCount> menuButtons_;
    GxPointer<GxArray> bottomButtons_;
    bool actionMenuIsOn_ = false;
    GxWeakRef<GxSprite> heldButton_;
    float heldButtonScale_ = 1; // When it isn't held.
    int notificationTotal_ = 0;

    std::array<GxWeakRef<GxSprite>, kAlertTypeCount> alertButtons_;
    GxPointer<GxArray> alerts_; // Every alert button that was ever shown.
    bool alertsShown_ = true;   // Whether alerts may show.
    bool alertButtonsShown_ = false;
};

#pragma once

#include "app/FrameBufferOwner.h"
#include "ext/RHDict.h"
#include "quests/TutorialMenuDelegate.h"
#include "ui/Window.h"

#include <array>
#include <vector>

class CategoryPanel;
class GxCallFunc;
class GxProgressTimer;
class HDLabelTTF;
class TutorialMenu;
class Worker;

/// The window that shows one worker, and in which he is fed, equipped, evolved, fused or hired for good.
/// Each topic below names the source file that holds it.
class WorkerDetails : public PopupWindow, public TutorialMenuDelegate, public FrameBufferOwner {
public:
    // ---- Life, touches and tutorials (WorkerDetails.cpp)

    /// Null without a worker. It closes as it opens when he is neither in the roster nor a fighter.
    static WorkerDetails* create(Worker* worker);
    WorkerDetails();
    ~WorkerDetails() override;
    using PopupWindow::init;
    bool init(Worker* worker);
    Worker* getWorker() const { return worker_; }
    GxSprite* getWorkerSprite() const { return workerSprite_; }
    /// A battle goes on when the window closes.
    void setSenderAs(GxNode* sender) { sender_ = sender; }
    /// Called once, when the window closes.
    void setRefreshCallback(GxCallFunc* callback);

    void onEnterTransitionDidFinish() override;
    void onTouchEnded(const GxTouch& touch) override;
    bool canExit() override { return tutorialMenu_.isNull(); }
    void exitMenu() override;
    void cleanup() override;

    void performTutorialActionByName(const std::string& action) override;
    void performTutorialEnding() override;
    void startFuseConsequenceTutorial();

    // ---- Layout (WorkerDetailsLayout.cpp)

    /// Leaves nothing to do but look.
    void hideButton();
    void refreshTexture() override;

    // ---- Level and stats (WorkerDetailsStats.cpp)

    void updateLabelValue(bool animated);

private:
    static constexpr int kLastLevelThatIsFed = 21;
    static constexpr float kButtonScale = 0.6f;
    static constexpr GxColor3B kGreyedOut{100, 100, 100};
    static constexpr GxColor3B kFieldColor{24, 48, 79};
    static constexpr GxColor3B kOrange{255, 158, 0};

    struct StatBox {
        GxWeakRef<HDLabelTTF> number;
        int shown = 0;
    };

    // WorkerDetails.cpp
    void openTutorial(const std::string& name, int zOffset);
    void openDueTutorial();
    void closeTutorial();
    void leaveScreenToPlayer();
    void startItemTutorial();
    void tutorialHasPressFeed();
    void tutorialItemButtonWasPressed();

    // WorkerDetailsLayout.cpp
    void makeWindow();
    void drawHead();
    void drawPortrait();
    /// Sad while he is too tired to work.
    void drawSmiley();
    void updateInfoBox();
    void drawCategoryPanels();
    /// He is temporary, and about to leave.
    bool isTimeUp() const;
    void drawTimer();
    void drawBuyButton();
    void drawItemAndFeedButton();
    void updateItem(bool refresh);
    void drawItemSlots();
    void addItemTap(GxSprite* button);
    void drawEvolveButton();
    void drawUpgradeButton();
    void drawCraftingButton();
    void displayCloseButton();

    // WorkerDetailsStats.cpp
    void updateXpBar(bool animated, bool leveledUp);
    void celebrateLevelUp();
    void celebrate(GxSprite* middle, const char* sound);
    void updateWfLabel();
    void refreshAllLittleBox(bool refresh);
    void makeLittleDataBoxForData(StatBox& box, const std::string& caption, GxPoint share, int bonus, bool isStamina);
    void showInBox(StatBox& box, int value, bool highlight);

    // WorkerDetailsActions.cpp
    bool canBeFed() const;
    void feed();
    void validateItemButton();
    void payToHire();
    void buyWorker();
    void payToEvolve();
    void evolveEmployeeIntoEngineer();
    void validateUpgradeButton();
    void validateCraftingButton();
    RHDict getHiringPrice() const;
    bool isRookie() const;

    GxPointer<Worker> worker_;
    RHDict workerData_;
    /// As it was at the opening: a temporary worker can be hired from it after he has left.
    RHDict workerDataCopy_;
    GxWeakRef<GxNode> sender_;
    GxPointer<GxCallFunc> refreshCallback_;
    int evolvePrice_ = 0, evolveFullPrice_ = 0;
    float evolveDiscount_ = 0;
    /// 0 until the first refresh.
    int shownLevel_ = 0;
    bool canFuse_ = false;

    GxWeakRef<TutorialMenu> tutorialMenu_;
    bool feedTutorialPending_ = false, itemTutorialPending_ = false;

    GxWeakRef<GxSprite> dialogBox_, workerSprite_, smileyIcon_, levelBar_, infoBox_;
    GxWeakRef<GxSprite> feedButton_, itemButton_, buyButton_, evolveButton_, upgradeButton_, closeButton_;
    GxWeakRef<HDLabelTTF> levelLabel_, modelLabel_, wfLabel_, maxStaminaLabel_, itemCountLabel_;
    GxWeakRef<GxProgressTimer> xpBarFill_, xpBarFlash_;
    GxWeakRef<GxNode> itemSlots_, itemIconsNode_, countdown_;
    std::array<StatBox, 4> statBoxes_;
    std::vector<GxWeakRef<CategoryPanel>> categoryPanels_;
};

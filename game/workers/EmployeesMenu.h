#pragma once

#include "quests/TutorialMenuDelegate.h"
#include "ui/Window.h"

#include <optional>
#include <vector>

class EmployeeCard;
class HDLabelTTF;
class TutorialMenu;
class Worker;

/// The list of the workers. A tap on one opens his details, or picks him for an item or a place in the battle team.
class EmployeesMenu : public PopupWindow, public TutorialMenuDelegate {
public:
    enum Order { kByRest, kByWf, kByName };

    // ---- Life, taps and tutorials (EmployeesMenu.cpp)

    static EmployeesMenu* createWithItems();
    /// As a child of the item list it picks who gets the card that is selected there.
    static EmployeesMenu* createWithItemsForItemAttribution();
    EmployeesMenu();
    ~EmployeesMenu() override;
    using PopupWindow::init;
    bool init(bool attribution);
    /// Makes an attribution menu pick for that slot instead.
    void selectBattleWorker(int slot);
    /// An event window is redrawn once the slot is filled.
    void setSender(GxObject* sender) { sender_ = sender; }

    void onEnter() override;
    bool canExit() override { return tutorial_.isNull(); }
    void exitMenu() override;
    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchMoved(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;
    void performTutorialActionByName(const std::string& action) override;
    void performTutorialEnding() override;

private:
    // EmployeesMenu.cpp
    void drawPanel();
    void drawSideButtons();
    void drawDarkBg();
    void openTutorial();
    void tapCard(EmployeeCard* card, const GxTouch& touch);
    void tapRestButton(EmployeeCard* card);
    void assignBattleWorker(Worker* worker);
    void giveItemToEmployee(Worker* worker);
    void openWorkerShop();
    void validateCraftingButton();
    void pointAtTutorialCard();

    // EmployeesMenuList.cpp
    void initSortingButton();
    void createSortingButton(const std::string& text, GxColor3B color, Order order);
    void chooseOrder(Order order);
    void updateSortingButtonVisual();
    void callAllCard();
    void callCard(Worker* worker);
    void emptyAllCard();
    /// No further than the column goes.
    void scrollTo(float y);
    void checkAllCardForRefresh();

    bool attributionMode_ = false;
    std::optional<int> battleSlot_;
    GxWeakRef<GxObject> sender_;

    GxWeakRef<GxNode> panel_, cardLayer_;
    GxWeakRef<GxSprite> headerStrip_, recruitAnimSprite_;
    GxWeakRef<HDLabelTTF> countLabel_;
    GxPointer<GxAction> recruitAnimAction_;
    std::vector<GxWeakRef<GxSprite>> sortButtons_;
    std::vector<GxPointer<EmployeeCard>> cards_;
    Order currentSort_ = kByRest;
    bool sortAscending_ = true;

    GxWeakRef<TutorialMenu> tutorial_;
    GxWeakRef<EmployeeCard> tutorialCard_;
    GxWeakRef<GxSprite> tutorialArrow_;
    /// The tutorial waits for a tap on a rest button.
    bool restButtonStep_ = false;
};

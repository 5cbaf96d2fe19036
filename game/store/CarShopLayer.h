#pragma once

#include "base/GxWeakRef.h"
#include "ext/RHDict.h"
#include "ext/TargetedTouchHandlerCapture.h"
#include "quests/TutorialMenuDelegate.h"
#include "store/StoreCategory.h"
#include "ui/GuiInfo.h"
#include "ui/RHMenuLayer.h"

#include <string>
#include <vector>

class CardRow;
class CategorySelectionBox;
class GxScene;
class GxSprite;
class HDLabelTTF;
class ShopCardInterface;
class TutorialMenu;

/// The store screen: tabs on the left, a row of cards, and a strip with a video button and a tip.
/// Tabs count from 1. First come those of the edition's kinds of models, then one for each further `StoreCategory`.
/// Each topic below names the source file that holds it.
class CarShopLayer : public RHMenuLayer, public TutorialMenuDelegate, private GuiLevelChangeListener {
public:
    /// A tab that lists the models of one category of the catalogue.
    struct ModelTab {
        const char* name;
        const char* titleKey;
        const char* headerKey;
        int catalogueCategory;
    };
    using ModelTabs = std::vector<ModelTab>;

    // ---- The screen (CarShopLayer.cpp)

    static GxScene* scene();
    CarShopLayer();
    ~CarShopLayer() override;
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void cleanup() override;
    /// Safe to repeat.
    void exitMenu() override;

    /// Selects the tab that shows this, and starts its tutorial. The cards follow a moment later.
    void setActiveCategory(StoreCategory category);
    /// Whether another one was selected before.
    bool selectTab(int tab);
    int getSelectedTab() const { return selectedTab_; }
    /// What the selected tab shows.
    StoreCategory getShownCategory() const;
    /// Makes the cards of the selected tab anew, and scrolls back to the first.
    void callLoadNewCategory() { callLoadNewCategoryForced(); }
    void callLoadNewCategoryForced();
    /// While set, the currency bars don't switch the tab.
    virtual bool getScrollBarNodeIsLocked() const { return scrollBarNodeIsLocked_; }
    virtual void setScrollBarNodeIsLocked(bool locked) { scrollBarNodeIsLocked_ = locked; }
    void performTutorialActionByName(const std::string& name) override;
    void performTutorialEnding() override;

    // ---- What the tabs list (CarShopLayerContents.cpp)

    /// A tab's name for analytics.
    static std::string getCategoryString(int tab);
    /// The tabs' titles.
    std::vector<std::string> getItemForMenu() const;

    // ---- The row of cards (CarShopLayerRow.cpp)

    /// Makes one card a frame.
    void update(float seconds) override;
    /// When a sale has ended. The row stays where it is.
    void showNewPrices();
    float getScrollPosition() const;
    void scrollTo(float x);
    /// The last card that meets the screen, from 1.
    int getLastCard() const { return lastCard_; }
    void setLastCard(int number) { lastCard_ = number; }
    /// Selects, and so buys, every coin pack and mystery card of the row: only for a row that was just emptied.
    void updateShopCard(int category);
    void collectAllMysteryCard();

    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchMoved(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;
    void onTouchCancelled(const GxTouch& touch) override { letGoOfCard(); }

    // ---- The strip below the cards (CarShopLayerStrip.cpp)

    void updateRewardedButton();
    void updateTips() { showTips(tipsCategory_); }
    /// One of that category of `TipsData.plist`, until another tab is opened.
    void showTips(const std::string& category);

protected:
    static GxScene* sceneWith(CarShopLayer* store);

    // What an edition's store has
    virtual const ModelTabs& getModelTabs() const;
    virtual StoreCategory getLastCategory() const { return kChestsCategory; }

    static std::string getNameOfTab(const ModelTabs& modelTabs, int tab);

private:
    static constexpr float kScrollStartX = -200;

    void onChangedGuiLevel() override;

    void addShelf();
    void addTabs();
    void addTitle();
    void addCloseButton();
    void onTabChanged(int tab);
    void startTutorialOf(StoreCategory category);
    /// Unless it was seen, or another one is running.
    void offerTutorial(const std::string& name);
    void showTutorial(const std::string& name);

    static RHDict makeDicForType(StoreCardType type, int index);
    static RHDict makeDicForType(StoreCardType type, GxDictionary* data);
    void displayCardForCategory();
    void displayCarCardForCategory(const ModelTab& models);
    void displayOtherCardForCategory(StoreCategory category);
    void queueCards(StoreCardType type, const std::vector<int>& indexes);
    void queueCardsOf(StoreCategory category);
    void queueMysteryCards();
    void queueWorkers();
    void queueGachaMachines();
    /// It turns the cards that still lie face down, or else collects all.
    void updateCollectAllButton();

    void loadNextCard();
    /// The nearest scroll position at which the row reaches from edge to edge.
    float keepInRow(float x) const;
    void updateCardIndexOnScreen();
    void checkLongPress();
    void letGoOfCard();
    void tapButtons(const GxTouch& touch);
    void tapCards(const GxTouch& touch);

    void addBottomStrip();
    void createRewardedButton();
    void putOnStrip(GxNode* node, float x, int zOrder);

    GxWeakRef<GxNode> mainNode_;
    /// Its x is the scroll position.
    GxWeakRef<GxNode> scrollNode_;
    GxPointer<CardRow> rowNode_;
    GxWeakRef<CategorySelectionBox> categoryBox_;
    GxWeakRef<HDLabelTTF> titleLabel_;
    GxWeakRef<GxSprite> collectAllButton_;
    bool collectAllButtonFlips_ = false;
    GxWeakRef<GxSprite> bottomStrip_;
    GxWeakRef<GxSprite> rewardedButton_;
    GxWeakRef<GxNode> tipsNode_;
    GxPointer<TutorialMenu> tutorialMenu_;

    int selectedTab_ = 0;
    std::string tipsCategory_;
    /// The descriptors of the tab's cards.
    std::vector<RHDict> cardQueue_;
    int nextCardIndex_ = 0;
    int lastCard_ = 0;
    bool scrollBarNodeIsLocked_ = false;

    GxWeakRef<ShopCardInterface> pressedCard_;
    double pressTime_ = 0;
    /// The present touch was a long press, so it taps nothing more.
    bool wasLongPress_ = false;
    TargetedTouchHandlerCapture touchCapture_{this, -10, false};
};

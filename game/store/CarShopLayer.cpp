/*
 * Builds the store screen and turns a chosen tab into a fresh row of cards. A tab picked by
 * finger, or by code through selectTab, reaches onTabChanged by way of the selection box; that
 * notes the number and starts a short timer. When the timer fires, the row is emptied and the
 * contents of the shown category are queued anew. Touches are captured from onEnter to onExit,
 * while the menu lock is given back in cleanup.
 */
#include "store/CarShopLayer.h"

#include "actions/GxAction.h"
#include "addons/DeviceInfo.h"
#include "audio/GxAudio.h"
#include "ext/GxAfter.h"
#include "ext/GxLocalize.h"
#include "ext/GxUtils.h"
#include "factory/FactoryHud.h"
#include "factory/HUDLayer.h"
#include "factory/MainGameLayer.h"
#include "platform/AdsService.h"
#include "player/Player.h"
#include "quests/TutorialMenu.h"
#include "scene/GxDirector.h"
#include "scene/GxScene.h"
#include "services/GameManager.h"
#include "store/CardRow.h"
#include "ui/CategorySelectionBox.h"
#include "ui/Layout.h"
#include "ui/RHCloseButton.h"
#include "ui/Rest.h"
#include "ui/ThirdPartLayout.h"

#include <algorithm>
#include <cmath>

namespace {

/// For the HUD and the ad network.
constexpr const char* kScreenName = "CarShopLayer";
constexpr int kStoreTag = 558;
constexpr int kVisibleTabs = 7;
constexpr int kBannerShift = 35;
constexpr int kTutorialZ = 50000;
constexpr int kBuildingTutorialZ = 500000;

/// Tabs that the finger only passes aren't loaded.
constexpr float kSecondsUntilLoad = 0.2f;
// Lets a change of tab find the load that is still waiting and stop it.
constexpr int kPendingLoadTag = 986;

constexpr std::pair<StoreCategory, const char*> kTutorials[] = {
    {kMysteryCardsCategory, "mysteryCard"}, {kDonutsCategory, "donutBar"}, {kFuelCategory, "fuelBar"}};

} // namespace

GxScene* CarShopLayer::scene() {
    return sceneWith(gxCreate<CarShopLayer>());
}

GxScene* CarShopLayer::sceneWith(CarShopLayer* store) {
    GxScene* scene = GxScene::create();
    scene->addChild(store);
    return scene;
}

CarShopLayer::CarShopLayer() {
    if (AdsService::get()->isShowBanner())
        AdsService::get()->showBanner(true, kBannerShift, 0);
}

CarShopLayer::~CarShopLayer() = default;

bool CarShopLayer::init() {
    Player& player = *Player::get();
    AdsService::get()->requestRewardedVideo("");
    GxAudio::get()->playMusic("413853_JamaicaLevel.mp3");
    player.setBackgroundMusicVolume(0.6f);
    player.setShopScene(this);
    if (HUDLayer* hud = factoryHud(); hud && hud->getActionMenu())
        hud->hideActionMenu();

    setTag(kStoreTag);
    addShelf();
    addTitle();
    addBottomStrip();
    addTabs();
    addChild(HUDLayer::create(GxLayer::create(), kScreenName), 1000, HUDLayer::kTag);
    addCloseButton();
    scheduleUpdate();

    const MainGameLayer* factory = player.getMainGameLayer();
    const bool isFirstChoice = factory && factory->isWaitSelectCar(); // The remembered tab may have nothing to buy.
    // Tabs count from 1, so 0 stands for none remembered. Selecting comes last, since it needs the
    // box that addTabs makes.
    if (const int remembered = player.getLastShopCategory(); remembered > 0 && !isFirstChoice)
        selectTab(remembered);
    else
        setActiveCategory(kAllModelsCategory);
    return true;
}

void CarShopLayer::addShelf() {
    mainNode_ = addAt(this, GxNode::create(), centered()).z(4);
    gxScaleNodeToFitSize(addSprite(mainNode_, "shopBackground.png", {0, 0}).z(-10), screenSize());
    // The cards stand on the shelf, which a taller screen stretches away from the middle.
    const float height = screenSize().height;
    // At a height of 320 the drop is 0 and the row's y is -159; at 400 it is 80 * 0.16 = 12.8,
    // rounded to 13, so y is 1 - 200 - 13 = -212.
    const float drop = std::round((height - 320) * 0.16f);
    scrollNode_ = addAt(mainNode_, GxNode::create(), {kScrollStartX, 1 - height / 2 - drop});
    rowNode_ = CardRow::create(CardRow::Axis::Horizontal);
    scrollNode_->addChild(rowNode_, 100);
}

void CarShopLayer::addTitle() {
    const GxSize screen = screenSize();
    // Worked out for the whole screen, then made relative to mainNode_, which stands at the
    // centre. On a width of 568, x is 113 + 12 = 125, and less 284 it is -159.
    const GxPoint onScreen(std::floor(0.2f * screen.width) + 12,
                           screen.height - 10 - ThirdPartLayout().topBarSize.height);
    const float fontSize = DeviceInfo::isTabletDevice() ? 14 : 12;
    titleLabel_ = addLabel(mainNode_, " ", fontSize, onScreen - screen.center()) // The tab's own comes with its cards.
                      .anchor(0, 0.5f)
                      .color({133, 232, 255})
                      .z(-1);
}

void CarShopLayer::addTabs() {
    const ThirdPartLayout layout;
    CategorySelectionBox* tabs = CategorySelectionBox::create(this, getItemForMenu(), kVisibleTabs, layout);
    categoryBox_ = addAt(this, tabs, layout.categoryRect.origin).z(100);
    // The box counts rows from 0 and the store counts tabs from 1; selectTab takes the 1 off
    // again.
    categoryBox_->onChangedCategory([this](unsigned row) { onTabChanged(static_cast<int>(row) + 1); });
}

void CarShopLayer::addCloseButton() {
    RHCloseButton* button = RHCloseButton::create(this, touchCapture_.getPriority());
    addAt(this, button, ofParent(1, 1) + GxPoint{-5, -5}).anchor(1, 1).scale(2).opacity(200).z(10000);
    if (button)
        button->setTouchPredicate([this](const GxTouch&) { return acceptsTouches(); });
}

void CarShopLayer::onEnter() {
    // A second store may have come and gone above this one.
    Player::get()->setShopScene(this);
    // Paired with the release in onExit, so a store covered by another scene holds no touches.
    touchCapture_.capture();
    RHMenuLayer::onEnter();
}

void CarShopLayer::onExit() {
    touchCapture_.release();
    letGoOfCard(); // The finger's end won't reach it.
    RHMenuLayer::onExit();
}

void CarShopLayer::cleanup() {
    tutorialMenu_ = nullptr;
    RHMenuLayer::cleanup();
    locker_.unlock();
}

void CarShopLayer::exitMenu() {
    // A store that was already removed has no parent, so a repeated call can't pop a second scene.
    if (!getParent())
        return;
    // Read before the store is removed: nothing after removeFromParent touches a member, as the
    // store may be gone by then.
    const bool cameFromFactory = locker_.getMenuLevel() == 1;
    Player::get()->setShopScene(nullptr);
    removeFromParent();
    GxDirector::get()->popScene();

    AdsService& ads = *AdsService::get();
    if (cameFromFactory && ads.isShowInterstitialPackage(AdsService::kRegularPackage))
        ads.showInterstitial(kScreenName);
    GameManager::get()->hideBalanceButton();
    ads.showBanner(false, kBannerShift, 0);
}

void CarShopLayer::onChangedGuiLevel() {
    if (categoryBox_)
        categoryBox_->setEnabledTouche(acceptsTouches());
}

// Tabs

void CarShopLayer::setActiveCategory(StoreCategory category) {
    // With 9 model tabs the others start at 10, so kCoinsCategory, the seventh of them, is tab 16.
    // The tutorial is skipped when the tab was selected already.
    const int firstOfOthers = static_cast<int>(getModelTabs().size()) + 1;
    if (selectTab(firstOfOthers + category - kAllModelsCategory))
        startTutorialOf(category);
}

bool CarShopLayer::selectTab(int tab) {
    return categoryBox_->setSelectedRowIndex(tab - 1);
}

StoreCategory CarShopLayer::getShownCategory() const {
    // Tabs 1 to 9 all give kModelKindCategory, since the difference is held at 0; tab 12 gives the
    // third category after it, the mystery cards.
    const int modelTabs = static_cast<int>(getModelTabs().size());
    return static_cast<StoreCategory>(kModelKindCategory + std::max(selectedTab_ - modelTabs, 0));
}

void CarShopLayer::onTabChanged(int tab) {
    selectedTab_ = tab;
    gxLog("CarShopLayer: selected category #%d, now should display it.", tab);
    discard(rewardedButton_);
    // A load still waiting is dropped before the next is started, so passing three tabs in quick
    // succession loads just the last.
    stopActionByTag(kPendingLoadTag);
    gxAfter(this, kSecondsUntilLoad, &CarShopLayer::callLoadNewCategory)->setTag(kPendingLoadTag);
}

void CarShopLayer::callLoadNewCategoryForced() {
    if (!getParent())
        return;
    // The mystery tab replaces this button itself while queueing its cards.
    if (getShownCategory() != kMysteryCardsCategory)
        discard(collectAllButton_);
    rowNode_->clear();
    displayCardForCategory();
    GxAudio::get()->playEffect("click.mp3");
}

// Tutorials

void CarShopLayer::startTutorialOf(StoreCategory category) {
    for (const auto& [itsCategory, name] : kTutorials) {
        if (itsCategory == category && !Player::get()->isTutorialFinished(name))
            showTutorial(name);
    }
    const MainGameLayer* factory = Player::get()->getMainGameLayer();
    // The lock keeps the currency bars from switching the tab away from the buildings.
    // tutorialMenu_ doesn't refer to this menu.
    if (category == kBuildingsCategory && factory && factory->isWaitingShopToBeSelected()) {
        setScrollBarNodeIsLocked(true);
        addChild(TutorialMenu::create("selectTunerShop", 0, this), kBuildingTutorialZ);
    }
}

void CarShopLayer::offerTutorial(const std::string& name) {
    // The check for a running tutorial matters after setActiveCategory, which may have started the
    // same one shortly before the cards are queued.
    if (!Player::get()->isTutorialFinished(name) && !Player::get()->isRunningTutorial())
        showTutorial(name);
}

void CarShopLayer::showTutorial(const std::string& name) {
    tutorialMenu_ = addAt(this, TutorialMenu::create(name, 0, this), {0, 0}).z(kTutorialZ).get();
}

void CarShopLayer::performTutorialActionByName(const std::string& name) {
    if (name != "endMysteryCardTutorial") {
        gxLog("CarShopLayer does not support such TutorialMenuDelegate action: %s", name.c_str());
        return;
    }
    if (tutorialMenu_)
        tutorialMenu_->exitMenu();
    // The gift comes before the reload, so that the row made anew includes the card.
    if (!Player::get()->cheatAreOn())
        Player::get()->addTutorialMysteryCard();
    callLoadNewCategoryForced();
}

void CarShopLayer::performTutorialEnding() {
    letRest(rowNode_); // Who taps beside the bubble sends the speaker away, and means no card.
}

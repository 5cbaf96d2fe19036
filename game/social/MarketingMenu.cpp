#include "social/MarketingMenu.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "brand/BrandDetailsBox.h"
#include "brand/ReputationManager.h"
#include "customers/CustomerCustomisation.h"
#include "ext/GxAfter.h"
#include "ext/GxLocalize.h"
#include "ext/GxUtils.h"
#include "factory/HUDLayer.h"
#include "platform/AdsService.h"
#include "platform/PlatformInterface.h"
#include "player/MarkTags.h"
#include "player/Player.h"
#include "scene/GxDirector.h"
#include "scene/GxScene.h"
#include "services/GameManager.h"
#include "social/RHGameCenterManager.h"
#include "social/RankingMenu.h"
#include "social/SocialManager.h"
#include "storage/DiskDataManager.h"
#include "ui/EventPrompt.h"
#include "ui/ListPanel.h"
#include "ui/ScrollingList.h"
#include "worldmap/WorldMapLayer.h"

#include <cmath>

namespace {

constexpr const char* kWorldMapTutorial = "worldMap";
constexpr int kHubTag = 558;
constexpr int kUpdateMarkerTag = 15;
constexpr float kSlideSeconds = 0.5f;
constexpr float kLongestStepOfATap = 1;
constexpr float kSecondsWithoutTapAfterDrag = 0.3f;
/// The part of the map that its button shows.
constexpr GxRect kMapView{20, 115, 250, 60};

GxAction* slideTo(GxPoint place) {
    return GxEase::exponentialOut(GxMoveTo::create(kSlideSeconds, place));
}

void addScrollHint(GxNode* hub) {
    GxMoveBy* nudge = GxMoveBy::create(1, {5, 0});
    addSprite(hub, "switchBoxArrow.png", ofScreen(1, 0.8f) + GxPoint{-10, 0})
        .anchor(1, 0)
        .flipX()
        .color({0, 111, 160})
        .z(1)
        .tag(11)
        .run(GxRepeatForever::create(GxSequence::create({nudge, nudge->reverse()})))
        .run(GxRepeatForever::create(GxSequence::create({GxFadeIn::create(0.5f), GxFadeOut::create(0.5f)})));
}

void addMapCaptions(GxSprite* button) {
    HDLabelTTF* caption = addLabel(button, GxLocalize("title_marketing_menu_world_map"), 16, {4, 4})
                              .scale(0.5f)
                              .anchor(0, 0)
                              .color({0, 96, 138})
                              .z(100)
                              .shadow({2, -2}, 255);
    Placed(caption->getChildByTag(GxSpriteExt::kShadowTag)).color(kGxWhite);

    const ReputationManager& fame = *ReputationManager::get();
    if (fame.getLastUpdatedGeneralReputation() == fame.getGeneralReputation())
        return;
    const float x = caption->getPosition().x + caption->getBoundingBox().size.width + 2;
    HDLabelTTF* marker = addLabel(button, GxLocalize("lbl_marketing_menu_update"), 16, {x, 4})
                             .scale(0.5f)
                             .anchor(0, 0)
                             .z(100)
                             .tag(kUpdateMarkerTag)
                             .shadow();
    GxSpriteExt::makeSpriteBlink(marker, kGxWhite, {0, 255, 0}, 10, 0.1f);
}

} // namespace

GxScene* MarketingMenu::scene() {
    GxScene* scene = GxScene::create();
    scene->addChild(gxCreate<MarketingMenu>());
    return scene;
}

MarketingMenu::MarketingMenu() = default;

MarketingMenu::~MarketingMenu() = default;

bool MarketingMenu::init() {
    if (!Player::get()->isTutorialFinished("request"))
        initFirstRequest();
    GameManager::get()->logNavigationEvent("SOCIAL_MENU");
    GxAudio::get()->playMusic("399333_FunLevel.mp3");
    Player::get()->setBackgroundMusicVolume(0.6f);
    userNameListener_.beginListen("Event.ChangeUserName", [this] { onChangeUserName(); });
    buildBackground();
    beginTutorials();
    GameManager::get()->updateAllScore();
    return true;
}

void MarketingMenu::onEnter() {
    touchCapture_.capture(kUsualTouchPriority, /*swallows*/ false);
    RHMenuLayer::onEnter();
}

void MarketingMenu::exitMenu() {
    if (!isRunning())
        return;
    if (!Player::get()->isTutorialFinished(kWorldMapTutorial))
        return pushWorldMap();
    userNameListener_.endListen();
    removeFromParent();
    GxAudio::get()->stopMusic();
    GxDirector::get()->popScene();
    if (AdsService::get()->isShowInterstitialPackage(AdsService::kRegularPackage))
        AdsService::get()->showInterstitial("SocialMenu");
}

// Drawing

void MarketingMenu::buildBackground() {
    const GxSize screen = screenSize();
    const float extraHeight = (screen.height / 320 - 1) * 150;
    DiskDataManager::addSpriteFramesWithEncryptedFile("marketingMenu_default.plist");
    GxSprite* background = addSprite(this, "marketingBackground.png", {0, 0}).anchor(0, 0).z(-1);
    gxScaleNodeToFitSize(background, screen);

    setTag(kHubTag);
    addChild(HUDLayer::create(GxLayer::create(), "CarShopLayer"), 10, HUDLayer::kTag);
    if (GxSprite* close = ListPanel::addCloseButton(this, this, {0, 0}).scale(2).z(2))
        close->setPosition(toPoint(screen) - toPoint(close->getBoundingBox().size) * 0.65f);
    addLabel(this, GxLocalize("title_marketing_menu_social"), 22, ofScreen(0.5f, 0.84f) - GxPoint{0, extraHeight / 2})
        .color({255, 140, 0})
        .scale(0.65f)
        .shadow();

    addCardStrip();
    addScrollHint(this);
    drawButton();
    addWorldMapButton(background->getScaleX());
    if (RHGameCenterManager::isGameCenterAvailable()) {
        taps_
            .add(addSprite(this, "googlePlayIconAchievementOn.png", ofScreen(0.8f, 1) + GxPoint{16, -20})
                     .scale(1.8f)
                     .shadow(),
                 &MarketingMenu::displayLeaderBoard)
            .rank(-1);
    }
}

void MarketingMenu::addCardStrip() {
    const float y = screenSize().height / 2 + 32;
    // The avatar's card has had its turn once it is known.
    const float x = (screenSize().width > 480 ? -65 : -10) - (Player::get()->isTutorialFinished("avatar") ? 90 : 0);
    cardStrip_ = addAt(this, GxNode::create(), {-80, y}).z(2).run(slideTo({x, y}));
}

void MarketingMenu::addWorldMapButton(float screenScale) {
    GxTexture* map = ReputationManager::get()->getWorldMap()->getTexture();
    GxSprite* view = map ? GxSprite::createWithTexture(map, kMapView) : GxSprite::create();
    view->setFlipY(true);
    worldMapButton_ = addAt(this, view, ofScreen(0.5f, -0.5f) + GxPoint{-10, -100})
                          .scale(0.75f * screenScale)
                          .run(slideTo(ofScreen(0.5f, 0.5f) + GxPoint{0, -100}));
    if (!Player::get()->isTutorialFinished(kWorldMapTutorial))
        Player::get()->makeIsNewLabelForSprite(view, "left", 1);
    if (map)
        Placed(view).shadow({3, -3}, 120);
    addMapCaptions(view);
    taps_.add(view, &MarketingMenu::displayWorldMap).rank(-2);
}

void MarketingMenu::refreshAllButton() {
    refreshBrandLogo();
    GxTexture* map = ReputationManager::get()->getWorldMap()->getTexture();
    worldMapButton_->setTexture(map);
    if (auto* shadow = dynamic_cast<GxSprite*>(worldMapButton_->getChildByTag(GxSpriteExt::kShadowTag)))
        shadow->setTexture(map);
}

void MarketingMenu::refreshAllNotification() {
    for (GxWeakRef<GxSprite>& card : std::exchange(cards_, {}))
        discard(card);
    drawButton();
    if (Player::get()->isTutorialFinished(kWorldMapTutorial))
        worldMapButton_->removeChildByTag(MarkTags::kNew);
}

void MarketingMenu::refreshTexture() {
    if (!getParent())
        return;
    gxLog("%s : %s", "refreshTexture", "Start MarketingMenu");
    refreshAllButton();
    refreshAllNotification();
}

// Touches

bool MarketingMenu::onTouchBegan(const GxTouch& touch) {
    if (!acceptsTouches())
        return false;
    for (GxSprite* card : cards_) {
        if (GxSpriteExt::doStandardCheck(card, touch)) {
            card->setScale(1.05f);
            break;
        }
    }
    return true;
}

void MarketingMenu::onTouchMoved(const GxTouch& touch) {
    if (!acceptsTouches())
        return;
    const float step = touch.getDelta().x;
    cardStrip_->setPositionX(cardStrip_->getPosition().x + step);
    hasMoved_ |= std::abs(step) > kLongestStepOfATap;
}

void MarketingMenu::onTouchEnded(const GxTouch& touch) {
    for (GxSprite* card : cards_)
        card->setScale(1);
    if (acceptsTouches() && !hasMoved_)
        taps_.tap(touch);
    gxAfter(this, kSecondsWithoutTapAfterDrag, [this] { hasMoved_ = false; });
    gxLog("touch ended has moved%i", hasMoved_);
}

// What the hub opens

void MarketingMenu::validateClick(int tag) {
    Player& player = *Player::get();
    GameManager& services = *GameManager::get();
    const bool worksOffline = tag == kAvatar || tag == kBrand;
    if (!worksOffline && (!PlatformInterface::isConnectedToNet() || !services.getCurrentUser()))
        return player.addPopupWindow(EventPrompt::createForNoInternet(), 1);
    if (!worksOffline && tag != kFriends && !services.isCurrentUserValid())
        return;

    switch (tag) {
    case kAvatar:
        return addAt(this, CustomerCustomisation::create(), {0, 0}).z(100)->setSenderAs(this);
    case kBrand:
        return addAt(this, BrandDetailsBox::create(), {0, 0}).z(150)->setSenderAs(this);
    case kRequests:
        return player.addPopupWindow(ScrollingList::create("Requests", 0, this), 0);
    case kRankings:
        return player.addPopupWindow(RankingMenu::create("Ranking"), 0);
    case kFriends:
        return player.addPopupWindow(ScrollingList::create("Friends", ScrollingList::kInviting, this), 0);
    case kShareCode:
        player.setShallConnectToSocialPlatform(SocialManager::get()->isSessionValid());
        return services.displayReferalCode();
    }
}

void MarketingMenu::displayWorldMap() {
    worldMapButton_->removeChildByTag(kUpdateMarkerTag);
    pushWorldMap();
}

void MarketingMenu::pushWorldMap() {
    GxScene* scene = WorldMapLayer::scene();
    if (auto* map = dynamic_cast<WorldMapLayer*>(scene->getChildByTag(WorldMapLayer::kTag)))
        map->setSenderAs(this);
    GxDirector::get()->pushScene(scene);
}

void MarketingMenu::displayLeaderBoard() {
    if (RHGameCenterManager::isGameCenterAvailable())
        RHGameCenterManager::showAchievements([] {});
}

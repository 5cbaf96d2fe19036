/*
 * Runs the social hub: a sliding strip of cards, a button that shows part of the world map, and
 * the windows that open from them. init starts the listeners, builds the picture and then begins
 * the tutorials; news of requests or friends redraws the cards. A drag moves the strip through
 * settleStripAt, which keeps it in range and sets the arrows, while a finished touch goes to
 * taps_. validateClick decides what a tag opens and whether that needs a connection. The world map
 * is pushed as a scene above this one.
 */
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
#include "scene/GxTouchDispatcher.h"
#include "services/GameManager.h"
#include "social/RHGameCenterManager.h"
#include "social/RankingMenu.h"
#include "social/SocialManager.h"
#include "storage/DiskDataManager.h"
#include "ui/EventPrompt.h"
#include "ui/ListPanel.h"
#include "ui/Palette.h"
#include "ui/ScrollingList.h"
#include "worldmap/WorldMapLayer.h"

#include <algorithm>

namespace {

constexpr const char* kWorldMapTutorial = "worldMap";
constexpr int kHubTag = 558;
constexpr int kUpdateMarkerTag = 15;
constexpr float kSlideSeconds = 0.5f;
constexpr float kStripMargin = 2;
/// The part of the map that its button shows.
constexpr GxRect kMapView{20, 115, 250, 60};

GxAction* slideTo(GxPoint place) {
    return GxEase::exponentialOut(GxMoveTo::create(kSlideSeconds, place));
}

/// The side is -1 for the left edge, 1 for the right one.
GxNode* addScrollHint(GxNode* hub, float side) {
    GxMoveBy* nudge = GxMoveBy::create(1, {5 * side, 0});
    // Side -1 gives the left edge plus 14, side 1 the right edge less 14, so both arrows stand
    // just inside the screen; each nudges 5 outward and back.
    return addSprite(hub, "switchBoxArrow.png", ofScreen(0.5f + side / 2, 0.5f) + GxPoint{-14 * side, -36})
        .flipX(side > 0)
        .scale(1.4f)
        .color({0, 111, 160})
        .z(1)
        .run(GxRepeatForever::create(GxSequence::create({nudge, nudge->reverse()})));
}

// The outer band reaches 3 past the button on each side and the inner one 2, which leaves a brown
// rim of 1 around a pale one of 2. The dark band backs the captions, whose height of 6.5 is half
// of its 13.
void addMapFrame(GxSprite* button) {
    const GxSize size = button->getContentSize();
    addBand(button, {size.width + 6, size.height + 6}, {122, 75, 45}, centered()).z(-2);
    addBand(button, {size.width + 4, size.height + 4}, {255, 214, 160}, centered()).z(-1);
    addBand(button, {size.width, 13}, {16, 44, 84}, {0, 0}).anchor(0, 0).opacity(200);
}

void addMapCaptions(GxSprite* button) {
    addLabel(button, GxLocalize("title_marketing_menu_world_map"), 16, {4, 6.5f}).scale(0.5f).anchor(0, 0.5f).z(100);
    const ReputationManager& fame = *ReputationManager::get();
    // The marker is added only while the general reputation is above the last updated figure; when
    // they are equal there is none.
    if (fame.getLastUpdatedGeneralReputation() >= fame.getGeneralReputation())
        return;
    HDLabelTTF* marker =
        addLabel(button, GxLocalize("lbl_marketing_menu_update"), 16, ofParent(1, 0) + GxPoint{-4, 6.5f})
            .scale(0.5f)
            .anchor(1, 0.5f)
            .z(100)
            .tag(kUpdateMarkerTag)
            .shadow();
    GxSpriteExt::makeSpriteBlink(marker, kGxWhite, kBrightGreen, 10, 0.1f);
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
    // Puts the redraw off instead of doing it inside the event's own call. Both listeners below
    // share it.
    const auto refreshCards = [this] { scheduleOnce(&MarketingMenu::refreshAllNotification, 0); };
    requestsListener_.beginListen("Event.UpdateReqiest", refreshCards);
    friendsListener_.beginListen("Event.NewFriend", refreshCards);
    buildBackground();
    beginTutorials();
    GameManager::get()->updateAllScore();
    GuiInfo::registerChangeListener(this);
    return true;
}

void MarketingMenu::onEnter() {
    touchCapture_.capture(kUsualTouchPriority, /*swallows*/ false);
    RHMenuLayer::onEnter();
}

void MarketingMenu::exitMenu() {
    if (!isRunning())
        return;
    // Until the map's tutorial is done, closing leads to the map instead. The menu stays
    // underneath, so its listeners must go on.
    if (!Player::get()->isTutorialFinished(kWorldMapTutorial))
        return pushWorldMap();
    // The callbacks hold a bare pointer to this menu, so they end before it leaves its parent. The
    // lines after removeFromParent use no member, and should stay so in case that call frees the
    // menu.
    userNameListener_.endListen();
    requestsListener_.endListen();
    friendsListener_.endListen();
    removeFromParent();
    GxAudio::get()->stopMusic();
    GxDirector::get()->popScene();
    if (AdsService::get()->isShowInterstitialPackage(AdsService::kRegularPackage))
        AdsService::get()->showInterstitial("SocialMenu");
}

// Drawing

void MarketingMenu::buildBackground() {
    const GxSize screen = screenSize();
    // Zero on a screen 320 high. A height of 384 gives 0.2 * 150 = 30, and the title moves down by
    // half of that, 15.
    const float extraHeight = (screen.height / 320 - 1) * 150;
    DiskDataManager::addSpriteFramesWithEncryptedFile("marketingMenu_default.plist");
    GxSprite* background = addSprite(this, "marketingBackground.png", {0, 0}).anchor(0, 0).z(-1);
    gxScaleNodeToFitSize(background, screen);

    setTag(kHubTag);
    addChild(HUDLayer::create(GxLayer::create(), "CarShopLayer"), 10, HUDLayer::kTag);
    ListPanel::addCloseButton(this, this, toPoint(screen) - GxPoint{20, 20}).scale(2).z(2);
    addLabel(this, GxLocalize("title_marketing_menu_social"), 22, ofScreen(0.5f, 0.827f) - GxPoint{0, extraHeight / 2})
        .color({255, 140, 0})
        .scale(0.5f)
        .shadow();

    addCardStrip();
    addWorldMapButton(std::min(background->getScaleX(), background->getScaleY()));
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
    // Starts at -80 and slides to its settled place. A screen 568 wide asks for -65, or for -155
    // once the avatar is known. settleStripAt reads cards_ and sets both arrows, so drawButton and
    // the arrows must come before it.
    cardStrip_ = addAt(this, GxNode::create(), {-80, y}).z(2);
    drawButton();
    leftHint_ = addScrollHint(this, -1);
    rightHint_ = addScrollHint(this, 1);
    cardStrip_->runAction(slideTo({settleStripAt(x), y}));
}

// Takes the wished x of the strip and returns the allowed one; needs at least one card, with the
// cards in order from left to right. With cards 100 wide at 60 and 660 on a screen of 480, reach
// is 52, showsFirst -8 and showsLast -232, so -300 becomes -232 and only the left arrow shows.
float MarketingMenu::settleStripAt(float x) {
    const float reach = cards_.front()->getContentSize().width / 2 + kStripMargin;
    const float showsFirst = reach - cards_.front()->getPosition().x;
    const float showsLast = screenSize().width - reach - cards_.back()->getPosition().x;
    // When all cards fit, the bounds can be the wrong way round for std::clamp, which needs the
    // lower one first. The strip is centred instead, and neither arrow shows.
    const bool allFit = showsLast >= showsFirst;
    x = allFit ? (showsFirst + showsLast) / 2 : std::clamp(x, showsLast, showsFirst);
    leftHint_->setVisible(x < showsFirst - kStripMargin);
    rightHint_->setVisible(x > showsLast + kStripMargin);
    return x;
}

void MarketingMenu::addWorldMapButton(float screenScale) {
    GxTexture* map = ReputationManager::get()->getWorldMap()->getTexture();
    GxSprite* view = map ? GxSprite::createWithTexture(map, kMapView) : GxSprite::create();
    view->setFlipY(true);
    worldMapButton_ = addAt(this, view, ofScreen(0.5f, -0.5f) + GxPoint{-10, -100})
                          .scale(0.75f * screenScale)
                          .run(slideTo(ofScreen(0.5f, 0.168f)));
    const GxSize size = kMapView.size;
    // The coasts' rectangle is counted from the opposite end to the map's. kMapView spans 115 to
    // 175, so the top is kMapHeight - 175.
    const float top =
        ReputationManager::kMapHeight - kMapView.origin.y - size.height; // The map's texture is upside down.
    addAt(view, GxSprite::createOrEmpty("worldCoasts.png", {kMapView.origin.x, top, size.width, size.height}),
          centered());
    if (!Player::get()->isTutorialFinished(kWorldMapTutorial))
        Player::get()->makeIsNewLabelForSprite(view, "left", 1)->setPosition({20, size.height - 8});
    addMapFrame(view);
    addMapCaptions(view);
    taps_.add(view, &MarketingMenu::displayWorldMap).rank(-2);
}

void MarketingMenu::refreshAllButton() {
    refreshBrandLogo();
    worldMapButton_->setTexture(ReputationManager::get()->getWorldMap()->getTexture());
}

void MarketingMenu::refreshAllNotification() {
    // The exchange empties cards_ before the old sprites are discarded, so the loop runs over a
    // list of its own and drawButton starts from an empty one.
    for (GxWeakRef<GxSprite>& card : std::exchange(cards_, {}))
        discard(card);
    drawButton();
    if (Player::get()->isTutorialFinished(kWorldMapTutorial))
        worldMapButton_->removeChildByTag(MarkTags::kNew);
}

void MarketingMenu::onChangedGuiLevel() {
    // A menu that is not running or takes no touches lets the change pass without a redraw.
    if (isRunning() && acceptsTouches())
        gxAfter(this, 0, &MarketingMenu::refreshAllNotification);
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
    // The touch is kept even when it hits no card, so that a drag from anywhere can move the
    // strip.
    return true;
}

void MarketingMenu::onTouchMoved(const GxTouch& touch) {
    if (acceptsTouches())
        cardStrip_->setPositionX(settleStripAt(cardStrip_->getPosition().x + touch.getDelta().x));
}

void MarketingMenu::onTouchEnded(const GxTouch& touch) {
    // Comes before the check, so a card enlarged by onTouchBegan returns to its size even if the
    // menu has stopped accepting touches meanwhile.
    for (GxSprite* card : cards_)
        card->setScale(1);
    if (acceptsTouches())
        taps_.tap(touch);
    gxLog("touch ended has moved%i", GxTouchDispatcher::get()->isDrag());
}

// What the hub opens

void MarketingMenu::validateClick(int tag) {
    Player& player = *Player::get();
    GameManager& services = *GameManager::get();
    const bool worksOffline = tag == kAvatar || tag == kBrand;
    // Everything but the avatar and the brand needs a connection and a current user, else a notice
    // opens. After that the friends' list is let through without a valid user, while the other
    // tags do nothing.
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
    // Tells the map layer which menu opened it. The scene is pushed even when no such layer is
    // found.
    if (auto* map = dynamic_cast<WorldMapLayer*>(scene->getChildByTag(WorldMapLayer::kTag)))
        map->setSenderAs(this);
    GxDirector::get()->pushScene(scene);
}

void MarketingMenu::displayLeaderBoard() {
    if (RHGameCenterManager::isGameCenterAvailable())
        RHGameCenterManager::showAchievements([] {});
}

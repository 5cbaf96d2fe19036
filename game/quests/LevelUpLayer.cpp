/*
 * Draws the screen for a new level and settles what that level brings. init() hangs the number,
 * the buttons and a tag line on one picture, sends a parade of cars across and starts the balloon
 * timer, whose last tick lays out the piles. A completed login draws the buttons again. Sharing
 * and skipping both end in exitMenu(), which queues hints, hands out offers, pops the scene and
 * pays what was left lying. The flag closed_ keeps all this from running twice.
 */
#include "quests/LevelUpLayer.h"

#include "actions/GxActions.h"
#include "addons/DeviceInfo.h"
#include "audio/GxAudio.h"
#include "base/GxRandom.h"
#include "base/GxText.h"
#include "brand/BrandManager.h"
#include "customers/CustomerManager.h"
#include "events/EventManager.h"
#include "events/Rewards.h"
#include "ext/GxAfter.h"
#include "ext/GxLocalize.h"
#include "ext/GxParticleEffects.h"
#include "ext/RHArray.h"
#include "factory/MainGameLayer.h"
#include "platform/AdsService.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "products/CarRenderer.h"
#include "scene/GxDirector.h"
#include "scene/GxScene.h"
#include "services/GameManager.h"
#include "social/SocialManager.h"
#include "storage/DiskDataManager.h"
#include "ui/Flourishes.h"
#include "ui/Layout.h"
#include "ui/Palette.h"

namespace {

constexpr int kTouchPriority = -150000;
constexpr int kAbovePilesZ = 1000;
constexpr int kMostBalloons = 10;
constexpr int kParadeLength = 9;
constexpr float kPictureHeight = 384;
constexpr float kCaptionFontSize = 8;
constexpr int kFirstBuildingLevel = 5;
constexpr int kRatingLevel = 7;
constexpr float kSecondsUntilHint = 1;
constexpr const char* kLevelGift = "amazingProgress";
/// Kept among the variables of that event.
constexpr const char* kLastLevel = "lastLevel";

/// How much higher the picture is than the screen.
float overhangOf(const GxNode* picture) {
    // The picture is centred, so half of this hangs out at the top and half at the bottom. At
    // scale 1 on a screen 320 high it is 384 - 320 = 64, or 32 at each edge.
    return picture->getScaleX() * kPictureHeight - screenSize().height;
}

bool isStillToCome(const char* tutorial) {
    return !Player::get()->isRunningTutorial() && !Player::get()->isTutorialFinished(tutorial);
}

// True only while the player owns exactly one shop, has no construction pending, and has finished
// the sales tutorial with no other one running.
bool needsASecondShop() {
    const Player* player = Player::get();
    return player->getCommercialShopLine()->count() == 1 &&
           RHDict(player->getPendingConstructionData()).getInt("isBuilding") == 0 && !player->isRunningTutorial() &&
           player->isTutorialFinished("carIsReadyToSale");
}

// The delayed calls are bound to the factory layer and not to this screen, which exitMenu() pops
// right afterwards. Each condition is tested by itself, so one level can queue several hints.
void queueHints(int level) {
    const Player* player = Player::get();
    MainGameLayer* factory = player->getMainGameLayer();
    if (!factory)
        return;
    if (level >= kFirstBuildingLevel && needsASecondShop())
        gxAfter(factory, kSecondsUntilHint, &MainGameLayer::tutorialDisplayFirstBuilding);
    if (level >= kRatingLevel && isStillToCome("rate5Stars"))
        gxAfter(factory, kSecondsUntilHint, &MainGameLayer::tutorialDisplayRateNow);
    if (level >= player->getTwitterTutorial() && isStillToCome("followTwitter"))
        gxAfter(factory, kSecondsUntilHint, &MainGameLayer::tutorialDisplayTwitter);
    if (level >= player->getLikeOnFacebookTutorial() && isStillToCome("likeOnFacebook"))
        gxAfter(factory, kSecondsUntilHint, &MainGameLayer::tutorialDisplayLikeUsOnFacebook);
}

RHDict offerNamed(const char* name) {
    return RHDict(EventManager::get()->getCustomOfferData()).getDictionary(name);
}

// Finishing the tutorial of the same name is what makes this a one-time offer, since
// isStillToCome() is false from then on. If another tutorial is running, nothing is marked and a
// later level can try again.
void offerReferral(int level) {
    constexpr const char* kReferralOffer = "promoteReferralCode";
    if (level < Player::get()->getPromoteReferralCodeTreshold() || !isStillToCome(kReferralOffer))
        return;
    EventManager::get()->addCustomEventByName(kReferralOffer, EventManager::get()->getCustomOfferData());
    Player::get()->finishTutorial(kReferralOffer);
}

/// One that is still on begins anew.
void startSale(const char* name) {
    EventManager& events = *EventManager::get();
    // The old event has to go before the new one is added under the same name.
    events.withdrawEvent(name);
    const RHDict source = RHDict::create();
    // The event gets a copy, so that it doesn't share its dictionary with the offer data.
    source.setDictionary(name, offerNamed(name).copy());
    events.addCustomEventByName(name, source);
}

} // namespace

GxScene* LevelUpLayer::scene() {
    return GxScene::createWithChild(create());
}

LevelUpLayer* LevelUpLayer::create() {
    return gxCreate<LevelUpLayer>();
}

LevelUpLayer::LevelUpLayer() : MenuScreen(kTouchPriority) {}

LevelUpLayer::~LevelUpLayer() {
    // The player may be gone already when the game shuts down, hence the test.
    if (Player* player = Player::get())
        player->setCanShowLevelUp(true);
    gxLog("~LevelUpLayer");
}

// drawLevel() must come first, because it creates picture_, on which the buttons, the tag line and
// the balloons are placed.
bool LevelUpLayer::init() {
    const int level = Player::get()->getGeneralPlayerLevel();
    GameManager::get()->logGameEvent("LEVEL_UP", {{"Level Reached", std::to_string(level)}});
    GxAudio::get()->playMusic("victoryFXA.mp3");
    Player::get()->setBackgroundMusicVolume(0.6f);
    GxAudio::get()->playEffect("applause.mp3");

    drawLevel();
    displayButtons();
    makeAngelCar();
    drawTagLine();
    // Level 3 gets 6 balloons; from level 5 on it is the full 10. At one every 0.1 seconds, the
    // piles follow after a second at most.
    balloonsToSpawn_ = std::min(kMostBalloons, 2 * level);
    schedule(&LevelUpLayer::spawnABalloon, 0.1f);
    // The login decides the colours and sides of the buttons, so they are built anew.
    loginListener_.beginListen("Event.SocialLoginComplete", [this] { displayButtons(); });
    return true;
}

void LevelUpLayer::drawLevel() {
    picture_ =
        addSprite(this, "levelUP.png", ofScreen(0.5f, 0.5f)).scale(DeviceInfo::isTabletDevice() ? 1.333f : 1).z(-2);
    addAt(picture_, GxParticleExplosionStars::create(40), ofScreen(0.5f, 0.5f)).scale(3).z(30);

    const std::string level = std::to_string(Player::get()->getGeneralPlayerLevel());
    HDLabelTTF* number =
        addLabel(picture_, level, 40, ofParent(0.49f, 0.58f)).scale(1.5f).color(kBrightGold).shadow({0, -2}, 140).z(12);
    Placed(Player::get()->makeRayOfLight2ForSprite(number)).scale(0.5f).z(-2);
    // Both jolts run at once: the number grows by half and turns by 10 degrees in 0.2 seconds,
    // then each action is undone by its reverse. The casts give the list one common element type.
    for (GxAction* jolt :
         {static_cast<GxAction*>(GxScaleBy::create(0.2f, 1.5f)), static_cast<GxAction*>(GxRotateBy::create(0.2f, 10))})
        number->runAction(GxSequence::create({jolt, jolt->reverse()}));
    levelLabel_ = number;
}

void LevelUpLayer::drawTagLine() {
    const RHDict table = DiskDataManager::loadTable("LevelData.plist");
    const RHArray lines = table.getLocalizedArray("tagLine");
    // Without lines there is nothing to draw from, and the random index below needs at least one.
    if (lines.count() == 0)
        return;
    addColoredText(picture_, lines.getLocalizedStringAt(gxRandomBelow(lines.count()))->getText(), 10,
                   ofParent(0.5f, 0) + GxPoint{0, 89}, screenSize().width * 0.8f + 4, {kBrightGold});
}

void LevelUpLayer::makeAngelCar() {
    const float left = -100;
    const float right = screenSize().width + 100;
    for (int row = 1; row <= kParadeLength; ++row) {
        // Models and paints are numbered from 1, while the random number starts at 0.
        const int model = 1 + gxRandomBelow(CarLockManager::get()->getTotalNumberOfCar());
        const int paint = 1 + gxRandomBelow(BrandManager::get()->getCountPaintColors());
        GxSprite* avatar = CarRenderer::get()->renderAvatarOfCar(this, model, paint, false, false);
        if (!avatar)
            continue;
        // The renderer may have attached the avatar to this layer already, and a node can't be
        // added twice.
        if (!avatar->getParent())
            addChild(avatar);
        // Odd rows fly to the left and even rows to the right. Rows are 40 apart, from 40 below
        // the top edge for row 1 to 360 below it for row 9. Both ends of the flight lie 100
        // outside the screen.
        const bool fliesLeft = row % 2 == 1;
        const float y = screenSize().height - 40 * row;
        avatar->setFlipX(fliesLeft);
        avatar->setPosition({fliesLeft ? right : left, y});
        avatar->runAction(GxMoveTo::create(1, {fliesLeft ? left : right, y}));
    }
}

// The buttons

void LevelUpLayer::displayButtons() {
    // Runs again after a login, so the earlier pair is removed first.
    discard(shareButton_);
    discard(skipButton_);
    // The green button at the right is the one that the player is meant to press.
    const bool isLoggedIn = SocialManager::get()->isSessionValid();
    // Lifts the buttons over the part of the picture that is cut off at the bottom. Their
    // positions are in the picture's own units, hence the division by its scale: an overhang of 64
    // at scale 1 gives 64 / 2 / 1 - 2 = 30.
    const GxPoint rise{0, overhangOf(picture_) / 2 / picture_->getScaleX() - 2};
    const Place left = ofParent(0.35f, 0.08f) + rise;
    const Place right = ofParent(0.65f, 0.08f) + rise;
    shareButton_ = addButton(picture_, isLoggedIn ? "greenButtonFB.png" : "blueButtonFB.png",
                             GxLocalize("btn_level_up_ok_and_share"), kCaptionFontSize, isLoggedIn ? right : left)
                       .attract();
    skipButton_ = addButton(picture_, isLoggedIn ? "blueButton.png" : "greenButton.png",
                            GxLocalize("btn_level_up_skip"), 11, isLoggedIn ? left : right);
    shareButton_->setZOrder(kAbovePilesZ); // For the sake of its bubble.
    drawDonutsRewardForButton(shareButton_);
    taps_.add(shareButton_, &LevelUpLayer::share).withoutPress();
    taps_.add(skipButton_, &LevelUpLayer::exitMenu);
}

void LevelUpLayer::drawDonutsRewardForButton(GxSprite* button) {
    addShareReward(button, 0.4f);
}

void LevelUpLayer::share() {
    // Without a connection the screen stays open, so the player can try again or skip.
    if (!PlatformInterface::isConnectedToNet())
        return showBubbleAbove(shareButton_, "lbl_hud_no_internet_bubble");
    // The login may finish after the player has left, so the callback holds the screen weakly and
    // does nothing once it is gone.
    SocialManager::get()->connect(false, [screen = GxWeakRef<LevelUpLayer>(this)](bool connected) {
        if (connected && screen)
            GxSpriteExt::validateButton(screen->shareButton_, screen, &LevelUpLayer::postOnFB);
    });
}

void LevelUpLayer::postOnFB() {
    // The button's action can arrive after the screen has closed. Posting then would pay the share
    // reward for a screen that is already settled.
    if (closed_)
        return;
    SocialManager::get()->postLevelUp();
    payShareReward(picture_, shareButton_->getPosition());
    exitMenu();
}

void LevelUpLayer::bringOffers() {
    // A reward may have lifted the player over several levels at once.
    const RHDict memory = EventManager::get()->getVariableForEventIdentifier(kLevelGift);
    const int level = Player::get()->getGeneralPlayerLevel();
    // Starts just after the last level handled; if none is recorded, only the current level
    // counts. With 43 recorded and level 46 reached, it visits 44, 45 and 46 and starts the sale
    // of level 44. If the record equals the level, the loop doesn't run, so a repeated call gives
    // nothing.
    for (int reached = memory.getInt(kLastLevel, level - 1) + 1; reached <= level; ++reached) {
        if (reached == 44)
            startSale("superDiscount2");
        if (reached == 66 || reached == 90)
            startSale("superDiscount3");
        // Separate from the tests above, so level 90 brings both a sale and a gift.
        if (reached % 10 == 0)
            Rewards::deliver(kLevelGift, offerNamed(kLevelGift));
    }
    // Recorded after the loop, which needs the old value, and flagged for saving so that the same
    // levels aren't rewarded again in a later session.
    memory.setInt(kLastLevel, level);
    Player::get()->setShallSaveEventData(true);
}

void LevelUpLayer::exitMenu() {
    // Sets the flag and tests its old value in one step, so a second call, even from within this
    // one, returns here.
    if (std::exchange(closed_, true))
        return;
    // Login events and input are cut off first, so that nothing rebuilds the buttons or collects a
    // pile while the screen is closing.
    loginListener_.endListen();
    setKeypadEnabled(false);
    touchCapture_.release();

    const int level = Player::get()->getGeneralPlayerLevel();
    queueHints(level);
    offerReferral(level);
    bringOffers();
    GxDirector::get()->popScene();
    EventManager::get()->checkAllEventDrivenAction();
    // This still uses the layer's lists and picture, so the layer has to outlive popScene().
    gatherAllRemainingRewards();
    if (AdsService::get()->isShowInterstitialPackage(AdsService::kExtraPackage))
        AdsService::get()->showInterstitial("LevelUpLayer");
}

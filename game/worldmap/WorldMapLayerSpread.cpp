/*
 * Runs the map's tutorial and the spread of fame. The tutorial menu calls
 * performTutorialActionByName, which leads from placing the factory through a demonstration to
 * endTutorial, where the controls that init held back appear. On later visits updateWorldMap
 * divides the fans gained since the last update into small scheduled steps, and each step repaints
 * the map and celebrates new blots with rewards and hearts. demo_ and landChecker_ mark the phase:
 * while they are set, the texture comes from the demonstration and taps go to the placing.
 */
#include "worldmap/WorldMapLayer.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxNumbers.h"
#include "base/GxRandom.h"
#include "brand/BrandManager.h"
#include "brand/ReputationManager.h"
#include "customers/CustomerManager.h"
#include "ext/ColoredLabelWord.h"
#include "ext/GxAfter.h"
#include "ext/GxCallLambda.h"
#include "ext/GxLocalize.h"
#include "ext/StringUtils.h"
#include "factory/JumpingIcon.h"
#include "graphics/GxRenderTexture.h"
#include "player/Player.h"
#include "quests/TutorialMenu.h"
#include "ui/Layout.h"
#include "worldmap/WorldMapTapChecker.h"

#include <cmath>

namespace {

constexpr int kDemoSteps = 150;
constexpr float kSecondsPerDemoStep = 0.05f;
constexpr float kDemoGrowthPerStep = 1.005f;
constexpr float kFirstDemoGain = 70000;

constexpr int kSpreadSteps = 100;
constexpr float kSecondsPerSpreadStep = 0.016f;
constexpr int kMostRewardsPerStep = 10;
constexpr float kDonutPercent = 55;
constexpr float kHeartSeconds = 5;
constexpr int kHeartTag = 77;

RHDict makeLoveMessage() {
    const RHArray messages = RHDict(CustomerManager::get()->getAllDialog()).getArrayEx("loveMessage");
    const RHDict entry = messages.getDictionaryExAt(static_cast<int>(gxRandomBelow(messages.count())));
    // A fresh dictionary, so that filling in the brand name leaves the shared dialog data as it
    // was. The name is escaped because it could contain what the label reads as colour codes.
    const RHDict message = RHDict::create();
    message.setString("type", entry.getString("type"));
    message.setString("content", StringUtils::format1arg(entry.getLocalizedString("content"),
                                                         escapeColoredLabelCodes(BrandManager::get()->getBrandName())));
    return message;
}

/// Its bubble would cover that of a heart here.
bool isHeartNear(const GxNode& map, GxPoint place) {
    for (const GxNode* child : map.getChildren()) {
        // Both distances must be small: a heart 61 across and 21 up is near, one 62 across is not.
        const GxPoint distance = child->getPosition() - place;
        if (child->getTag() == kHeartTag && std::abs(distance.x) < 62 && std::abs(distance.y) < 22)
            return true;
    }
    return false;
}

} // namespace

// The tutorial

void WorldMapLayer::displayTutorialStep(int page) {
    tutorial_ = TutorialMenu::create(kTutorial, page, this);
    addChild(tutorial_, 10);
}

void WorldMapLayer::performTutorialActionByName(const std::string& action) {
    if (action == "placeFactoryOnMap")
        beginPlacing();
    else if (action == "demonstrateHowReputationWork")
        demonstrate();
    else if (action == "tutorialIsFinished")
        endTutorial();
    else
        gxLog("WorldMapLayer does not support such TutorialMenuDelegate action: %s", action.c_str());
}

// From here until OK is tapped, landChecker_ sends finished taps to touchWhilePlacing.
void WorldMapLayer::beginPlacing() {
    tutorial_->hideCharacter();
    GxAction* blink = GxSequence::create({GxFadeTo::create(0.2f, 100), GxFadeTo::create(0.2f, 255)});
    cursor_ = addLabel(map_, "x", 8, {0, 0}).z(2).run(GxRepeatForever::create(blink));
    landChecker_ = WorldMapTapChecker::create();
}

void WorldMapLayer::touchWhilePlacing(const GxTouch& touch) {
    // The button is tested before the map, or a tap on it could also move the cursor to the land
    // behind it. Clearing landChecker_ ends the placing at once, so a second tap does not confirm
    // again.
    if (GxSpriteExt::doStandardCheck(okButton_, touch)) {
        landChecker_ = nullptr;
        return GxSpriteExt::validateButton(okButton_, this, &WorldMapLayer::confirmFactoryPosition);
    }
    const GxPoint place = map_->convertTouchToNodeSpace(touch);
    if (!landChecker_->tapsOnLand(place) || (tutorial_ && tutorial_->isTouchOnBottomOrTopBar(touch)))
        return;
    cursor_->setPosition(place);
    // Appears with the first valid place and is made once, so the factory cannot be confirmed
    // before a spot on land is chosen.
    if (!okButton_) {
        const GxPoint inTopBar = ofScreen(0.88f, 1) - GxPoint{0, getTopBarHeight() / 2};
        okButton_ = addButton(this, "greenButton.png", GxLocalize("btn_ok"), 16, inTopBar)
                        .z(1000)
                        .scale(map_->getScale() / 2)
                        .attract();
    }
}

// The cursor is a child of the map, so its position is already in the map coordinates that the
// manager stores and the marker uses.
void WorldMapLayer::confirmFactoryPosition() {
    const GxPoint place = cursor_->getPosition();
    ReputationManager& fame = *ReputationManager::get();
    fame.setMapUserPosition(place);
    fame.setFactoryPositionX(place.x);
    fame.setFactoryPositionY(place.y);
    Player::get()->setShallSaveBrandData(true);
    discard(okButton_);
    cursor_->runAction(GxScaleTo::create(0.1f, 0));

    displayPositionMarker();
    // The target is read before the marker is lifted by 200; the other way round it would drop to
    // where it already hangs. The next page waits until it has landed.
    GxAction* drop = GxJumpTo::create(0.3f, marker_->getPosition(), 0, 2);
    marker_->setPosition(place + GxPoint{0, 200});
    marker_->runAction(GxSequence::create({drop, GxCallFunc::create(tutorial_, &TutorialMenu::displayNextPage)}));
}

// Plays 150 steps of 0.05 seconds, about 7.5 seconds, on a manager of its own at the same factory
// position. fansLabel_ is borrowed for the large count and discarded at the end, before
// displayReputationLabel makes the lasting one.
void WorldMapLayer::demonstrate() {
    GxAudio::get()->stopMusic();
    GxAudio::get()->playEffect("frenchHorn.mp3");
    demo_ = gxCreate<ReputationManager>();
    demo_->setFactoryPositionX(ReputationManager::get()->getFactoryPositionX());
    demo_->setFactoryPositionY(ReputationManager::get()->getFactoryPositionY());
    fansLabel_ = addAt(this, Player::get()->getLabelForRessources("reputation", 0), ofScreen(0.5f, 0.05f))
                     .anchor(0.5f, 0.5f)
                     .scale(2)
                     .z(1000);
    tutorial_->hideCharacter();

    GxAction* step = GxSequence::create(
        {GxCallFunc::create(this, &WorldMapLayer::increaseReputationForDemo), GxDelay::create(kSecondsPerDemoStep)});
    runAction(GxSequence::create({GxRepeat::create(step, kDemoSteps),
                                  GxCallFunc::create(tutorial_, &TutorialMenu::displayNextPage),
                                  GxCallLambda::create([this] { discard(fansLabel_); })}));
}

void WorldMapLayer::increaseReputationForDemo() {
    // The gain grows by half a percent a step, from about 70,350 fans in the first to about
    // 148,000 in the last.
    demoGrowth_ *= kDemoGrowthPerStep;
    const int gain = static_cast<int>(demoGrowth_ * kFirstDemoGain);
    demo_->setGeneralReputation(demo_->getGeneralReputation() + gain);
    demo_->increaseReputationForWorldMap(gain);
    refreshTexture();
    showFans(demo_->getGeneralReputation(), 10);
}

// The order matters. demo_ goes first so that refreshTexture shows the player's own map, now begun
// at the factory. The tutorial counts as finished before the close button appears, as canExit asks
// for that.
void WorldMapLayer::endTutorial() {
    demo_ = nullptr;
    ReputationManager& fame = *ReputationManager::get();
    fame.beginMapAtFactory();
    refreshTexture();
    Player::get()->finishTutorial(kTutorial);

    const GxPoint factory{fame.getFactoryPositionX(), fame.getFactoryPositionY()};
    addReward(factory, JumpingIcon::kXp, 10);
    addReward(factory - GxPoint{40, 0}, JumpingIcon::kCoins, 5);
    addReward(factory + GxPoint{40, 0}, JumpingIcon::kDonuts, 10);

    // tutorial_ is emptied before the menu leaves, so the scroll limit set next no longer allows
    // for its panel.
    if (TutorialMenu* tutorial = std::exchange(tutorial_, nullptr))
        tutorial->exitMenu();
    setWorlMapRightPositionY();
    displayCloseButton();
    displayReputationLabel();
}

// The spread

void WorldMapLayer::updateWorldMap() {
    const ReputationManager& fame = *ReputationManager::get();
    const double gain = fame.getGeneralReputation() - fame.getLastUpdatedGeneralReputation();
    // Rounded up so that no fans are left over: a gain of 250 gives 2.5, so 3 a step, over about
    // 1.6 seconds.
    spreadStep_ = gxSaturatedInt(std::ceil(gain / kSpreadSteps));
    schedule(&WorldMapLayer::increaseReputationForWorldMapUpdate, kSecondsPerSpreadStep, kSpreadSteps);
}

// One step of the spread. The fan count and the texture are read after the manager has moved on,
// so both show the new state, and the brand data is marked for saving each time.
void WorldMapLayer::increaseReputationForWorldMapUpdate() {
    ReputationManager& fame = *ReputationManager::get();
    const RHArray blots = fame.increaseReputationForWorldMap(spreadStep_);
    Player::get()->setShallSaveBrandData(true);
    showFans(fame.getLastUpdatedGeneralReputation(), 16);
    refreshTexture();

    if (blots.count() > 0)
        gxLog("ALL REWARD %i", blots.count());
    // Blots beyond the tenth in one step bring neither a reward nor a heart.
    for (int index = 0; index < std::min(blots.count(), kMostRewardsPerStep); ++index) {
        const RHDict blot = blots.getDictionaryExAt(index);
        celebrateBlot({blot.getDouble("cloudPositionX"), blot.getDouble("cloudPositionY")});
    }
}

void WorldMapLayer::celebrateBlot(GxPoint place) {
    // About 45 in 100 blots give 80 to 129 coins, the others 1 or 2 donuts.
    if (gxRandomFraction() * 100 > kDonutPercent)
        addReward(place, JumpingIcon::kCoins, 80 + static_cast<int>(gxRandomBelow(50)));
    else
        addReward(place, JumpingIcon::kDonuts, 1 + static_cast<int>(gxRandomBelow(2)));

    // Asked before the new heart is added, which would otherwise find itself and silence its own
    // bubble.
    const bool hasRoomToSpeak = !isHeartNear(*map_, place);
    GxSprite* heart = addSprite(map_, "customerHeart.png", place).z(100).tag(kHeartTag).shadow();
    gxAfter(heart, kHeartSeconds, [heart] { heart->removeFromParent(); });
    if (!hasRoomToSpeak)
        return;
    if (GxSprite* bubble = CustomerManager::get()->getBubbleContentForDic(makeLoveMessage(), heart))
        bubble->setPosition(bubble->getPosition() + GxPoint{-4, 8});
}

// Each call lets the older stamps grow, adds one and paints them all onto a new canvas. The stamps
// are kept in stamps_ between calls because they are not part of the scene; a first stamp of scale
// 0.05 reaches 0.07 after ten more calls.
void WorldMapLayer::reputationHasChanged() {
    GxRenderTexture* canvas = GxRenderTexture::create(512, 512, 1);
    if (!canvas)
        return;
    for (GxSprite* stamp : stamps_)
        stamp->setScale(stamp->getScale() + 0.002f);
    const bool isFirst = stamps_.empty();
    GxSprite* stamp = stamps_.emplace_back(GxSprite::createOrEmpty("spreadZoneBrush.png"));
    // The first stamp sits on the cursor, later ones up to 100 away from it on each axis.
    const GxPoint scatter = isFirst ? GxPoint() : GxPoint{2 * gxRandomFraction() - 1, 2 * gxRandomFraction() - 1} * 100;
    stamp->setPosition((cursor_ ? cursor_->getPosition() : GxPoint()) + scatter);
    Placed(stamp).color({255, 150, 0}).scale(isFirst ? 0.05f : 0.02f);
    if (isFirst) {
        GxSprite* sea = GxSprite::createOrEmpty("worldLand.png");
        const GxSize size = sea->getContentSize();
        addAt(container_, sea, {size.width + 100, size.height + 40}).scale(2).z(10);
    }

    canvas->beginWithClear(0, 0, 0, 0);
    for (GxSprite* each : stamps_)
        canvas->draw(each);
    canvas->end();
    discard(stampedMap_);
    stampedMap_ = GxSprite::createWithTexture(canvas->getTexture(), {0, 0, 279, 241});
    // A render texture holds its rows upside down, so the sprite is flipped back.
    stampedMap_->setFlipY(true);
    addAt(container_, stampedMap_.data(), {-39, -80}).scale(2).anchor(0, 0);
    // Hides the usual map, whose place the painted one takes.
    map_->setScale(0);
}

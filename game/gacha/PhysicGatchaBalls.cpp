/*
 * Fills the pit with balls and carries one of them from the chute to its prize. Each ball's tag is
 * the index of its entry in gachaLoot, and the tag is all that links a ball to its loot, in the
 * pit, in the chute and in the saved debt. getABall or an owed ball leads to dropIntoChute, a tap
 * to collectBall, and timers then run displayInnerItem, refreshItemToDisplay and collectInnerItem.
 * Both collectInnerItem and exitMenu get the prize from takeOwedPrize, which hands it out once.
 */
#include "gacha/PhysicGatcha.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxLog.h"
#include "base/GxRandom.h"
#include "base/GxSafeName.h"
#include "events/EventManager.h"
#include "ext/GxAfter.h"
#include "ext/GxCallLambda.h"
#include "ext/GxParticleEffects.h"
#include "ext/RHArray.h"
#include "player/DeferredSave.h"
#include "player/Player.h"
#include "storage/DiskDataManager.h"
#include "ui/Layout.h"

namespace {

constexpr const char* kUsualBall = "mysteryBallPurple.png";
constexpr float kUsualBallScale = 0.6f;
constexpr float kLeastBallScale = 0.1f;
constexpr float kMostBallScale = 2;
constexpr int kMostBalls = 200;

constexpr float kSecondsUntilOpen = 1;
constexpr float kSecondsOfShowing = 2;
constexpr int kPatienceForPicture = 5;

GxAction* sound(const char* file) {
    // The lambda keeps only the pointer, so the name must outlive the action; the callers pass
    // literals.
    return GxCallLambda::create([file] { GxAudio::get()->playEffect(file); });
}

GxAction* after(float seconds, GxAction* action) {
    return GxSequence::create({GxDelay::create(seconds), action});
}

bool isAtHand(const std::string& picture) {
    // The name has to be a plain path before the device's files are asked for it.
    return gxIsPlainPath(picture) && DiskDataManager::isFileAvailable(picture);
}

/// Null while it isn't on the device; then it is sent for.
GxSprite* fetchPicture(const std::string& picture) {
    GxSprite* sprite = Player::get()->getOnlineSprite(picture);
    if (isAtHand(picture))
        return sprite;
    sprite->cleanup();
    return nullptr;
}

GxParticleSystem* makeSmoke() {
    GxParticleSystem* smoke = GxParticleSmokeTrail::create(30);
    GxParticleSettings& settings = smoke->settings();
    settings.startColor = {{1, 1, 1, 0.3f}};
    settings.endColor = {{1, 1, 1, 0}};
    settings.gravity = {-100, 0};
    settings.duration = 0.3f;
    settings.source.variance = {5, 5};
    return smoke;
}

} // namespace

// Filling

void PhysicGatcha::createGatchaShape() {
    // Needs machineNode_ and gachaMiddle_ to be drawn already. The floor rises from 106 on the
    // left to 130 on the right, and the side walls stand half the glass's width from the centre,
    // two screens high.
    const float x = machineNode_->getPosition().x;
    pit_.addWall({x - 240, 106}, {x + 240, 130}); // Seen through the glass down to the last ball.
    for (const float side : {-0.5f, 0.5f}) {
        const GxPoint foot{x + side * gachaMiddle_->getContentSize().width, 0};
        pit_.addWall(foot + ofScreen(0, 2), foot);
    }
}

void PhysicGatcha::loadAllBall() {
    const RHArray loot = machineDictionary_.getArray("gachaLoot");
    for (int index = 0; index < loot.count(); ++index) {
        const RHDict entry = loot.getDictionaryAt(index);
        // Skipped entries still use up their index, so a tag stays the entry's place in gachaLoot
        // whichever entries this player may win.
        if (entry.isNull() || !EventManager::get()->isDataForCurrentUser(entry))
            continue;
        if (!entry.hasObject("quantity"))
            entry.setInt("quantity", 1);
        // The limit holds for the whole pit: entries of 150 and 100 balls give 150 and 50. A
        // quantity of 0 adds none, while a missing one was set to 1 above.
        for (int left = entry.getInt("quantity"); left > 0 && pit_.count() < kMostBalls; --left)
            addMysteryBallByData(entry, index);
    }
}

void PhysicGatcha::addMysteryBallByData(const RHDict& entry, int index) {
    // A picture of its own that isn't on the device yet gives the usual ball for now; the ball
    // isn't redrawn later.
    GxSprite* ball = entry.hasObject("ballGfx") ? fetchPicture(entry.getString("ballGfx")) : nullptr;
    const auto scale = static_cast<float>(entry.getDouble("scale"));
    const Place place{gxRandomBelow(50) + std::trunc(machineNode_->getPosition().x), gxRandomBelow(100) + 250};
    // A scale of 0 or less means the usual 0.6; others are held between 0.1 and 2, so 5 becomes 2.
    pit_.add(addAt(this, ball ? ball : GxSprite::createOrEmpty(kUsualBall), place)
                 .z(1500)
                 .tag(index)
                 .scale(scale > 0 ? std::clamp(scale, kLeastBallScale, kMostBallScale) : kUsualBallScale));
}

// Into the chute

void PhysicGatcha::getABall() {
    refreshGatchaWheel();
    GxAudio::get()->playEffect("0047_pool_drop_ball.mp3");
    // The ball is used without a check, which holds because both ways to a paid turn make sure
    // that the pit isn't empty.
    dropIntoChute(pit_.takeAny());
}

// The caller's strong pointer keeps the ball alive after its removal, since its tag is still read
// for the debt. Taking the last ball refills the pit, so the next turn finds one. A ball of entry
// 3 is saved as 5, which returnWhatIsOwed turns back into 3.
void PhysicGatcha::dropIntoChute(const GxPointer<GxSprite>& ball) {
    makeABallSelected(*ball);
    ball->removeFromParent();
    if (pit_.count() == 0)
        loadAllBall();
    setOwed(kOwesBall + ball->getTag());
    saveAfterThisAction(); // Before he can wish for another one.
}

void PhysicGatcha::makeABallSelected(const GxSprite& ball) {
    // The chute shows a new sprite with the ball's texture, rotation and tag, not the one from the
    // pit. The copy is what selectedBall_ refers to, and its tag lets getLoot find the same entry.
    GxSprite* copy = GxSprite::createWithTexture(ball.getTexture());
    // Runs 1.3 s after the drop as an action of the copy itself, so the bare pointer is valid
    // then. A tap before that cancels it through stopAllActions in collectBall.
    const auto beckon = [copy] {
        Player::get()->makeRayOfLight2ForSprite(copy);
        Player::get()->makeButtonScaleToAttract(copy);
    };
    selectedBall_ = addAt(gachaBottom_, copy, {metalPart_->getPosition().x + gxRandomBelow(3), 80})
                        .z(-1)
                        .scale(ball.getScale() * 1.3f)
                        .rotation(ball.getRotation())
                        .tag(ball.getTag())
                        .run(GxEase::bounceOut(GxMoveBy::create(0.8f, {gxRandomBelow(3), -50})))
                        .run(GxSequence::create({GxRotateBy::create(0.9f, gxRandomAround(20)), GxDelay::create(0.4f),
                                                 sound("0013_collectable_10.mp3"), GxCallLambda::create(beckon)}));
}

// Opening

RHDict PhysicGatcha::getLoot(const GxNode& ball) const {
    gxLog("itemIndex: %i", ball.getTag());
    return machineDictionary_.getArrayEx("gachaLoot").getDictionaryAt(ball.getTag());
}

void PhysicGatcha::collectBall() {
    GxAudio::get()->playEffect("0013_collectable_03.mp3");
    // Holds the ball while it changes from the chute to the screen; selectedBall_ is only a weak
    // reference.
    const GxPointer<GxSprite> ball = selectedBall_.data();
    ball->stopAllActions();
    ball->removeFromParentAndCleanup(false);
    // From here on onTouchEnded takes no second tap on the ball, since it checks for this
    // background.
    darkBackground_ = Player::get()->drawDarkBg();
    addChild(darkBackground_, 80'000);

    // The two moves cancel out, so each repetition ends where it began.
    GxAction* shake = GxSequence::create(
        {after(0.05f, GxMoveBy::create(0.1f, {5, 10})), after(0.05f, GxMoveBy::create(0.1f, {-5, -10}))});
    // The ball itself is made transparent and serves as the moving frame for the two halves, which
    // are added to it below.
    addAt(this, ball.data(), ball->getPosition())
        .z(90'000)
        .scale(1)
        .opacity(0)
        .run(GxRotateTo::create(0.3f, 0))
        .run(GxEase::elasticOut(GxScaleTo::create(0.5f, 2.5f)))
        .run(GxSequence::create({sound("0051_liquid_shake.mp3"), GxMoveTo::create(0.3f, ofScreen(0.5f, 0.5f)),
                                 sound("0043_air_expel_hose.mp3"), GxRepeat::create(shake, 4)}));

    // Full width and half the height: a 100 by 80 ball gives two pieces of 100 by 40. They meet at
    // the centre, the upper one anchored at its bottom edge and the lower one at its top, and part
    // after one second.
    const GxSize half{ball->getContentSize().width, ball->getContentSize().height / 2};
    addAt(ball, GxSprite::createWithTexture(ball->getTexture(), {{0, 0}, half}), centered())
        .anchor(0.5f, 0)
        .run(after(kSecondsUntilOpen, GxEase::in(GxMoveBy::create(0.3f, {-10, 20}), 0.3f)))
        .run(after(kSecondsUntilOpen, GxRotateBy::create(0.3f, -30)));
    addAt(ball, GxSprite::createWithTexture(ball->getTexture(), {{0, half.height}, half}), centered())
        .anchor(0.5f, 1)
        .run(after(kSecondsUntilOpen, GxEase::exponentialOut(GxMoveBy::create(0.3f, {0, -10}))));
    gxAfter(this, kSecondsUntilOpen, &PhysicGatcha::displayInnerItem);
    // selectedBall_ still keeps the crank locked, and the debt stays noted until the prize is
    // taken.
    turnInProgress_ = false;
}

void PhysicGatcha::displayInnerItem() {
    const RHDict loot = getLoot(*selectedBall_);
    refreshItemToDisplay(kPatienceForPicture);
    // The amounts are shown only if the picture is there at the moment of opening; one that
    // arrives later appears without them.
    if (isAtHand(loot.getString("gfx"))) {
        GxNode* labels = EventManager::get()->getAllLabelForRessourcesConsequence(loot.getDictionary("consequence"));
        addAt(selectedBall_, labels, centered());
    }
    addAt(selectedBall_, makeSmoke(), centered()).z(5);
    addAt(selectedBall_, GxParticleSparkles::createWithTotalParticles(30), centered());
}

void PhysicGatcha::refreshItemToDisplay(int secondsLeft) {
    GxSprite* prize = fetchPicture(getLoot(*selectedBall_).getString("gfx"));
    // Looks again each second while the count falls from 5 to 0. After that it goes on without a
    // picture, so a failed download can delay the prize by five seconds but not withhold it.
    if (!prize && secondsLeft > 0) {
        gxAfter(this, 1, [this, secondsLeft] { refreshItemToDisplay(secondsLeft - 1); });
        return;
    }
    addAt(selectedBall_, prize, centered()).scale(0).run(GxEase::elasticOut(GxScaleTo::create(0.5f, 0.6f)));
    gxAfter(this, kSecondsOfShowing, &PhysicGatcha::collectInnerItem);
}

void PhysicGatcha::collectInnerItem() {
    // takeOwedPrize clears the debt before the consequence is applied, so a later exitMenu finds
    // nothing left to grant.
    EventManager::get()->applyConsequence(takeOwedPrize());
    refreshGatchaWheel(); // It may have held free turns.
}

RHDict PhysicGatcha::takeOwedPrize() {
    // Reset at once, so that a second call neither sees a running turn nor takes another ball.
    const bool wasTurning = std::exchange(turnInProgress_, false);
    GxPointer<GxSprite> ball = selectedBall_.data();
    // The crank was paid for but has not dropped its ball yet, so one is taken straight from the
    // pit.
    if (!ball && wasTurning)
        ball = pit_.takeAny();
    // The local pointer keeps the ball for the lookup at the end, while the emptied member unlocks
    // the crank.
    discard(selectedBall_);
    discard(darkBackground_);
    if (ball)
        setOwed(kOwesNothing);
    // Null when no turn was owed, which exitMenu checks for before it applies anything.
    return ball ? getLoot(*ball).getDictionary("consequence") : nullptr;
}

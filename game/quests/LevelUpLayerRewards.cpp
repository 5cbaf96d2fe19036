/*
 * Runs the balloons and piles of the level-up screen and pays what they hold. A timer releases the
 * balloons one by one, and the last one brings out the piles. A pile is paid when a finger lands
 * on it, when it has been pulled close to a held finger, or when the finger is lifted from it;
 * these go through collect(). Popped balloons leave icons that a touch can collect early. When the
 * screen closes, gatherAllRemainingRewards() pays for everything that is still there.
 */
#include "quests/LevelUpLayer.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxRandom.h"
#include "base/GxText.h"
#include "customers/CustomerManager.h"
#include "ext/GxCallLambda.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "factory/JumpingIcon.h"
#include "factory/JumpingText.h"
#include "player/Player.h"
#include "ui/Layout.h"

namespace {

/// A pile's tag.
enum PileKind { kCoins = 1, kDonuts = 2 };

// Each kind has two pictures, so an even draw among the rows gives coins and donuts the same odds.
const struct {
    const char* picture;
    PileKind kind;
} kPiles[] = {
    {"coinsChest.png", kCoins}, {"coinsPile.png", kCoins}, {"donutsBox.png", kDonuts}, {"donutsTower.png", kDonuts}};

constexpr int kPileWithHint = 5; // The last one lies clear of the level.
constexpr int kLastGenerousLevel = 10;
constexpr int kBalloonValues = 5;
// A share of the distance that is left, not a fixed step: a pile 100 away moves 5, then 4.75, and
// slows down as it comes near.
constexpr float kPullPerFrame = 1 / 20.0f;
constexpr float kGatherDistance = 20;

int drawAmount(int most = LevelUpLayer::kMostPerPile) {
    // Gives 1 to most, both included, so a pile is never worth nothing.
    return 1 + static_cast<int>(gxRandomBelow(most));
}

/// A pile that the finger is lifted from is worth more coins, and fewer donuts.
int drawAmountOnRelease(const GxNode* pile) {
    if (pile->getTag() == kCoins)
        return drawAmount(40);
    // That is 1 to 7 donuts up to level 10 and 1 or 2 after it, against 1 to 10 for a pile
    // collected in another way.
    return drawAmount(Player::get()->getGeneralPlayerLevel() <= kLastGenerousLevel ? 7 : 2);
}

float scatter(float reach) {
    // Spreads evenly around 0: a fraction of 0.75 with a reach of 50 gives 25, and one of 0.25
    // gives -25.
    return (2 * gxRandomFraction() - 1) * reach;
}

void pay(const GxNode* pile, int amount) {
    if (pile->getTag() == kCoins)
        Player::get()->addCoins(amount);
    else
        Player::get()->addFreeDonuts(amount);
}

void addHint(GxSprite* pile) {
    if (GxSprite* bubble =
            CustomerManager::get()->getBubbleContentForText(GxLocalize("msg_level_up_touch_coins"), pile)) {
        bubble->setScale(1); // Any larger, it would cover the level.
        bubble->setPositionY(bubble->getPosition().y + 40);
        bubble->setAnchorPoint({0.7f, 0.5f}); // Its tail points to the pile, and it stays on the screen.
        bubble->setZOrder(1);
    }
}

} // namespace

void LevelUpLayer::spawnABalloon() {
    GxSprite* balloon = addSprite(picture_, "balloon.png", ofParent(gxRandomFraction(), 0) + GxPoint{0, -40}).scale(4);
    balloons_->addObject(balloon);
    const GxPoint goal{balloon->getPosition().x + scatter(50), picture_->getContentSize().height + 50};
    // The balloon rises past the top edge in 1.7 to 2.7 seconds, leaves balloons_ and then removes
    // itself. It must leave the list first, or a touch could still find a balloon that is no
    // longer shown.
    balloon->runAction(GxSequence::create({GxMoveTo::create(gxRandomFraction() + 1.7f, goal),
                                           GxCallLambda::create([this, balloon] { balloons_->removeObject(balloon); }),
                                           GxRemoveSelf::create()}));
    // The count reaches 0 just as the piles are drawn, and gatherAllRemainingRewards() relies on
    // that to tell whether they exist yet.
    if (--balloonsToSpawn_ <= 0) {
        unschedule(&LevelUpLayer::spawnABalloon);
        drawReward();
    }
}

void LevelUpLayer::drawReward() {
    GxSpriteExt::makeSpriteBlink(levelLabel_, {255, 127, 0}, kGxWhite, 5, 0.2f);
    for (int index = 0; index < kPileCount; ++index) {
        const auto& look = kPiles[gxRandomBelow(std::size(kPiles))];
        const float x = 20 + scatter(10);
        // The piles stand in a row from 25% of the picture's width to 67.5% for the sixth, each
        // shifted at random by 10 to 30 to the right and up to 30 upwards.
        GxSprite* pile = addSprite(picture_, look.picture,
                                   ofParent(0.25f + index * 0.085f, 0.35f) + GxPoint{x, 30 * gxRandomFraction()})
                             .scale(0)
                             .tag(look.kind);
        // Lower piles are drawn in front: one at a height of 100 gets 900, one at 130 gets 870.
        // For heights above 0 this stays below the share button's kAbovePilesZ.
        pile->setZOrder(static_cast<int>(1000 - pile->getPosition().y));
        // Each pile springs up 0.1 seconds after the one before it.
        pile->runAction(
            GxSequence::create({GxDelay::create(index * 0.1f), GxEase::elasticOut(GxScaleTo::create(0.5f, 1), 2)}));
        GxSprite* stars = Player::get()->makeRotatingStarsForSprite(pile);
        stars->setScale(stars->getScale() * 0.7f);
        piles_->addObject(pile);
        if (index == kPileWithHint)
            addHint(pile);
    }
}

// Collecting

bool LevelUpLayer::onTouchBegan(const GxTouch& touch) {
    if (!acceptsTouches())
        return false;
    finger_ = touch.location;
    // From now on the piles creep towards the finger in every frame, until the touch ends or is
    // cancelled.
    schedule(&LevelUpLayer::gatherRewardTowardFinger);
    // All piles under the finger are collected, unlike on release. collect() takes each out of
    // piles_ during the loop, so a plain walk by index would skip the next one.
    for (GxNode* pile : GxForeach<GxNode>(piles_)) {
        if (GxSpriteExt::doStandardCheck(pile, touch)) {
            const int amount = drawAmount();
            collect(pile, amount, {scatter(20), 20 * gxRandomFraction()});
            GxAudio::get()->playEffect("retroXpSound.mp3");
        }
    }
    for (JumpingIcon* icon : icons_) {
        // An icon that has gone in the meantime leaves a null reference in the list.
        if (icon && GxSpriteExt::doStandardCheck(icon->getSprite(), touch, 2, 1))
            icon->collectNow();
    }
    return true;
}

void LevelUpLayer::onTouchMoved(const GxTouch& touch) {
    finger_ = touch.location;
}

void LevelUpLayer::gatherRewardTowardFinger() {
    // The finger is kept in screen coordinates and the piles live in the picture's, so it is
    // converted before the two are compared.
    const GxPoint finger = picture_->convertToNodeSpace(finger_);
    for (GxNode* pile : GxForeach<GxNode>(piles_)) {
        pile->setPosition(pile->getPosition() + (finger - pile->getPosition()) * kPullPerFrame);
        if ((finger - pile->getPosition()).length() < kGatherDistance * picture_->getScale()) {
            collect(pile, drawAmount(), {0, 20}, /*textScale*/ 1.5f);
            GxAudio::get()->playEffect("spellSound.mp3", /*loop*/ false, /*pitch*/ 1, /*pan*/ 0.5f, /*gain*/ 0.3f);
        }
    }
}

void LevelUpLayer::onTouchCancelled(const GxTouch&) {
    // A cancelled touch only ends the pull; it presses no button and collects nothing.
    unschedule(&LevelUpLayer::gatherRewardTowardFinger);
}

void LevelUpLayer::onTouchEnded(const GxTouch& touch) {
    unschedule(&LevelUpLayer::gatherRewardTowardFinger);
    taps_.tap(touch);
    popBalloons(touch);
    for (GxNode* pile : GxForeach<GxNode>(piles_)) {
        if (GxSpriteExt::doStandardCheck(pile, touch)) {
            collect(pile, drawAmountOnRelease(pile), {});
            GxAudio::get()->playEffect("retroXpSound.mp3");
            // A release collects one pile at most, even where several overlap.
            break;
        }
    }
}

void LevelUpLayer::popBalloons(const GxTouch& touch) {
    for (GxNode* balloon : GxForeach<GxNode>(balloons_)) {
        if (!GxSpriteExt::doStandardCheck(balloon, touch))
            continue;
        const int kind = gxRandomFraction() > 0.5f ? JumpingIcon::kDonuts : JumpingIcon::kCoins;
        // The last argument is drawn from 0 to 4.
        if (JumpingIcon* icon =
                JumpingIcon::create(picture_, balloon->getPosition(), kind, gxRandomBelow(kBalloonValues))) {
            icon->setScale(2);
            icons_.push_back(icon);
        }
        GxAudio::get()->playEffect("balloonPop.mp3");
        balloon->removeFromParent();
        balloons_->removeObject(balloon);
    }
}

// The tag and position are read while the pile is still in place; only after the text and the
// payment is it removed from the picture and the list.
void LevelUpLayer::collect(GxNode* pile, int amount, GxPoint textOffset, float textScale) {
    const char* symbol = pile->getTag() == kCoins ? "coinSymbol.png" : "donutSymbol.png";
    if (GxNode* text =
            JumpingText::createWithText(gxFormatText("+%'i", amount), symbol, pile->getPosition() + textOffset)) {
        text->setScale(textScale);
        picture_->addChild(text);
    }
    pay(pile, amount);
    // Keeps the player's own count of open piles in step with piles_.
    Player::get()->setLevelUpPiles(Player::get()->getLevelUpPiles() - 1);
    pile->removeFromParent();
    piles_->removeObject(pile);
}

void LevelUpLayer::gatherAllRemainingRewards() {
    // If balloons were still due, the piles were never laid out. They are created here only to be
    // paid below.
    if (balloonsToSpawn_ > 0)
        drawReward(); // He leaves before they have appeared.
    for (GxNode* pile : GxForeach<GxNode>(piles_)) {
        // Each pile left behind is worth 1 to 10, without the rising text.
        pay(pile, drawAmount());
        pile->removeFromParent();
    }
    piles_->removeAllObjects();
    Player::get()->setLevelUpPiles(0);
    // The member is emptied before the loop, so no icon is collected again by a later call.
    for (JumpingIcon* icon : std::exchange(icons_, {})) {
        if (icon)
            icon->collectNow();
    }
}

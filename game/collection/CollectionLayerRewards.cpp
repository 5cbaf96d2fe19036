/*
 * Draws the reward bar above each row, pays out what waits there and celebrates a completed row.
 * drawCompleteToReceive makes the bars and their objectives, and makes a bar tappable only if
 * rows_ reports a reward at that time. A tap leads to collectRewardForCar, which lets rows_ pay
 * and record the level and then has drawObjective write the next goal. displayLineCompleteForRow
 * is separate from this: it shows a banner at a given height and pays nothing.
 */
#include "collection/CollectionLayer.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxText.h"
#include "ext/GxCallLambda.h"
#include "ext/GxLocalize.h"
#include "ext/GxParticleEffects.h"
#include "factory/JumpingText.h"
#include "platform/AdsService.h"
#include "player/Player.h"
#include "ui/Flourishes.h"
#include "ui/Layout.h"
#include "ui/Palette.h"

#include <cmath>

namespace {

constexpr GxColor3B kCashColor{170, 240, 130};
constexpr GxColor3B kDonutColor{255, 190, 222};
constexpr GxColor3B kBarColor{150, 102, 64};
constexpr GxColor3B kWaitingColor{63, 174, 73};

const char* symbolOf(CollectionRows::Reward reward) {
    return reward.isCash ? "cashSymbol.png" : "donutSymbol.png";
}

void callAds() {
    if (AdsService::get()->isShowInterstitialPackage(AdsService::kExtraPackage))
        AdsService::get()->showInterstitial("CollectionLayerCompleteLine");
}

/// Its way across the banner, in shares of the banner's size.
struct CheerPath {
    // 0 and 1 are the banner's edges, so 1.25 lies a quarter of its size outside, and -0.25 as far
    // out on the other side.
    float from, rest, to, y;
};

/// A word that bounces in, flashes, and leaves on the other side.
HDLabelTTF* addCheer(GxSprite* banner, const char* key, CheerPath path, std::function<void(HDLabelTTF*)> onArrival,
                     std::function<void()> onLeft) {
    // Holds references to this call's arguments, so it may serve only while the actions are being
    // built, not inside the lambdas that run later.
    const auto at = [&](float x) { return ofParent(x, path.y).within(*banner); };
    HDLabelTTF* label = addLabel(banner, GxLocalize(key), 16, at(path.from)).color(kBrightGold);
    addColoredShadow(label, {30, 18, 70}, {0, -1});
    GxSpriteExt::makeSpriteBlink(label, kGxWhite, kBrightGold, 10, 0.1f);
    label->runAction(
        GxSequence::create({GxEase::bounceOut(GxMoveTo::create(0.3f, at(path.rest))), GxCallLambda::create([=] {
                                GxSpriteExt::flash(label);
                                if (onArrival)
                                    onArrival(label);
                            }),
                            GxDelay::create(2.5f), GxMoveTo::create(0.3f, at(path.to)), GxHide::create(),
                            GxCallLambda::create(std::move(onLeft))}));
    return label;
}

} // namespace

void CollectionLayer::drawCompleteToReceive() {
    gxLog("drawCompleteToReceive");
    for (int row = 1, count = rows_.getCount(); row <= count; ++row) {
        const auto bar = addSprite(content_, "albumRewardTab.png", {screenSize().width / 2, getRowTop(row)})
                             .anchor(0.5f, 0)
                             .color(kBarColor)
                             .z(3);
        HDLabelTTF* objective = drawObjective(row, bar);
        if (!rows_.isRewardWaiting(row))
            continue;
        addAlertType(AlertType::CompletedLine, bar);
        bar.color(kWaitingColor)
            .run(GxRepeatForever::create(
                GxSequence::create({GxTintTo::create(0.4f, {40, 150, 60}), GxTintTo::create(0.4f, {80, 200, 90})})));
        // The objective is removed on collection, so the pointer held here is good for one
        // payment. The condition closes the bar afterwards, since the paid level has then caught
        // up with the row's level.
        taps_.add(bar, [this, row, bar, objective] { collectRewardForCar(row, bar, objective); })
            .when([this, row] { return rows_.isRewardWaiting(row); })
            .withoutPress();
    }
}

/// The row's next objective with its reward, or the invitation to collect that.
HDLabelTTF* CollectionLayer::drawObjective(int row, const GxSprite* bar) {
    // The paid level doubles as the index of the next objective: 0 asks for the complete line. At
    // the top level nothing can be waiting, so the text stands centred, without the shift of 20
    // points that makes room for the reward.
    const int level = rows_.getRewardedLevel(row);
    const bool isWaiting = rows_.isRewardWaiting(row);
    const GxPoint middle{std::floor(bar->getPosition().x), std::floor(bar->getPosition().y + barHeight_ / 2)};
    HDLabelTTF* label =
        addLabel(content_,
                 isWaiting ? GxLocalize("btn_collection_collect_reward") : CollectionRows::getObjectiveString(level),
                 10, middle + GxPoint(level == CollectionRows::kTopLevel ? 0 : -20, -1))
            .z(4);
    if (level == CollectionRows::kTopLevel)
        return label;

    const CollectionRows::Reward reward = rows_.getReward(row);
    addLabel(label, gxFormatText("%'i", reward.amount), 14, ofParent(1, 0.5f) + GxPoint(24, 0))
        .anchor(0, 0.5f)
        .color(isWaiting       ? kGxWhite
               : reward.isCash ? kCashColor
                               : kDonutColor)
        .shadow();
    addSprite(label, symbolOf(reward), ofParent(1, 0.5f) + GxPoint(14, 0));
    if (isWaiting)
        Player::get()->makeButtonScaleToAttract(label);
    return label;
}

void CollectionLayer::collectRewardForCar(int row, GxSprite* bar, HDLabelTTF* objective) {
    gxLog("ButtonSprite->getTag() %i", row);
    // Pays and records before anything is redrawn. When it refuses, the bar and its label stay as
    // they are.
    const std::optional<CollectionRows::Reward> reward = rows_.collectReward(row);
    if (!reward)
        return;
    GxAudio::get()->playEffect("casinoPositiveSound.mp3");
    GxAudio::get()->playEffect("xpcollectsound.mp3");
    addAt(content_, JumpingText::createWithText(gxFormatText("+%'i", reward->amount), symbolOf(*reward), {}),
          bar->getPosition())
        .scale(1.5f)
        .z(52);
    addAt(content_, GxParticleExplosionStars::create(40), bar->getPosition()).z(52);

    objective->removeFromParent();
    // Reads the paid level anew, so it has to follow collectReward.
    drawObjective(row, bar);
    // The tint repeats for ever and would paint over the plain colour if it weren't stopped first.
    bar->stopAllActions();
    bar->setColor(kBarColor);
}

void CollectionLayer::displayLineCompleteForRow(float y) {
    GxAudio::get()->playEffect("applause.mp3");
    GxAudio::get()->playEffect("speedUpRay.mp3");
    GxSprite* banner = addSprite(content_, "lineCompleteBg.png", {screenSize().width / 2, y - 40}).scale(2).z(10);
    const auto setOffFireworks = [banner](HDLabelTTF* label) {
        Player::get()->makeRayOfLight2ForSprite(label)->setScale(0.5f);
        makeAllFireWorks(banner);
    };
    // The two words cross in opposite directions. Only the second brings callbacks, so the
    // fireworks and the request for an ad come once, the latter after 0.3 + 2.5 + 0.3 = 3.1
    // seconds.
    addCheer(banner, "title_line", {1.25f, 0.35f, -0.25f, 0.7f}, nullptr, nullptr)->setScale(0.75f);
    addCheer(banner, "lbl_collection_finish", {-0.25f, 0.6f, 1.25f, 0.3f}, setOffFireworks, callAds);
    content_->stopAllActions(); // Two moves would add up.
    // Brings the row to the middle of the screen: with a height of 480 and y at 700, the content
    // moves to 240 - 700 = -460, unless the bounds stop it earlier.
    content_->runAction(GxMoveTo::create(0.1f, {0, keepInBounds(screenSize().height / 2 - y)}));
}

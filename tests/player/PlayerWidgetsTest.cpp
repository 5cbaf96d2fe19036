/*
 * Checks the labels, buttons, badges, gauges and visual effects that Player builds. A typical test
 * shows a sprite through StageFixture, calls a method of player on it, steps the clock and then
 * compares what is left: texts, positions, scales, child counts and running actions. The effects
 * tests run on the same fixture under a second suite name, while Bars adds helpers for gauges.
 * Results that change over time are read in the middle of an animation and again after its end, so
 * the order of the steps and their lengths are part of each expectation.
 */
#include "audio/GxAudio.h"
#include "base/GxSettings.h"
#include "brand/ReputationManager.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxSpriteExt.h"
#include "factory/MainGameLayer.h"
#include "graphics/GxSpriteFrameCache.h"
#include "scene/GxTouch.h"
#include "support/Graphics.h"
#include "support/Jvm.h"
#include "support/StageFixture.h"
#include "ui/Palette.h"

using testing::HasSubstr;

namespace {

constexpr int kBadgeNumberTag = 2;
constexpr int kCaptionTag = 10;
constexpr int kArrowTag = 22;
constexpr int kFillTag = 40;

class Widgets : public StageFixture {
protected:
    Widgets() { GxSpriteFrameCache::get()->addSpriteFramesWithFile("interface_default.plist"); }

    /// 100 x 50, with its lower left corner at (190, 135).
    GxSprite* showCard() { return show(GxSprite::create("whiteSquare.png", {0, 0, 100, 50})); }

    // The result is null when the child is no HDLabelTTF. Callers use it without a check, so the
    // tag must belong to a label.
    static HDLabelTTF* labelOf(const GxNode* node, int tag) {
        return dynamic_cast<HDLabelTTF*>(node->getChildByTag(tag));
    }

    // The one location fills all three points of the touch, so the answer does not depend on which
    // of them the check reads.
    bool hits(const GxNode* sprite, GxPoint location, float factor = 1) const {
        return player->touchCheckForSprite(sprite, {location, location, location}, factor);
    }
};

TEST_F(Widgets, AmountsAreGroupedShortenedAndCarryTheirSymbol) {
    // Digits are grouped in threes from the right, so the leading group may be shorter: 1234567
    // becomes 1, 234 and 567.
    for (const auto& [digits, grouped] : {std::pair{"123", "123"}, {"1234", "1 234"}, {"1234567", "1 234 567"}})
        EXPECT_EQ(ReputationManager::returnAmericanString(digits), grouped);

    // 999999 is the last amount before the short form: it is still written out in groups, while
    // 1000000 below takes the text of getLocalizedBigValueStringString.
    const HDLabelTTF* coins = player->getLabelForRessources("coins", 999999);
    EXPECT_EQ(coins->getString(), "999 999");
    EXPECT_EQ(dynamic_cast<GxSprite*>(coins->getChildByTag(2))->getPictureName(), "coinSymbol.png");
    // The symbol is a child of the label, so its x counts from the label's left edge: below 0 is
    // in front of the text, beyond the content width is after it. Coins have it in front,
    // reputation after.
    EXPECT_LT(coins->getChildByTag(2)->getPosition().x, 0);

    const HDLabelTTF* fans = player->getLabelForRessources("reputation", 1000000);
    EXPECT_EQ(fans->getString(), player->getLocalizedBigValueStringString(1000000)->getText());
    EXPECT_GT(fans->getChildByTag(2)->getPosition().x, fans->getContentSize().width);
    EXPECT_EQ(player->getLabelForRessources("bones", 5)->getString(), "5");
}

TEST_F(Widgets, VariationsShowTheirSign) {
    // Zero is a case of its own: the percentage label shows a lone dash, the value label stays
    // empty, and the arrow is scaled to 0 so that nothing of it is seen.
    const struct {
        int value;
        const char *percentage, *plain;
        GxColor3B color;
        float arrowRotation, arrowScale;
    } cases[] = {
        {7, "+7%", "+7", kBrightGreen, 90, 1},
        {-7, "-7%", "-7", {255, 0, 0}, -90, 1},
        {0, "-", "", {255, 165, 60}, -90, 0},
    };
    for (const auto& expected : cases) {
        SCOPED_TRACE(expected.value);
        const HDLabelTTF* label = show(player->getVariationLabelForPercentage(expected.value));
        // The arrow is compared exactly, so two seconds pass first to read where it ends up and
        // not where it starts.
        stepSeconds(2);
        EXPECT_EQ(label->getString(), expected.percentage);
        EXPECT_EQ(label->getColor(), expected.color);
        EXPECT_EQ(label->getChildByTag(kArrowTag)->getRotation(), expected.arrowRotation);
        EXPECT_EQ(label->getChildByTag(kArrowTag)->getScale(), expected.arrowScale);
        EXPECT_EQ(player->getVariationLabelForValue(expected.value, true)->getString(), expected.plain);
    }
}

TEST_F(Widgets, AStrokeIsOneSizeLargerAndBehindItsLabel) {
    HDLabelTTF* label = GxLabelTTFUtil::createWithSize16("Rex");
    const HDLabelTTF* stroke = player->makeStrokeForLabel(label, kGxBlack);
    EXPECT_EQ(stroke->getFontSize(), label->getFontSize() + 1);
    EXPECT_EQ(stroke->getParent(), label);
    // A negative z order puts a child behind its own parent, which lets the stroke move with the
    // label and still lie under it.
    EXPECT_LT(stroke->getZOrder(), 0);
}

TEST_F(Widgets, ABadgeIsMadeOnceThenCountsHidesAndComesBack) {
    GxSprite* card = showCard();
    card->setScale(2);
    // A count of 0 makes no badge when there is none yet, so callers must expect null here.
    EXPECT_EQ(player->makeNotificationSpriteForSprite(card, 0, true), nullptr);
    EXPECT_EQ(card->getChildCount(), 0u);

    player->makeButtonScaleToAttract(card);
    GxSprite* badge = player->makeNotificationSpriteForSprite(card, 9, true);
    EXPECT_EQ(card->numberOfRunningActions(), 1u) << "the bounce replaces the pulse";
    // The place is in the card's own unscaled space, 95% along each side: 0.95 x 100 and 0.95 x
    // 50. The card's scale of 2 does not enter into it.
    EXPECT_EQ(badge->getPosition(), GxPoint(95, 47.5));
    stepSeconds(0.3);
    EXPECT_GT(card->getRotation(), 0);

    // With a badge already there, 0 gives back the same sprite, only hidden. It also ends the
    // bounce and sets the card upright, since stopping in the middle would leave it tilted.
    EXPECT_EQ(player->makeNotificationSpriteForSprite(card, 0, true), badge);
    EXPECT_FALSE(badge->isShown());
    EXPECT_EQ(card->getRotation(), 0);
    EXPECT_EQ(card->numberOfRunningActions(), 0u);

    player->makeNotificationSpriteForSprite(card, 12, false);
    EXPECT_TRUE(labelOf(badge, kBadgeNumberTag)->isShown());
    EXPECT_EQ(labelOf(badge, kBadgeNumberTag)->getString(), "12");
    // The badge made for 9 and now showing 12 still has larger digits than one made for 10, so a
    // later count does not shrink the font of an existing badge.
    EXPECT_LT(labelOf(player->makeNotificationSpriteForSprite(showCard(), 10, false), kBadgeNumberTag)->getFontSize(),
              labelOf(badge, kBadgeNumberTag)->getFontSize());
}

TEST_F(Widgets, ALimitedOfferTakesThePlaceOfTheBestValueTitle) {
    GxSprite* card = showCard();
    // The offer takes this label off the card and so destroys it. A weak reference can be asked
    // about that afterwards, where a plain pointer would dangle.
    const GxWeakRef<GxNode> bestValue = player->makeBestValueLabel(card);
    const GxNode* offer = player->makeLimitedTimeOfferText(card);
    stepFrames(1);
    EXPECT_TRUE(bestValue.isNull());
    EXPECT_EQ(player->getNumberOfLineForTextNode(offer), 1);
    // Two breaks would make three lines, but only two are counted: nothing except the &CS& mark
    // follows the second break.
    EXPECT_EQ(player->getNumberOfLineForTextNode(player->getColoredLabelWithString(
                  "a &BR& b &BR& &CS&", {100, 1}, GxTextAlignment::Left, 8, kGxWhite, false)),
              2);
}

TEST_F(Widgets, AButtonsCaptionWrapsAtItsWidthAndAPathGivesOnlyAPlaceholder) {
    const GxSprite* button = player->makeButtonWithString("Buy it for &SOPRICE&", 8, "greenButton.png");
    // No ampersand may remain, which shows that the &SOPRICE& mark was replaced and not printed as
    // it stands.
    EXPECT_THAT(labelOf(button, kCaptionTag)->getString(), testing::Not(HasSubstr("&")));
    EXPECT_EQ(labelOf(button, kCaptionTag)->getContentSize().width, button->getContentSize().width);
    // An empty text adds no caption at all, so looking up the caption's tag on such a button finds
    // nothing.
    EXPECT_EQ(player->makeButtonWithString("", 8, "greenButton.png")->getChildCount(), 0u);

    // A name with a path in it yields the fully transparent white square, even though a picture
    // called outside.png has just been written.
    writePicture("outside.png", 7, 5, {{{9, 9, 9, 255}}});
    const GxSprite* placeholder = player->getOnlineSprite("../outside.png");
    EXPECT_EQ(placeholder->getPictureName(), "whiteSquare.png");
    EXPECT_EQ(placeholder->getOpacity(), 0);
}

TEST_F(Widgets, TheTouchAreaGrowsWithTheFactorAndHiddenThingsAreNeverHit) {
    GxSprite* card = showCard();
    // The card covers x 190 to 290 and y 135 to 185, and its corners count as hits. At factor 1.2
    // the area does not grow evenly: on the left it ends between 11 and 13 units outside the card,
    // on the right between 31 and 33.
    const struct {
        GxPoint location;
        float factor;
        bool hit;
    } cases[] = {
        {{190, 135}, 1, true},    {{290, 185}, 1, true},     {{189, 160}, 1, false},   {{240, 186}, 1, false},
        {{179, 130}, 1.2f, true}, {{177, 160}, 1.2f, false}, {{321, 200}, 1.2f, true}, {{323, 160}, 1.2f, false},
    };
    for (const auto& expected : cases)
        EXPECT_EQ(hits(card, expected.location, expected.factor), expected.hit) << expected.location.x;

    EXPECT_FALSE(hits(nullptr, {240, 160}));
    // From here on the point is the card's centre, which would otherwise be hit. Each obstacle is
    // lifted before the next one is set, so every miss has a single cause.
    player->forbidClicksForSeconds(1);
    EXPECT_FALSE(hits(card, {240, 160}));
    player->authorizeClick();
    scene->setVisible(false);
    EXPECT_FALSE(hits(card, {240, 160}));
    scene->setVisible(true);
    card->setScaleY(0);
    EXPECT_FALSE(hits(card, {240, 160}));
}

TEST_F(Widgets, TheTwitterButtonStopsAtTheFirstLinkThatOpens) {
    Jvm::start();
    GxSettings::set("twitter_handle", "saur works");
    GxSettings::set("twitter_page", "https://social.example/{handle}");
    // Setting up may write to the journal too. Clearing it leaves only what the button asks for.
    Jvm::clearJournal();
    player->validateTwitterButton();

    const std::vector<std::string> asked = Jvm::journal();
    // This has to be an ASSERT, because front and back of an empty vector are undefined.
    ASSERT_FALSE(asked.empty());
    EXPECT_THAT(asked.front(), HasSubstr("twitter://user?screen_name=saur%20works"));
    // The web page is the last link asked for, after the app's own. In both, the blank of the
    // handle is escaped as %20, and here the handle has replaced its mark in the page's address.
    EXPECT_THAT(asked.back(), HasSubstr("(https://social.example/saur%20works"));
}

using Effects = Widgets;

TEST_F(Effects, ShakesAndPressesDoNotPileUpAndEndWhereTheyBegan) {
    GxSprite* card = showCard();
    player->shakeSprite(card, 3);
    EXPECT_TRUE(player->makeButtonClicked(card));
    stepSeconds(0.06);
    EXPECT_GT(card->getPosition().y, 161);
    EXPECT_LT(card->getScale(), 0.9);
    // The second shake comes while the first is running and must be ignored. Had it started from
    // the displaced position, the card would not come to rest at 160. The second press is refused
    // in the same way and says so by returning false.
    player->shakeSprite(card, 30);
    EXPECT_FALSE(player->makeButtonClicked(card));
    stepSeconds(0.6);
    EXPECT_EQ(card->numberOfRunningActions(), 0u);
    EXPECT_NEAR(card->getPosition().y, 160, 0.001);
    EXPECT_EQ(card->getScale(), 1);
}

TEST_F(Effects, TheCameraDipsAndComesBack) {
    player->shakeCamera(); // There is none yet.
    // The node is shown at the height of 160, from which it dips below 158 and to which it must
    // return.
    player->setCameraNode(show(GxNode::create()));
    player->shakeCamera();
    stepSeconds(0.06);
    EXPECT_LT(player->getCameraNode()->getPosition().y, 158);
    stepSeconds(0.3);
    EXPECT_NEAR(player->getCameraNode()->getPosition().y, 160, 0.001);
}

TEST_F(Effects, TheAttentionPulseReplacesOtherActionsAndDoesNotDrift) {
    GxSprite* card = showCard();
    card->setScale(2);
    player->makeStrobeAction(card, kGxBlack, kGxWhite);
    player->makeButtonScaleToAttract(card);
    EXPECT_EQ(card->numberOfRunningActions(), 1u);
    stepSeconds(1.6);
    // The peak is a tenth above the card's own scale, 2 x 1.1 = 2.2, and not a fixed size.
    EXPECT_NEAR(card->getScale(), 2.2, 0.04);
    // The press catches the card while it is enlarged. If that moment's scale were taken for the
    // normal one, the card would settle above 2.
    GxSpriteExt::pressButton(card, nullptr);
    stepSeconds(19 + 0.5);
    EXPECT_NEAR(card->getScale(), 2, 0.001) << "also after a press in the middle of a beat";
}

TEST_F(Effects, ARayOfLightIsGoneOnceItHasFlashed) {
    GxSprite* card = showCard();
    const GxSprite* ray = player->makeRayOfLight2ForSprite(card);
    stepSeconds(0.5);
    EXPECT_EQ(ray->getOpacity(), 255);
    stepSeconds(1);
    // The ray removes itself, so the card's children are counted here instead of asking the ray,
    // which may no longer exist.
    EXPECT_EQ(card->getChildCount(), 0u);
}

TEST_F(Effects, MovieBarsCoverTheTopAndBottomFifthForAWhile) {
    startGraphics();
    player->displayMovieMode(2);
    stepSeconds(1.9);
    const GxImage* image = drawNode(scene, 480, 320);
    // A fifth of 320 is 64, so the edges lie at y 64 and 256. The samples stand two units to
    // either side of them, besides one near each end of the picture.
    for (const auto& [y, alpha] : {std::pair{1, 255}, {62, 255}, {66, 0}, {254, 0}, {258, 255}, {319, 255}})
        EXPECT_EQ(colorAt(image, {470, y}).a, alpha) << y;
    // This makes 2.1 seconds in all, just past the 2 that were asked for, and by then the bars
    // have left the scene.
    stepSeconds(0.2);
    EXPECT_EQ(scene->getChildCount(), 0u);
}

TEST_F(Effects, ALongCoinShowerOutlastsItsTitleAndLeavesNothingBehind) {
    MainGameLayer* factory = show(gxAutorelease(new MainGameLayer()), {});
    player->setMainGameLayer(factory);
    player->startCoinShower(100);
    EXPECT_EQ(GxAudio::get()->getRecentEffects().size(), 2u);
    // The title is the child added last. It is watched weakly because it is destroyed while the
    // coins are still falling.
    const GxWeakRef<GxNode> title = factory->getChildAt(factory->getChildCount() - 1);
    EXPECT_FALSE(title->isShown());

    stepSeconds(0.5);
    EXPECT_EQ(title->getScale(), 1);
    stepSeconds(3);
    EXPECT_TRUE(title.isNull());
    // After 3.5 seconds the title is gone but the shower remains as the only child. After 5.1
    // seconds that has gone as well.
    EXPECT_EQ(factory->getChildCount(), 1u);
    stepSeconds(1.6);
    EXPECT_EQ(factory->getChildCount(), 0u);
}

TEST(Counters, StepByTheSizeOfTheGap) {
    // The step is a power of ten below the gap, or 5 for a small one: a gap of exactly 100 moves
    // by 10, one of 101 already by 100. A gap no larger than the step ends on the target, as 5 to
    // 7 does, so the counter never overshoots.
    const struct {
        double current, target, next;
    } cases[] = {{0, 7, 5},   {5, 7, 7},     {0, 5, 5},         {100, 0, 90},
                 {101, 0, 1}, {0, 1e6, 1e5}, {0, -3.5e6, -1e6}, {3, 3, 3}};
    for (const auto& expected : cases)
        EXPECT_EQ(Player::getIncrementedValue(expected.current, expected.target), expected.next) << expected.target;
}

class Bars : public Widgets {
protected:
    GxSprite* showGauge() {
        return show(player->getProgressBarWitdh(200, 10, {0, 0, 0, 255}, {0, 255, 0, 255}, {0, 99, 0, 255}, {0, -1}));
    }

    static float widthOf(const GxNode* node) { return node->getBoundingBox().size.width; }
};

TEST_F(Bars, AShrinkingGaugeJumpsAndLeavesATraceThatFollows) {
    GxSprite* gauge = showGauge();
    const GxNode* fill = gauge->getChildByTag(kFillTag);
    // The fill leaves a margin of 5 at each end of the 200 wide gauge, hence 190 when full.
    EXPECT_NEAR(widthOf(fill), 190, 0.01);
    EXPECT_NEAR(fill->getBoundingBox().center().x, 100, 0.01);
    EXPECT_NEAR(fill->getBoundingBox().center().y, 5, 0.01);

    player->updateBarPercentage(gauge, 0.5f, 1);
    EXPECT_NEAR(widthOf(fill), 95, 0.01);
    // The gauge now has two children, and the trace is whichever of them is not the fill. Their
    // order is left open.
    const GxWeakRef<GxNode> trace = gauge->getChildAt(gauge->getChildAt(0) == fill ? 1 : 0);
    stepSeconds(0.5);
    // Halfway through the second the trace is midway between the old and the new width: (190 + 95)
    // / 2 = 142.5.
    EXPECT_NEAR(widthOf(trace), 142.5, 2);
    stepSeconds(0.6);
    EXPECT_TRUE(trace.isNull());
}

TEST_F(Bars, AGrowingGaugeGlidesAndTheLastChangeWins) {
    GxSprite* gauge = showGauge();
    const GxNode* fill = gauge->getChildByTag(kFillTag);
    // A duration of 0 empties the gauge at once, so that the next change is one of growth.
    player->updateBarPercentage(gauge, 0, 0);
    player->updateBarPercentage(gauge, 1, 1);
    stepSeconds(0.5);
    EXPECT_NEAR(widthOf(fill), 95, 4);

    player->updateBarPercentage(gauge, 0.1f, 0.1f);
    stepSeconds(1);
    // 19 is a tenth of 190. Had the earlier glide gone on, it would have filled the gauge by now.
    EXPECT_NEAR(widthOf(fill), 19, 0.01);
    EXPECT_EQ(gauge->getChildCount(), 1u);
}

TEST_F(Bars, ATimeBarIsFilledByTheTimeThatHasPassed) {
    Jvm::start();
    // The share is the time passed divided by the duration, kept between 0 and 1: a start that
    // lies ahead gives 0, an overdue one 1. A duration of 0 counts as finished, so there is no
    // division by it.
    const struct {
        double startedAgo, duration, share;
    } cases[] = {{25, 100, 0.25}, {-10, 100, 0}, {500, 100, 1}, {0, 0, 1}};
    for (const auto& expected : cases) {
        const GxSprite* bar = player->createProgressBar(Jvm::kStartTime - expected.startedAgo, expected.duration);
        EXPECT_NEAR(widthOf(bar->getChildAt(0)), bar->getContentSize().width * expected.share, 0.01);
    }
}

} // namespace

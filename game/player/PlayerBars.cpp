/*
 * Builds two kinds of bars. getProgressBarWitdh makes a full gauge with a gradient inside, which
 * updateBarPercentage finds again by its tag and resizes, so both must agree on the tag and on the
 * fill's share of the gauge. createProgressBar draws a timer from two images, cut to the time that
 * has passed when it is called; nothing here moves it later.
 */
#include "player/Player.h"

#include "actions/GxActions.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "ext/GxSpriteExt.h"
#include "graphics/GxLayerGradient.h"
#include "platform/PlatformInterface.h"
#include "ui/Palette.h"
#include "ui/Plate.h"

#include <algorithm>

namespace {

constexpr int kFillTag = 40;
constexpr int kResizeActionTag = 40;
// What the fill leaves free is split evenly in getProgressBarWitdh: 5% of the width makes 0.025 on
// each side, 30% of the height 0.15. A gauge of 200 by 20 holds a fill of 190 by 14 at (5, 3).
constexpr float kFillWidthShare = 0.95f;
constexpr float kFillHeightShare = 0.7f;
constexpr GxColor3B kTraceColor = kBrightGold;
constexpr GxColor3B kTimeLeftColor{44, 34, 51};
constexpr GxColor3B kReadyInColor{0, 138, 79};

/// The fill is as large as the window, and scaled down to its place.
float fillScaleX(const GxNode* gauge, const GxNode* fill, float fraction) {
    // With a gauge 200 wide, a fill of 1000 and a fraction of 0.5, this is 200 * 0.95 * 0.5 / 1000
    // = 0.095. The fraction isn't clamped, so it has to come in between 0 and 1.
    return gauge->getContentSize().width * kFillWidthShare * fraction / fill->getContentSize().width;
}

/// A blinking patch exactly behind the fill.
GxSprite* makeTrace(const GxNode* fill) {
    GxSprite* trace = GxSprite::createOrEmpty("whiteSquare.png", {{}, fill->getContentSize()});
    trace->setAnchorPoint({0, 0});
    trace->setScale(fill->getScaleX(), fill->getScaleY());
    trace->setPosition(fill->getPosition());
    GxSpriteExt::makeSpriteBlink(trace, kTraceColor, kGxWhite, 10, 0.2f);
    return trace;
}

} // namespace

GxSprite* Player::getProgressBarWitdh(float width, float height, GxColor4B background, GxColor4B start, GxColor4B end,
                                      GxPoint direction) {
    GxSprite* gauge = Plate::create({width, height}, 0.35f * height);
    gauge->setColor(background.rgb());
    gauge->setOpacity(background.a);

    constexpr float kFull = 1;
    gxLog("bar Percentage %f", kFull);
    GxNode* fill = GxLayerGradient::create(start, end, direction);
    fill->setAnchorPoint({0, 0});
    fill->setScale(fillScaleX(gauge, fill, kFull), height * kFillHeightShare / fill->getContentSize().height);
    fill->setPosition({width * 0.025f, height * 0.15f});
    gauge->addChild(fill, 2, kFillTag);
    return gauge;
}

// A loss shows at once on the fill, while a blinking trace shrinks after it; a gain grows over the
// duration, or jumps when that is 0. Without a gauge or a fill nothing happens.
void Player::updateBarPercentage(GxSprite* gauge, float fraction, float duration) {
    GxNode* fill = gauge ? gauge->getChildByTag(kFillTag) : nullptr;
    if (!fill)
        return;
    const float scale = fillScaleX(gauge, fill, fraction);
    // A growth that is still under way would go on to its own, outdated, target.
    fill->stopActionByTag(kResizeActionTag);
    GxAction* resize = GxScaleTo::create(duration, scale, fill->getScaleY());

    if (fill->getScaleX() > scale) {
        // The trace copies the fill's present scale, so it must be made before the fill shrinks.
        // From 80% to 50%, it starts at 80%, ends hidden behind the fill and removes itself.
        GxSprite* trace = makeTrace(fill);
        trace->runAction(GxSequence::create({resize, GxRemoveSelf::create()}));
        // Below the fill, which has 2, so that only the lost part is seen.
        gauge->addChild(trace, 1);
        fill->setScaleX(scale);
    } else if (duration > 0) {
        fill->runAction(resize, kResizeActionTag);
    } else {
        fill->setScaleX(scale);
    }
}

GxSprite* Player::createProgressBar(double start, double duration) {
    const double elapsed = PlatformInterface::getCurrentTime() - start;
    // A start in the future gives 0, a finished wait 1. A duration of 0 counts as finished, which
    // also avoids the division.
    const double fraction = duration > 0 ? std::clamp(elapsed / duration, 0.0, 1.0) : 1;

    GxSprite* bar = GxSpriteExt::useAliasTexParams(GxSprite::createOrEmpty("loadBarBack.png"));
    const GxSize size = bar->getContentSize();
    // The image is cut, not squeezed: a quarter of the time shows the left quarter of the bar's
    // width.
    GxSprite* fill = GxSprite::createOrEmpty("loadBar.png", {0, 0, size.width * fraction, size.height});
    fill->setAnchorPoint({0, 0});
    bar->addChild(GxSpriteExt::useAliasTexParams(fill));

    addLabel(bar, getLocalizedStringForStartDate(start, duration), 8, centered()).scale(0.7f).color(kTimeLeftColor);
    addLabel(bar, GxLocalize("lbl_ready_in"), 8, ofParent(0.5f, 1) + GxPoint{0, 1})
        .anchor(0.5f, 0)
        .scale(0.65f)
        .color(kReadyInColor)
        .z(100);
    return bar;
}

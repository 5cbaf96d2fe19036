/*
 * Draws a progress bar next to a page piece and returns the plate that forms its background.
 * addPageProgressBar sizes that plate from the piece and asks fractionOf how full it is.
 * fractionOf reads the label's words through fractionIn, or measures the time left when the zone
 * has a length in hours. The result scales the width of a flat fill, a gradient or both, which are
 * added as children of the plate.
 */
#include "events/PageProgressBar.h"

#include "base/GxTime.h"
#include "events/EventManager.h"
#include "events/PageLayout.h"
#include "ext/StringUtils.h"
#include "graphics/GxLayerGradient.h"
#include "ui/Plate.h"

#include <algorithm>

using namespace PageLayout;

namespace {

// Stands in for a share that is missing or reads as 0.
constexpr float kUsualShare = 0.95f;
// Taken twice from each dimension and used as the fill's corner, so a full bar leaves the same gap
// on all four sides.
constexpr float kFillInset = 2;
// An empty bar still shows this much, so that its colour can be seen.
constexpr float kSliver = 0.01f;
constexpr float kRadius = 4;

float numberOf(const std::string& text) {
    return static_cast<float>(StringUtils::parseDouble(text));
}

float shareOf(const RHDict& zone, const char* key) {
    const float share = numberOf(zone.getString(key));
    return share == 0 ? kUsualShare : share;
}

// Gives the fraction of the first word that yields one, or 0. "12/50" gives 0.24 and "75%" gives
// 0.75, while "0/50" gives 0 and the search goes on.
float fractionIn(const GxNode& label) {
    std::string previous;
    for (GxNode* child : label.getChildren()) {
        const auto* word = dynamic_cast<const HDLabelTTF*>(child);
        if (!word)
            continue;
        const std::string& text = word->getString();
        const std::vector<std::string> ratio = StringUtils::split(text, '/');
        // A colour code can split the ratio into two words.
        if (StringUtils::hasPrefix(text, "/")) {
            // Tested before the whole ratio: "/50" also splits in two, but its empty left side
            // would count as 0. With "12" as the previous word, this gives 0.24.
            gxLog("progressBar first %f / second %f", numberOf(previous), numberOf(ratio[1]));
            return numberOf(previous) / numberOf(ratio[1]);
        }
        if (ratio.size() > 1)
            gxLog("label.String:%s", text.c_str());
        if (StringUtils::hasSuffix(text, "%"))
            return numberOf(text) / 100;
        if (const float fraction = ratio.size() == 2 ? numberOf(ratio[0]) / numberOf(ratio[1]) : 0; fraction != 0)
            return fraction;
        previous = text;
    }
    return 0;
}

float fractionOf(const RHDict& zone, const GxNode& label) {
    float fraction = fractionIn(label);
    if (zone.hasObject("lengthInHours")) {
        const EventManager& events = *EventManager::get();
        // A zone without a start of its own takes that of the current online event, and keeps it
        // in its dictionary for the countdown below.
        if (!zone.hasObject("startDate"))
            zone.setString("startDate", RHDict(events.getCurrentOnlineEvent()).getString("startDate"));
        // The time left replaces what the label said: 12 hours left of 48 give 0.25. A length of 0
        // is passed over, which avoids the division.
        if (const float total = numberOf(zone.getString("lengthInHours")) * kSecondsPerHour; total != 0)
            fraction = static_cast<float>(events.getSecondLeftForDic(zone, /*useOnlineTime*/ true)) / total;
    }
    if (zone.getBool("progressBarIsReverse"))
        fraction = 1 - fraction;
    // The result lies between kSliver and 1. A ratio of 0/0 is not a number and fails the
    // comparison, so it too ends as kSliver.
    return fraction > 0 ? std::min(fraction, 1.f) : kSliver;
}

} // namespace

GxNode* addPageProgressBar(const RHDict& zone, const GxSprite& piece, const GxNode& label) {
    const float halfWidth = innerSizeOf(piece).width * shareOf(zone, "progressBarSizeXPercentage");
    // An inner width of 100 with the usual share gives 95, and so a plate 188 wide. At half
    // progress the fill is then 92 wide.
    const GxSize size{2 * halfWidth - 2, shownHeightOf(piece) * shareOf(zone, "progressBarSizeYPercentage")};
    gxLog("TextBGWidth %f,textBGHeight %f", halfWidth, size.height);
    const auto bar = addPlate(piece.getParent(), size, zone.getColor3B("progressBarBgColor", kGxBlack),
                              middleOf(piece) + zone.getPoint("progressBarOffset"), kRadius);

    const float fraction = fractionOf(zone, label);
    gxLog("bar Percentage %f", fraction);
    const GxSize fill{(size.width - 2 * kFillInset) * fraction, size.height - 2 * kFillInset};
    const GxPoint corner{kFillInset, kFillInset};
    const bool hasGradient = zone.hasObject("progressBarGradientStartColor");
    // A zone with neither a fill colour nor a gradient gets the orange default. One with both gets
    // the flat fill first and the gradient after it.
    if (zone.hasObject("progressBarFillColor") || !hasGradient)
        addPlate(bar, fill, zone.getColor3B("progressBarFillColor", {255, 128, 0}), corner, kRadius).anchor(0, 0);
    if (hasGradient) {
        GxNode* gradient =
            GxLayerGradient::create(zone.getColor4B("progressBarGradientStartColor", kNoColor),
                                    zone.getColor4B("progressBarGradientEndColor", kNoColor),
                                    zone.getPoint("progressBarGradientVector", GxLayerGradient::kTopToBottom));
        gradient->setContentSize(fill);
        addAt(bar, gradient, corner);
    }
    return bar;
}

// The social hub, the world map and the brand's reports.

#include "probe/evening/Ways.h"

#include "brand/BrandAnnualReport.h"
#include "brand/BrandReport.h"
#include "brand/NewsReportTV.h"
#include "player/Player.h"
#include "social/MarketingMenu.h"
#include "worldmap/WorldMapLayer.h"

namespace evening {
namespace {

constexpr double kSecondsBetweenMapVisits = 1500;
constexpr double kLongestReport = 15;

// The second look at the menu comes after a second of play, in which another window may have
// covered it; the tap would then go astray.
void visitMap() {
    openMenu(HUDLayer::kSocial);
    expectWindow<MarketingMenu>();
    wait(1);
    expectWindow<MarketingMenu>();
    tap("World map");
    expect("the map", [] { return shown<WorldMapLayer>(); });
}

void lookAtMap() {
    constexpr GxPoint kOnLand{260, 190};
    // While the map's tutorial runs he only touches land and confirms, with no note and no way
    // back, so the map stays open and a lesson doesn't count as having seen it.
    if (isBeingTaught("worldMap")) {
        tap(kOnLand);
        // Asked once and not awaited: `tap("OK")` would wait for the button and give up without
        // it.
        if (const auto button = Target("OK").place())
            tap(*button);
        return;
    }
    wait(5);
    note("saw the map");
    back();
}

void readReport(const char* news) {
    // The button marks the end of the report, so this waits up to 15 seconds instead of the usual
    // 3.
    expect(
        "the report's end", [] { return sees("OK"); }, kLongestReport);
    wait(3);
    note(news);
    tap("OK");
}

void watchNews() {
    wait(8);
    note("saw the news");
    tap("closeButton.png");
}

const Errand mapVisit(
    "visiting the map", Errand::kOuting, [] { return player().getGeneralPlayerLevel() >= 3; }, visitMap,
    kSecondsBetweenMapVisits);

const Answer answers[] = {
    {isOnTop<WorldMapLayer>, lookAtMap},
    {isOnTop<BrandReport>, [] { readReport("saw a report"); }},
    {isOnTop<BrandAnnualReport>, [] { readReport("saw an annual report"); }},
    {isOnTop<NewsReportTV>, watchNews},
};

// The same words as in the notes of `lookAtMap` and `readReport`.
const Milestone milestones[] = {Milestone("saw the map"), Milestone("saw a report"), Milestone("saw an annual report")};

} // namespace
} // namespace evening

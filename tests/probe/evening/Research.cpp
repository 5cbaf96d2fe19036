// He keeps the laboratory at the cheapest research that is open.

#include "probe/evening/Hubs.h"

#include "ext/GxForeach.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "research/ResearchCard.h"
#include "research/ResearchCompleteBar.h"
#include "research/ResearchManager.h"
#include "ui/ScrollingList.h"

#include <algorithm>

namespace evening {
namespace {

ResearchManager& laboratory() {
    return *ResearchManager::get();
}

struct Project {
    const char* tab;
    std::string title;
    int price;
};

// Looks through all three tabs for research that hasn't started. The comparison is strict, so of
// two equal prices the one found first stays; without any candidate the result is empty.
std::optional<Project> nextProject() {
    // The names are more than labels: startNextProject() taps the chosen one to reach the right
    // list.
    const std::pair<const char*, GxArray*> tabs[] = {{"Dinos", laboratory().getCurrentLevelCarSearch()},
                                                     {"Factory", laboratory().getCurrentLevelFactorySearch()},
                                                     {"Shops", laboratory().getCurrentLevelShopSearch()}};
    std::optional<Project> cheapest;
    for (const auto& [tab, items] : tabs) {
        for (const RHDict item : GxForeach<GxDictionary>(items)) {
            const int price = item.getInt("priceInCoins");
            if (item.getInt("hasStarted") == ResearchManager::kNotStarted && (!cheapest || price < cheapest->price))
                cheapest = {tab, item.getLocalizedString("title"), price};
        }
    }
    return cheapest;
}

bool knowsLaboratory() {
    return player().isTutorialFinished("breeding");
}

/// It lasts, so it may cost him half his purse, or what he has laid aside.
bool canResearch() {
    if (!knowsLaboratory() || laboratory().isResearchActive())
        return false;
    const std::optional<Project> project = nextProject();
    const double coins = player().getGeneralCoinValue();
    // Capped at what he owns: a fund of 600 with 400 coins in the purse counts as 400.
    const double fund = std::min<double>(researchFund(), coins);
    // The largest of the three limits decides. With 1000 coins, 100 of them spare and no fund, he
    // pays up to 500.
    return project && project->price <= std::max({spareCoins(), coins / 2, fund});
}

/// In the list that is open.
void startNextProject() {
    // Needs a project to exist, so both callers come here only after canResearch() has held.
    expectWindow<ScrollingList>();
    const Project project = *nextProject();
    tap(project.tab);
    // The card must be there before the next step dereferences it, since the tab has only just
    // been tapped.
    expect(project.title, [&] { return cardWith<ResearchCard>(project.title); });
    const GxWeakRef<GxNode> button = cardWith<ResearchCard>(project.title)->getGreenButton();
    scrollTo(button);
    tap(button);
    expect("the research to start", [] { return laboratory().isResearchActive(); });
    note("researching " + project.title);
}

void research() {
    openLaboratory("RESEARCH");
    startNextProject();
}

const Errand errand("researching", Errand::kOuting, canResearch, research);
bool isBannerOnTop() {
    return dynamic_cast<ResearchCompleteBar*>(topWindow());
}

// If the button doesn't show in time he leaves the banner alone. The purse is checked again after
// the tap, because a finished research doesn't mean that he can pay for another.
const Answer banner(isBannerOnTop, [] {
    if (!waitUntil([] { return sees("New research"); }, 4))
        return;
    tap("New research");
    if (canResearch())
        startNextProject();
});
const Milestone researched("finished a research", [] { return laboratory().getNumberOfTotalCompleteResearch() > 0; });

} // namespace

// Lays aside the price of the next project only if four times that price is within the dearest
// unlocked egg. With an egg at 1000, a project at 250 gives 250, but one at 251 makes 1004 and
// gives 0.
int researchFund() {
    constexpr int kProjectsPerEgg = 4;
    int dearestEgg = 0;
    for (const int species : allSpecies()) {
        if (isUnlocked(species))
            dearestEgg = std::max(dearestEgg, CarLockManager::get()->getCarPriceInCoins(species));
    }
    const std::optional<Project> project = knowsLaboratory() ? nextProject() : std::nullopt;
    return project && kProjectsPerEgg * project->price <= dearestEgg ? project->price : 0;
}

} // namespace evening

// With time on his hands he looks through all the tabs of the store.

#include "probe/evening/Ways.h"

#include "base/GxText.h"
#include "store/CarShopLayer.h"
#include "store/ShopCardInterface.h"

namespace evening {
namespace {

const Milestone stocked("found every tab of the store stocked");

int lastTabSeen = 0;

/// A few at a time, so that the line doesn't stand still.
void lookThroughStore() {
    constexpr int kTabsPerVisit = 4;
    openStore(kAllModelsCategory);
    const int tabs = static_cast<int>(expectWindow<CarShopLayer>()->getItemForMenu().size());
    for (int seen = 0; seen < kTabsPerVisit && lastTabSeen < tabs; ++seen, ++lastTabSeen) {
        rollStoreTo(lastTabSeen + 1);
        wait(1);
        expect(gxFormat("a card in tab %d", lastTabSeen + 1), shown<ShopCardInterface>);
    }
    if (lastTabSeen == tabs)
        note(stocked.name);
}

const Errand errand(
    "looking through the store", Errand::kPastime, [] { return !isNoted(stocked.name); }, lookThroughStore, 300);

} // namespace
} // namespace evening

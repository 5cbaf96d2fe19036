#include "Figure.h"
#include "RunningFactory.h"

#include "player/Player.h"
#include "store/CarShopLayer.h"

namespace {

constexpr int kAllDinosaursTab = 9;

/// Shows every model's card once, which renders the avatars.
CarShopLayer& openStore() {
    stepFrames(2);
    Player::get()->openShopOnCategory(kAllDinosaursTab);
    stepFrames(60);
    return *Player::get()->getShopScene();
}

void openAndCloseStore(benchmark::State& state) {
    const RunningFactory factory;
    openStore().exitMenu();
    for (auto _ : state) {
        Player::get()->openShopOnCategory(kCoinsCategory);
        stepFrames(1);
        Player::get()->getShopScene()->exitMenu();
        stepFrames(1);
    }
}

/// The dearest frame of a switch: the old cards go, the tab is listed, and its first card is made.
void reloadStoreTab(benchmark::State& state) {
    const RunningFactory factory;
    CarShopLayer& store = openStore();
    for (auto _ : state) {
        store.callLoadNewCategory();
        stepFrames(1);
    }
    store.exitMenu();
}

const Figure kOpenStore("opening and closing the store", openAndCloseStore, std::chrono::milliseconds(50));
const Figure kStoreTab("a frame that switches the store's tab", reloadStoreTab, std::chrono::milliseconds(50));

} // namespace

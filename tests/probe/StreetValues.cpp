// The street: its shops and the plot.

#include "PlayGift.h"
#include "PlayValue.h"
#include "ext/GxForeach.h"
#include "ext/RHDict.h"
#include "factory/MainGameLayer.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "shops/CommercialEmptyLot.h"
#include "shops/CommercialShop.h"
#include "shops/CommercialShopBuilder.h"

#include <sstream>

namespace {

GxForeach<CommercialShop> shops() {
    return GxForeach<CommercialShop>(player().getCommercialShopLine());
}

template <class Count>
int sumOverShops(Count count) {
    int sum = 0;
    for (const CommercialShop* shop : shops())
        sum += count(*shop);
    return sum;
}

/// "MODEL [QUALITY]": it stands in the first free spot at once.
void stockDinosaur(const std::string& arguments) {
    int model = 1, quality = 0;
    std::istringstream(arguments) >> model >> quality;
    for (CommercialShop* shop : shops()) {
        if (shop->hasFreeParkingSpot())
            return shop->generateStaticSprite(model, 0, shop->stockProduct(model, 0, quality));
    }
    throw std::invalid_argument("no shop has a free spot");
}

/// It stands in the plot's place at once, and brings no rewards.
void addShop(int model) {
    CommercialEmptyLot* plot = nullptr;
    for (GxNode* node : existing(player().getFrontRoomNode()).getChildren())
        plot = plot ? plot : dynamic_cast<CommercialEmptyLot*>(node);
    const int plotWidth = player().getLastRoomX() - existing(plot).getPosition().x;
    player().setLastRoomX(plot->getPosition().x);
    CommercialShopBuilder::get()->createCommercialShop(model, false)->startCollectCycle();
    player().setLastRoomX(player().getLastRoomX() + plotWidth);
    plot->buildNewBuilding(/*none, so it only moves on*/ -1);
}

/// "PLACE [X]": the camera shows the building at that place of the street, from that x on. The plot is the last.
void lookAt(const std::string& arguments) {
    std::size_t place = 0;
    float x = 0;
    std::istringstream(arguments) >> place >> x;
    const GxNode* shop = player().getCommercialShopLine()->at<GxNode>(place);
    const float target = shop ? shop->getPosition().x + x : player().getLastRoomX();
    existing(player().getMainGameLayer()).moveCameraTo({-target, 0}, 0);
}

/// So that no news of an unlocked species comes between.
void unlockAllModels() {
    for (unsigned model = 1; model <= CarLockManager::get()->getTotalNumberOfCar(); ++model)
        CarLockManager::get()->unlockCarIndex(model);
}

const PlayValue values[] = {
    {"shops", [] { return player().getCommercialShopLine()->count(); }},
    {"stocked", [] { return sumOverShops([](auto& shop) { return shop.getNumberOfOccupiedParkingSpot(); }); }},
    {"alerts", [] { return player().getAlertPool()->count(); }},
    {"buildingPoints", [] { return RHDict(player().getPendingConstructionData()).getDouble("currentWorkingPoint"); }},
};

const PlayGift gifts[] = {
    {"stock", stockDinosaur},
    {"building", [](int model) { existing(player().getMainGameLayer()).buildNewBuilding(model); }},
    {"shop", addShop},
    {"view", lookAt},
    {"allModels", unlockAllModels},
};

} // namespace

/*
 * Times two costs of the street: a frame with full shops and many customers, and the drawing of
 * customer pictures alone. Both keep a RunningFactory alive for the whole run and do their setup
 * before the timed loop.
 */
#include "Figure.h"
#include "RunningFactory.h"

#include "customers/CustomerManager.h"
#include "ext/GxForeach.h"
#include "ext/RHDict.h"
#include "factory/MainGameLayer.h"
#include "player/Player.h"
#include "shops/CommercialShop.h"
#include "shops/CommercialShopBuilder.h"

#include <GLES2/gl2.h>

namespace {

/// A picture takes 115 KB, so a hundred take 11.5 MB.
void drawHundredPeople(benchmark::State& state) {
    const RunningFactory factory;
    CustomerManager& people = *CustomerManager::get();
    for (auto _ : state) {
        for (int count = 0; count < 100; ++count)
            people.generateCustomerFrame(people.generateRandomCustomerDictionary());
        // Blocks until the GL has finished drawing, so no iteration leaves its work to the next;
        // the drain then frees the pass's autoreleased objects before they pile up.
        glFinish();
        GxAutoreleasePool::drain();
    }
}

void runStreetFrames(benchmark::State& state) {
    constexpr int kPaddock = 0;
    const RunningFactory factory;
    stepFrames(1);
    const GxArray* shops = Player::get()->getCommercialShopLine();
    // Ends only because each new shop joins this same list.
    while (shops->count() < 30)
        CommercialShopBuilder::get()->createCommercialShop(kPaddock, false);
    for (CommercialShop* shop : GxForeach<CommercialShop>(shops)) {
        while (shop->hasFreeParkingSpot())
            shop->generateStaticSprite(1, 0, shop->stockProduct(1, 0, 10));
    }
    // Deals customers out in turn: shops 0 to 9 get four each, shops 10 to 29 get three.
    for (int customer = 0; customer < 100; ++customer)
        shops->at<CommercialShop>(customer % 30)->spawnARandomCustomer();
    Player::get()->getMainGameLayer()->moveCameraTo(shops->at<CommercialShop>(15)->getMovePosition(), 0);
    stepFrames(kFramesUntilTheSkyIsFull);
    measureFrames(state);
}

const Figure kStreetFrame("a frame of a street with 30 stocked shops and 100 customers", runStreetFrames,
                          std::chrono::milliseconds(2));
const Figure kHundredPeople("drawing 100 people", drawHundredPeople, std::chrono::milliseconds(200));

} // namespace

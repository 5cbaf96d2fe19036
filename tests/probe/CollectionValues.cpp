// The model windows, breeding and the album.

#include "collection/BreedingWindow.h"
#include "collection/CarDetailsBox.h"
#include "collection/CarReveal.h"
#include "collection/CollectionLayer.h"
#include "collection/DetailBoxBuilder.h"
#include "factory/LayerBuilder.h"
#include "player/Player.h"
#include "probe/PlayGift.h"
#include "probe/PlayValue.h"
#include "products/BreedingKeys.h"
#include "products/CarLockManager.h"
#include "scene/GxDirector.h"

#include <sstream>

namespace {

CarLockManager& catalogue() {
    // The result is dropped: the call is made for its own effect, before the catalogue is fetched.
    player();
    return *CarLockManager::get();
}

/// "MODEL COUNT"
void raiseSeveral(const std::string& arguments) {
    int model = 0;
    int count = 0;
    // "3 2" adds model 3 twice. If the count is missing or unreadable it is 0, and nothing is
    // added.
    std::istringstream(arguments) >> model >> count;
    while (count-- > 0)
        catalogue().addCarToBuildData(model);
}

/// As if the running breeding had started that much earlier.
void advanceBreeding(int seconds) {
    const RHDict status = catalogue().getBreedStatus();
    // Both dates move back by the same amount, so the span between them is kept while the finish
    // comes nearer. With a start of 1000 and a finish of 1600, 500 seconds give 500 and 1100.
    for (const char* date : {BreedingKeys::kStart, BreedingKeys::kFinish})
        status.setDouble(date, status.getDouble(date) - seconds);
}

const PlayValue values[] = {
    {"breedingLength", [] { return RHDict(catalogue().getBreedStatus()).getDouble(BreedingKeys::kLength); }},
    {"compyKit", [] { return catalogue().getStageKitForCarIndex(1); }},
    {"compyPrice", [] { return catalogue().getSalePriceForCarIndex(1); }},
    {"newInAlbum", [] { return player().getCarCollectionPool()->count(); }},
};

// In everySpecies the comma fixes the order: all models are unlocked before one of each is built.
const PlayGift gifts[] = {
    {"raised", raiseSeveral},
    {"breedingTime", advanceBreeding},
    {"everySpecies", [] { catalogue().unlockAllCar(), catalogue().buildOneOfAll(); }},
};

// Some of these open as popups over the current scene, others are pushed as scenes of their own
// and have to be left again to get back.
const PlayGift windows[] = {
    {"album", [] { GxDirector::get()->pushScene(LayerBuilder::get()->createCollectionLayer()); }},
    {"breedingWindow", [] { player().addPopupWindow(BreedingWindow::create(), 0); }},
    // The base edition's, to which no road leads.
    {"plainAlbum", [] { GxDirector::get()->pushScene(CollectionLayer::scene()); }},
};

// These take the number of a model.
const PlayGift modelWindows[] = {
    {"modelDetails", [](int model) { player().addPopupWindow(DetailBoxBuilder::get()->createCarDetailBox(model), 0); }},
    {"lockedWindow", [](int model) { player().addPopupWindow(LayerBuilder::get()->createCarIsLocked(model), 0); }},
    {"plainReveal", [](int model) { GxDirector::get()->pushScene(CarReveal::scene(model)); }},
};

} // namespace

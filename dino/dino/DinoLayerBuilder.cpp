#include "dino/DinoLayerBuilder.h"

#include "base/GxLog.h"
#include "dino/DinoFrontRoom.h"
#include "dino/DinoRoom.h"
#include "dino/DinoSky.h"

Sky* DinoLayerBuilder::createSky() {
    return DinoSky::create();
}

Room* DinoLayerBuilder::createRoom(GxNode* parent, GxPoint position, int roomType) {
    return DinoRoom::create(parent, position, roomType);
}

FrontRoom* DinoLayerBuilder::createFrontRoom(GxNode* parent, GxPoint position, int index) {
    return DinoFrontRoom::create(parent, position, index);
}

GxScene* DinoLayerBuilder::createShopLayer() {
    GX_NOT_BUILT();
    return nullptr;
}

GxScene* DinoLayerBuilder::createCollectionLayer() {
    GX_NOT_BUILT();
    return nullptr;
}

GxNode* DinoLayerBuilder::createCarIsLocked(int carIndex) {
    GX_NOT_BUILT();
    return nullptr;
}

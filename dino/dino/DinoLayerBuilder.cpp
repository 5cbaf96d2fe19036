#include "dino/DinoLayerBuilder.h"

#include "dino/DinoCollectionLayer.h"
#include "dino/DinoFrontRoom.h"
#include "dino/DinoIsLocked.h"
#include "dino/DinoRoom.h"
#include "dino/DinoShopLayer.h"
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
    return DinoShopLayer::scene();
}

GxScene* DinoLayerBuilder::createCollectionLayer() {
    return DinoCollectionLayer::scene();
}

GxNode* DinoLayerBuilder::createCarIsLocked(int carIndex) {
    return DinoIsLocked::create(carIndex);
}

/*
 * Chooses the dinosaur edition's class for each large piece of the game: sky, rooms, store, album
 * and the locked-species window. Each call forwards its arguments to a static factory and keeps no
 * state.
 */
#include "dino/DinoLayerBuilder.h"

#include "dino/collection/DinoCollectionLayer.h"
#include "dino/collection/DinoIsLocked.h"
#include "dino/scene/DinoFrontRoom.h"
#include "dino/scene/DinoRoom.h"
#include "dino/scene/DinoSky.h"
#include "dino/store/DinoShopLayer.h"

Sky* DinoLayerBuilder::createSky() {
    return DinoSky::create();
}

Room* DinoLayerBuilder::createRoom(GxNode* parent, GxPoint position, int roomType) {
    return DinoRoom::create(parent, position, roomType);
}

FrontRoom* DinoLayerBuilder::createFrontRoom(GxNode* parent, GxPoint position, int index) {
    return DinoFrontRoom::create(parent, position, index);
}

// Despite the name, this and createCollectionLayer give a whole scene that contains the layer.
GxScene* DinoLayerBuilder::createShopLayer() {
    return DinoShopLayer::scene();
}

GxScene* DinoLayerBuilder::createCollectionLayer() {
    return DinoCollectionLayer::scene();
}

GxNode* DinoLayerBuilder::createCarIsLocked(int carIndex) {
    return DinoIsLocked::create(carIndex);
}

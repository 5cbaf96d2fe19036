/*
 * Callers see the general types, such as Sky and Room, while the objects behind them are the
 * dinosaur edition's. The builder has no fields of its own.
 */
#pragma once

#include "factory/LayerBuilder.h"

class DinoLayerBuilder : public LayerBuilder {
public:
    Sky* createSky() override;
    Room* createRoom(GxNode* parent, GxPoint position, int roomType) override;
    FrontRoom* createFrontRoom(GxNode* parent, GxPoint position, int index) override;
    GxScene* createShopLayer() override;
    GxScene* createCollectionLayer() override;
    GxNode* createCarIsLocked(int carIndex) override;
};

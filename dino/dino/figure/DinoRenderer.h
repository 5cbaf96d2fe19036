/*
 * Supplies the avatar picture of a car and the scene that reveals it.
 */
#pragma once

#include "products/CarRenderer.h"

class DinoRenderer : public CarRenderer {
public:
    GxSprite* renderAvatarOfCar(GxNode* parent, int carIndex, int colorIndex, bool unused, bool force) override;
    GxScene* createCarRevealScene(int carIndex) override;
};

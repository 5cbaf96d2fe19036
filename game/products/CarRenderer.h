#pragma once

#include "ext/QVNSingleton.h"

class GxNode;
class GxScene;
class GxSprite;

/// Draws the picture of a model in a paint colour.
class CarRenderer : public QVNSingleton<CarRenderer> {
public:
    virtual ~CarRenderer() = default;

    virtual GxSprite* renderAvatarOfCar(GxNode* parent, int carIndex, int colorIndex, bool unused, bool force) = 0;
    virtual GxScene* createCarRevealScene(int carIndex) = 0;
};

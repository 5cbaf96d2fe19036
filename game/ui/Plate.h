#pragma once

#include "ui/Layout.h"

/// A band with round corners, lit from above. It takes colour and opacity like any sprite, but casts no `shadow`.
class Plate : public GxSprite {
public:
    static constexpr float kUsualRadius = 2.5f;

    static Plate* create(GxSize size, float radius = kUsualRadius);
    bool init(GxSize size, float radius = kUsualRadius);

    void draw(const GxTransform& nodeToTarget) override;

private:
    float radius_ = 0;
};

Placed<GxSprite> addPlate(GxNode* parent, GxSize size, GxColor3B color, Place place,
                          float radius = Plate::kUsualRadius);

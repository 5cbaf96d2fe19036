#pragma once

#include "shops/CommercialEmptyLot.h"

#include <vector>

class GxParticleSystem;

/// The plot with a palm and a bulldozer, which rattles and smokes while something is built.
class DinoCommercialEmptyLot : public CommercialEmptyLot {
public:
    static DinoCommercialEmptyLot* create();

    void drawBuildButton() override;
    void displayPendingConstructionInterface() override;
    void buildTimeIsFinished() override;

private:
    GxSprite* initSprite(const std::string& frame);
    void shakeBuldozer();

    std::vector<GxWeakRef<GxSprite>> buldozerParts_;
    GxWeakRef<GxParticleSystem> smoke_;
};

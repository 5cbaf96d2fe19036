#pragma once

#include "dino/growth/StepParticles.h"
#include "dino/shops/DinoShop.h"

/// The decor of the dinosaur wash: a bather between two layers of moving water, with foam and bubbles.
class DinoShopWash : public DinoShop {
public:
    void initWithParams(const std::string& gfxFile) override;

private:
    void addBather();
    void initBubble(const std::string& frame, GxPoint offset);
    void addRisingBubbles();

    StepParticles bubbles_;
};

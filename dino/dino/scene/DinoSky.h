#pragma once

#include "factory/Sky.h"

#include <string>
#include <vector>

/// The recipe of one band of scenery.
struct ParallaxDescriptor {
    /// Several make an animation.
    std::vector<std::string> frameNames;
    /// The share of a camera pan by which the band moves.
    float speed = 0;
    GxPoint position;
    float gapChance = 0;
    float spacing = 0;
    float frameDelay = 0;
};

/// The sea behind the factory: bands of islands that scroll at their own speeds, and clouds with shadows.
class DinoSky : public Sky {
public:
    static DinoSky* create() { return gxCreate<DinoSky>(); }
    bool init() override;

    void addParallax(const ParallaxDescriptor& descriptor);
    /// The scenery keeps its size.
    void changeScale(float scale) override {}
    void moveScrolling(float distance) override;
    void updateCloud(float seconds) override;
    void spawnCloud() override;

private:
    struct SkyParallax {
        GxWeakRef<GxNode> layer;
        float speed;
    };

    void addWater();

    std::vector<SkyParallax> parallaxLayers_;
};

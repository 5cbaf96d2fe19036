#pragma once

#include "dino/figure/WindAnimator.h"
#include "factory/Room.h"

#include <string>

/// The yard and the entrance, with trees that sway in the wind.
class DinoRoom : public Room {
public:
    static DinoRoom* create(GxNode* parent, GxPoint position, int roomType);
    bool init(GxNode* parent, GxPoint position, int roomType) override;
    void updateLogo() override;

    /// The tree is in the wind already, but has no parent yet.
    static GxSprite* initTree(const std::string& frameName, WindAnimator::LAYER layer, GxPoint position);

private:
    void addTrees();
};

#pragma once

#include "graphics/GxSprite.h"

/// A machine that comes through the ceiling of the dinosaur's room: what is above the ceiling isn't seen.
/// Its parent is the car node.
class HungMachine : public GxSprite {
public:
    /// Without a picture it shows only its children.
    static HungMachine* create(const std::string& picture = {});

    bool init(const std::string& picture);
    void visit(const GxTransform& parentToTarget) override;
};

#include "dino/growth/HungMachine.h"

#include "graphics/GxRenderer.h"

namespace {

/// All of the room that lies below the ceiling, and what is beside it, in the car node.
constexpr float kCeiling = 69;
constexpr float kFarAway = 1000;
constexpr GxRect kBelowCeiling{-kFarAway, kCeiling - kFarAway, 2 * kFarAway, kFarAway};

} // namespace

HungMachine* HungMachine::create(const std::string& picture) {
    return gxCreate<HungMachine>(picture);
}

bool HungMachine::init(const std::string& picture) {
    if (!picture.empty())
        initWithPicture(picture);
    return true;
}

void HungMachine::visit(const GxTransform& parentToTarget) {
    if (!isVisible())
        return;
    const GxScissor scissor(parentToTarget.apply(kBelowCeiling));
    GxSprite::visit(parentToTarget);
}

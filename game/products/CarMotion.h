#pragma once

#include "actions/GxActions.h"
#include "base/GxRandom.h"

/// The small movements that a product is made of.
namespace CarMotion {

inline GxAction* thereAndBack(GxAction* action) {
    return GxSequence::create({action, action->reverse()});
}

inline GxAction* after(float seconds, GxAction* action) {
    return GxSequence::create({GxDelay::create(seconds), action});
}

/// Anything from -reach to reach.
inline float scatter(float reach) {
    return (2 * gxRandomFraction() - 1) * reach;
}

} // namespace CarMotion

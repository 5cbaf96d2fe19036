#pragma once

#include "scene/GxNode.h"

/// A product that drives: in a race, or along the street.
class SimpleCar : public GxNode {
public:
    static SimpleCar* createSimpleCar(int carIndex, int indexOfColor, bool updatesItself, bool singlePicture);
    void setCarSpeed(float kmh);
    void setWheelSpeed(float speed);
    /// Removes it once it has left the street.
    void checkWhenToKill();
    int getPerfomance() const;
};

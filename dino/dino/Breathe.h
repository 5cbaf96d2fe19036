#pragma once

#include "actions/GxAction.h"

/// Makes the part of a node around a centre swell and sink in waves, by bending it on a grid.
class Breathe : public GxAction {
public:
    /// `gridSize` counts columns and rows. The centre starts at (0, 0), whatever is given: `setPosition` moves it.
    static Breathe* create(float duration, GxSize gridSize, GxPoint unusedCenter, float radius, unsigned waves,
                           float amplitude);

    /// In the node's coordinates.
    void setPosition(GxPoint center) { center_ = center; }
    void setAmplitudeRate(float rate) { amplitudeRate_ = rate; }

    void update(float progress) override;
    Breathe* copy() const override { return new Breathe(*this); }

private:
    Breathe(float duration, GxSize gridSize, float radius, unsigned waves, float amplitude);
    void start() override;

    GxSize gridSize_;
    GxPoint center_;
    float radius_;
    unsigned waves_;
    float amplitude_;
    float amplitudeRate_ = 1;
};

#pragma once

#include "actions/GxRipple3D.h"

/// Makes the part of a node around a centre swell and sink: a ripple that moves its points up and down.
class Breathe : public GxRipple3D {
public:
    /// The centre starts at (0, 0), whatever is given: `setPosition` moves it. Null for a grid without cells.
    static Breathe* create(float duration, GxSize gridSize, GxPoint unusedCenter, float radius, unsigned waves,
                           float amplitude);

    Breathe* copy() const override { return new Breathe(*this); }

protected:
    void lift(GxGridVertex& vertex, float height) const override;
};

#pragma once

#include "actions/GxAction.h"
#include "graphics/GxGrid.h"

/// Waves that run towards a centre and lift the node's picture. The node keeps its grid until `GxGrid::detach`.
class GxRipple3D : public GxAction {
public:
    /// `gridSize` counts columns and rows; `position` is the centre in the node's coordinates.
    static GxRipple3D* create(float duration, GxSize gridSize, GxPoint position, float radius, unsigned waves,
                              float amplitude);
    /// False for a grid without cells.
    bool initWithDuration(float duration, GxSize gridSize, GxPoint position, float radius, unsigned waves,
                          float amplitude);

    void setPosition(GxPoint position) { position_ = position; }
    GxPoint getPosition() const { return position_; }

    void update(float progress) override;
    GxRipple3D* copy() const override { return new GxRipple3D(*this); }

protected:
    virtual void lift(GxGridVertex& vertex, float height) const { vertex.z += height; }

private:
    void start() override;
    /// How far a point at this distance inside the radius is lifted.
    float liftAt(float distance, float progress) const;

    GxPointer<GxGrid> grid_; // From the start on.
    GxSize gridSize_;
    GxPoint position_;
    float radius_ = 0;
    unsigned waves_ = 0;
    float amplitude_ = 0;
};

/*
 * Sends waves through a grid laid over the target node. `start` provides the grid, and `update`
 * lifts the vertices within the radius around a centre. Each frame is computed from the original
 * vertices, so lifts don't pile up.
 */
#include "actions/GxRipple3D.h"

#include <cmath>

GxRipple3D* GxRipple3D::create(float duration, GxSize gridSize, GxPoint position, float radius, unsigned waves,
                               float amplitude) {
    auto* ripple = gxAutorelease(new GxRipple3D());
    return ripple->initWithDuration(duration, gridSize, position, radius, waves, amplitude) ? ripple : nullptr;
}

bool GxRipple3D::initWithDuration(float duration, GxSize gridSize, GxPoint position, float radius, unsigned waves,
                                  float amplitude) {
    setDuration(duration);
    gridSize_ = gridSize;
    position_ = position;
    radius_ = radius;
    waves_ = waves;
    amplitude_ = amplitude;
    // The grid needs at least one cell each way; otherwise `create` returns null.
    return gridSize.width >= 1 && gridSize.height >= 1;
}

void GxRipple3D::start() {
    // A repeated ripple goes on with the grid of the round before.
    if (!grid_ || grid_ != GxGrid::of(getTarget()))
        grid_ = GxGrid::attach(getTarget(), gridSize_.width, gridSize_.height);
}

// Expects a distance below the radius, which also rules out dividing by 0. The lift fades towards
// the rim: at half the radius a quarter of the amplitude is left.
float GxRipple3D::liftAt(float distance, float progress) const {
    constexpr float kPhasePerPoint = 0.1f;
    const float depth = radius_ - distance;
    const float share = depth / radius_;
    const float phase = progress * kGxPi * waves_ * 2 + depth * kPhasePerPoint;
    return std::sin(phase) * amplitude_ * share * share;
}

void GxRipple3D::update(float progress) {
    // Runs up to and including the count, since n columns of cells have n + 1 lines of vertices.
    for (int column = 0; column <= grid_->getColumns(); ++column) {
        for (int row = 0; row <= grid_->getRows(); ++row) {
            GxGridVertex vertex = grid_->getOriginalVertex(column, row);
            const float distance = (GxPoint(vertex.x, vertex.y) - position_).length();
            if (distance < radius_)
                lift(vertex, liftAt(distance, progress));
            // Vertices outside the radius are written too, which puts them at their original
            // place.
            grid_->setVertex(column, row, vertex);
        }
    }
}

/*
 * Bends a node in waves by moving the points of a grid. Starting attaches the grid to the target,
 * and each update computes every point afresh from its original place, so shifts don't add up from
 * frame to frame. Without a grid an update does nothing.
 */
#include "dino/Breathe.h"

#include "graphics/GxGrid.h"

#include <cmath>

namespace {

constexpr float kPhasePerPoint = 0.1f;

} // namespace

Breathe* Breathe::create(float duration, GxSize gridSize, GxPoint, float radius, unsigned waves, float amplitude) {
    return gxAutorelease(new Breathe(duration, gridSize, radius, waves, amplitude));
}

Breathe::Breathe(float duration, GxSize gridSize, float radius, unsigned waves, float amplitude)
    : GxAction(duration), gridSize_(gridSize), radius_(radius), waves_(waves), amplitude_(amplitude) {}

void Breathe::start() {
    GxGrid::attach(getTarget(), static_cast<int>(gridSize_.width), static_cast<int>(gridSize_.height));
}

void Breathe::update(float progress) {
    GxGrid* grid = GxGrid::of(getTarget());
    if (!grid)
        return;
    // Whole waves give progress 1 the same shape as progress 0, so a repeat doesn't jump.
    const float phase = progress * kGxPi * waves_ * 2;
    for (int column = 0; column <= grid->getColumns(); ++column) {
        for (int row = 0; row <= grid->getRows(); ++row) {
            GxGridVertex vertex = grid->getOriginalVertex(column, row);
            const float depth = radius_ - (GxPoint(vertex.x, vertex.y) - center_).length();
            // Also keeps a zero radius out of the division below.
            if (depth > 0) {
                // The squared share fades the motion out at the rim: halfway to the centre it is
                // 0.25 of the amplitude.
                const float share = depth / radius_;
                vertex.y += std::sin(phase + depth * kPhasePerPoint) * amplitude_ * amplitudeRate_ * share * share;
                vertex.z = 0;
            }
            grid->setVertex(column, row, vertex);
        }
    }
}

/*
 * Specializes the ripple so that its height shifts points along y, with z held at 0 to keep the
 * picture flat.
 */
#include "dino/figure/Breathe.h"

Breathe* Breathe::create(float duration, GxSize gridSize, GxPoint, float radius, unsigned waves, float amplitude) {
    auto* breathe = gxAutorelease(new Breathe());
    return breathe->initWithDuration(duration, gridSize, {0, 0}, radius, waves, amplitude) ? breathe : nullptr;
}

void Breathe::lift(GxGridVertex& vertex, float height) const {
    vertex.y += height;
    vertex.z = 0;
}

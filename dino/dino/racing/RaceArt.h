#pragma once

#include "graphics/GxParticleSystem.h"
#include "ui/Layout.h"

// The colours by which the race screen and its dialogs judge.
constexpr GxColor3B kRaceGoodColor{71, 228, 28};
constexpr GxColor3B kRaceBadColor{255, 140, 120};

/// It emits nothing until it is reset. One whose file is missing never does.
inline Placed<GxParticleSystem> addStoppedParticles(GxNode* parent, const std::string& file, Place place) {
    GxParticleSystem* particles = GxParticleSystem::create(file);
    if (!particles)
        particles = GxParticleSystem::createWithTotalParticles(1);
    particles->stopSystem();
    return addAt(parent, particles, place);
}

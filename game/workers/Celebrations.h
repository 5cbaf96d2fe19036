#pragma once

// The glitter of the worker screens.

#include "ui/Layout.h"

class GxParticleSystem;

Placed<GxParticleSystem> addSparkles(GxNode* parent, Place place);
/// A burst of stars, and rays of light behind the sprite.
void addStarBurst(GxSprite* sprite);
/// Stars that turn behind a button, at half the usual size.
void addSmallStars(GxSprite* button);
/// Yellow stars that turn behind what a tutorial points at.
void addTutorialStars(GxNode* parent, Place place, float scale);

/*
 * Adds sparkles, stars and rays to a node as decoration; some are built here, others come from
 * Player and are only adjusted.
 */
#include "workers/Celebrations.h"

#include "actions/GxActions.h"
#include "ext/GxParticleEffects.h"
#include "player/Player.h"
#include "ui/Palette.h"

Placed<GxParticleSystem> addSparkles(GxNode* parent, Place place) {
    GxParticleSystem* sparkles = GxParticleSparkles::create();
    sparkles->settings().source.value = {};
    sparkles->setBlendAdditive(true);
    return addAt(parent, sparkles, place);
}

void addStarBurst(GxSprite* sprite) {
    addAt(sprite, GxParticleExplosionStars::create(40), ofParent(0.5f, 0.65f)).z(1).scale(1.5f);
    // Each pass adds another ray and overrides the scale and opacity that Player gave it.
    for (int ray = 0; ray < 4; ++ray)
        Placed(Player::get()->makeRayOfLight2ForSprite(sprite)).scale(1).opacity(255);
}

void addSmallStars(GxSprite* button) {
    GxSprite* stars = Player::get()->makeRotatingStarsForSprite(button);
    // Works from the scale that Player chose: 0.8 becomes 0.4.
    stars->setScale(stars->getScale() / 2);
}

void addTutorialStars(GxNode* parent, Place place, float scale) {
    // A negative z draws the stars behind the parent's own picture. They make one turn in 2
    // seconds, without end.
    addSprite(parent, "stars2.png", place)
        .scale(scale)
        .opacity(150)
        .color(kBrightGold)
        .z(-1)
        .run(GxRepeatForever::create(GxRotateBy::create(2, 360)))
        ->setBlendFunc(kGxBlendAdditive);
}

/*
 * Supplies the dinosaur race as a ready scene, not a layer.
 */
#include "dino/DinoDragRacingBuilder.h"

#include "dino/racing/DinoDragRacing.h"

GxScene* DinoDragRacingBuilder::createDragRacingScene() {
    return DinoDragRacing::scene();
}

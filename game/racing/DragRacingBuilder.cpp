/*
 * Hands the request straight to the race layer's own scene factory.
 */
#include "racing/DragRacingBuilder.h"

#include "racing/DragRacing.h"

GxScene* DragRacingBuilder::createDragRacingScene() {
    return DragRacing::scene();
}

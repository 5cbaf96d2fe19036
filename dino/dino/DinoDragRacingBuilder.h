/*
 * Puts the dinosaur race behind the general DragRacingBuilder interface.
 */
#pragma once

#include "racing/DragRacingBuilder.h"

class DinoDragRacingBuilder : public DragRacingBuilder {
public:
    GxScene* createDragRacingScene() override;
};

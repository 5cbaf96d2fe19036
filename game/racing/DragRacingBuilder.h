/*
 * Declares one shared, overridable factory method through which a race scene is made.
 */
#pragma once

#include "ext/QVNSingleton.h"

class GxScene;

/// Makes the edition's race.
class DragRacingBuilder : public QVNSingleton<DragRacingBuilder> {
public:
    virtual ~DragRacingBuilder() = default;

    virtual GxScene* createDragRacingScene();
};

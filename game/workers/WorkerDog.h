#pragma once

#include "scene/GxNode.h"

/// The factory's dog.
class WorkerDog : public GxNode {
public:
    void sniffAtPosition(GxPoint position);
};

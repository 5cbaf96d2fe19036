#pragma once

#include "scene/GxLayer.h"

class GxDictionary;
class GxScene;

/// The scene that presents a worker whom the player has just won.
class WorkerReveal : public GxLayer {
public:
    static GxScene* scene(GxDictionary* workerData, bool isNewWorker);
};

#pragma once

#include "scene/GxNode.h"

class Worker;

/// The window that shows one worker.
class WorkerDetails : public GxNode {
public:
    static WorkerDetails* create(Worker* worker);
};

#pragma once

#include "scene/GxNode.h"

/// A foreman: he taps each product that waits for its next step as soon as enough workers are free, and walks over.
class WorkerMaster : public GxNode {
public:
    static WorkerMaster* create();
    bool init() override;
    void checkCarAlert();
};

#pragma once

#include "scene/GxNode.h"

class GxSprite;
class RHDict;

/// A worker on a pedestal.
class WorkerComponentCard : public GxNode {
public:
    static WorkerComponentCard* create(GxNode* owner, const RHDict& worker, bool available);
    GxSize getSize() const;
    GxSprite* getBackground() const;
};

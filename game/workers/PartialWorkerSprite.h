#pragma once

#include "ext/PartialSprite.h"

class RHDict;

/// A worker's figure of which only a rectangle shows, as he fills in while he is being crafted.
class PartialWorkerSprite : public PartialSprite {
public:
    static PartialWorkerSprite* create(const RHDict& description);
    bool init(const RHDict& description);
};

#pragma once

#include "scene/GxNode.h"

/// Base of the managers that the player saves and loads. A node, so that it can have timers; it is in no scene.
/// Its `get` is one line: see `SharedManager`.
class ManagerInterface : public GxNode {
public:
    /// Writes the manager's own files. May be called at any time after construction.
    virtual void saveData() = 0;
    /// Called only when a saved game exists: at launch, and again after a restore from the cloud.
    virtual void loadData() = 0;
};

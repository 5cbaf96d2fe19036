#pragma once

#include <functional>
#include <string>

class GxNode;

/// What the game has to tell the player, but not at once. It waits here, whatever scene is on, and comes when he is in
/// the factory with nothing open and his finger at rest: one notice after the other, with a pause between them.
/// Nothing of it is saved. What is owed to him is part of somebody's saved state, who adds the notice after a restart.
namespace Notices {

struct Notice {
    /// While one waits, no other of the same name is added.
    std::string name;
    /// Called when its turn has come. Null when that has opened something by itself.
    std::function<GxNode*()> createWindow;
    /// Asked just before. What has become untrue isn't shown. Without it the notice always holds.
    std::function<bool()> holds = {};
};

void add(Notice notice);
/// For a game that starts anew.
void forgetAll();
/// From the factory, in each frame while it is on.
void update(float seconds);

} // namespace Notices

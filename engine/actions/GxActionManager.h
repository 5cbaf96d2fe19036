#pragma once

#include "actions/GxAction.h"

#include <unordered_map>
#include <vector>

/// Advances all actions, in the order they were added. A target is kept alive while it has an action.
/// Nodes that are in no scene add theirs here, not paused.
class GxActionManager {
public:
    static GxActionManager* get();

    /// The action begins, and reads its start values, at the first update that finds its target not paused.
    /// `paused` counts only for a target's first action: later ones share its state. Null is skipped.
    void addAction(GxAction* action, GxNode* target, bool paused);
    void removeAction(GxAction* action);
    /// Removes the oldest action with that tag.
    void removeActionByTag(int tag, const GxNode* target);
    void removeAllActionsFromTarget(const GxNode* target);
    void removeAllActions();
    GxAction* getActionByTag(int tag, const GxNode* target) const;
    std::size_t numberOfRunningActionsInTarget(const GxNode* target) const;
    void pauseTarget(const GxNode* target) { setPaused(target, true); }
    void resumeTarget(const GxNode* target) { setPaused(target, false); }

    void update(float seconds);

private:
    struct Slot {
        GxAction* action = nullptr; // Null once removed.
        double elapsed = 0;
        GxNode* target = nullptr;
        bool paused = false;
        bool advancing = false; // Begun and not paused.
    };

    void setPaused(const GxNode* target, bool paused);
    void beginWaitingActions();
    void retire(GxAction* action);
    void releaseRetired();
    void closeGaps();

    std::vector<Slot> slots_; // Each holds a reference of its action and one of its target.
    std::unordered_map<const GxNode*, std::vector<GxAction*>> actionsByTarget_;
    std::vector<const GxObject*> retired_; // References that are given up once no action is at work.
    bool hasWaiting_ = false;
    bool hasGaps_ = false;
    bool updating_ = false;
};

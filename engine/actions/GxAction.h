#pragma once

#include "scene/GxNode.h"

/// A change of a node over time. One action runs on one node at a time; `GxCopy` gives another that hasn't run.
///
/// A new kind of action overrides `update` and `copy`, and `start` if it needs the node's state at its beginning.
class GxAction : public GxObject {
public:
    static constexpr int kNoTag = -1;

    void setTag(int tag) { tag_ = tag; }
    int getTag() const { return tag_; }
    /// Seconds; infinite for an action that never ends.
    double getDuration() const { return duration_; }
    /// The node it runs on. Good only inside `start` and `update`.
    GxNode* getTarget() const { return target_; }

    /// Shows the state at `progress`, from 0 to 1. Easings may overshoot; the last call gets exactly 1.
    virtual void update(float progress) {}
    /// The way back, autoreleased. Asking an action that has none ("to" actions) is reported and gives a copy.
    virtual GxAction* reverse() const;
    GxAction* copy() const override = 0;

protected:
    /// Frame times don't add up exactly: a moment this close counts as reached.
    static constexpr double kTimeTolerance = 1e-4;

    explicit GxAction(double duration = 0) { setDuration(duration); }
    GxAction(const GxAction& other) : GxObject(), duration_(other.duration_), tag_(other.tag_) {}

    void setDuration(double seconds) { duration_ = seconds > 0 ? seconds : 0; }
    /// Called each time the action begins, before its first `update`.
    virtual void start() {}

    // For actions made of others.
    /// Goes to a time since the start; `getDuration()` itself is the end.
    virtual void seek(double time);
    void startPart(GxAction& part) const { part.begin(target_, whole_); }
    /// Goes no further than the part's end; true when that is reached.
    static bool advance(GxAction& part, double time) {
        const bool ends = time >= part.duration_ - kTimeTolerance;
        part.seek(ends ? part.duration_ : (time > 0 ? time : 0));
        return ends;
    }
    static void seekPart(GxAction& part, double time) { part.seek(time); }
    /// A callback has just stopped the action that this one is, or is part of.
    bool wasStopped() const { return !whole_->begun_; }

private:
    friend class GxActionManager;
    static constexpr std::uint32_t kNoSlot = ~0u;

    void begin(GxNode* target, const GxAction* whole);

    GxNode* target_ = nullptr;
    double duration_ = 0;
    const GxAction* whole_ = this;
    int tag_ = kNoTag;
    std::uint32_t slot_ = kNoSlot; // Its place in the manager's list.
    bool begun_ = false;
};

#pragma once

#include "actions/GxAction.h"

/// Moves and jumps that run together on one node add up, also with changes of position made by hand meanwhile.
class GxMovement : public GxAction {
public:
    void update(float progress) override;

protected:
    enum class Goal { Offset, Position };

    GxMovement(float duration, Goal goal, GxPoint point, float height = 0, int jumps = 0)
        : GxAction(duration), point_(point), height_(height), jumps_(jumps), goal_(goal) {}
    void start() override;

    GxPoint point_;
    float height_;
    int jumps_;

private:
    Goal goal_;
    GxPoint from_;
    GxPoint to_;
    GxPoint last_;  // Where this action left the node.
    GxPoint drift_; // What others have added since the start.
};

class GxMoveTo : public GxMovement {
public:
    static GxMoveTo* create(float duration, GxPoint position);
    GxMoveTo* copy() const override { return new GxMoveTo(*this); }

protected:
    using GxMovement::GxMovement;
};

class GxMoveBy : public GxMovement {
public:
    static GxMoveBy* create(float duration, GxPoint offset);
    GxMoveBy* reverse() const override;
    GxMoveBy* copy() const override { return new GxMoveBy(*this); }

protected:
    using GxMovement::GxMovement;
};

/// Hops along the straight line; without jumps it is a move.
class GxJumpTo : public GxMovement {
public:
    static GxJumpTo* create(float duration, GxPoint position, float height, int jumps);
    GxJumpTo* copy() const override { return new GxJumpTo(*this); }

protected:
    GxJumpTo(float duration, GxPoint position, float height, int jumps)
        : GxMovement(duration, Goal::Position, position, height, jumps) {}
};

class GxJumpBy : public GxMovement {
public:
    static GxJumpBy* create(float duration, GxPoint offset, float height, int jumps);
    GxJumpBy* reverse() const override;
    GxJumpBy* copy() const override { return new GxJumpBy(*this); }

protected:
    using GxMovement::GxMovement;
};

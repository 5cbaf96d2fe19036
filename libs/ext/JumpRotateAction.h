#pragma once

#include "actions/GxMoveActions.h"

/// A jump that also turns the node from 0 to `rotation` degrees, whatever its rotation was.
class JumpRotateAction : public GxJumpTo {
public:
    static JumpRotateAction* create(float duration, GxPoint position, float height, int jumps, float rotation);
    JumpRotateAction() : GxJumpTo(0, {}, 0, 0) {}
    bool init(float duration, GxPoint position, float height, int jumps, float rotation);

    void update(float progress) override;
    JumpRotateAction* copy() const override;

private:
    float rotation_ = 0;
};

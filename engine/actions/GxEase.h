#pragma once

#include "actions/GxComposedActions.h"

/// Changes the pace of an action, not its duration: `GxEase::bounceOut(GxMoveTo::create(1, place))`.
/// "In" shapes the beginning, "out" the end.
class GxEase : public GxActionWrapper {
public:
    static constexpr float kDefaultPeriod = 0.3f;

    /// progress ^ rate
    static GxEase* in(GxAction* action, float rate);
    /// progress ^ (1 / rate)
    static GxEase* out(GxAction* action, float rate);
    static GxEase* inOut(GxAction* action, float rate);
    static GxEase* exponentialIn(GxAction* action);
    static GxEase* exponentialOut(GxAction* action);
    /// Overshoots and swings back; `period` is one swing's share of the duration.
    static GxEase* elasticOut(GxAction* action, float period = kDefaultPeriod);
    static GxEase* bounceOut(GxAction* action);

    /// Retraces the same path backwards.
    GxEase* reverse() const override;
    GxEase* copy() const override { return new GxEase(*this); }

private:
    using Curve = float (*)(float progress, float parameter);

    static GxEase* create(GxAction* action, Curve curve, float parameter = 0, bool mirrored = false);
    using GxActionWrapper::GxActionWrapper;
    void seek(double time) override;

    Curve curve_ = nullptr;
    float parameter_ = 0;
    bool mirrored_ = false;
};

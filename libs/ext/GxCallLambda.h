#pragma once

#include "actions/GxInstantActions.h"

#include <functional>

/// An instant action that calls a task; an empty one does nothing. Only the node it runs on is kept alive for it.
class GxCallLambda : public GxActionInstant {
public:
    static GxCallLambda* create(std::function<void()> task);
    explicit GxCallLambda(std::function<void()> task) : task_(std::move(task)) {}

    void update(float progress) override { execute(); }
    void execute();
    GxCallLambda* reverse() const override;
    GxCallLambda* copy() const override;

private:
    std::function<void()> task_;
};

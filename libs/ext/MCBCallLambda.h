#pragma once

#include "actions/GxComposedActions.h"
#include "actions/GxInstantActions.h"

#include <functional>

namespace MCBPlatformSupport {

/// An instant action that calls a task, in a form that subclasses can extend.
class MCBCallLambda : public GxActionInstant {
public:
    static MCBCallLambda* create(std::function<void()> task);
    static GxSequence* createWithDelay(float delay, std::function<void()> task);

    bool init(std::function<void()> task) { return initWithLambda(std::move(task)); }
    virtual bool initWithLambda(std::function<void()> task);
    void update(float progress) override { execute(); }
    virtual void execute();
    MCBCallLambda* copy() const override;

private:
    std::function<void()> task_;
};

} // namespace MCBPlatformSupport

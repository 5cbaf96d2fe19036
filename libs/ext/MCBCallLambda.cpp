/*
 * Stores a function in init and calls it when the action updates; both steps go through virtual
 * methods, initWithLambda and execute, so a subclass can replace either.
 */
#include "ext/MCBCallLambda.h"

namespace MCBPlatformSupport {

MCBCallLambda* MCBCallLambda::create(std::function<void()> task) {
    return gxCreate<MCBCallLambda>(std::move(task));
}

GxSequence* MCBCallLambda::createWithDelay(float delay, std::function<void()> task) {
    return GxSequence::create({GxDelay::create(delay), create(std::move(task))});
}

bool MCBCallLambda::initWithLambda(std::function<void()> task) {
    task_ = std::move(task);
    return true;
}

void MCBCallLambda::execute() {
    // Calling an empty std::function would throw std::bad_function_call.
    if (task_)
        task_();
}

MCBCallLambda* MCBCallLambda::copy() const {
    return new MCBCallLambda(*this);
}

} // namespace MCBPlatformSupport

/*
 * Calls the stored task from execute, which tests it first because calling an empty std::function
 * throws std::bad_function_call.
 */
#include "ext/GxCallLambda.h"

GxCallLambda* GxCallLambda::create(std::function<void()> task) {
    return gxAutorelease(new GxCallLambda(std::move(task)));
}

void GxCallLambda::execute() {
    if (task_)
        task_();
}

GxCallLambda* GxCallLambda::reverse() const {
    return GxCopy(this);
}

GxCallLambda* GxCallLambda::copy() const {
    return new GxCallLambda(*this);
}

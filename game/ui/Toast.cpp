#include "ui/Toast.h"

#include "base/GxLog.h"

std::unique_ptr<Toast> Toast::create(const std::string& text, float duration, float fontSize) {
    GX_NOT_BUILT();
    return nullptr;
}

void Toast::show() {
    GX_NOT_BUILT();
}

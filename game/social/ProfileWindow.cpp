#include "social/ProfileWindow.h"

#include "base/GxLog.h"

ProfileWindow* ProfileWindow::create() {
    GX_NOT_BUILT();
    return nullptr;
}

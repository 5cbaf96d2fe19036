#include "events/OnlineEventWindow.h"

#include "base/GxLog.h"

int OnlineEventWindow::getCurrentRandomNumber() const {
    GX_NOT_BUILT();
    return 0;
}

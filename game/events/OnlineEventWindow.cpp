#include "events/OnlineEventWindow.h"

#include "base/GxLog.h"

int OnlineEventWindow::getCurrentRandomNumber() const {
    GX_NOT_BUILT();
    return 0;
}

void OnlineEventWindow::drawBody() {
    GX_NOT_BUILT();
}

void OnlineEventWindow::exitMenu() {
    GX_NOT_BUILT();
}

void OnlineEventWindow::actionApplyConsequence(const RHDict& actionData) {
    GX_NOT_BUILT();
}

/*
 * Both members only run GX_NOT_BUILT; the factory then hands back a null window, which its callers
 * have to expect.
 */
#include "events/OnlineEventWindow.h"

#include "base/GxLog.h"

OnlineEventWindow* OnlineEventWindow::createForData(const RHDict& event, const std::string& pageName, bool unused,
                                                    const std::string& identifier, bool offersOnly) {
    GX_NOT_BUILT();
    return {};
}

void OnlineEventWindow::applyChangeVariable(const RHDict& changes) {
    GX_NOT_BUILT();
}

/*
 * Gives null instead of a details window, after running GX_NOT_BUILT.
 */
#include "gacha/GachaDetailsWindow.h"

#include "base/GxLog.h"

GachaDetailsWindow* GachaDetailsWindow::create(Gacha* machine) {
    GX_NOT_BUILT();
    return {};
}

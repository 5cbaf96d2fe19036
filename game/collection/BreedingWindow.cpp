#include "collection/BreedingWindow.h"

#include "base/GxLog.h"

BreedingWindow* BreedingWindow::create() {
    GX_NOT_BUILT();
    return nullptr;
}

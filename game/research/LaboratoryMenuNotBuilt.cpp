/*
 * Both LaboratoryMenu methods consist of the GX_NOT_BUILT() macro alone.
 */
#include "research/LaboratoryMenu.h"

#include "base/GxLog.h"

void LaboratoryMenu::exitMenu() {
    GX_NOT_BUILT();
}

void LaboratoryMenu::refresh() {
    GX_NOT_BUILT();
}

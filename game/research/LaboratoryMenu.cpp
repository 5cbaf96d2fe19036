#include "research/LaboratoryMenu.h"

#include "base/GxLog.h"

void LaboratoryMenu::displayBreedingMenu() {
    GX_NOT_BUILT();
}

void LaboratoryMenu::displayResearchMenu() {
    GX_NOT_BUILT();
}

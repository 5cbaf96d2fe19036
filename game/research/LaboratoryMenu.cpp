#include "research/LaboratoryMenu.h"

#include "base/GxLog.h"

void LaboratoryMenu::displayBreedingMenu() {
    GX_NOT_BUILT();
}

void LaboratoryMenu::displayResearchMenu() {
    GX_NOT_BUILT();
}

LaboratoryMenu* LaboratoryMenu::create(const std::string& mode) {
    GX_NOT_BUILT();
    return nullptr;
}

GxScene* LaboratoryMenu::scene(const std::string& mode) {
    GX_NOT_BUILT();
    return nullptr;
}

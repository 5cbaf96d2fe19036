#pragma once

#include "scene/GxLayer.h"

/// The laboratory screen, from which research and breeding are opened.
class LaboratoryMenu : public GxLayer {
public:
    void displayBreedingMenu();
    void displayResearchMenu();
};

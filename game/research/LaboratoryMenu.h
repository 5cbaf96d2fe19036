#pragma once

#include "scene/GxLayer.h"

#include <string>

class GxScene;

/// The laboratory screen, from which research and breeding are opened.
class LaboratoryMenu : public GxLayer {
public:
    void displayBreedingMenu();
    void displayResearchMenu();
    static LaboratoryMenu* create(const std::string& mode);
    static GxScene* scene(const std::string& mode);
    void exitMenu();
    void refresh();
};

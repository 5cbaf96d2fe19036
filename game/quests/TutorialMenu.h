#pragma once

#include "scene/GxNode.h"

#include <string>

class TutorialMenuDelegate;

/// The overlay that shows the pages of a tutorial.
class TutorialMenu : public GxNode {
public:
    static TutorialMenu* create(const std::string& name, int pageIndex, TutorialMenuDelegate* delegate);

    /// Finishes the tutorial.
    void exitMenu();
};

#include "quests/TutorialMenu.h"

#include "base/GxLog.h"

TutorialMenu* TutorialMenu::create(const std::string& name, int pageIndex, TutorialMenuDelegate* delegate) {
    GX_NOT_BUILT();
    return nullptr;
}

void TutorialMenu::exitMenu() {
    GX_NOT_BUILT();
}

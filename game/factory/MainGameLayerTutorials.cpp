#include "factory/MainGameLayer.h"

#include "quests/TutorialMenu.h"

void MainGameLayer::runTutorial() {
    GX_NOT_BUILT();
}

void MainGameLayer::displayTutorialFirstCar() {
    // It hides the action menu until the first sale, so it needs the overlay, products and shops to be there.
    GX_NOT_BUILT();
}

void MainGameLayer::displayWelcomeBack() {
    GX_NOT_BUILT();
}

void MainGameLayer::performTutorialActionByName(const std::string& action) {
    GX_NOT_BUILT();
}

void MainGameLayer::setCurrentTutorial(TutorialMenu* tutorial) {
    currentTutorial_ = tutorial;
}

/*
 * Brings up the whole application for a test: the constructor starts Java and sets the folders
 * before anything is launched, then launch or startFactory runs the application itself.
 */
#include "support/GameFixture.h"

#include "factory/MainGameLayer.h"
#include "files/GxFileUtils.h"
#include "scene/GxDirector.h"
#include "support/Frames.h"
#include "support/Jvm.h"
#include "support/TestProcess.h"

#include <algorithm>

GameFixture::GameFixture() {
    Jvm::start();
    GxFileUtils::get()->setWritablePath(document(""));
    GxFileUtils::get()->setResourceRoot(resourceFolder());
}

std::string GameFixture::document(const std::string& name) {
    return temporaryFolder() + "documents/" + name;
}

void GameFixture::launch() {
    (new AppDelegate())->applicationDidFinishLaunching();
}

void GameFixture::startFactory(bool withTutorials) {
    if (!AppDelegate::get())
        launch();
    // On a fresh launch this comes before the first frame, so no tutorial can have begun.
    if (!withTutorials) {
        for (const char* name : {"firstCar", "carIsReadyToSale", "carOptions", "donuts"})
            player().finishTutorial(name);
        player().setCanShowLevelUp(false);
    }
    // The layer is tested first because factory() dereferences it.
    ASSERT_TRUE(stepUntil([] { return player().getMainGameLayer() && factory().isRunning(); }));
}

void GameFixture::reloadFactory() {
    // Saving has to come before the reset, which forgets what would be saved. The new scene then
    // takes over in the stepped frame.
    player().saveAfterExit();
    player().resetData();
    GxDirector::get()->replaceScene(MainGameLayer::scene());
    stepFrames(1);
}

int GameFixture::journalCount(const std::string& text) {
    const std::vector<std::string> lines = Jvm::journal();
    return std::count_if(lines.begin(), lines.end(),
                         [&](const std::string& line) { return line.find(text) != std::string::npos; });
}

/*
 * Runs a whole factory without a screen for the other benchmarks and takes it down again in the
 * destructor. stepFrames only advances the director, while measureFrames also draws.
 */
#include "RunningFactory.h"

#include "app/AppDelegate.h"
#include "factory/MainGameLayer.h"
#include "files/GxFileUtils.h"
#include "graphics/GxRenderer.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "scene/GxDirector.h"
#include "scene/GxScene.h"
#include "scene/GxView.h"
#include "scene/GxWindow.h"
#include "storage/DiskDataManager.h"

#include <GLES2/gl2.h>

#include <filesystem>
#include <unistd.h>

RunningFactory::RunningFactory()
    // So few pixels that the driver's own work, which can't be left out, hardly counts.
    : window_(GxWindow::open(GxWindow::Kind::Offscreen, 48, 32)),
      sink_(gxSetLogSink([](const GxLogLine&) {})), // Every call into Java complains.
      folder_(std::filesystem::temp_directory_path() / ("dinoworks-bench-factory" + std::to_string(getpid()))) {
    // The process id in the folder's name keeps simultaneous runs apart. The path is set before
    // any game data is loaded.
    GxFileUtils::get()->setWritablePath(folder_);
    GxView::get()->setDesignResolutionSize({480, 320});
    // The singletons outlive a factory, so only the first one in the process creates them.
    if (!Player::get())
        AppDelegate::initSingletons();
    AppDelegate::setLanguageSearchPaths();
    DiskDataManager::createInstance();
    Player::get()->init();
    Player::get()->loadGameData();
    DiskDataManager::addSpriteFramesWithEncryptedFile("interface_default.plist");
    DiskDataManager::addSpriteFramesWithEncryptedFile("new_offer_button.plist");
    GxDirector::get()->replaceScene(MainGameLayer::scene());
}

RunningFactory::~RunningFactory() {
    GxDirector::get()->replaceScene(GxScene::create());
    // Lets the director act on the new scene before the player is cleaned up.
    GxDirector::get()->stepFrame();
    Player::get()->cleanup();
    CarLockManager::cleanupOnExit();
    // A write still under way could otherwise meet the folder's removal.
    DiskDataManager::waitForWrites();
    std::filesystem::remove_all(folder_);
    gxSetLogSink(sink_);
}

void stepFrames(int count) {
    for (int frame = 0; frame < count; ++frame)
        GxDirector::get()->stepFrame();
}

void measureFrames(benchmark::State& state) {
    GxDirector::get()->drawScreen(); // Uploads the pictures.
    for (auto _ : state) {
        GxDirector::get()->stepFrame();
        GxDirector::get()->drawScreen();
        // Waits until GL is done, so that the drawing counts towards its own frame.
        glFinish();
    }
    if (GxRenderer::get()->getDrawCallCount() == 0)
        state.SkipWithError("nothing was drawn");
}

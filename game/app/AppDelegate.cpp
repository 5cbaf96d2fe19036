/*
 * Carries the game through launch, pause, return and end. Launch installs the singletons, gives
 * the player a language, loads the data and only then schedules the first scene. Going to the
 * background saves and silences a game whose start-up is complete, and coming back wakes it again,
 * except for the music, which waits for a touch. In a new graphics context, textures are reloaded
 * before listeners and frame buffer owners are told to draw again.
 */
#include "app/AppDelegate.h"

#include "S3/GxCloud.h"
#include "app/FrameBufferOwner.h"
#include "app/StartUpLayer.h"
#include "audio/GxAudio.h"
#include "base/GxNotificationCenter.h"
#include "base/GxRandom.h"
#include "dino/DinoCommercialShopBuilder.h"
#include "dino/DinoDetailBoxBuilder.h"
#include "dino/DinoDragRacingBuilder.h"
#include "dino/DinoLayerBuilder.h"
#include "dino/DinoOptionBoxBuilder.h"
#include "dino/DinoPlayer.h"
#include "dino/DinoShopCardBuilder.h"
#include "dino/DinoSpyPhotographerBuilder.h"
#include "dino/figure/DinoPartRenderer.h"
#include "dino/figure/DinoRenderer.h"
#include "ext/GxForeach.h"
#include "ext/GxThreadExecutor.h"
#include "files/GxFileUtils.h"
#include "files/GxShippedFiles.h"
#include "files/GxUserSettings.h"
#include "graphics/GxTextureCache.h"
#include "platform/OneSignalService.h"
#include "platform/PlatformInterface.h"
#include "scene/GxDirector.h"
#include "scene/GxKeyDispatcher.h"
#include "services/GameManager.h"
#include "social/RHGameCenterManager.h"
#include "social/SocialManager.h"
#include "storage/DiskDataManager.h"
#include "workers/Worker.h"

#include <cmath>

namespace {

constexpr double kLongestSplashDelay = 2;

// The save file goes first, so a later change of the device's language does not change the game's.
std::string chooseLanguage() {
    const std::string saved = AppDelegate::getSavedLanguage();
    const std::string device = AppDelegate::getDeviceLanguage();
    gxLog("Saved language: %s", saved.c_str());
    gxLog("Device language: %s", device.c_str());
    if (!saved.empty())
        return saved;
    return AppDelegate::isGrantLanguage(device) ? device : "en";
}

/// Published texts and pictures come back in the game's language. Older versions first fetched them in English.
void forgetDownloadsInAnotherLanguage() {
    constexpr const char* kSetting = "languageOfDownloads";
    GxUserSettings* settings = GxUserSettings::get();
    const std::string language = AppDelegate::getPlayerLanguage();
    // Without a record the downloads count as English, so a French player's are cleared once and
    // an English player's are kept.
    if (settings->getStringForKey(kSetting, "en") == language)
        return;
    // The record follows the clearing: if the app dies in between, the next launch clears again.
    PlatformInterface::clearDocumentDir();
    settings->setStringForKey(kSetting, language);
    settings->flush();
}

void showStartUpScreenAfterSplash() {
    const double shownFor = std::abs(PlatformInterface::getCurrentTime() - PlatformInterface::getShowSplashTime());
    const double delay = shownFor <= kLongestSplashDelay ? shownFor : 0;
    gxLog("Splash delay = %f", delay);
    const auto show = [] {
        // The scene is built while the splash still covers the screen.
        GxScene* scene = StartUpLayer::scene();
        PlatformInterface::hideSplash();
        GxDirector::get()->runWithScene(scene);
    };
    GxThreadExecutor::get()->runOnMainThread(show, static_cast<float>(delay));
}

} // namespace

bool AppDelegate::applicationDidFinishLaunching() {
    gxLog("lifecycle - applicationDidFinishLaunching");
    launchTime_ = PlatformInterface::getCurrentTime();
    gxPerformTaskOnGlobalThread(GxShippedFiles::check);
    gxSeedRandom(static_cast<long>(launchTime_));
    GxCloud::init();
    enableMultiresolutionByNormalizationToPhoneOrTablet();
    // Has to come before the first `Player::get()`, since it installs the player.
    initSingletons();

    // The player's `init` reads files, and where they are depends on the language that the player holds.
    Player* player = Player::get();
    player->setLanguage(chooseLanguage());
    setLanguageSearchPaths();
    // Compares with the player's language, so it can only follow `setLanguage`.
    forgetDownloadsInAnotherLanguage();
    DiskDataManager::createInstance();
    player->init();
    player->loadGameData();

    GameManager::get()->initAnalyticsService();
    GameManager::get()->startGameSession();
    showStartUpScreenAfterSplash();
    return true;
}

void AppDelegate::initSingletons() {
    // Puts the dino class behind each base name, so that callers of `Player::get()` need to know
    // only `Player`.
    Player::initInstance<DinoPlayer>();
    CarRenderer::initInstance<DinoRenderer>();
    CommercialShopBuilder::initInstance<DinoCommercialShopBuilder>();
    DragRacingBuilder::initInstance<DinoDragRacingBuilder>();
    ShopCardBuilder::initInstance<DinoShopCardBuilder>();
    LayerBuilder::initInstance<DinoLayerBuilder>();
    DetailBoxBuilder::initInstance<DinoDetailBoxBuilder>();
    SpyPhotographerBuilder::initInstance<DinoSpyPhotographerBuilder>();
    OptionBoxBuilder::initInstance<DinoOptionBoxBuilder>();
    PartRenderer::initInstance<DinoPartRenderer>();
    RHGameCenterManager::setup();
    OneSignalService::get();
    gxLog("Writable path: %s", GxFileUtils::get()->getWritablePath().c_str());
}

void AppDelegate::applicationDidEnterBackground() {
    gxLog("lifecycle - applicationDidEnterBackground");
    setAppPaused(true);
    Player::get()->updateTimeSinceBoot();
    // Saving, notifications and the pause of sound wait for a complete start-up; stopping the
    // animation does not.
    if (Player::get()->isStartUpComplete())
        suspendGame();
    GxDirector::get()->stopAnimation();
    focusAtPause_ = PlatformInterface::hasWindowFocus();
    gxLog("PAUSE focus: %i", focusAtPause_);
}

void AppDelegate::suspendGame() {
    Player* player = Player::get();
    // The system may end an app in the background without another call, so the save comes first.
    player->saveAfterExit();
    player->makeDonutIsFullNotification();
    player->makeMissYouNotifications();
    player->makeAllCarAreSoldNotification();
    SocialManager::get()->pause();
    GxKeyDispatcher::get()->closeKeyboard();
    GxAudio::get()->pauseMusic();
    GxAudio::get()->stopAllEffects();
    // From here on the next touch reaches `onTouchBegan`, which is what starts the paused music
    // again after the return.
    touchCapture_.capture();
    GameManager::get()->finishSavedPurchases();
    GameManager::get()->endGameSession();
}

void AppDelegate::applicationWillEnterForeground() {
    gxLog("lifecycle - applicationWillEnterForeground");
    GxDirector::get()->startAnimation();
    if (Player::get()->isStartUpComplete())
        resumeGame();
    GameManager::get()->startGameSession();
    // Cleared last, so `isAppPaused` is still true while `resumeGame` runs.
    setAppPaused(false);
    gxLog("RESUME focus: %i", focusAtPause_);
}

void AppDelegate::resumeGame() {
    Player* player = Player::get();
    SocialManager::get()->resume();
    SocialManager::get()->fetchAllAppRequest(0);
    player->setInManipulation(false);
    player->checkLastTimeYouPlayed();
    if (PlatformInterface::isConnectedToNet())
        player->checkIfNewDataAreOnServer();
    for (Worker* worker : GxForeach<Worker>(player->getWorkerPool()))
        worker->checkIfNeedToDropAfterResumeActive();
}

bool AppDelegate::onTouchBegan(const GxTouch& touch) {
    if (!GxAudio::get()->isMusicPlaying())
        GxAudio::get()->resumeMusic();
    // One touch is enough, so the capture ends here. Returning false leaves the touch unclaimed,
    // and as the capture does not swallow it, the screen below can still react to it.
    touchCapture_.release();
    return false;
}

void AppDelegate::applicationWillTerminate() {
    Player::get()->updateTimeSinceBoot();
    Player::get()->saveAfterExit();
    GxUserSettings::get()->flush();
    GameManager::get()->finishSavedPurchases();
    GameManager::get()->endGameSession();
    // The director ends last, after the save, the settings and the session are done.
    GxDirector::get()->end();
}

void AppDelegate::resumeAfterReport() {
    GxDirector::get()->resume();
}

void AppDelegate::refreshObjects() {
    // Whoever is told may start a newer reload, which then does the rest.
    const int generation = ++refreshGeneration_;
    // Textures come first because listeners and owners may draw with them.
    GxTextureCache::get()->reloadAllTextures();
    GxNotificationCenter::get()->postNotification(kEventComeToForeground);

    // An owner may also destroy others while it draws.
    for (FrameBufferOwner* owner : std::set(frameBufferOwners_)) {
        // Suppose this is reload 4 and an owner starts reload 5: the number no longer fits, so the
        // remaining owners are left to reload 5. The loop runs over a copy, which still lists an
        // owner destroyed meanwhile; the look into the real set keeps that one from being called.
        if (isCountPause(generation) && frameBufferOwners_.count(owner))
            owner->refreshTexture();
    }
    // A reload that was overtaken leaves the splash to the newer one.
    if (isCountPause(generation))
        PlatformInterface::hideSplash();
}

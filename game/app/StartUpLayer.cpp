/*
 * Shows the splash picture and the version, then loads shared data in one go and hands over to the
 * factory. init only builds the picture and sets a short timer; loadAllGameData does the work and
 * ends by calling loadNextScene, which swaps the scenes with the director halted. The layer is on
 * its way out by then, so whatever finishes later must not rely on it.
 */
#include "app/StartUpLayer.h"

#include "app/AppDelegate.h"
#include "audio/GxAudio.h"
#include "customers/CustomerManager.h"
#include "ext/GxAfter.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxSpriteExt.h"
#include "factory/MainGameLayer.h"
#include "graphics/GxTextureCache.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "scene/GxDirector.h"
#include "storage/DiskDataManager.h"
#include "ui/Layout.h"

namespace {

/// Time for the screen to appear before loading holds up the frames.
constexpr float kSecondsBeforeLoading = 0.2f;

constexpr const char* kSplashPicture = "mirel_logo_splash_2.png";
constexpr float kSplashTurn = 10;
constexpr float kVersionFontSize = 16;
constexpr int kVersionZ = 100;
constexpr std::uint8_t kVersionShadowOpacity = 200;

// Slots 0 to 7 are filled during loading.
constexpr int kCachedCustomers = 8;
constexpr const char* kPreloadedEffects[] = {"hydrauliclift_light.mp3", "applause.mp3",  "cashregister.mp3",
                                             "xpcollectsound.mp3",      "moverobot.mp3", "pneumaticspin.mp3"};

// In the sandbox the version code follows: version 1.2 with code 34 reads "V.1.2/34", elsewhere
// "V.1.2".
std::string versionText() {
    const std::string version = "V." + PlatformInterface::appVersionString();
    return Player::get()->isSandbox() ? version + "/" + PlatformInterface::appVersionCodeString() : version;
}

} // namespace

GxScene* StartUpLayer::scene() {
    return GxScene::createWithChild(create());
}

bool StartUpLayer::init() {
    if (!GxLayer::init())
        return false;
    addSplash();
    addVersion();
    gxAfter(this, kSecondsBeforeLoading, &StartUpLayer::loadAllGameData);
    return true;
}

void StartUpLayer::addSplash() {
    const GxSize window = GxDirector::get()->getWinSize();
    gxLog("screen surface : %f,%f", window.width, window.height);
    splash_ = GxSprite::create(kSplashPicture);
    // A missing picture doesn't stop the start: splash_ stays null, and the version and the
    // loading go on without it.
    if (!splash_)
        return;
    GxSpriteExt::coverWindow(splash_);
    addChild(GxSpriteExt::useAliasTexParams(splash_));
}

void StartUpLayer::rotateBg() {
    if (splash_)
        splash_->setRotation(splash_->getRotation() + kSplashTurn);
}

void StartUpLayer::addVersion() {
    // Size 16 at half scale appears as size 8.
    HDLabelTTF* label = addLabel(this, versionText(), kVersionFontSize, {4, 2}).anchor(0, 0).scale(0.5f).z(kVersionZ);
    GxSprite* shadow = GxSpriteExt::makeShadowSprite(label);
    shadow->setAnchorPoint({0, 0});
    shadow->setColor(kGxBlack);
    shadow->setOpacity(kVersionShadowOpacity);
    shadow->setPosition({2, -2});
}

void StartUpLayer::loadAllGameData() {
    DiskDataManager::addSpriteFramesWithEncryptedFile("interface_default.plist");
    DiskDataManager::addSpriteFramesWithEncryptedFile("new_offer_button.plist");
    CarLockManager::get(); // Reads the catalogue.
    for (int slot = 0; slot < kCachedCustomers; ++slot)
        CustomerManager::get()->getCachedCustomerSprite(slot);
    // Nobody waits for this picture. It may arrive after loadNextScene has replaced the layer, so
    // the callback holds a weak reference and drops the news when the layer is gone.
    GxTextureCache::get()->addImageAsync("shopCard.png", [layer = GxWeakRef<StartUpLayer>(this)](GxTexture* texture) {
        if (layer)
            layer->imageLoaded(texture);
    });
    for (const char* effect : kPreloadedEffects)
        GxAudio::get()->preloadEffect(effect);
    loadNextScene();
}

// The director stands still while the factory is built, which happens inside this call. The
// start-up counts as complete only after the swap, once the director has been resumed.
void StartUpLayer::loadNextScene() {
    GxDirector* director = GxDirector::get();
    director->pause();
    director->stopAnimation();
    director->replaceScene(MainGameLayer::scene());
    removeSplashFromCache();

    // A return from the background starts the animation, but would leave the director paused for good.
    director->resume();
    // If the application went to the background during loading, the animation stays off until it
    // returns. Without an AppDelegate it counts as being in front.
    if (const AppDelegate* application = AppDelegate::get(); !application || !application->isAppPaused())
        director->startAnimation();
    Player::get()->setStartUpComplete(true);
    gxLog("Loading game complete");
}

void StartUpLayer::removeSplashFromCache() {
    for (const char* picture : {"mirel_logo_splash.png", "Default.png", kSplashPicture})
        GxTextureCache::get()->removeTextureForKey(picture);
}

/*
 * Shows a picture from local storage, or fetches it while a white square holds its place.
 * initWithFile() chooses between the two; download() asks two managers in turn and tries again
 * after a pause, and showDownloaded() swaps the picture in and runs the finish action.
 */
#include "ui/WebSprite.h"

#include "actions/GxActions.h"
#include "base/GxSafeName.h"
#include "ext/GxAfter.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxSpriteExt.h"
#include "graphics/GxSpriteFrame.h"
#include "storage/DiskDataManager.h"
#include "storage/RemoteAssetsManager.h"
#include "storage/RemoteLanguageManager.h"

namespace {

constexpr int kLoadingZOrder = 10;
constexpr int kLoadingTag = 400;
constexpr float kSecondsBetweenAttempts = 5;

} // namespace

WebSprite* WebSprite::create(const std::string& name) {
    WebSprite* sprite = gxAutorelease(new WebSprite());
    return sprite->initWithFile(name) ? sprite : nullptr;
}

bool WebSprite::initWithFile(const std::string& name) {
    // A bad name still counts as success, so create() returns a sprite, but nothing is loaded or
    // downloaded.
    if (!gxIsPlainName(name)) {
        gxLogError("WebSprite: '%s' is no plain picture name", name.c_str());
        return true;
    }
    const std::string path = DiskDataManager::getFullPathForFile(name);
    if (!path.empty())
        return initWithPicture(path) && GxSpriteExt::useAliasTexParams(this);

    initWithPicture("whiteSquare.png");
    // The blank text is there to carry the spinner, which is a child of the label.
    displayLoadingHUD(" ", kGxWhite);
    download(name);
    return true;
}

void WebSprite::displayLoadingHUD(const std::string& text, GxColor3B color) {
    hideLoadingHUD();

    HDLabelTTF* label = GxLabelTTFUtil::createWithSize8(text);
    label->setPosition(getContentSize().center());
    label->setColor(color);
    label->runAction(
        GxRepeatForever::create(GxSequence::create({GxFadeTo::create(0.2f, 128), GxFadeTo::create(0.2f, 255)})));

    GxSprite* spinner = GxSprite::createOrEmpty("loadingCircle.png");
    spinner->setPosition({label->getContentSize().width + 16, spinner->getContentSize().height * 0.125f});
    spinner->setColor(color);
    spinner->setScale(0.5f);
    // Steps of 30 degrees in 0.2 seconds make a full turn in 2.4 seconds.
    spinner->runAction(GxRepeatForever::create(GxRotateBy::create(0.2f, 30)));

    label->addChild(spinner);
    addChild(label, kLoadingZOrder, kLoadingTag);
    loadingLabel_ = label;
}

void WebSprite::hideLoadingHUD() {
    if (!loadingLabel_)
        return;
    loadingLabel_->stopAllActions();
    loadingLabel_->removeAllChildren();
    loadingLabel_ = nullptr;
}

void WebSprite::cleanup() {
    hideLoadingHUD();
    GxSprite::cleanup();
}

void WebSprite::download(const std::string& name) {
    // The strong pointer keeps the sprite alive until the managers have answered. A sprite that
    // isn't running when an attempt fails gets no further one.
    const auto showIfArrived = [self = GxPointer<WebSprite>(this), name](bool arrived) {
        if (arrived)
            self->showDownloaded(name);
        else if (self->isRunning())
            gxAfter(self.data(), kSecondsBetweenAttempts, [self = self.data(), name] { self->download(name); });
    };
    // The language manager is asked first; the general assets are the fallback when it has no such
    // picture to give.
    RemoteLanguageManager::get()->cacheImage(name, [showIfArrived, name](bool arrived) {
        if (arrived)
            showIfArrived(true);
        else
            RemoteAssetsManager::get()->cacheImage(name, showIfArrived);
    });
}

void WebSprite::showDownloaded(const std::string& name) {
    hideLoadingHUD();
    GxSpriteFrame* picture = GxSpriteFrame::create(DiskDataManager::getFullPathForFile(name));
    // A file that can't be read leaves the white square in place, and the finish action doesn't
    // run.
    if (!picture)
        return;
    setDisplayFrame(picture);
    GxSpriteExt::useAliasTexParams(this);
    // The member is emptied before the call, so an action that sets a new one doesn't have it
    // wiped afterwards.
    if (const std::function<void()> action = std::exchange(finishAction_, nullptr))
        action();
}

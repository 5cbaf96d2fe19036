#include "app/AppDelegate.h"

#include "actions/GxActions.h"
#include "base/GxLog.h"
#include "graphics/GxSprite.h"
#include "scene/GxDirector.h"
#include "scene/GxView.h"

bool AppDelegate::applicationDidFinishLaunching() {
    GX_NOT_BUILT();
    GxView::get()->setDesignResolutionSize({480, 320});
    GxSprite* picture = GxSprite::createOrEmpty("rainbow.png");
    picture->setPosition(GxDirector::get()->getWinSize().center());
    picture->runAction(GxRepeatForever::create(GxJumpBy::create(1, {}, 40, 1)));
    GxDirector::get()->runWithScene(GxScene::createWithChild(picture));
    return true;
}

void AppDelegate::applicationDidEnterBackground() {
    GxDirector::get()->stopAnimation();
}

void AppDelegate::applicationWillEnterForeground() {
    GxDirector::get()->startAnimation();
}

void AppDelegate::applicationWillTerminate() {
    GxDirector::get()->end();
}

void AppDelegate::refreshObjects() {
    GX_NOT_BUILT();
}

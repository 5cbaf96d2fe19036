/*
 * Shows a splash picture with two buttons and a question above the second. Both buttons are
 * registered in taps_ with the method they run, and a touch is handed to taps_ when it ends, not
 * when it begins.
 */
#include "app/StartGameLayer.h"

#include "ext/GxLabelTTFUtil.h"
#include "factory/MainGameLayer.h"
#include "scene/GxDirector.h"
#include "ui/Layout.h"

GxScene* StartGameLayer::scene() {
    return GxScene::createWithChild(create());
}

bool StartGameLayer::init() {
    gxLog("screen surface : %f,%f", screenSize().width, screenSize().height);
    GxSpriteExt::coverWindow(addSprite(this, "newGameSplash.png", {0, 0}));
    taps_.add(addButton(this, "greenButton.png", "NEW GAME", 10, ofScreen(0.52f, 0.43f)).scale(2.2f),
              &StartGameLayer::startNewGame);
    const GxPoint logIn = ofScreen(0.15f, 0.18f);
    taps_.add(addButton(this, "blueButton.png", "LOG IN", 12, logIn), &StartGameLayer::loadAccount);
    HDLabelTTF* question = GxLabelTTFUtil::create("Have an account?", {200, 50}, GxTextAlignment::Center,
                                                  GxVerticalTextAlignment::Center, 10);
    addAt(this, question, logIn + GxPoint{0, 28});
    setTouchPriority(5, /*swallows*/ false);
    setTouchEnabled(true);
    return true;
}

void StartGameLayer::startNewGame() {
    // With no targets left, another tap can't ask for a second factory scene while this one is
    // replaced.
    taps_.clear();
    GxDirector::get()->replaceScene(MainGameLayer::scene());
}

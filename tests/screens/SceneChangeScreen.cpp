// A button that takes its own scene apart while its touch handler runs.

#include "actions/GxActions.h"
#include "probe/TestScreen.h"
#include "scene/GxDirector.h"
#include "screens/TestButton.h"

namespace {

GxScene* secondScene() {
    GxScene* scene = GxScene::create();
    addCaption(scene, "The second scene", {240, 260});
    GxSprite* picture = GxSprite::createOrEmpty("rainbow.png");
    picture->setPosition({240, 140});
    // A jump without displacement, 30 high and one second long, repeated for ever: the picture
    // hops on the spot.
    picture->runAction(GxRepeatForever::create(GxJumpBy::create(1, {}, 30, 1)));
    scene->addChild(picture);
    TestButton::add(scene, "Leave", {400, 40}, [] { GxDirector::get()->popScene(); });
    return scene;
}

// Removing the children takes away the layer and the button whose action is running. The action
// therefore captures nothing and asks the director again for the next step. The second scene
// replaces the first, so "Leave" doesn't lead back to it.
const TestScreen screen("SceneChange", [] {
    GxLayer* layer = GxLayer::create();
    addCaption(layer, "The first scene", {240, 260});
    TestButton::add(layer, "Go on", {240, 160}, [] {
        GxDirector::get()->getRunningScene()->removeAllChildren();
        GxDirector::get()->replaceScene(secondScene());
    });
    return layer;
});

} // namespace

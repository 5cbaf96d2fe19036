/*
 * Plays a story table as a chain of timed steps. init loads the table and draws step 0. drawStep
 * puts up a step's pictures and two lines of text and sets the timer for drawNextStep, which draws
 * the following step or, after the last, changes to the factory scene. step_ is the index of the
 * step on show, and moves only in drawNextStep.
 */
#include "app/IntroLayer.h"

#include "actions/GxActions.h"
#include "customers/CustomerManager.h"
#include "ext/GxAfter.h"
#include "ext/GxForeach.h"
#include "ext/GxParticleEffects.h"
#include "factory/MainGameLayer.h"
#include "scene/GxDirector.h"
#include "storage/DiskDataManager.h"
#include "ui/Layout.h"

namespace {

float secondsOf(const RHDict& entry, const char* key) {
    return static_cast<float>(entry.getDouble(key));
}

} // namespace

GxScene* IntroLayer::scene() {
    return GxScene::createWithChild(create());
}

bool IntroLayer::init() {
    GxDirector::get()->setClearColor({0, 0, 0, 1}); // The factory sets its own again.
    DiskDataManager::addSpriteFramesWithEncryptedFile("intro_sprite.plist");
    const RHDict story = DiskDataManager::loadTable("introData.plist");
    steps_ = story.getArrayEx("allIntroStep");
    // Picture positions count from the middle of the screen and are doubled: an imagePosition of
    // (50, 20) lands 100 to the right and 40 above. The text has its own node, so it keeps its
    // size and can be cleared alone.
    content_ = addAt(this, GxNode::create(), ofScreen(0.5f, 0.5f)).scale(2);
    lines_ = addAt(this, GxNode::create(), ofScreen(0.5f, 0.5f));
    drawStep(0);
    return true;
}

void IntroLayer::drawStep(int index) {
    const RHDict step = steps_.getDictionaryExAt(index);
    // The wait runs from the start of the step, so totalWait has to cover its glides, hearts and
    // bubbles as well.
    gxAfter(this, secondsOf(step, "totalWait"), &IntroLayer::drawNextStep);
    for (const RHDict picture : GxForeach<GxDictionary>(step.getArray("sprite")))
        drawPicture(picture);

    lines_->removeAllChildren();
    TextLook look;
    look.shadowColor = {23, 128, 147, 255};
    addColoredText(lines_, step.getLocalizedString("line1"), 12, {0, -120}, screenSize().width, look);
    addColoredText(lines_, step.getLocalizedString("line2"), 12, {0, -136}, screenSize().width, look);
}

void IntroLayer::drawPicture(const RHDict& picture) {
    GxSprite* sprite =
        addSprite(content_, picture.getString("image"), picture.getPoint("imagePosition")).z(picture.getInt("imageZ"));
    if (picture.hasObject("imageGoTo")) {
        GxAction* glide = GxMoveTo::create(secondsOf(picture, "imageDuration"), picture.getPoint("imageGoTo"));
        sprite->runAction(GxEase::inOut(glide, 1.5f));
    }
    if (picture.getString("particle") == "heart")
        gxAfter(sprite, secondsOf(picture, "particleWait"), [sprite] { displayParticleHeartSprite(sprite); });
    // The capture is by value because `picture` refers to the loop variable of drawStep, which is
    // gone when the bubble is due.
    if (picture.hasObject("bubbleText"))
        gxAfter(sprite, secondsOf(picture, "bubbleWait"),
                [=] { displayBubble(sprite, picture.getString("bubbleText")); });
}

void IntroLayer::displayParticleHeartSprite(GxSprite* sprite) {
    addAt(sprite, GxParticleHeart::create(10), centered()).z(-1).scale(0.5f);
}

void IntroLayer::displayBubble(GxSprite* sprite, const std::string& text) {
    if (GxSprite* bubble = CustomerManager::get()->getBubbleContentForText(text, sprite))
        bubble->setPositionY(bubble->getPosition().y + 30);
}

void IntroLayer::drawNextStep() {
    if (++step_ < steps_.count())
        drawStep(step_);
    else
        exitMenu();
}

void IntroLayer::exitMenu() {
    GxDirector::get()->replaceScene(MainGameLayer::scene());
}

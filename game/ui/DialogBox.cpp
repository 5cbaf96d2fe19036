/*
 * Dims the screen and shows a box with a title, a text and one button beside a large hopping
 * character, with music for as long as it is open. init builds it all around the middle of the
 * screen. A tap near the button leads from onTouchEnded to eraseObject, which stops the music,
 * runs the continuation and removes the box, in that order.
 */
#include "ui/DialogBox.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "scene/GxTouchDispatcher.h"
#include "ui/Layout.h"
#include "ui/Palette.h"

#include <cmath>

namespace {

constexpr int kTouchPriority = -10;

} // namespace

DialogBox* DialogBox::create(int, GxCallFunc* continuation, const std::string& title, const std::string& body,
                             const std::string& buttonText, const std::string& picture) {
    return gxCreate<DialogBox>(continuation, title, body, buttonText, picture);
}

// Both stand outside the header, which only forward-declares GxCallFunc, the type that
// continuation_ holds.
DialogBox::DialogBox() = default;
DialogBox::~DialogBox() = default;

bool DialogBox::init(GxCallFunc* continuation, const std::string& title, const std::string& body,
                     const std::string& buttonText, const std::string& picture) {
    continuation_ = continuation;
    // The node sits in the middle of the screen, so the positions of its children count from
    // there.
    setPosition(ofScreen(0.5f, 0.5f));
    addBand(this, screenSize(), kGxBlack, {0, 0}).opacity(180).z(-10);
    addBox(title, body, buttonText);
    addCharacter(picture);
    GxAudio::get()->playEffect("ziziVoice.mp3");
    GxAudio::get()->playMusic("dialogLoop.mp3", /*loop*/ true);
    setTouchPriority(kTouchPriority);
    setTouchEnabled(true);
    return true;
}

void DialogBox::addBox(const std::string& title, const std::string& body, const std::string& buttonText) {
    GxSprite* box = addSprite(this, "dialogBox1.png", {0, 0}).scale(2).softShadow().z(1);
    const GxSize size = box->getContentSize();
    const float middle = std::floor(size.width / 2);
    addLabel(box, title, 24, {middle, std::floor(size.height * 0.85f)})
        .scale(0.5f)
        .shrinkToWidth(size.width * 0.85f)
        .color(kBrightGold)
        .z(1);
    // Laid out in 1.6 times the box and drawn at half scale, the text takes up 0.8 of it: for a
    // box 200 wide, lines break at 320 and are drawn 160 wide.
    addLabel(box, body, 13, {middle, std::floor(size.height * 0.325f)}, size * 1.6f, GxTextAlignment::Left)
        .scale(0.5f)
        .z(1);
    buttonSprite_ = addSprite(box, "greenButton.png", ofParent(0.5f, 0.15f)).scale(0.75f).z(4).attract();
    addLabel(buttonSprite_, buttonText, 20, ofParent(0.5f, 0.2f), buttonSprite_->getContentSize() * 2).scale(0.5f).z(1);
}

void DialogBox::addCharacter(const std::string& picture) {
    // The second jump takes back the 4 units of the first, so the endless repetition does not make
    // the character drift.
    GxAction* hops = GxSequence::create({GxJumpBy::create(0.5f, {4, 0}, 10, 2), GxDelay::create(2),
                                         GxJumpBy::create(0.5f, {-4, 0}, 10, 2), GxDelay::create(2)});
    // Counted from the middle of the screen, this is the lower right corner, moved 48 further
    // right and 64 further down. The negative scale mirrors the picture, so it extends to the left
    // from there, back onto the screen.
    addSprite(this, picture, ofScreen(0.5f, -0.5f) + GxPoint{48, -64})
        .anchor(0, 0)
        .scale(-8, 8)
        .shadow()
        .z(10)
        .run(GxRepeatForever::create(hops));
}

void DialogBox::onTouchEnded(const GxTouch& touch) {
    const GxPoint corner = buttonSprite_->convertToWorldSpace(buttonSprite_->getPosition());
    // This size is in units of the box, which is itself drawn at twice its size. A button 60 wide
    // here appears 120 wide, and the area tested below is 240 wide.
    const GxSize size = buttonSprite_->getBoundingBox().size;
    if (GxTouchDispatcher::get()->isDrag() ||
        !GxRect(corner - GxPoint{size.width, size.height}, size * 4).containsPoint(touch.location))
        return;
    GxAudio::get()->playEffect("click.mp3");
    eraseObject();
}

void DialogBox::eraseObject() {
    // Stopped before the continuation runs, or music that the continuation starts would be cut
    // off.
    GxAudio::get()->stopMusic();
    // The member is emptied first, so a second call, even one from within the continuation, does
    // not run it again; the local pointer keeps it alive meanwhile.
    if (const GxPointer<GxCallFunc> continuation = std::exchange(continuation_, nullptr))
        continuation->update(1);
    removeFromParent();
}

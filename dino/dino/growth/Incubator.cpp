/*
 * Unfolds a machine around an egg, lets its lights blink and folds it away, with flip-books and
 * lights that are added to a parent node. `init` stores the frame time and the parent, one of the
 * intro methods then builds the two flip-books, and `outroAnim` replaces them with reversed ones.
 * The lights are independent of the folding and have to be stopped on their own.
 */
#include "dino/growth/Incubator.h"

#include "actions/GxActions.h"
#include "ext/GxAfter.h"
#include "ui/Layout.h"

namespace {

using Frames = std::vector<std::string>;

const Frames kFrontFrames = {"trail1Step01c1.png", "trail1Step01b1.png", "trail1Step01a1.png"};
const Frames kBackFrames = {"trail1Step01f.png",  "trail1Step01e.png",  "trail1Step01d.png",
                            "trail1Step01c2.png", "trail1Step01b2.png", "trail1Step01a2.png"};
constexpr int kBehindEgg = -10;
constexpr int kBeforeEgg = 10;

Frames reversed(const Frames& frames) {
    return {frames.rbegin(), frames.rend()};
}

} // namespace

Incubator::Incubator() = default;
Incubator::~Incubator() = default;

void Incubator::init(float frameDelay, GxNode* parent) {
    frameDelay_ = frameDelay;
    parent_ = parent;
}

// The flip-books are built once: a sprite in the front animator means that both exist.
void Incubator::initIntroAnim() {
    if (getFrontAnim())
        return;
    addPart(backAnimator_, kBackFrames, kBehindEgg);
    addPart(frontAnimator_, kFrontFrames, 0);
}

void Incubator::addPart(Animator& part, const Frames& frames, int zOrder) const {
    part.init(frames, frameDelay_, 1, 0);
    part.goToFrame(0);
    addAt(parent_, part.getAnimatedSprite(), getPosition()).z(zOrder);
}

void Incubator::introNoAnim() {
    initIntroAnim();
    for (Animator* part : {&frontAnimator_, &backAnimator_})
        part->goToFrame(part->getFramesCount() - 1);
}

void Incubator::introAnim(std::function<void()> done) {
    initIntroAnim();
    frontAnimator_.pause();
    getFrontAnim()->setVisible(false);
    // The back has six frames and the front three, so at 0.2 seconds a frame the front waits (6 -
    // 3) * 0.2 = 0.6 seconds. Both then end together.
    gxAfter(getFrontAnim(), (kBackFrames.size() - kFrontFrames.size()) * frameDelay_, [this, done] {
        getFrontAnim()->setVisible(true);
        frontAnimator_.play();
        done();
    });
    backAnimator_.play();
}

// An intro must have run before, since the sprites are used without a check.
void Incubator::outroAnim(std::function<void()> done) {
    getFrontAnim()->removeFromParent();
    getBackAnim()->removeFromParent();

    const auto foldAway = [this](const Frames& frames, int zOrder) {
        // This animator is local and ends with the lambda. The sprite stays in the parent and
        // removes itself when its frames are through, at 0.2 seconds a frame after 1.2 seconds for
        // the back and 0.6 for the front.
        Animator part;
        addPart(part, reversed(frames), zOrder);
        part.play();
        part.getAnimatedSprite()->runAction(
            GxSequence::create({GxDelay::create(frames.size() * frameDelay_), GxRemoveSelf::create()}));
    };
    foldAway(kBackFrames, kBehindEgg);
    foldAway(kFrontFrames, 0);
    // The timer hangs on the parent and waits for the longer flip-book, the back one.
    if (done)
        gxAfter(parent_, kBackFrames.size() * frameDelay_, std::move(done));
}

void Incubator::blink() {
    if (blinkFront_)
        return;
    blinkFront_ = addLight("trail1Step01a3.png", kBeforeEgg);
    blinkBack_ = addLight("trail1Step01a4.png", kBehindEgg);
}

GxSprite* Incubator::addLight(const char* picture, int zOrder) const {
    GxSprite* light = addSprite(parent_, picture, getPosition()).z(zOrder).opacity(0);
    // The light stays dark for a second, then repeats a cycle of 0.1 + 0.2 + 0.1 = 0.4 seconds.
    gxAfter(light, 1, [light] {
        light->runAction(GxRepeatForever::create(
            GxSequence::create({GxFadeIn::create(0.1f), GxDelay::create(0.2f), GxFadeOut::create(0.1f)})));
    });
    return light;
}

void Incubator::stopBlink() {
    if (!blinkFront_)
        return;
    blinkFront_->removeFromParent();
    blinkBack_->removeFromParent();
    // Without the reset, `blink` would take the removed lights for live ones and do nothing.
    blinkFront_ = blinkBack_ = nullptr;
}

/*
 * Builds the shows from labels, sprites and timed actions. Small helpers return actions of a known
 * length, and the two display functions start them together, so that the whole stays in step by
 * its durations alone. The banner's lines share one slide time for arriving, for the work due on
 * arrival and for leaving. The building's ray ends with a callback that takes the show away.
 * Whoever changes a duration has to add up the sequences that run beside it.
 */
#include "shops/StreetShows.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "ext/GxAfter.h"
#include "ext/GxCallLambda.h"
#include "ext/GxLocalize.h"
#include "ext/GxParticleEffects.h"
#include "graphics/GxLayerGradient.h"
#include "player/Player.h"
#include "ui/Flourishes.h"
#include "ui/GUILevelLocker.h"
#include "ui/Layout.h"
#include "ui/Palette.h"

namespace {

constexpr GxColor3B kPink{255, 130, 200};

// The timer in bounceIn and the wait in blinkAndLeave count on this too, so a change here moves
// them along with the slide.
constexpr float kBannerSlideSeconds = 0.3f;

/// A node that no touch gets past while it is shown.
class ModalShow : public GxNode {
public:
    // The lock ends with the cleanup and does not wait for the destructor, which comes later if
    // something still holds the node.
    void cleanup() override {
        locker_.unlock();
        GxNode::cleanup();
    }

private:
    // Locked from construction, so touches stop before the show is even added to a window.
    GUILevelLocker locker_{/*lockNow*/ true};
};

GxAction* springTo(GxPoint place) {
    return GxEase::elasticOut(GxMoveTo::create(0.4f, place));
}

// Springs for 0.4 s and then flickers 3 * 0.2 = 0.6 s. The second tint leads back to the given
// colour, so the label ends in it.
GxAction* springAndFlicker(GxPoint place, GxColor3B flash, GxColor3B color) {
    GxAction* flicker = GxSequence::create({GxTintTo::create(0.1f, flash), GxTintTo::create(0.1f, color)});
    return GxSequence::create({springTo(place), GxRepeat::create(flicker, 3)});
}

// Takes 0.4 + 0.5 + 0.2 = 1.1 s, as long as the ray of displaySuperSpeed, and ends 20 above the
// place.
GxAction* springAndRise(GxPoint place) {
    return GxSequence::create({springTo(place), GxDelay::create(0.5f), GxMoveBy::create(0.2f, {0, 20})});
}

// Five swells of 0.05 s out and 0.05 s back last 0.5 s. Each reverse undoes its swell, so the
// scale ends where it began.
GxAction* pulse(float factorX, float factorY) {
    GxScaleBy* swell = GxScaleBy::create(0.05f, factorX, factorY);
    return GxRepeat::create(GxSequence::create({swell, swell->reverse()}), 5);
}

// The banner

/// The line bounces to that place, does what is due on its arrival, and flashes.
void bounceIn(HDLabelTTF* line, Place place, std::function<void()> onArrival) {
    // The place is worked out against the parent's size, so the line must have been added to its
    // parent before.
    line->runAction(GxEase::bounceOut(GxMoveTo::create(kBannerSlideSeconds, place.within(*line->getParent()))));
    gxAfter(line, kBannerSlideSeconds, [line, onArrival] {
        if (onArrival)
            onArrival();
        GxSpriteExt::flash(line);
    });
}

// Meant to be called right after bounceIn: both moves run on the same line, and the wait of 0.3 +
// 3 s keeps this one from starting before the line has landed. The line has left after 3.6 s.
void blinkAndLeave(HDLabelTTF* line, Place exit) {
    GxSpriteExt::makeSpriteBlink(line, kGxWhite, line->getColor(), 10, 0.1f);
    line->runAction(GxSequence::create({GxDelay::create(kBannerSlideSeconds + 3),
                                        GxMoveTo::create(kBannerSlideSeconds, exit.within(*line->getParent()))}));
}

void addBannerBackdrop(GxSprite* banner) {
    GxNode* dark = GxSpriteExt::createDarkBackground();
    // The backdrop undoes the banner's scale: with a banner at 2 it gets 1 / 2, which makes 1 on
    // the screen. The banner must therefore have its scale before this is called.
    addAt(banner, dark, centered() + -screenSize().center()).scale(1 / banner->getScale()).z(-2);
    GxSprite* rainbow = addSprite(banner, "rainbow.png", centered()).anchor(0.5f, 0).opacity(0).z(-1);
    rainbow->setBlendFunc(kGxBlendAdditive);
    rainbow->runAction(GxSequence::create({GxFadeIn::create(1), GxDelay::create(1), GxFadeOut::create(1)}));
}

} // namespace

GxAction* StreetShows::makeArrowBounce() {
    GxMoveBy* rise = GxMoveBy::create(0.5f, {0, 2});
    return GxRepeatForever::create(GxSequence::create({rise, rise->reverse()}));
}

GxNode* StreetShows::makeSoldSign(bool isTurbo) {
    GxNode* sign = GxNode::create();
    addEdgedLabel(sign, GxLocalize("lbl_commercial_shop_sold"), 24, {-100, 0})
        .anchor(0, 0)
        .scale(0.7f)
        .color(kBrightGreen)
        .z(2)
        .run(springAndFlicker({0, 0}, {255, 255, 180}, kBrightGreen));
    // The label is made for an ordinary sale too, but at scale 0, where it can't be seen.
    addEdgedLabel(sign, GxLocalize("lbl_commercial_shop_turbo"), 24, {100, 29})
        .scale(isTurbo ? 0.45f : 0)
        .color(kPink)
        .run(springAndFlicker({22, 29}, {255, 200, 255}, kPink));
    return sign;
}

void StreetShows::displaySpeedUpBar(std::function<void()> onImpact) {
    GxAudio::get()->playEffect("stampede2.mp3");
    GxSprite* banner = GxSprite::createOrEmpty("lineCompleteBg.png");
    banner->setScale(2);
    banner->setPosition(screenSize().center());
    addBannerBackdrop(banner);

    HDLabelTTF* boost = addEdgedLabel(banner, GxLocalize("lbl_commercial_shop_sales_boost"), 24, ofParent(1.25f, 0.7f))
                            .color(kBrightGold)
                            .scale(0.75f);
    bounceIn(boost, ofParent(0.5f, 0.7f), {});
    blinkAndLeave(boost, ofParent(-0.5f, 0.7f));

    HDLabelTTF* tornado =
        addEdgedLabel(banner, GxLocalize("lbl_commercial_shop_customer_tornado"), 16, ofParent(-0.25f, 0.3f))
            .color(kBrightGreen)
            .scale(0.7f);
    // Both lines slide for the same time, so "boost" has landed as well when the light is put
    // behind it.
    bounceIn(tornado, ofParent(0.5f, 0.3f), [banner, boost] {
        Player::get()->makeRayOfLight2ForSprite(boost)->setScale(0.6f);
        makeAllFireWorks(banner);
    });
    blinkAndLeave(tornado, ofParent(1.5f, 0.3f));

    // Falls from far above the banner to below it. It gets no blinkAndLeave and stays until the
    // banner goes.
    HDLabelTTF* cheer = addEdgedLabel(banner, GxLocalize("lbl_commercial_shop_swagnificient"), 14, ofParent(0.5f, 3.5f))
                            .color(kBrightPink);
    bounceIn(cheer, ofParent(0.5f, -0.7f), std::move(onImpact));
    Player::get()->addPopupWindow(banner, 0);
}

// `onDone` must hold a function, as it is called without a test, unlike the `onImpact` of the
// banner.
void StreetShows::displaySuperSpeed(std::function<void()> onDone) {
    GxNode* show = gxAutorelease(new ModalShow());
    show->setScale(2);
    show->setPosition(screenSize().center());
    addBand(show, screenSize(), kGxBlack, {0, 0}).opacity(180).z(-10);

    // The show goes first, so its lock on touches is released before `onDone` can open something
    // new.
    GxAction* finish = GxCallLambda::create([show, onDone] {
        show->removeFromParent();
        onDone();
    });
    // From 0.2 the ray shoots up to a height of 0.2 * 50 = 10, then widens to 0.2 * 5 = 1. With
    // the pulse and the fade that is 0.2 + 0.2 + 0.5 + 0.2 = 1.1 s, after which `finish` runs.
    addAt(show, GxSprite::createOrEmpty("speedUpRay.png", {0, 0, 64, 32}), {0, 140})
        .scale(0.2f)
        .z(-5)
        .run(GxSequence::create({GxScaleBy::create(0.2f, 1, 50), GxScaleBy::create(0.2f, 5, 1), pulse(1.1f, 1),
                                 GxFadeOut::create(0.2f), finish}));
    // The glow at the foot waits for the ray, grows from 0.2 to 2, pulses and shrinks back, also
    // in 1.1 s.
    GxScaleBy* grow = GxScaleBy::create(0.2f, 10);
    addAt(show, GxSprite::createOrEmpty("speedUpRay.png", {0, 34, 64, 30}), {0, -20})
        .scale(0.2f)
        .z(-5)
        .run(GxSequence::create({GxDelay::create(0.2f), grow, pulse(1.1f, 1.1f), grow->reverse()}));
    show->addChild(Player::get()->makeRayOfLight(), 15);

    addEdgedLabel(show, GxLocalize("lbl_commercial_empty_super"), 24, {-160, 50})
        .color(kBrightGreen)
        .scale(0.7f, 0.8f)
        .z(20)
        .run(springAndRise({-5, 45}));
    addEdgedLabel(show, GxLocalize("lbl_commercial_empty_speed"), 24, {160, 30})
        .color(kBrightGold)
        .scale(0.5f)
        .z(20)
        .run(springAndRise({5, 30}));

    Player::get()->addPopupWindow(show, 0);
    GxAudio::get()->playEffect("speedUpRay.mp3", false, 1, 0.5f, 0.8f);
    GxAudio::get()->playEffect("superSpeedVoice.mp3", false, 1, 0.5f, 0.5f);
}

/*
 * Shows a banner with the name of a finished technology, either at once as a popup or through a
 * queued notice. init builds the title and the name outside the background's edges and slides both
 * to its middle; the light and fireworks follow when the slide has ended. One timer then either
 * closes the banner or adds a button that leads to the research list. Which of the two happens is
 * decided once, in init, and not checked again when the timer fires.
 */
#include "research/ResearchCompleteBar.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "ext/GxAfter.h"
#include "ext/GxLocalize.h"
#include "graphics/GxLayerGradient.h"
#include "graphics/GxProgressTimer.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "research/LaboratoryPieces.h"
#include "research/ResearchManager.h"
#include "scene/GxTouchDispatcher.h"
#include "ui/Flourishes.h"
#include "ui/Notices.h"
#include "ui/Palette.h"
#include "ui/Plate.h"
#include "ui/ScrollingList.h"

namespace {

// Both texts slide for this long, and the later effects are delayed by the same value, so a change
// here keeps them in step.
constexpr float kSlideSeconds = 0.3f;
constexpr float kSecondsShown = 3;
constexpr int kSmokePaint = 3;
constexpr GxColor3B kTitleColor{255, 224, 78};
constexpr GxColor3B kNameGlow{255, 174, 0};

// The bar that ran init last. hideCurrentBar closes just this one, and the weak reference doesn't
// own it.
GxWeakRef<ResearchCompleteBar> currentBar;

void addBubblingTube(GxNode* title, Place place) {
    GxSprite* tube = addSprite(title, "labTube.png", place).scale(0.75f);
    GxProgressTimer* liquid = fillTube(tube);
    boil(liquid);
    // Ten rounds of 0.6 s make 6 s of flicker, which is longer than the 3.3 s that a banner
    // without a button stays.
    liquid->runAction(GxRepeat::create(
        GxSequence::create({GxTintTo::create(0.3f, kGxWhite), GxTintTo::create(0.3f, kBrightGreen)}), 10));
    gxAfter(tube, 0.5f, [tube] {
        makeSmokeColor(tube, kSmokePaint);
        tube->runAction(createNudge({0, -2}, 0.1f));
    });
}

GxAction* createSlide(const GxNode& banner, float height) {
    return GxEase::bounceOut(GxMoveTo::create(kSlideSeconds, ofParent(0.5f, height).within(banner)));
}

} // namespace

void ResearchCompleteBar::announce(const std::string& techName, const std::string& iconName) {
    // Both strings are captured by value, since the notice may call this factory after announce
    // has returned and its references are gone.
    const auto create = [=] { return gxCreate<ResearchCompleteBar>(techName, iconName); };
    if (ResearchManager::get()->isInResearchMenu())
        Player::get()->addPopupWindow(create(), 0);
    else
        Notices::add({"research " + techName, create});
}

void ResearchCompleteBar::hideCurrentBar() {
    if (currentBar)
        currentBar->exitMenu();
}

bool ResearchCompleteBar::init(const std::string& techName, const std::string& iconName) {
    currentBar = this;
    const ResearchManager& research = *ResearchManager::get();
    const bool isInList = research.isInResearchMenu();
    GxAudio::get()->playEffect("victoryFXA.mp3");
    if (!isInList)
        addChild(GxSpriteExt::createDarkBackground());
    background_ = addSprite(this, "lineCompleteBg.png", ofScreen(0.5f, 0.6f)).scale(2).shadow({0, -3});
    addTitle();
    addPlate(background_, {background_->getContentSize().width - 24, 15}, {40, 26, 92}, ofParent(0.5f, 0.3f), 7.5f);
    // The button needs all four: the list is closed, something is left, nothing runs and there is
    // a connection. With 40 of 40 researched, isAnyLeft is false and the banner leaves by itself.
    const bool isAnyLeft = research.getNumberOfTotalCompleteResearch() < research.getNumberOfTotalResearch();
    addTechnology(techName, iconName,
                  !isInList && isAnyLeft && !research.isResearchActive() && PlatformInterface::isConnectedToNet());
    return true;
}

void ResearchCompleteBar::addTitle() {
    // It starts at 1.25 of the background's width, beyond the right edge, while the name starts at
    // -0.25 on the left. The slide's height must equal the 0.7 given here, or the title would also
    // drift up or down.
    HDLabelTTF* title = addLabel(background_, GxLocalize("title_research_new_tech_acquired"), 12, ofParent(1.25f, 0.7f))
                            .color(kTitleColor)
                            .scale(0.75f)
                            .run(createSlide(*background_, 0.7f));
    addColoredShadow(title, {61, 31, 4}, {0, -2});
    addBubblingTube(title, {-14, 10});
    addBubblingTube(title, ofParent(1, 0) + GxPoint{14, 10});
    GxSpriteExt::makeSpriteBlink(title, kGxWhite, kTitleColor, 4, 0.1f);
}

void ResearchCompleteBar::addTechnology(const std::string& techName, const std::string& iconName,
                                        bool offersNextResearch) {
    HDLabelTTF* name =
        addLabel(background_, techName, 22, ofParent(-0.25f, 0.3f)).scale(0.5f).run(createSlide(*background_, 0.3f));
    addColoredShadow(name, {20, 12, 50}, {0, -2});
    if (!iconName.empty())
        addSprite(name, iconName, ofParent(0, 0.5f) + GxPoint{-24, 0}).shadow({0, -2}, 200);
    GxSpriteExt::makeSpriteBlink(name, kGxWhite, kNameGlow, 6, 0.1f);
    gxAfter(name, kSlideSeconds, [this, name] {
        Player::get()->makeRayOfLight2ForSprite(name)->setScale(0.5f);
        makeAllFireWorks();
    });
    // Counted from init, this fires after 0.3 + 3 = 3.3 s. Once displayGreenButton has been
    // chosen, no timer closes the banner any more.
    gxAfter(this, kSlideSeconds + kSecondsShown,
            offersNextResearch ? &ResearchCompleteBar::displayGreenButton : &ResearchCompleteBar::exitMenu);
}

void ResearchCompleteBar::makeAllFireWorks() {
    setOffFireworks(background_);
}

void ResearchCompleteBar::displayGreenButton() {
    const Place place = ofParent(0.5f, 0) + GxPoint{0, -16};
    greenButton_ = addButton(background_, "greenButton.png", GxLocalize("btn_research_new_search"), 8, place)
                       .scale(0.75f)
                       .attract();
    taps_.add(greenButton_, &ResearchCompleteBar::openList);
}

void ResearchCompleteBar::openList() {
    if (!acceptsTouches())
        return; // A window has opened during the press, and the list would cover it.
    exitMenu();
    Player::get()->addPopupWindow(ScrollingList::create("Research", 1), 0);
}

/// Whoever taps beside the button goes on playing.
void ResearchCompleteBar::onTouchEnded(const GxTouch& touch) {
    // Read before the tap is handled, because openList changes which windows are open. Until the
    // button exists, a tap elsewhere doesn't close the banner.
    const bool mayLeave = greenButton_ && !Player::get()->getForbidClicks() && !GxTouchDispatcher::get()->isDrag();
    if (!taps_.tap(touch) && mayLeave)
        exitMenu();
}

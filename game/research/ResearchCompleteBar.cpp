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
#include "ui/Flourishes.h"
#include "ui/GuiInfo.h"
#include "ui/Palette.h"
#include "ui/Plate.h"
#include "ui/ScrollingList.h"

#include <algorithm>

namespace {

constexpr float kSlideSeconds = 0.3f;
constexpr float kSecondsShown = 3;
constexpr int kSmokePaint = 3;
constexpr GxColor3B kTitleColor{255, 224, 78};
constexpr GxColor3B kNameGlow{255, 174, 0};

/// The first one shows, or is the next to.
std::vector<GxWeakRef<ResearchCompleteBar>> queue;

ResearchCompleteBar* currentBar() {
    const auto bar = std::find_if(queue.begin(), queue.end(), [](const auto& waiting) { return !waiting.isNull(); });
    return bar == queue.end() ? nullptr : bar->data();
}

void addBubblingTube(GxNode* title, Place place) {
    GxSprite* tube = addSprite(title, "labTube.png", place).scale(0.75f);
    GxProgressTimer* liquid = fillTube(tube);
    boil(liquid);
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

ResearchCompleteBar* ResearchCompleteBar::create(const std::string& techName, const std::string& iconName) {
    return gxCreate<ResearchCompleteBar>(techName, iconName);
}

void ResearchCompleteBar::hideCurrentBar() {
    if (ResearchCompleteBar* bar = currentBar())
        bar->eraseObject();
}

bool ResearchCompleteBar::init(const std::string& techName, const std::string& iconName) {
    techName_ = techName;
    iconName_ = iconName;
    queue.push_back(this);
    GxNode::onEnter(); // In no scene yet: the timer keeps it alive.
    schedule(&ResearchCompleteBar::waitLayerZero, 0.05f);
    return true;
}

void ResearchCompleteBar::waitLayerZero() {
    const bool isInList = ResearchManager::get()->isInResearchMenu();
    if (currentBar() != this || !Player::get()->isStartUpComplete() || !(isInList || GuiInfo::isOnGuiLevel(0)))
        return;
    unschedule(&ResearchCompleteBar::waitLayerZero);
    GxNode::onExit();
    drawAll();
}

void ResearchCompleteBar::drawAll() {
    const bool isInList = ResearchManager::get()->isInResearchMenu();
    GxAudio::get()->playEffect("victoryFXA.mp3");
    locker_.lock();
    if (!isInList)
        addChild(GxSpriteExt::createDarkBackground());
    background_ = addSprite(this, "lineCompleteBg.png", ofScreen(0.5f, 0.6f)).scale(2).shadow({0, -3});
    addTitle();
    addPlate(background_, {background_->getContentSize().width - 24, 15}, {40, 26, 92}, ofParent(0.5f, 0.3f), 7.5f);
    const ResearchManager& research = *ResearchManager::get();
    const bool isAnyLeft = research.getNumberOfTotalCompleteResearch() < research.getNumberOfTotalResearch();
    addTechnology(!isInList && isAnyLeft && PlatformInterface::isConnectedToNet());
    Player::get()->addPopupWindow(this, 0);
}

void ResearchCompleteBar::addTitle() {
    HDLabelTTF* title = addLabel(background_, GxLocalize("title_research_new_tech_acquired"), 12, ofParent(1.25f, 0.7f))
                            .color(kTitleColor)
                            .scale(0.75f)
                            .run(createSlide(*background_, 0.7f));
    addColoredShadow(title, {61, 31, 4}, {0, -2});
    addBubblingTube(title, {-14, 10});
    addBubblingTube(title, ofParent(1, 0) + GxPoint{14, 10});
    GxSpriteExt::makeSpriteBlink(title, kGxWhite, kTitleColor, 4, 0.1f);
}

void ResearchCompleteBar::addTechnology(bool offersNextResearch) {
    HDLabelTTF* name =
        addLabel(background_, techName_, 22, ofParent(-0.25f, 0.3f)).scale(0.5f).run(createSlide(*background_, 0.3f));
    addColoredShadow(name, {20, 12, 50}, {0, -2});
    if (!iconName_.empty())
        addSprite(name, iconName_, ofParent(0, 0.5f) + GxPoint{-24, 0}).shadow({0, -2}, 200);
    GxSpriteExt::makeSpriteBlink(name, kGxWhite, kNameGlow, 6, 0.1f);
    gxAfter(name, kSlideSeconds, [this, name] {
        Player::get()->makeRayOfLight2ForSprite(name)->setScale(0.5f);
        makeAllFireWorks();
    });
    gxAfter(this, kSlideSeconds + kSecondsShown,
            offersNextResearch ? &ResearchCompleteBar::displayGreenButton : &ResearchCompleteBar::eraseObject);
}

void ResearchCompleteBar::makeAllFireWorks() {
    setOffFireworks(background_);
}

void ResearchCompleteBar::displayGreenButton() {
    const Place place = ofParent(0.5f, 0) + GxPoint{0, -16};
    taps_.add(addButton(background_, "greenButton.png", GxLocalize("btn_research_new_search"), 8, place)
                  .scale(0.75f)
                  .attract(),
              [this] {
                  if (!locker_.isLesserOrEqualGuiLevel())
                      return; // A window has opened during the press, and the list would cover it.
                  eraseObject();
                  Player::get()->addPopupWindow(ScrollingList::create("Research", 1), 0);
              });
}

void ResearchCompleteBar::eraseObject() {
    const GxPointer<ResearchCompleteBar> keptAlive = this;
    getParent() ? removeFromParent() : cleanup();
}

void ResearchCompleteBar::onEnter() {
    touchCapture_.capture();
    GxNode::onEnter();
}

void ResearchCompleteBar::onExit() {
    touchCapture_.release();
    GxNode::onExit();
}

void ResearchCompleteBar::cleanup() {
    queue.erase(std::remove_if(queue.begin(), queue.end(), [this](const auto& bar) { return bar.data() == this; }),
                queue.end());
    locker_.unlock();
    GxNode::cleanup();
}

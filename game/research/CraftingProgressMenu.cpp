/*
 * Shows the crafting of a worker while it runs: a figure that fills with colour from below, a
 * countdown, and a button to finish at once. The menu keeps the recipe that ran when it was
 * created, and init fails if there was none. When that recipe ends, the scene closes and open
 * decides anew between this menu, for a next recipe, and the crafting menu. Button and popup ask
 * for the running recipe each time, since it can change while they are up.
 */
#include "research/CraftingProgressMenu.h"

#include "actions/GxActions.h"
#include "base/GxRandom.h"
#include "base/GxText.h"
#include "ext/GxAfter.h"
#include "ext/GxLocalize.h"
#include "player/Player.h"
#include "research/WorkerCraftingMenu.h"
#include "scene/GxDirector.h"
#include "store/finishNowLayer.h"
#include "workers/PartialWorkerSprite.h"
#include "workers/WorkerManager.h"
#include "workers/WorkerPortrait.h"

namespace {

constexpr float kWorkerScale = 2.7f;
constexpr float kMargin = 30;
constexpr int kBubblesPerBatch = 5;
constexpr GxColor3B kScoreColor{240, 221, 49};
constexpr int kScoreUnitTag = 1;

// Null when nothing is being crafted, so a caller has to be ready for that whenever time has
// passed since its last look.
Recipe* runningRecipe() {
    return WorkerCraftingManager::get()->getCurrentCraftingRecipe();
}

float randomInRange(float from, float to) {
    return from + gxRandomFraction() * (to - from);
}

} // namespace

void CraftingProgressMenu::open() {
    GxDirector::get()->pushScene(runningRecipe() ? scene() : WorkerCraftingMenu::scene());
}

GxScene* CraftingProgressMenu::scene() {
    return sceneAround(create());
}

CraftingProgressMenu* CraftingProgressMenu::create() {
    return gxCreate<CraftingProgressMenu>();
}

bool CraftingProgressMenu::init() {
    recipe_ = runningRecipe();
    if (!recipe_ || !LaboratoryScreen::init())
        return false;
    buildBackground();
    addWorker();
    addCaptions();
    countdown_ = addAt(screenSprite_, gxCreate<CountdownBar>(), centered() + GxPoint{0, -60}).scale(2.5f).z(4);
    addFinishButton();
    updateDetails();
    makeBubbles();
    return true;
}

void CraftingProgressMenu::onEnter() {
    LaboratoryScreen::onEnter();
    // The menu listens only while it is on stage. An end that comes under another scene goes
    // unheard, which is why the recipe is checked again on each return.
    WorkerCraftingManager::get()->addListener(this);
    if (!recipe_->isStarted()) // It ended under another scene.
        onCraftingFinished(recipe_, true);
}

void CraftingProgressMenu::onExit() {
    WorkerCraftingManager::get()->removeListener(this);
    LaboratoryScreen::onExit();
}

void CraftingProgressMenu::onCraftingFinished(Recipe* recipe, bool finished) {
    // Put off, because this can be called from within onEnter or from the manager's notice to its
    // listeners, and closing the scene there would run onExit and remove a listener in the middle
    // of it. Closing comes before opening, so that the new scene takes this one's place and is not
    // stacked on it.
    gxAfter(this, 0, [this] {
        exitMenu();
        open();
    });
}

void CraftingProgressMenu::buildBackground() {
    GxSpriteExt::coverWindow(addSprite(this, "craftMenuBackground.png", {0, 0}).z(-1));
    screenSprite_ =
        addSprite(this, "craftMenuBackgroundScreen.png", ofScreen(1, 0.5f) + GxPoint{-kMargin, 0}).anchor(1, 0.5f);
    capsuleSprite_ =
        addSprite(this, "craftMenuBackgroundCapsule.png", ofScreen(0, 0.5f) + GxPoint{kMargin, 0}).anchor(0, 0.5f);
    // At 70 the filter covers both figures, at 10 and 20, but not the bubbles at 80.
    addSprite(capsuleSprite_, "craftMenuBackgroundCapsuleFiltre.png", ofParent(0.5f, 0) + GxPoint{0, 100})
        .opacity(50)
        .z(70);
    addCloseButton(2);
}

/// He rises in colour over his own dark shape.
void CraftingProgressMenu::addWorker() {
    const RHDict result = recipe_->getWorkerResultData();
    addAt(capsuleSprite_, WorkerManager::get()->getWorkerSpriteForWorkerData(result, true), centered())
        .scale(kWorkerScale)
        .z(10);
    // Needs the same centre and scale as the dark figure, or the coloured part would not line up
    // with it.
    partialWorkerSprite_ =
        addAt(capsuleSprite_, PartialWorkerSprite::create(result), centered()).scale(kWorkerScale).z(20);
}

void CraftingProgressMenu::addCaptions() {
    const RHDict result = recipe_->getWorkerResultData();
    // The captions belong to the screen, but their origin is worked out from the capsule's size,
    // so a capsule picture of another size moves them.
    const GxPoint origin = capsuleSprite_->getContentSize().center() + GxPoint{60, 0};
    const auto [first, second] = readWorkerNameLines(result);
    // A second line of a single character counts as none.
    const bool hasTwoLines = second.size() > 1;
    addLabel(screenSprite_, first, hasTwoLines ? 16 : 18, origin + GxPoint(0, hasTwoLines ? 86 : 80)).z(10).shadow();
    if (hasTwoLines)
        addLabel(screenSprite_, second, 16, origin + GxPoint{0, 69}).z(2).shadow();

    addAt(screenSprite_,
          WorkerCraftingManager::get()->getLabelForRarity(result.getInt("rarity", recipe_->getCategory())),
          origin + GxPoint{0, 46})
        .scale(1.3f)
        .shadow();
    // The unit is a child label with its own tag and is coloured separately below.
    HDLabelTTF* score = WorkerManager::getWfLabelForValue(computeWfOfDescription(result));
    addAt(screenSprite_, score, origin + GxPoint{8, 20}).scale(1.1f).color(kScoreColor).z(10).shadow();
    Placed(score->getChildByTag(kScoreUnitTag)).color(kScoreColor);
}

void CraftingProgressMenu::addFinishButton() {
    GxSprite* button = addButton(screenSprite_, "greenButton.png", GxLocalize("btn_research_finish_now"), 8,
                                 centered() + GxPoint{0, -110})
                           .scale(1.4f)
                           .attract();
    GxSprite* stars = Player::get()->makeRotatingStarsForSprite(button);
    stars->setScale(stars->getScale() / 2);
    taps_.add(button, &CraftingProgressMenu::offerToFinishNow).withoutPress();
}

void CraftingProgressMenu::updateDetails() {
    const float progress = recipe_->getProgress();
    countdown_->show(progress, recipe_->getStartDate(), recipe_->getDuration());
    if (!partialWorkerSprite_)
        return;
    // For a figure of 100 by 150 at progress 0.4 the window is 150 wide and 60 high.
    const auto [width, height] = partialWorkerSprite_->getOriginalSprite()->getContentSize();
    // Half as wide again, since the window begins half a figure to his left.
    partialWorkerSprite_->setVisibleRect({0, 0, 1.5f * width, height * progress});
}

// Each bubble waits 0.3 to 0.9 s longer than the one before, stays hidden until its turn, rises
// for 2 s and removes itself. The fifth therefore starts after 1.5 to 4.5 s. The next batch is set
// up 1 s before that, so the stream has no gap, and the wait stays above zero only while five of
// the shortest delays exceed 1 s.
void CraftingProgressMenu::makeBubbles() {
    const GxPoint rise(0, capsuleSprite_->getContentSize().height - 90);
    float delay = 0;
    for (int bubble = 0; bubble < kBubblesPerBatch; ++bubble) {
        delay += randomInRange(0.3f, 0.9f);
        const std::string picture = gxFormat("craftMenuBackgroundBubble%d.png", 1 + static_cast<int>(gxRandomBelow(3)));
        addSprite(capsuleSprite_, picture, {40 + gxRandomBelow(90), 40})
            .visible(false)
            .z(80)
            .run(GxSequence::create(
                {GxDelay::create(delay), GxShow::create(), GxMoveBy::create(2, rise), GxRemoveSelf::create()}));
    }
    gxAfter(this, delay - 1, &CraftingProgressMenu::makeBubbles);
}

void CraftingProgressMenu::offerToFinishNow() {
    if (!runningRecipe()) // It has ended during the press.
        return;
    // The popup can outlast the recipe, so it is given functions that look up the running one and
    // not recipe_. The remaining time is -1 when none runs.
    finishNowLayer* popup = finishNowLayer::create(
        GxCallFunc::create(this, &CraftingProgressMenu::validateSpeedUp),
        GxCallFunc::create(this, &CraftingProgressMenu::validateSkipTime),
        [] { return runningRecipe() ? runningRecipe()->getRemainingTime() : -1; },
        [] { return runningRecipe()->getPriceOfRest(); });
    Player::get()->addPopupWindow(popup, 0);
}

// A video may end when this crafting is over, and another one runs. That one gets its half an hour.

void CraftingProgressMenu::validateSpeedUp() {
    // Does nothing if the crafting has ended while the popup was open.
    if (runningRecipe())
        runningRecipe()->speedUp();
}

void CraftingProgressMenu::validateSkipTime() {
    runningRecipe()->skipTime();
}

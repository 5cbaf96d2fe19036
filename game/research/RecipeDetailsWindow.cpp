/*
 * Shows what a recipe takes and gives, collects its price and plays the show that leads to the
 * progress menu. A tap on the start card goes through onStartCard() to startCrafting(), which
 * pays, starts the recipe and calls playStartShow(). From there on craftingStarted_ holds the
 * window open and ignores further taps. The show itself is a set of timed actions, and a separate
 * timer leaves for the next screen, so their lengths have to fit together.
 */
#include "research/RecipeDetailsWindow.h"

#include "actions/GxActions.h"
#include "base/GxRandom.h"
#include "base/GxText.h"
#include "customers/CustomerManager.h"
#include "ext/GxAfter.h"
#include "ext/GxCallLambda.h"
#include "ext/GxLocalize.h"
#include "ext/GxParticleEffects.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "research/CraftingProgressMenu.h"
#include "research/RecipeCard.h"
#include "research/WorkerComponentCard.h"
#include "research/WorkerCraftingMenu.h"
#include "services/GameManager.h"

namespace {

constexpr int kTouchPriority = -10;
constexpr float kShowSeconds = 3.65f;
constexpr int kCapsuleFrames = 20;
constexpr int kPiecesOfJunk = 20;
constexpr int kKindsOfJunk = 30;

struct Trail {
    int sparkles;
    float seconds, startSize, endSize;
    GxColor4F startColor, endColor;
    // Goes into the start colour's variance only; the end colour gets 0.
    float opacityVariance;
};
constexpr Trail kJunkTrail{10, 4, 10, 2, {1, 1, 1, 1}, {0.5f, 0.5f, 0.5f, 0.5f}, 1};
constexpr Trail kCapsuleTrail{100, 8, 20, 5, {1, 0.8f, 0, 1}, {1, 0.9f, 0, 0.5f}, 0};

void makeSparklesTrail(GxNode* carrier, const Trail& trail) {
    // The emitter is a child of the carrier, so it travels along as the carrier moves.
    GxParticleSettings& settings =
        addAt(carrier, GxParticleSparklesTrail::create(trail.sparkles), {0, 0}).scale(1.5f)->settings();
    settings.duration = trail.seconds;
    settings.startSize.value = trail.startSize;
    settings.endSize.value = trail.endSize;
    settings.startColor = {trail.startColor, {0.05f, 0.05f, 0.05f, trail.opacityVariance}};
    settings.endColor = {trail.endColor, {0.05f, 0.05f, 0.05f, 0}};
}

GxAction* createCapsuleClosing() {
    std::vector<std::string> frames;
    // The frame names count from 1. Twenty frames of 0.05 seconds make the closing last one
    // second.
    for (int frame = 1; frame <= kCapsuleFrames; ++frame)
        frames.push_back(gxFormat("dialogueRecipeDetailsBoxAnim%d.png", frame));
    return GxAnimate::create(GxAnimation::createWithNames(frames, 0.05f));
}

} // namespace

RecipeDetailsWindow* RecipeDetailsWindow::create(WorkerCraftingMenu* menu, Recipe* recipe) {
    return gxCreate<RecipeDetailsWindow>(menu, recipe);
}

RecipeDetailsWindow::RecipeDetailsWindow() : PopupWindow(kTouchPriority) {}
// Defined here because the header only forward-declares the classes that the members point to.
RecipeDetailsWindow::~RecipeDetailsWindow() = default;

bool RecipeDetailsWindow::init(WorkerCraftingMenu* menu, Recipe* recipe) {
    menu_ = menu;
    recipe_ = recipe;
    // Has to come first: the two steps after it add to container_, and addComponents() measures
    // boxSprite_.
    drawBg();
    addStartCard();
    addComponents();
    return true;
}

void RecipeDetailsWindow::drawBg() {
    // At z -2 the dark band lies behind the falling junk at -1, which in turn passes behind the
    // box at 0.
    addBand(this, screenSize(), kGxBlack, ofScreen(0.5f, 0.5f)).opacity(180).z(-2);
    container_ = addAt(this, GxNode::create(), ofScreen(0.5f, 0.5f));
    boxSprite_ = addSprite(container_, "dialogueRecipeDetailsBox.png", {0, 0});
    // The container sits mid-screen with the box centred on it, so positions in it count from the
    // box's centre and half the box's size is its top right corner.
    const GxPoint corner = boxSprite_->getContentSize().center();
    closeButton_ = addCornerButton(container_, corner).z(2);
    taps_.add(closeButton_, &RecipeDetailsWindow::exitMenu).asCloseButton().sound("click.mp3");
    addLabel(container_, GxLocalize("lbl_crafting_recipe_details_title"), 14, {0, corner.y - 25});
}

void RecipeDetailsWindow::addStartCard() {
    startCard_ = addAt(container_, StartCraftingCard::create(menu_, recipe_), {114, -4}).scale(0.9f);
    GxSpriteExt::makeButtonScaleToAttract(startCard_->getCardSprite());
    taps_.add(startCard_->getCardSprite(), &RecipeDetailsWindow::onStartCard).withoutPress();

    const std::string time =
        Player::get()->getLocalizedStringForStartDate(PlatformInterface::getCurrentTime(), recipe_->getDuration());
    addLabel(container_, GxLocalize("lbl_crafting_recipe_details_duration"), 10, {115, -100}).z(10);
    addLabel(container_, time, 10, {115, -115}).color({255, 207, 84}).z(10);
}

void RecipeDetailsWindow::addComponents() {
    const int count = recipe_->getNbWorkersNeeded();
    // One or two components share a single column, three or four take two columns, and five or
    // more take three.
    const int columns = count >= 5 ? 3 : count >= 3 ? 2 : 1;
    // Division rounded up: five components in three columns give (5 + 2) / 3 = 2 rows.
    const int rows = (count + columns - 1) / columns;
    const float scale = columns == 1 ? 0.9f : 0.8f;
    const GxSize box = boxSprite_->getContentSize();
    // Has one entry per component in the same order, null where the player lacks the worker.
    const std::vector<Worker*> picked = recipe_->pickComponents();
    for (int i = 0; i < count; ++i) {
        auto* card = WorkerRecipeComponentCard::create(menu_, recipe_->getWorkers()->at<GxDictionary>(i), picked[i]);
        const float width = card->getSize().width * scale;
        const float height = card->getSize().height * scale;
        // The free width is split evenly, with a gap at both edges too. Two columns of cards 40
        // wide leave (110 - 80) / 3 = 10 for each gap.
        const float gapX = (110 - columns * width) / (columns + 1);
        // Of the 120 kept free, 50 lie above the grid, as the place below shows, and 70 beneath
        // it.
        const float gapY = (box.height - 120 - rows * height) / (rows + 1);
        // The place is a card's centre, hence the half width and height. The remainder of i picks
        // the column and the quotient the row, filling from the top left.
        const GxPoint place(15 - box.width / 2 + gapX + width / 2 + i % columns * (gapX + width),
                            box.height / 2 - 50 - gapY - height / 2 - i / columns * (gapY + height));
        componentCards_.push_back(addAt(container_, card, place).scale(scale).get());
    }
}

void RecipeDetailsWindow::onStartCard() {
    // After the start the components are used up, so hasAllWorker() may be false. The flag is
    // tested first so that a late tap doesn't bring up the bubble about missing workers.
    if (craftingStarted_ || recipe_->hasAllWorker())
        return startCrafting();
    if (GxSprite* bubble = CustomerManager::get()->getBubbleContentForText(
            GxLocalize("lbl_crafting_recipe_not_available"), startCard_->getCardSprite()))
        Placed(bubble).z(200).opacity(255).scale(1.5f);
}

void RecipeDetailsWindow::startCrafting() {
    // pay() hands this method to the purchase calls as a callback, so it may be entered again
    // later. By then the window may have been closed or another recipe started. Testing this
    // before paying also keeps the price from being taken for a recipe that can't start.
    if (craftingStarted_ || !getParent() || !recipe_->canStartCrafting())
        return;
    if (!pay())
        return;
    GameManager::get()->logGameEvent("CASH_SPENT", {{"USE", "start recipe"}, {"value", recipe_->getKey()}});
    if (recipe_->startCrafting())
        playStartShow();
}

/// Takes the price that the card shows: coins, or cash if there is none in coins.
bool RecipeDetailsWindow::pay() {
    // A price in coins wins and the cash price is then not looked at. With 500 coins and 20 cash,
    // only the 500 coins are asked for.
    if (const int coins = recipe_->getPriceInCoins())
        return Player::get()->substractCoins(coins, this, &RecipeDetailsWindow::startCrafting);
    const int cash = recipe_->getPriceInCash();
    // With no price in either currency the answer is false, and the crafting isn't started.
    return cash != 0 &&
           Player::get()->substractCash(cash, GxCallFunc::create(this, &RecipeDetailsWindow::startCrafting));
}

void RecipeDetailsWindow::playStartShow() {
    // Set before anything else, since canExit() and startCrafting() go by it.
    craftingStarted_ = true;
    discard(closeButton_);
    startCard_->hasBeenSelected(this);
    for (GxNode* component : componentCards_)
        turnIntoCapsule(component);
    for (int piece = 0; piece < kPiecesOfJunk; ++piece)
        dropJunk(0.2f * piece);
    // A nudge takes 0.12 seconds, so 71 of them last about 8.5 seconds. The box is therefore still
    // shaking when the timer below ends the show.
    container_->runAction(GxRepeat::create(createNudge({1, -4}, 0.06f), 71));
    // A capsule needs 1 + 0.5 + 0.15 + 0.5 + 0.5 = 2.65 seconds to reach the start card, which
    // leaves one second for the stars. Change this constant along with those steps.
    gxAfter(this, kShowSeconds, &RecipeDetailsWindow::goToCraftingProgress);
}

void RecipeDetailsWindow::turnIntoCapsule(GxNode* component) {
    // The card is gone after 0.45 seconds, well within the one second that the capsule on top of
    // it takes to close.
    component->runAction(
        GxSequence::create({GxScaleBy::create(0.15f, 1.3f), GxScaleTo::create(0.3f, 0.02f), GxHide::create()}));
    // Capsule, component and start card share one container, so their positions can be used for
    // each other without conversion.
    GxSprite* capsule = addSprite(container_, "dialogueRecipeDetailsBoxAnim1.png", component->getPosition());
    GxAction* jump = GxTogether::create({GxJumpTo::create(0.5f, startCard_->getPosition(), 50, 1),
                                         GxScaleTo::create(0.5f, 0.1f), GxRotateBy::create(0.5f, 60)});
    capsule->runAction(
        GxSequence::create({createCapsuleClosing(), GxRotateBy::create(0.5f, 380), GxRotateBy::create(0.15f, -40),
                            GxMoveTo::create(0.5f, {-110, 0}),
                            GxCallLambda::create([capsule] { makeSparklesTrail(capsule, kCapsuleTrail); }), jump,
                            GxHide::create(), GxCallLambda::create([this] {
                                addAt(startCard_, GxParticleExplosionStars::create(20), {0, 0}).scale(1.5f).z(1);
                            })}));
}

void RecipeDetailsWindow::dropJunk(float delay) {
    const auto [width, height] = screenSize();
    // gxRandomBelow() starts at 0, while the pictures are numbered from 1 to 30.
    GxSprite* piece =
        GxSprite::createOrEmpty(gxFormat("labProp%d.png", 1 + static_cast<int>(gxRandomBelow(kKindsOfJunk))));
    // One full picture height above the screen. The largest scale is 0.2 + 1.19 = 1.39, which
    // reaches only about 0.7 of that height from the centre, so no piece shows before it falls.
    const float above = height + piece->getContentSize().height;
    addAt(this, piece, {20 + gxRandomBelow(static_cast<int>(width) - 20), above})
        .scale(0.2f + gxRandomBelow(120) / 100.0f)
        .z(-1)
        .run(GxSequence::create(
            {GxDelay::create(delay), GxTogether::create({GxMoveBy::create(1.2f, {0, -above - 100}),
                                                         GxRotateBy::create(1.2f, 50.0f + gxRandomBelow(430))})}));
    makeSparklesTrail(piece, kJunkTrail);
}

void RecipeDetailsWindow::goToCraftingProgress() {
    // The reference is weak, as the menu may be gone by now. If it is still there, it is left
    // before the progress menu opens.
    if (menu_)
        menu_->exitMenu();
    CraftingProgressMenu::open();
}

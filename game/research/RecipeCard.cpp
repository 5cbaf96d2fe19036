/*
 * Builds the recipe cards: captions, the result's picture, and then whatever the feature bits ask
 * for. The two concrete cards differ in those bits and in what a selection does. One reports to
 * the crafting menu, the other hides its buy button. The picture can be rebuilt at any time by
 * updateWorkerSprite(), while the captions and ownership are drawn once in init().
 */
#include "research/RecipeCard.h"

#include "base/GxString.h"
#include "ext/GxAfter.h"
#include "ext/GxLocalize.h"
#include "player/Player.h"
#include "research/LaboratoryPieces.h"
#include "research/WorkerCraftingManager.h"
#include "research/WorkerCraftingMenu.h"
#include "ui/Palette.h"
#include "workers/WorkerManager.h"
#include "workers/WorkerPortrait.h"

#include <cmath>

namespace {

constexpr float kSecondsUntilPictureRetry = 2;

} // namespace

bool RecipeCard::init(WorkerCraftingMenu* menu, Recipe* recipe, int features) {
    if (!recipe)
        return false;
    menu_ = menu;
    recipe_ = recipe;
    addFrame("shopCardWorker.png");
    addCaptions(features);
    updateWorkerSprite();
    // Recounts the roster. The result decides both the card's tint and whether a mark for a new
    // recipe may appear.
    const bool canBeCrafted = recipe->hasAllWorker();
    if (!canBeCrafted)
        cardSprite_->setColor(kLockedCardColor);
    turnIn();

    if (features & kOwnership)
        addOwnership();
    if (features & kBuyButton)
        initBuyButton();
    // The mark is limited to recipes that can be crafted now, so a locked one stays unmarked even
    // if it was never visited.
    if (canBeCrafted && (features & kNewMark) && WorkerCraftingManager::get()->isANewRecipe(recipe->getKey()))
        newLabel_ = Player::get()->makeIsNewLabelForSprite(cardSprite_, "top", 1);
    return true;
}

void RecipeCard::addCaptions(int features) {
    const RHDict result = recipe_->getWorkerResultData();
    const auto [first, second] = readWorkerNameLines(result);
    addNameLines(first, second);
    // Rounded down so that the score label sits on whole coordinates.
    const GxPoint scorePlace(std::floor(0.8f * size_.width - 6), std::floor(0.75f * size_.height));
    addAt(cardSprite_, WorkerManager::getWfLabelForValue(computeWfOfDescription(result)), scorePlace).scale(1).z(10);
    // The label goes 8 below the card's lower edge with kRarityBelow, and 8 above its upper edge
    // without it.
    addAt(cardSprite_, WorkerCraftingManager::get()->getLabelForRarity(result.getInt("rarity")),
          features & kRarityBelow ? ofParent(0.5f, 0) + GxPoint{0, -8} : ofParent(0.5f, 1) + GxPoint{0, 8});
}

void RecipeCard::updateWorkerSprite() {
    // The retry and refreshTexture() both come back here, so the old figure and hammer must go
    // first or they would pile up.
    discard(workerSprite_);
    discard(hammer_);
    WorkerManager& workers = *WorkerManager::get();
    const RHDict result = recipe_->getWorkerResultData();
    GxSprite* figure = workers.getWorkerSpriteForWorkerData(result, false);
    // Each run books the next until the data is there. This stands before the check of the figure,
    // so a picture that is missing altogether is tried again too. A card without a menu doesn't
    // retry.
    if (menu_ && !workers.isAllDataAvailable(result))
        gxAfter(this, kSecondsUntilPictureRetry, &RecipeCard::updateWorkerSprite);
    if (!figure)
        return;
    workerSprite_ = figure;
    hammer_ = standOnCard(cardSprite_, figure);
}

void RecipeCard::addOwnership() {
    const Place place = ofParent(0.5f, 0.13f);
    if (recipe_->hasAllWorker()) {
        addLabel(cardSprite_, GxLocalize("msg_crafting_recipe_available"), 10, place).color({64, 210, 13}).shadow();
        return;
    }
    // The share comes from the count that hasAllWorker() has just stored above.
    GxSprite* bar = addShareBar(cardSprite_, recipe_->getShareOwned(), place).scale(1.5f);
    addLabel(bar, GxLocalize("msg_progress"), 8, ofParent(0, 1) + GxPoint{2, 0})
        .anchor(0, 0)
        .scale(0.5f)
        .color({200, 239, 254})
        .shadow();
}

void RecipeCard::initBuyButton() {
    const CardPrice price = CardPrice::of(recipe_->getPriceInCoins(), recipe_->getPriceInCash());
    addBuyButton(ofParent(0.5f, 0.15f));
    addPriceLabel(Player::get()->getLocalizedBigValueStringString(price.shown())->getText(), price.symbol());
}

SelectableRecipeCard* SelectableRecipeCard::create(WorkerCraftingMenu* menu, Recipe* recipe) {
    return gxCreate<SelectableRecipeCard>(menu, recipe);
}

bool SelectableRecipeCard::init(WorkerCraftingMenu* menu, Recipe* recipe) {
    return RecipeCard::init(menu, recipe, kOwnership | kRarityBelow | kNewMark);
}

bool SelectableRecipeCard::hasBeenSelected(RHMenuInterface* sender) {
    // Selecting counts as visiting, so the mark is removed in the same step.
    WorkerCraftingManager::get()->addVisitedRecipe(recipe_->getKey());
    discard(newLabel_);
    if (menu_)
        menu_->setSelectedCard(this);
    return true;
}

StartCraftingCard* StartCraftingCard::create(WorkerCraftingMenu* menu, Recipe* recipe) {
    return gxCreate<StartCraftingCard>(menu, recipe);
}

bool StartCraftingCard::init(WorkerCraftingMenu* menu, Recipe* recipe) {
    return RecipeCard::init(menu, recipe, kBuyButton | kRarityAbove);
}

bool StartCraftingCard::hasBeenSelected(RHMenuInterface* sender) {
    // The details window calls this when its start show begins, and the price is no longer offered
    // from then on.
    buyButton_->setVisible(false);
    return true;
}

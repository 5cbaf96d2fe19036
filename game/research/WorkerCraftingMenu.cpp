/*
 * Shows the visible recipes as a row of cards with category tabs, and beneath it the components
 * and craft button of the selected recipe, or a tip when none is selected. A chosen card goes
 * through setSelectedCard to raiseCard and on to setSelectedRecipe, which builds the panel and
 * looks for the recipe's card in turn; checks against the present selection end that circle. A
 * change of tab rebuilds the row after a short delay and keeps the selection if it belongs to the
 * new tab. The tutorial runs on top and is moved on by the selection, the craft button and a
 * repeated check for popups.
 */
#include "research/WorkerCraftingMenu.h"

#include "actions/GxAction.h"
#include "base/GxLog.h"
#include "base/GxRandom.h"
#include "base/GxString.h"
#include "base/GxText.h"
#include "ext/GxAfter.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "ext/GxThreadExecutor.h"
#include "ext/RHArray.h"
#include "player/Player.h"
#include "quests/TutorialMenu.h"
#include "research/CraftingProgressMenu.h"
#include "research/RecipeCard.h"
#include "research/RecipeDetailsWindow.h"
#include "research/WorkerComponentCard.h"
#include "research/WorkerCraftingManager.h"
#include "scene/GxDirector.h"
#include "services/GameManager.h"
#include "ui/CategorySelectionBox.h"
#include "ui/HorizontalScrollingList.h"
#include "ui/Palette.h"
#include "ui/RHButton.h"
#include "ui/ThirdPartLayout.h"

#include <algorithm>
#include <set>

namespace {

constexpr const char* kTutorial = "workerCrafting";
constexpr const char* kEndTutorial = "workerCraftingEnd";
// Compared with the tutorial's index, so the order counts: picking is 1, the component 2, the
// craft button 3 and the last page 4.
enum TutorialPage { kPickRecipePage = 1, kComponentPage, kCraftButtonPage, kLastPage };

// Lets a new change of tab find and cancel the rebuild that the previous one has put off.
constexpr int kDisplayCategoryActionTag = 986;
constexpr int kStarsTag = 250;
// Added when a card is raised and taken off again when it is lowered, so both must use the same
// value.
constexpr float kSelectionLift = 12;

bool isLearning() {
    return !Player::get()->isTutorialFinished(kTutorial);
}

/// Stars turn behind what the tutorial asks for.
void pointOut(GxSprite* sprite) {
    if (isLearning())
        Player::get()->makeRotatingStarsForSprite(sprite);
}

// Does nothing for a sprite without stars, so callers needn't know whether the tutorial had put
// them there.
void removeStars(const GxSprite* sprite) {
    if (GxNode* stars = sprite->getChildByTag(kStarsTag))
        stars->removeFromParent();
}

// Greatest share first, then the higher category: a share of 1 in category 2 comes before a half
// in category 7, which comes before a half in category 3. Full ties stay in the order of the file,
// thanks to the stable sort.
bool compareRecipeAvailability(const Recipe* one, const Recipe* other) {
    return std::pair(one->getShareOwned(), one->getCategory()) >
           std::pair(other->getShareOwned(), other->getCategory());
}

/// What a recipe asks for, and who is used up for it.
using Component = std::pair<RHDict, Worker*>;

// Highest rarity first. The worker plays no part, so components of equal rarity keep the recipe's
// order.
bool compareWorkerRarity(const Component& one, const Component& other) {
    return one.first.getInt("rarity") > other.first.getInt("rarity");
}

std::vector<Recipe*> visibleRecipes() {
    std::vector<Recipe*> recipes;
    for (Recipe* recipe : GxForeach<Recipe>(WorkerCraftingManager::get()->getRecipesArray())) {
        if (recipe->visibleForCurrentUser())
            recipes.push_back(recipe);
    }
    return recipes;
}

} // namespace

GxScene* WorkerCraftingMenu::scene() {
    return sceneAround(create());
}

WorkerCraftingMenu* WorkerCraftingMenu::create() {
    return gxCreate<WorkerCraftingMenu>();
}

// Defined here because the header knows Recipe and the cards by forward declaration only.
WorkerCraftingMenu::WorkerCraftingMenu() = default;
WorkerCraftingMenu::~WorkerCraftingMenu() = default;

bool WorkerCraftingMenu::init() {
    if (!LaboratoryScreen::init())
        return false;
    // The player object holds this menu until exitMenu sets it back to null.
    Player::get()->setCraftingMenu(this);
    // Has to come before a tutorial is opened, since one of the tutorial's actions sets it to
    // true.
    craftButtonAllowed_ = !isLearning();
    // Creates the container that initRecipeList puts the row into, so it comes before the list.
    buildBackground();
    addTabs();
    initRecipeList();
    showTips();
    // The closing tutorial is offered here only when the first one is done but the closing one
    // isn't, for instance after the player left in between.
    if (isLearning())
        openTutorial(kTutorial);
    else if (!Player::get()->isTutorialFinished(kEndTutorial))
        openTutorial(kEndTutorial);
    GameManager::get()->logNavigationEvent("CRAFTING_MENU");
    schedule(&WorkerCraftingMenu::checkTutorial, 0.4f);
    return true;
}

void WorkerCraftingMenu::onEnter() {
    LaboratoryScreen::onEnter();
    WorkerCraftingManager::get()->deliverFinishedWorker();
}

void WorkerCraftingMenu::onEnterTransitionDidFinish() {
    LaboratoryScreen::onEnterTransitionDidFinish();
    touchCapture_.capture(kUsualTouchPriority, /*swallows*/ false); // The row and the cards take their own touches.
    // The switch is put off with a zero delay instead of being made inside the transition's own
    // callback. This menu leaves before the progress screen opens.
    if (WorkerCraftingManager::get()->getCurrentCraftingRecipe()) {
        gxAfter(this, 0, [this] {
            exitMenu();
            CraftingProgressMenu::open();
        });
    }
}

// A touch that belongs to the tabs is refused here, so that the screen and the tabs don't both act
// on it.
bool WorkerCraftingMenu::onTouchBegan(const GxTouch& touch) {
    return acceptsTouches() && !categoryTabs_->doesTakeTouch(touch);
}

void WorkerCraftingMenu::exitMenu() {
    // Undoes the registration made in init, before the base class closes the screen.
    Player::get()->setCraftingMenu(nullptr);
    LaboratoryScreen::exitMenu();
}

void WorkerCraftingMenu::buildBackground() {
    GxSprite* background = addSprite(this, "workerCraftingMenuBlack.png", ofScreen(0.5f, 0.5f)).z(1);
    // Width and height are stretched separately to fill the screen: an image 480 wide on a screen
    // 960 wide gets 2 across, whatever it gets down. The bands further below reuse both factors.
    const float across = screenSize().width / background->getContentSize().width;
    const float down = screenSize().height / background->getContentSize().height;
    background->setScale(across, down);
    // Depth 5 puts the row above the background at 1 and below the tabs at 10 and the bands at 20.
    // The recipe panel at 30, the details window at 150 and the tutorial at 200 come on top.
    container_ = addAt(this, GxNode::create(), {0, 0}).z(5);
    addSprite(this, "workerCraftingMenuBandes.png", {0, 0}).anchor(0, 0).scale(across, down).z(20);
    addCloseButton(30);
    drawHud(50);
}

// Tabs and row

void WorkerCraftingMenu::addTabs() {
    // The set drops duplicates and sorts, so the tabs run by ascending category number.
    std::set<int> categories;
    for (const Recipe* recipe : visibleRecipes())
        categories.insert(recipe->getCategory());
    tabCategories_.assign(categories.begin(), categories.end());
    // The first tab shows everything and has no entry in tabCategories_, so tab numbers are one
    // ahead of that vector's indexes.
    std::vector<std::string> names = {GxLocalize("title_crafting_category_all")};
    for (const int category : tabCategories_)
        names.push_back(GxLocalize(gxFormat("title_crafting_category%d", category)));

    const ThirdPartLayout layout;
    const GxPoint place = ofScreen(0, 0.5f) + GxPoint{0, 18 - layout.categoryRect.size.height / 2};
    categoryTabs_ = addAt(this, CategorySelectionBox::create(this, names, 7, layout), place).z(10);
    categoryTabs_->setSelectedRowIndex(0);
    categoryTabs_->setEnabledTouche(true);
    categoryTabs_->onChangedCategory([this](unsigned tab) {
        currentCategory_ = getCategoryIndexForSelectorIndex(tab);
        // Quick changes of tab cancel each other's rebuild, and the row is built once, 0.2 seconds
        // after the last of them.
        stopActionByTag(kDisplayCategoryActionTag);
        gxAfter(this, 0.2f, &WorkerCraftingMenu::resetRecipeList)->setTag(kDisplayCategoryActionTag);
    });
}

// With categories 2 and 5, category 5 is at index 1 and so gives tab 2. A category without a tab
// gives 0, the tab for everything.
int WorkerCraftingMenu::getSelectorIndexForCategoryIndex(int category) const {
    const auto tab = std::find(tabCategories_.begin(), tabCategories_.end(), category);
    return tab == tabCategories_.end() ? 0 : 1 + static_cast<int>(tab - tabCategories_.begin());
}

// The reverse: with categories 2 and 5, tab 2 reads index 1 and gives 5. The tab must not exceed
// the size of tabCategories_.
int WorkerCraftingMenu::getCategoryIndexForSelectorIndex(unsigned tab) const {
    return tab == 0 ? CATEGORY_ALL : tabCategories_[tab - 1];
}

bool WorkerCraftingMenu::isOnCurrentTab(const Recipe* recipe) const {
    return currentCategory_ == CATEGORY_ALL || currentCategory_ == recipe->getCategory();
}

void WorkerCraftingMenu::initRecipeList() {
    gxLog("initRecipeList");
    recipeRow_ = addAt(container_, HorizontalScrollingList::create(this), ofScreen(0, 0.5f) + GxPoint{40, 18});
    // The visible recipes are counted and sorted whichever tab is open; the tab decides only which
    // of them get a card.
    std::vector<Recipe*> recipes = visibleRecipes();
    for (Recipe* recipe : recipes)
        recipe->computeNbWorkersOwned();
    // Comes after the count of owned workers, because the order rests on the share that the player
    // owns.
    std::stable_sort(recipes.begin(), recipes.end(), compareRecipeAvailability);
    for (Recipe* recipe : recipes) {
        if (isOnCurrentTab(recipe))
            loadRecipe(recipe);
    }
}

void WorkerCraftingMenu::loadRecipe(Recipe* recipe) {
    SelectableRecipeCard* card = SelectableRecipeCard::create(this, recipe);
    card->setPosition({10, 10});
    // Kept beside the row, since setSelectedRecipe and bringIntoView go through the cards later.
    recipeCards_.push_back(card);
    pointOut(card->getCardSprite());
    recipeRow_->rowMenuAddItem(card);
}

void WorkerCraftingMenu::resetRecipeList() {
    discard(recipeRow_);
    recipeCards_.clear();
    // The old card went with its row. If it were still held, raiseCard might lower it and
    // bringIntoView might take it for the selected one.
    selectedCard_ = nullptr;
    initRecipeList();
    // By key: a download may have taken the recipe away.
    Recipe* selected =
        selectedRecipe_ ? WorkerCraftingManager::get()->getRecipes()->get<Recipe>(selectedRecipe_->getKey()) : nullptr;
    // A recipe that isn't on the new tab is deselected. Passing it on would make bringIntoView
    // switch the tab back.
    setSelectedRecipe(selected && isOnCurrentTab(selected) ? selected : nullptr);
}

// The selection

void WorkerCraftingMenu::setSelectedCard(SelectableRecipeCard* card) {
    // Menu and card may both be gone when this runs, hence the weak references. The parent is
    // checked too, as a card can outlive its removal from the row.
    GxThreadExecutor::get()->runOnMainThread(
        [menu = GxWeakRef<WorkerCraftingMenu>(this), card = GxWeakRef<SelectableRecipeCard>(card)] {
            if (menu && card && card->getParent())
                menu->raiseCard(card);
        });
}

void WorkerCraftingMenu::raiseCard(SelectableRecipeCard* card) {
    // Raising the same card twice would lift it twice.
    if (card == selectedCard_.data())
        return;
    if (selectedCard_) {
        selectedCard_->hasBeenUnselected();
        selectedCard_->setPositionY(selectedCard_->getPosition().y - kSelectionLift);
    }
    selectedCard_ = card;
    card->setPositionY(card->getPosition().y + kSelectionLift);
    card->setScale(1);
    // When bringIntoView asked for this card, the recipe is selected already and the panel isn't
    // built a second time.
    if (card->getRecipe() != selectedRecipe_.data())
        setSelectedRecipe(card->getRecipe());
}

void WorkerCraftingMenu::setSelectedRecipe(Recipe* recipe) {
    // The craft button is a child of the panel and goes with it; addPanel makes a new one.
    discard(recipePanel_);
    componentCards_.clear();
    selectedRecipe_ = recipe;
    if (!recipe)
        return showTips();

    // The choice of a recipe is what this page waits for.
    if (isTutorialOnPage(kPickRecipePage))
        tutorial_->displayNextPage();
    discard(tipsLabel_);
    // Stars on the recipe cards have served once a recipe is chosen. Those on the components are
    // put up afterwards, in addComponents.
    for (const SelectableRecipeCard* card : recipeCards_)
        removeStars(card->getCardSprite());
    addPanel(recipe);
    bringIntoView(recipe);
}

void WorkerCraftingMenu::addPanel(Recipe* recipe) {
    recipePanel_ = addAt(this, GxNode::create(), {9, 9}).z(30);
    RHButton* button = RHButton::create(GxLocalize("btn_crafting_craft_action"), "greenButton.png", nullptr,
                                        [this] { onCraftButton(); });
    craftButton_ = addAt(recipePanel_, button, {screenSize().width - 76, 23}).scale(1.3f).z(20);
    // Hidden until the tutorial reaches the button; performTutorialActionByName then shows it, and
    // later panels start with it visible.
    button->setVisible(craftButtonAllowed_);
    if (recipe->hasAllWorker())
        button->scaleToAttract();
    addLabel(recipePanel_, GxLocalize("lbl_crafting_components"), 10, {45, 30}).shrinkToWidth(84);
    addComponents(recipe);
}

void WorkerCraftingMenu::addComponents(const Recipe* recipe) {
    std::vector<Component> components;
    // The picked workers run parallel to the recipe's list, so the number of pairs so far is the
    // index of the next component: 0, then 1 and so on. Sorting has to wait until the pairs are
    // made.
    for (Worker* worker : recipe->pickComponents())
        components.emplace_back(recipe->getWorkers()->at<GxDictionary>(static_cast<int>(components.size())), worker);
    std::stable_sort(components.begin(), components.end(), compareWorkerRarity);

    float x = 120;
    for (const auto& [component, worker] : components) {
        WorkerRecipeComponentCard* card =
            addAt(recipePanel_, WorkerRecipeComponentCard::create(this, component, worker), {x, 38}).scale(0.8f).z(101);
        // The plus sign stands half a card left of the card's place, between it and its neighbour.
        // With cards 60 wide, the first two are at 120 and 180 and the sign is at 150. The first
        // card gets none.
        const float width = card->getSize().width;
        if (!componentCards_.empty())
            addLabel(recipePanel_, "+", 14, {x - width / 2, 30});
        pointOut(card->getBackground());
        componentCards_.push_back(card);
        x += width;
    }
}

void WorkerCraftingMenu::bringIntoView(const Recipe* recipe) {
    // The row of another tab has no card for this recipe, so the search below finds nothing. The
    // card is found when the tab's callback has rebuilt the row and selected the recipe again.
    if (!isOnCurrentTab(recipe))
        categoryTabs_->setSelectedRowIndex(getSelectorIndexForCategoryIndex(recipe->getCategory()));
    // Ends the circle when the selection came from the card itself.
    if (selectedCard_ && selectedCard_->getRecipe() == recipe)
        return;
    for (SelectableRecipeCard* card : recipeCards_) {
        if (card->getRecipe()->getKey() == recipe->getKey()) {
            recipeRow_->showCard(card);
            return setSelectedCard(card);
        }
    }
}

void WorkerCraftingMenu::onCraftButton() {
    // While a tutorial is open, the button works on its own page only.
    if (!acceptsTouches() || (tutorial_ && !isTutorialOnPage(kCraftButtonPage)))
        return;
    openDetailsBox();
    // A tutorial that is open here must be on the craft button's page, as the check above let the
    // click through.
    if (tutorial_) {
        removeStars(craftButton_->getbackground());
        tutorial_->displayNextPage();
    }
}

void WorkerCraftingMenu::openDetailsBox() {
    if (selectedRecipe_)
        addAt(this, RecipeDetailsWindow::create(this, selectedRecipe_), {0, 0}).z(150);
}

void WorkerCraftingMenu::showTips() {
    // Removes the previous tip first, so repeated calls don't pile up labels.
    discard(tipsLabel_);
    const RHArray tips = RHDict(Player::get()->getTipsPool()).getLocalizedArray("WorkerCrafting");
    const GxString* tip = tips.getLocalizedStringAt(static_cast<int>(gxRandomBelow(tips.count())));
    tipsLabel_ = addColoredText(this, gxFormatText(GxLocalize("msg_tips_string"), tip->getText()), 8,
                                ofScreen(0.5f, 0) + GxPoint{0, 56}, 320, {kTipBlue, true, GxTextAlignment::Left})
                     .z(30);
}

// The tutorial

void WorkerCraftingMenu::openTutorial(const std::string& name) {
    // One tutorial at a time: the old one leaves before the new one is made.
    if (tutorial_)
        tutorial_->exitMenu();
    tutorial_ = TutorialMenu::create(name, 0, this);
    if (tutorial_)
        addChild(tutorial_, 200);
}

// Also false when no tutorial is open, so callers needn't check for that.
bool WorkerCraftingMenu::isTutorialOnPage(int page) const {
    return tutorial_ && tutorial_->getTutorialIndex() == page;
}

void WorkerCraftingMenu::performTutorialActionByName(const std::string& action) {
    if (!tutorial_)
        return;
    // The reference is cleared before the tutorial exits, so code that runs meanwhile finds none
    // open.
    if (action == "waitForComeBackMenu" || action == "finishedTutorial")
        return std::exchange(tutorial_, nullptr)->exitMenu();
    if (action != "waitForClickRecipeCard" && action != "waitForCloseComponent" && action != "waitForClickCraftButton")
        return gxLog("WorkerCraftingMenu::performTutorialActionByName() does not support any action. Passed: %s",
                     action.c_str());

    // Clears the view of the screen beneath, where the player now has to act.
    tutorial_->hideCharacter();
    tutorial_->hideBottomPart();
    // Picking a recipe is noticed at once in setSelectedRecipe. The other two actions are followed
    // by a popup, which checkTutorial has to watch for.
    tutorialWaiting_ = action != "waitForClickRecipeCard";
    if (!tutorialWaiting_ && selectedRecipe_)
        tutorial_->displayNextPage(); // The player has chosen before he was asked.
    if (action == "waitForClickCraftButton") {
        // Remembered even when no panel is open, so that the next one shows its button.
        craftButtonAllowed_ = true;
        if (craftButton_) {
            craftButton_->setVisible(true);
            pointOut(craftButton_->getbackground());
        }
    }
}

/// Two pages wait for a popup to come and go.
void WorkerCraftingMenu::checkTutorial() {
    if (!tutorialWaiting_ || !(isTutorialOnPage(kComponentPage) || isTutorialOnPage(kLastPage)))
        return;
    // Touches are refused while a popup is open. This is the first half of the wait: the popup has
    // come, and the stars on the components are no longer needed.
    if (!acceptsTouches()) {
        for (const WorkerRecipeComponentCard* card : componentCards_)
            removeStars(card->getBackground());
        tutorialSawPopup_ = true;
    } else if (tutorialSawPopup_) {
        // Cleared before moving on, since the next page's action may set it again.
        tutorialWaiting_ = false;
        // After the component's popup the same tutorial goes on; after the last page the closing
        // tutorial takes its place.
        isTutorialOnPage(kComponentPage) ? tutorial_->displayNextPage() : openTutorial(kEndTutorial);
    }
}

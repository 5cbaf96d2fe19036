#pragma once

#include "quests/TutorialMenuDelegate.h"
#include "research/LaboratoryPieces.h"

#include <vector>

class CategorySelectionBox;
class HorizontalScrollingList;
class Recipe;
class RHButton;
class SelectableRecipeCard;
class TutorialMenu;
class WorkerRecipeComponentCard;

/// The row of recipes, with the components of the selected one beneath. Entering it collects a finished worker;
/// while a crafting runs it gives way to the progress screen.
class WorkerCraftingMenu : public LaboratoryScreen, public TutorialMenuDelegate {
public:
    static constexpr int CATEGORY_ALL = -1;

    static GxScene* scene();
    static WorkerCraftingMenu* create();
    WorkerCraftingMenu();
    ~WorkerCraftingMenu() override;
    bool init() override;

    void onEnter() override;
    void onEnterTransitionDidFinish() override;
    bool onTouchBegan(const GxTouch& touch) override;
    void exitMenu() override;

    void resetRecipeList();
    /// Takes effect in a later frame.
    void setSelectedCard(SelectableRecipeCard* card);
    /// Null gives the panel's place to a tip.
    void setSelectedRecipe(Recipe* recipe);
    void openDetailsBox();

    void performTutorialActionByName(const std::string& action) override;

private:
    void buildBackground();
    void addTabs();
    int getSelectorIndexForCategoryIndex(int category) const;
    int getCategoryIndexForSelectorIndex(unsigned tab) const;
    bool isOnCurrentTab(const Recipe* recipe) const;
    void initRecipeList();
    void loadRecipe(Recipe* recipe);
    void raiseCard(SelectableRecipeCard* card);
    void addPanel(Recipe* recipe);
    void addComponents(const Recipe* recipe);
    void bringIntoView(const Recipe* recipe);
    void onCraftButton();
    void showTips();

    void openTutorial(const std::string& name);
    bool isTutorialOnPage(int page) const;
    void checkTutorial();

    GxWeakRef<GxNode> container_, recipePanel_, tipsLabel_;
    GxWeakRef<CategorySelectionBox> categoryTabs_;
    /// Of the tabs after the first.
    std::vector<int> tabCategories_;
    int currentCategory_ = CATEGORY_ALL;

    GxWeakRef<HorizontalScrollingList> recipeRow_;
    std::vector<GxWeakRef<SelectableRecipeCard>> recipeCards_;
    std::vector<GxWeakRef<WorkerRecipeComponentCard>> componentCards_;
    GxPointer<Recipe> selectedRecipe_;
    GxWeakRef<SelectableRecipeCard> selectedCard_;
    GxWeakRef<RHButton> craftButton_;

    GxWeakRef<TutorialMenu> tutorial_;
    bool craftButtonAllowed_ = false;
    bool tutorialWaiting_ = false;
    bool tutorialSawPopup_ = false;
};

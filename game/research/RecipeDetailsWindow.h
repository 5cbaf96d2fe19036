#pragma once

#include "ui/Window.h"

#include <vector>

class Recipe;
class StartCraftingCard;
class WorkerCraftingMenu;

/// A recipe's components, time and price. A tap on its card starts the crafting, with a show that ends on the
/// progress screen.
class RecipeDetailsWindow : public PopupWindow {
public:
    static RecipeDetailsWindow* create(WorkerCraftingMenu* menu, Recipe* recipe);
    RecipeDetailsWindow();
    ~RecipeDetailsWindow() override;
    using PopupWindow::init;
    bool init(WorkerCraftingMenu* menu, Recipe* recipe);

    bool canExit() override { return !craftingStarted_; }
    void startCrafting();

private:
    void drawBg();
    void addStartCard();
    void addComponents();
    void onStartCard();
    bool pay();

    void playStartShow();
    void turnIntoCapsule(GxNode* component);
    void dropJunk(float delay);
    void goToCraftingProgress();

    GxPointer<Recipe> recipe_;
    GxWeakRef<WorkerCraftingMenu> menu_;
    GxWeakRef<GxNode> container_;
    GxWeakRef<GxSprite> boxSprite_, closeButton_;
    GxWeakRef<StartCraftingCard> startCard_;
    std::vector<GxWeakRef<GxNode>> componentCards_;
    bool craftingStarted_ = false;
};

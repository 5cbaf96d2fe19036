#pragma once

#include "quests/TutorialMenuDelegate.h"
#include "research/LaboratoryPieces.h"

#include <functional>
#include <string>
#include <vector>

/// A row of cards that lead on. Mode "lab" has breeding, research, items and crafting; mode "quest" has the live event,
/// special events and the quests. The cards are made anew every two seconds, from the state of the game.
class LaboratoryMenu : public LaboratoryScreen, public TutorialMenuDelegate {
public:
    enum Category { kBreeding = 0, kResearch = 1, kItems = 2, kCrafting = 6 };

    // ---- Scenery, touches and where they lead (LaboratoryMenu.cpp)

    static GxScene* scene(const std::string& mode);
    static LaboratoryMenu* create(const std::string& mode);
    using LaboratoryScreen::init;
    bool init(const std::string& mode);
    void exitMenu() override;
    void performTutorialActionByName(const std::string& action) override;

    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchMoved(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;

    void refresh();
    static bool categoryIsAvailable(int category);
    void displayBreedingMenu();
    void displayResearchMenu();

private:
    struct Card {
        GxWeakRef<GxSprite> sprite;
        std::function<void()> open;
    };

    void buildBackground();
    void addTestTube();
    void fillTubeWithRandomColor();
    void addTip(float backgroundHeight);
    void drawEventProgress();
    void tapCards(const GxTouch& touch);
    void displayItemsMenu();

    // ---- The cards (LaboratoryMenuCards.cpp)

    void drawButton();
    /// The nearest place of the row at which no end of the screen is empty.
    float keepInRow(float x) const;
    void addLaboratoryCards();
    void addMissionCards();
    GxSprite* makeCardWithUpperTitle(const std::string& title, std::function<void()> open);

    bool isLaboratory_ = true;
    GxWeakRef<GxNode> worldNode_, cardRow_;
    GxWeakRef<GxSprite> backgroundSprite_, tubeSprite_;
    GxWeakRef<GxProgressTimer> tubeFilling_;
    std::vector<Card> cards_;
    /// A card is being pressed, and mustn't be replaced.
    bool clickPending_ = false;
};

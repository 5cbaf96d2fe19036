/*
 * Lets scripts skip, reopen and follow the tutorials and quests, and counts the rewards lying
 * about in the running scene. A tutorial can be a mere entry in the player's data or an overlay in
 * the factory, and finishing one treats the two differently. The quest entries go through the one
 * QuestManager, so a change by a gift shows in the values that are read afterwards.
 */
#include "probe/PlayGift.h"
#include "probe/PlayValue.h"

#include "factory/FactoryHud.h"
#include "factory/HUDLayer.h"
#include "factory/MainGameLayer.h"
#include "player/Player.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "quests/QuestMenu.h"
#include "quests/TutorialMenu.h"
#include "scene/GxDirector.h"
#include "scene/GxScene.h"

#include <set>

namespace {

QuestManager& quests() {
    return *QuestManager::get();
}

// Null both without a factory and without a tutorial in it, while a missing player throws.
TutorialMenu* factoryTutorial() {
    const MainGameLayer* factory = player().getMainGameLayer();
    return factory ? factory->getCurrentTutorial() : nullptr;
}

/// If the factory shows it, it closes and gives back what it had taken.
void finishTutorial(const std::string& name) {
    TutorialMenu* overlay = factoryTutorial();
    // Another tutorial may be on the screen, so the name has to match too. Otherwise the named one
    // is just marked as finished and the overlay stays.
    if (!overlay || overlay->getTutorialName() != name) {
        player().finishTutorial(name);
        return;
    }
    overlay->exitMenu();
    // Closing the overlay from here leaves the camera locked and the action menu hidden, so both
    // are released by hand.
    player().getMainGameLayer()->setLockCamera(false);
    factoryHud()->unhideActionMenuAndAlert();
}

void finishAllTutorials() {
    for (const std::string& name : RHDict(player().getAllTutorialData()).getAllKeys())
        finishTutorial(name);
    finishTutorial("enterYourReferalCode"); // It has no pages of its own.
    // Level-up windows stay away from here on, until the gift levelUps allows them again.
    player().setCanShowLevelUp(false);
}

void reopenTutorial(const std::string& name) {
    player().resetTutorial(name);
}

void reachQuestLevel(int level) {
    // The level has to be set first, because the save is then set up for the current one.
    quests().setCurQuestLevel(level);
    quests().initCurrentQuestLevelSave();
}

void completeAllQuests() {
    // Goes through the list again and again until no quest is left unfinished. The length is read
    // anew at each step, as completing a quest may change the list.
    while (quests().getNumberOfUnfinishedQuest() > 0) {
        for (int index = 0; index < quests().getNumberOfQuest(); ++index) {
            if (!quests().checkIfQuestIsComplete(index))
                quests().acceptAndSuccessQuest(index);
        }
    }
}

/// Also those beyond the screen's edges.
int countSprites(const std::set<std::string>& pictures, const GxNode* node = GxDirector::get()->getRunningScene()) {
    const auto* sprite = dynamic_cast<const GxSprite*>(node);
    // A node adds 1 at most, and its picture's name has to match exactly. Hidden sprites count
    // too, since nothing here asks whether they are shown.
    int count = sprite && pictures.count(sprite->getPictureName());
    for (const GxNode* child : node->getChildren())
        count += countSprites(pictures, child);
    return count;
}

// tutorialPage counts from 1, so that 0 can mean that the factory shows none: index 0 reads as 1.
const PlayValue values[] = {
    {"balloons", [] { return countSprites({"balloon.png"}); }},
    {"piles",
     [] {
         // One number for all four pictures: two coin piles and a donut box make 3.
         return countSprites({"coinsChest.png", "coinsPile.png", "donutsBox.png", "donutsTower.png"});
     }},
    {"purse", [] { return player().getGeneralCoinValue() + player().getGeneralDonutValue(); }},
    {"tutorialRuns", [] { return player().isRunningTutorial(); }},
    {"tutorialPage", [] { return factoryTutorial() ? factoryTutorial()->getTutorialIndex() + 1 : 0; }},
    {"questRuns", [] { return quests().questIsActive(); }},
    {"questLevel", [] { return quests().getCurQuestLevel(); }},
    {"questProgress", [] { return Quest(quests().getCurrentQuestData()).getObjective(0).getProgress(); }},
    {"newQuests", [] { return quests().getNumberOfNewQuest(); }},
};

// Gifts and values are kept in separate maps, so questLevel can be both: given to reach a level,
// and read to check it.
const PlayGift gifts[] = {
    {"tutorial", finishTutorial},
    {"tutorials", finishAllTutorials},
    {"openTutorial", reopenTutorial},
    {"levelUps", [] { player().setCanShowLevelUp(true); }},
    {"questLevel", reachQuestLevel},
    {"allQuests", completeAllQuests},
    {"quest", [](int index) { quests().acceptQuest(index); }},
    {"questList", [] { player().addPopupWindow(QuestMenu::create(), 0); }},
    {"trophy", [] { player().displayNewTrophyAcquired(); }},
    {"introduction", [] { player().getMainGameLayer()->runTutorial(); }},
};

} // namespace

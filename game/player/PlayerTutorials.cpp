/*
 * Keeps, for each tutorial name, a small dictionary with a started and a finished flag inside the
 * player's tutorial save. Starting and finishing create the entry when it is missing, while the
 * queries and the reset only look it up. Whatever changes a flag also marks the tutorial data as
 * due for saving.
 */
#include "player/Player.h"

#include "base/GxNotificationCenter.h"
#include "ext/RHDict.h"
#include "quests/TutorialMenu.h"
#include "services/GameManager.h"

namespace {

constexpr const char* kStartedKey = "isStarted";
constexpr const char* kFinishedKey = "isFinished";
/// Events name this in place of a tutorial when they have none to finish.
constexpr const char* kNoTutorial = "avoidErase";

// The dictionary that comes back is the stored one, so a flag set on it lands in the save.
RHDict entryFor(const RHDict& tutorials, const std::string& name) {
    if (!tutorials.hasDictionary(name))
        tutorials.setDictionary(name, RHDict::create());
    return tutorials.getDictionary(name);
}

} // namespace

bool Player::isTutorialStarted(const std::string& name) const {
    return RHDict(getAllTutorialSave()->get<GxDictionary>(name)).getBool(kStartedKey);
}

bool Player::isTutorialFinished(const std::string& name) const {
    // With cheats on, these two count as finished whatever the save holds; the save itself isn't
    // changed.
    if (cheatAreOn() && (name == "firstCar" || name == "breeding"))
        return true;
    return RHDict(getAllTutorialSave()->get<GxDictionary>(name)).getBool(kFinishedKey);
}

void Player::startTutorial(const std::string& name) {
    entryFor(getAllTutorialSave(), name).setString(kStartedKey, "true");
    setShallSaveTutorialData(true);
}

void Player::finishTutorial(const std::string& name) {
    // Posted before the flag is set: whoever reacts right away still finds the tutorial
    // unfinished, unless it was finished earlier.
    GxNotificationCenter::get()->postNotification("tutorial_" + name);
    entryFor(getAllTutorialSave(), name).setBool(kFinishedKey, true);
    // The placeholder name gets its flag like the others, but isn't logged as a finished step.
    if (name != kNoTutorial) {
        GameManager::get()->logGameEvent("TUTORIAL_STEP_FINISHED", {{"STEP_FINISHED", name}});
    }
    setShallSaveTutorialData(true);
}

void Player::resetTutorial(const std::string& name) {
    // Clears only the finished flag: the tutorial stays started, and a name without an entry isn't
    // given one.
    if (const RHDict entry = getAllTutorialSave()->get<GxDictionary>(name)) {
        entry.setBool(kFinishedKey, false);
        setShallSaveTutorialData(true);
    }
}

void Player::performTutorialActionByName(const std::string& action) {
    if (action == "tutorialGrandPrixIsFinished")
        tutorialGrandPrixIsFinished();
    else
        gxLog("Such selector is not supported by TutorialMenuDelegate: %s", action.c_str());
}

void Player::tutorialGrandPrixIsFinished() {
    if (screens_.grandPrixTutorial.isNull())
        return;
    screens_.grandPrixTutorial->exitMenu();
    // With the pointer cleared, a second call returns at the check above and doesn't display the
    // Grand Prix again.
    screens_.grandPrixTutorial = nullptr;
    displayGrandPrix();
}

/*
 * Opens the popups that ask the player what to do when a stored save game and the running game
 * differ. The prompts about the current save go through showLater, which hangs a delayed action on
 * a carrier node. The two about an old save open at once, with neither delay nor loading circle.
 */
#include "events/EventManager.h"

#include "ext/MCBCallLambda.h"
#include "factory/MainGameLayer.h"
#include "player/Player.h"
#include "scene/GxDirector.h"
#include "ui/EventPrompt.h"

namespace {

/// The transfer window has closed by then.
constexpr float kSecondsUntilPrompt = 2;

/// Nothing is shown when the carrier goes first. Until then the player can't begin anything that it would interrupt.
void showLater(GxNode* carrier, const std::function<EventPrompt*()>& createPrompt) {
    if (!carrier)
        return;
    if (carrier->isRunning())
        Player::get()->showLoadingCircle();
    // The prompt is created only when the delay has run out, not when it is requested.
    carrier->runAction(MCBPlatformSupport::MCBCallLambda::createWithDelay(kSecondsUntilPrompt, [createPrompt] {
        Player::get()->hideLoadingCircle();
        Player::get()->addPopupWindow(createPrompt(), 0);
    }));
}

GxNode* runningSceneOrFactory() {
    if (GxScene* scene = GxDirector::get()->getRunningScene())
        return scene;
    // This may be null too; showLater then drops the prompt.
    return Player::get()->getMainGameLayer();
}

} // namespace

void EventManager::displaySaveGameIsMoreAdvanced() {
    askWhetherToLoadSaveGame({});
}

void EventManager::askWhetherToLoadSaveGame(std::function<void(int answer)> callback) {
    showLater(runningSceneOrFactory(), [callback] { return EventPrompt::createDoYouWantToDownloadSave(callback); });
}

void EventManager::displaySaveGameVersionIsMoreAdvanced() {
    showLater(runningSceneOrFactory(), EventPrompt::createDoYouWantToDownloadSaveMoreAdvancedVersion);
}

void EventManager::displaySaveGameIsLessAdvanced() {
    // Carried by the factory, whatever scene is running, so without a main game layer the offer to
    // upload isn't made.
    showLater(Player::get()->getMainGameLayer(), EventPrompt::createDoYouWantToUploadSave);
}

void EventManager::displayOldSaveGameIsMoreAdvanced() {
    Player::get()->addPopupWindow(EventPrompt::createDoYouWantToDownloadOldSave(), 0);
}

void EventManager::displayOldSaveGameIsLessAdvanced() {
    Player::get()->addPopupWindow(EventPrompt::createOldSaveGameIsLessAdvanced(), 0);
}

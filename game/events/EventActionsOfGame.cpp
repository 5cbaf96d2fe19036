// The keywords that lead into battles, gacha, campaigns and races, or act on workers and the player's records.

#include "events/EventAction.h"

#include "base/GxNumbers.h"
#include "battle/Battle.h"
#include "campaigns/CampaignManager.h"
#include "events/EventManager.h"
#include "events/Rewards.h"
#include "ext/GxForeach.h"
#include "ext/StringUtils.h"
#include "factory/MainGameLayer.h"
#include "gacha/PhysicGatcha.h"
#include "online/GameTypes.h"
#include "platform/LiveRecordingService.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "player/SaveFileNames.h"
#include "quests/QuestManager.h"
#include "racing/RacingManager.h"
#include "research/LaboratoryMenu.h"
#include "research/ResearchManager.h"
#include "services/GameManager.h"
#include "social/FriendCard.h"
#include "storage/DiskDataManager.h"
#include "ui/EventPrompt.h"
#include "ui/ScrollingList.h"
#include "workers/EmployeesMenu.h"
#include "workers/Worker.h"
#include "workers/WorkerManager.h"

#include <cstdio>
#include <cstdlib>

namespace {

// ---- Workers and battles

void autoAssignTeam(const EventAction& action) {
    // The page is redrawn after the assignment, so that it shows the new team.
    WorkerManager::get()->autoAssignBattleWorker();
    if (action.window)
        action.window->refreshPage();
}

void assignFighter(const EventAction& action) {
    // "assignBattleWorker:2" opens the menu for slot 2. Slots count from 0, so with a maximum of 3
    // the numbers 0 to 2 pass and 3 is refused.
    const int slot = StringUtils::parseInt(action.argument().value_or(""));
    gxLog("workerToassign %i", slot);
    if (slot < 0 || slot >= ResearchManager::get()->getMaxBattleSlot())
        return;
    EmployeesMenu* menu = EmployeesMenu::createWithItemsForItemAttribution();
    menu->selectBattleWorker(slot);
    // Makes the current window the menu's sender; without a window the menu opens with none.
    if (action.window)
        menu->setSender(action.window.data());
    Player::get()->addPopupWindowDelayed(menu, 0);
}

void openRelics(const EventAction&) {
    ScrollingList* list = ScrollingList::create("Items", 1, Player::get()->getMainGameLayer());
    // Has to come before the lock, which fixes the list on the category that is showing.
    list->switchCategoryTo(ScrollingList::kRelics);
    list->lockCategory();
    Player::get()->addPopupWindowDelayed(list, 0);
}

void openDungeon(const EventAction& action) {
    // Does nothing during a battle, so that no second one is stacked on it. The keyword closes the
    // window first in either case.
    if (!Player::get()->getCurrentBattleScene())
        Rewards::pushScene(Battle::scene(action.data.getDictionaryEx("battleDic")));
}

// Brings the fallen team back for a price that grows with the deaths: 3 deaths with an
// "increaseFactor" of 2 add 6, and the factor is 1 if the data has none.
void restoreTeam(const EventAction& action) {
    Battle* battle = Player::get()->getCurrentBattleScene();
    if (!battle)
        return;
    const float surcharge = static_cast<float>(battle->getDeathCount()) * action.data.getInt("increaseFactor", 1);
    // The order matters: a revival that is already paid for skips the second test and so charges
    // nothing. If the payment fails, the window stays open.
    if (!battle->isRevivalPaid() && !Player::get()->payPriceForDic(action.data, surcharge))
        return;
    battle->payToReliveTeam();
    action.closeWindow();
}

void abandonBattle(const EventAction& action) {
    // Holds the battle while the window closes, since it is still needed afterwards for
    // drawYouLose.
    const GxPointer<Battle> battle = Player::get()->getCurrentBattleScene();
    // The payment stands last in the test, so nothing is charged when there is no battle to
    // abandon.
    if (!battle || !Player::get()->payPriceForDic(action.data, 0))
        return;
    action.closeWindow();
    battle->drawYouLose();
}

void feedAllWorkers(const EventAction&) {
    for (Worker* worker : GxForeach<Worker>(Player::get()->getWorkerPool()))
        worker->makeWorkerEat();
}

void showWhereToGetWorker(const EventAction& action) {
    WorkerManager& workers = *WorkerManager::get();
    // Without a name after the colon nothing is shown. The window can be passed on untested
    // because the keyword carries kNeedsWindow.
    if (const auto name = action.argument())
        workers.showNeedThisWorker(workers.getWorkerByName(*name), workers.hasWorker(*name), action.window.data());
}

void openGacha(const EventAction& action) {
    // The consequence is applied before the new scene is pushed.
    EventManager::get()->applyConsequence(action.consequence());
    Rewards::pushScene(PhysicGatcha::scene(action.data.getDictionary("gachaDic")));
}

// ---- Campaigns

void startCampaign(const EventAction& action) {
    // The campaign is looked up in three places: the data's "campaignID", then the event the
    // window shows, then the event of the action itself. This must happen before the window is
    // closed below.
    std::string identifier = action.data.getString("campaignID");
    if (identifier.empty())
        identifier =
            action.window ? action.window->getCurrentEventIdentifier() : EventManager::identifierOf(action.event);
    CampaignManager::get()->startCampaignForMessage(EventManager::get()->getEventForIdentifier(identifier));
    action.closeWindow();
    // The quest menu is closed as well, if it is open.
    if (LaboratoryMenu* missions = Player::get()->getQuestMenu())
        missions->exitMenu();
}

// Moves every condition of the running campaign quest forward by a percentage of its target. Other
// quests are left alone.
void advanceCampaignQuest(const EventAction& action) {
    QuestManager& quests = *QuestManager::get();
    const RHDict quest = quests.getCurrentQuestData();
    if (!quests.questIsActive() || !quest.hasObject("isCampaignQuest"))
        return;
    // The argument is in percent: "campaignIncrementPercentage:25" gives a share of 0.25, which
    // adds 50 to a condition with an "ObjectiveAmount" of 200. The share is taken of the whole
    // target, not of what is left.
    const auto share = static_cast<float>(StringUtils::parseDouble(action.argument().value_or("")) * 0.01);
    const RHArray conditions = quest.getArray("questCondition");
    for (int index = 0; index < conditions.count(); ++index) {
        const auto target = static_cast<float>(conditions.getDictionaryExAt(index).getInt("ObjectiveAmount"));
        quests.incrementCurrentObjectiveAmmount(index, gxSaturatedInt(share * target));
    }
}

void toggleCampaign(const EventAction& action) {
    CampaignManager& campaigns = *CampaignManager::get();
    const bool isPaused = campaigns.isCampaignPaused();
    // Both directions need a login, but only resuming needs the network, so a campaign can be
    // paused offline.
    if (!GameManager::get()->isLogin() || (isPaused && !PlatformInterface::isConnectedToNet()))
        return Player::get()->addPopupWindow(EventPrompt::createForNoInternet(), 0);
    // Resuming while a quest is active is not done directly: a prompt takes the place of the
    // window and the campaign stays paused for now.
    if (isPaused && QuestManager::get()->questIsActive()) {
        action.closeWindow();
        return Player::get()->addPopupWindow(EventPrompt::createForResumeCampaign(), 0);
    }
    campaigns.toggleCampaign();
    // The page is displayed after the toggle, and this window closes last.
    EventManager::get()->displayPageFromCurrentEvent("body");
    action.closeWindow();
}

// ---- Races

void raceInTournament(const EventAction& action) {
    auto* card = action.pressedCard<FriendCard>();
    // A card is found only if something was pressed, so pressed can be used here without its own
    // test. A card in the player's own colour starts no race.
    if (card && action.pressed->getColor() != FriendCard::kOwnCardColor)
        card->startRaceTournament();
}

void raceForLeaderboard(const EventAction& action) {
    auto* card = action.pressedCard<FriendCard>();
    // Needs both the name after the colon and a card that holds the pressed sprite; if either is
    // missing, no race starts.
    if (const auto leaderboard = action.argument(); leaderboard && card)
        card->startRaceForLeaderboard(*leaderboard, action.data.getDictionary("raceData"));
}

void raceComputer(const EventAction& action) {
    constexpr int kNoStake = 4;
    const GameManager& services = *GameManager::get();
    // Without a valid user the race still starts, with an empty string as the player's id.
    const game::User* user = services.isCurrentUserValid() ? services.getCurrentUser() : nullptr;
    const RHDict race = action.data.getDictionary("raceData");
    RacingManager::get()->startRound1Between(user ? user->uid() : "", "", kNoStake, true, services.getBuildFriendType(),
                                             race.getLocalizedString("name"), "", race);
}

// ---- The player's records

void resetDollarsSpent(const EventAction&) {
    Player::get()->setDollarSpent(0);
    // Marks the player data for saving; without it the reset could be lost when the game closes.
    Player::get()->setShallSavePlayerData(true);
}

/// Ends the process at once: an orderly end would save the game again.
void resetSave(const EventAction&) {
    // A write that is still under way could put the file back after it has been removed.
    DiskDataManager::waitForWrites();
    const std::string path = DiskDataManager::getEncryptedDocumentPath(SaveFile::kPlayer);
    // The backup goes first. If the process stopped between the two removals in the other order, a
    // load that falls back on the backup would bring the old save back.
    PlatformInterface::removeFile(path + DiskDataManager::kBackupSuffix);
    PlatformInterface::removeFile(path);
    // _Exit runs no destructors or exit handlers and need not flush open streams, so buffered
    // output such as the log is pushed out here.
    std::fflush(nullptr);
    std::_Exit(EXIT_SUCCESS);
}

} // namespace

// The table is built at the first call and lives until the process ends, so the returned reference
// stays valid.
const std::vector<ActionKeyword>& getGameKeywords() {
    using K = ActionKeyword;
    // The order counts when several entries match one text, since they run from top to bottom
    // within a pass. An entry without kPrefix needs the bare name: "openDungeon:1" matches nothing
    // here. An effect that uses action.window untested, like the one of "exitDungeon", must keep
    // kNeedsWindow. The effects are plain function pointers, so a lambda added here cannot capture
    // anything.
    static const std::vector<ActionKeyword> keywords = {
        {"autoAssignBattleWorker", autoAssignTeam},
        {"assignBattleWorker", assignFighter, K::kPrefix},
        {"openRelicMenu", openRelics},
        {"openDungeon", openDungeon, K::kClosesWindowFirst},
        {"exitDungeon", [](auto& action) { action.window->exitDungeon(); }, K::kNeedsWindow},
        {"restoreTeam", restoreTeam},
        {"abandonBattle", abandonBattle},
        {"feedAllWorkers", feedAllWorkers, K::kLate},
        {"needThisWorker", showWhereToGetWorker, K::kPrefix | K::kNeedsWindow | K::kLate},
        {"openGacha", openGacha},
        {"makeZombieAttack", [](auto&) { EventManager::get()->makeZombieAttack(); }, K::kLate},

        {"startCampaign", startCampaign},
        {"campaignIncrementPercentage", advanceCampaignQuest, K::kPrefix},
        {"pauseCampaign", [](auto&) { CampaignManager::get()->pauseCampaign(); }},
        {"toggleCampaign", toggleCampaign},
        {"campaignTimeOver", [](auto&) { CampaignManager::get()->campaignTimeIsOver(); }, K::kLate},

        {"startRaceTournament", raceInTournament},
        {"startRaceForLeaderboard", raceForLeaderboard, K::kPrefix},
        {"startRaceCPU", raceComputer},
        {"displayGrandPrix", [](auto&) { Player::get()->displayGrandPrix(); }, K::kClosesWindowFirst},

        {"startManualRecording", [](auto&) { LiveRecordingService::get()->startManualReplayRecording(); },
         K::kClosesWindowFirst | K::kLate},
        {"activateFaceCam", [](auto&) { Player::get()->startFrontCameraDisplay(); }, K::kLate},
        {"stopFaceCam", [](auto&) { Player::get()->stopFrontCameraDisplay(); }, K::kLate},

        {"disableCheat", [](auto&) { Player::get()->setCheatOn(false); }, K::kLate},
        {"resetDollarSpent", resetDollarsSpent, K::kLate},
        {"resetSave", resetSave, K::kLate},
    };
    return keywords;
}

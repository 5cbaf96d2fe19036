/*
 * Turns a campaign's score into a rank and the final rank into a prize. While the campaign runs,
 * the score is posted and the rank refreshed; owePrize puts a snapshot of the campaign into
 * prizesDue_. Once that campaign is over, applyRelativeReward asks for its final rank, and the
 * answer comes back through onFinalRank, which picks the bracket, sends the result message and
 * drops the entry. Answers arrive through callbacks, so the prize requests carry the campaign's id
 * and look the entry up again.
 */
#include "campaigns/CampaignManager.h"

#include "base/GxSafeName.h"
#include "campaigns/CampaignMiniWindow.h"
#include "campaigns/RankBracket.h"
#include "events/EventManager.h"
#include "events/Rewards.h"
#include "ext/GxAfter.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "online/GameTypes.h"
#include "player/CloudFolder.h"
#include "player/Player.h"
#include "quests/Quest.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"
#include "ui/EventPrompt.h"

#include <algorithm>

namespace {

/// Such an objective is a score from its first point on.
bool isRankedThroughout(const Quest& quest) {
    return quest.getObjective(0).getType() == OBJECTIVE_TYPE::None;
}

// A failed request may come without an error object, and then nothing is logged.
void logError(const char* kind, game::Error* error) {
    if (error)
        gxLog("%s #%d, '%s'", kind, error->code(), error->description().c_str());
}

void reportPrize(const std::string& id, const RankBracket& bracket) {
    GameManager::get()->logGameEvent("CAMPAIGNREWARDSEND", {{Campaign::kId, id}, {"bracket", bracket.key}});
}

void sendPrizeMessage(GxArray* page) {
    const RHDict message = RHDict::create();
    message.setArray("body", page);
    message.setString("name", "Reward");
    message.setString(GxLocalizedKey("name"), "lbl_campaign_reward");
    message.setBool("forceOpen", true);
    Rewards::deliver(Campaign::kResultPages, message);
}

} // namespace

// Score and rank

void CampaignManager::postCurrentScoreOnLeaderboard() {
    const Quest stage = getCurrentStageData();
    if (!isCampaignActive() || stage.count() == 0)
        return;
    const int score = stage.getObjective(0).getProgress();
    // The owed prize remembers the score before any check can stop the posting, so
    // requestFinalRank can send it again later. It never falls: with 120 stored, a progress of 90
    // leaves 120.
    if (Campaign* due = getCampaignById(currentCampaignId_))
        due->score = std::max(due->score, score);
    if (GameManager::get()->checkBanleaderboard())
        return;
    // A stage ranked throughout posts at any point of the campaign; another one posts only as the
    // final stage of a campaign that has an id.
    if (!isRankedThroughout(stage) && (currentCampaignId_.empty() || !isFinalStage()))
        return;
    game::GameLeaderboard* board = GameManager::get()->getLeaderboardForTitle(currentCampaignId_);
    if (!board)
        return;
    // The id is copied because another campaign may be running, or none, when the answer arrives.
    const auto onAnswer = [id = currentCampaignId_](bool success, game::Error* error, game::Score*) {
        if (success)
            gxLog("SCORE WAS UPDATED ON %s LEADERBOARD", id.c_str());
        else
            logError("Game error", error);
    };
    board->updateCurrentUserScore(score, onAnswer);
}

void CampaignManager::refreshCampaignDataOnServer() {
    // Not at once: a stage may begin inside a save pass, which holds its files back until it ends.
    if (isOnlineAndLoggedIn() && !RHDict(currentCampaignDic_).hasObject(Quest::kIsFriendRequest))
        gxAfter(this, 0, &CampaignManager::uploadCampaign);
    refreshCurrentRank();
}

void CampaignManager::uploadCampaign() {
    const std::string folder = CloudFolder::ofPlayer();
    // The id becomes a file name in the cloud path below, so one that isn't a plain name is
    // refused.
    if (folder.empty() || !gxIsPlainName(currentCampaignId_))
        return gxLogError("The campaign '%s' has no place in the cloud", currentCampaignId_.c_str());
    const RHDict file = RHDict::create();
    file.setDictionary("currentCampaignDic", currentCampaignDic_);
    const std::string path = DiskDataManager::getEncryptedDocumentPath("data.plist");
    DiskDataManager::get()->serializeToEncryptedXML(file.data(), path);
    // The upload takes the file from disk, so the write has to be finished before it starts.
    DiskDataManager::waitForWrites();
    Player::get()->uploadOnS3FilePath(path, folder + "campaign/" + currentCampaignId_ + ".plist", true);
}

void CampaignManager::refreshCurrentRank() {
    GameManager* services = GameManager::get();
    if (!isCountingScore() && !isRankedThroughout(Quest(currentCampaignDic_)))
        return;
    if (!services->isCurrentUserValid() || !services->isLogin())
        return;
    game::GameLeaderboard* board = services->getLeaderboardForTitle(currentCampaignId_);
    if (!board)
        return;
    board->getUserScore(services->getCurrentUser(), [this](bool success, game::Error* error, game::Score* score) {
        // A failed request sets the rank back to 0, which stands for unknown, instead of keeping
        // the previous one.
        setCurrentRank(success ? score->rank() : 0);
        if (!success)
            return logError("Game integration error", error);
        gxLog("CurrentRank %i on leaderBoard: %s", currentRank_, currentCampaignId_.c_str());
        if (currentCampaignMiniWindow_)
            currentCampaignMiniWindow_->showCurrentRank();
    });
}

void CampaignManager::checkRefreshCurrentRank() {
    if (!isCampaignActive() || !isCountingScore())
        return;
    postCurrentScoreOnLeaderboard(); // The last one may have failed.
    // This doesn't wait for the answer to the post, so the rank may still be that of the earlier
    // score.
    refreshCurrentRank();
}

void CampaignManager::cannotReachServer() {
    gxLog("SAFETYCHECK FAIL");
    gxLog("CANNOT REACH SERVER");
    gxLog("CANNOT READ SAFETY FILE");
    Player::get()->addPopupWindowDelayed(EventPrompt::createForWrongTime(), 0);
}

// The prize

Campaign* CampaignManager::getCampaignById(const std::string& id) {
    // The result points into prizesDue_ and is valid only until an entry is added or erased. Keep
    // the id, not the pointer, across such a change or a callback.
    const auto found =
        std::find_if(prizesDue_.begin(), prizesDue_.end(), [&id](const Campaign& due) { return due.campaignId == id; });
    return found == prizesDue_.end() ? nullptr : &*found;
}

void CampaignManager::owePrize() {
    // One entry for each id: reaching the final goal again adds no second prize.
    if (currentCampaignId_.empty() || getCampaignById(currentCampaignId_))
        return;
    // A copy, so later changes to the running campaign's dictionary don't reach the prize. The
    // result page and the end date are also taken now, while the event can still be looked up.
    Campaign due(RHDict(currentCampaignDic_).copy(), currentCampaignId_);
    due.bodyResult = getCurrentEvent().getArray(Campaign::kResultPages);
    due.score = Quest(getCurrentStageData()).getObjective(0).getProgress();
    due.endDate = getEndDate();
    prizesDue_.push_back(due);
    markForSaving();
}

void CampaignManager::applyRelativeReward() {
    if (prizesDue_.empty() || !isOnlineAndLoggedIn())
        return;
    for (Campaign& due : prizesDue_) {
        // The running campaign is left out even past its end date, until endCampaign has cleared
        // its id.
        const bool isOver = due.campaignId != currentCampaignId_ && GameManager::get()->getOnlineTime() >= due.endDate;
        // Here rewardApplied marks a request under way. The exchange sets it and returns the old
        // value, so the checks that follow don't ask again before onFinalRank has cleared it.
        if (isOver && !std::exchange(due.rewardApplied, true))
            requestFinalRank(due);
    }
}

/// The last score may never have arrived, and without one there is no rank.
void CampaignManager::requestFinalRank(const Campaign& due) {
    const GxPointer board = GameManager::get()->getLeaderboardForTitle(due.campaignId);
    // The id is copied into the callback because due refers to an element of prizesDue_, which may
    // move or go before the answer comes.
    const auto onRank = [this, id = due.campaignId](bool success, game::Error* error, game::Score* score) {
        if (!success)
            logError("Game error", error);
        onFinalRank(id, success, success ? score->rank() : 0);
    };
    // With no score to send, or when the ban check holds, the rank is read without posting first.
    if (due.score == 0 || GameManager::get()->checkBanleaderboard())
        return board->getUserScore(GameManager::get()->getCurrentUser(), onRank);
    // The rank is asked for only after the score has been accepted, so it takes that score into
    // account. A failed post is passed on as a failed rank, and the prize stays owed.
    board->updateCurrentUserScore(due.score, [board, onRank](bool success, game::Error* error, game::Score* score) {
        if (success)
            board->getUserScore(GameManager::get()->getCurrentUser(), onRank);
        else
            onRank(success, error, score);
    });
}

void CampaignManager::onFinalRank(const std::string& id, bool success, int rank) {
    Campaign* due = getCampaignById(id);
    if (!due)
        return;
    // Cleared before the result is looked at, so that after a failure the next check asks again.
    due->rewardApplied = false;
    if (!success)
        return;
    // Runs before the entry is erased, because buildResultMessageForReward takes the result page
    // from it. The position is then looked up anew instead of relying on the earlier pointer.
    applyRelativeRewardForRank(due->dictionary, rank);
    prizesDue_.erase(prizesDue_.begin() + (getCampaignById(id) - prizesDue_.data()));
}

void CampaignManager::applyRelativeRewardForRank(const RHDict& campaign, int rank) {
    const std::string id = campaign.getString(Campaign::kId);
    const char* titleKey = campaign.hasObject("campaignBigTitle") ? "campaignBigTitle" : Campaign::kTitle;
    // The rank enters the history even if no bracket holds it and no prize follows.
    storeRank(rank, campaign.getString(titleKey));

    // The first bracket that holds the rank wins, so the order of the list decides where brackets
    // overlap. A rank below 1 matches none.
    for (const RankBracket& bracket : RankBracket::allOf(campaign)) {
        if (rank < 1 || !bracket.holds(rank))
            continue;
        gxLog("RANK %i IS BETWEEN %s", rank, bracket.key.c_str());
        buildResultMessageForReward(campaign, bracket.reward);
        reportPrize(id, bracket);
        break;
    }
}

void CampaignManager::buildResultMessageForReward(const RHDict& campaign, GxDictionary* reward) {
    gxLog("BUILD RESULT MESSAGE");
    if (!isCampaignForUser(campaign))
        return;
    const std::string id = campaign.getString(Campaign::kId);
    const Campaign* due = getCampaignById(id);
    // The page kept with the prize comes first, since the event may have left the pool; without an
    // owed prize the event's own page is used.
    GxArray* page = due ? due->bodyResult.data()
                        : RHDict(EventManager::get()->getEventForIdentifier(id)).getArray(Campaign::kResultPages);
    for (const RHDict element : GxForeach<GxDictionary>(page)) {
        // The reward goes into the first button of each element that has this key, so a tap there
        // can grant it.
        if (element.hasObject("isRewardButton"))
            element.getArrayEx("buttonPool").getDictionaryExAt(0).setDictionary("consequence", reward);
    }
    sendPrizeMessage(page);
}

void CampaignManager::storeRank(int rank, const std::string& title) {
    if (!allEventHistory_)
        allEventHistory_ = GxArray::create();
    // Without a title no entry is added, but saving is still requested.
    if (!title.empty()) {
        const RHDict entry = RHDict::create();
        entry.setInt(kRank, rank);
        entry.setString(Campaign::kTitle, title);
        allEventHistory_->addObject(entry.data());
    }
    markForSaving();
}

#pragma once

#include "base/GxGeometry.h"
#include "campaigns/Campaign.h"
#include "storage/CampaignManagerRecord.h"
#include "storage/ManagerInterface.h"

#include <string>
#include <utility>
#include <vector>

class CampaignEventPreview;
class CampaignMiniWindow;
class RHDict;

/// The one campaign that runs: a timed row of quests whose last one counts on as a score, and a prize for the rank
/// at the end. The data format is in docs/campaigns.md. Main thread only.
/// Where an operation takes a campaign's dictionary, null stands for the running one.
class CampaignManager : public ManagerInterface, public CampaignManagerRecord {
public:
    // ---- Start, pause and end (CampaignManager.cpp)

    static CampaignManager* get();
    CampaignManager();
    ~CampaignManager() override;

    /// Fails the running quest and replaces the running campaign. An event without stages starts nothing.
    void startCampaignForMessage(GxDictionary* event);
    /// The event's own campaign dictionary, with the event's dates written into it. Null when it has none.
    GxDictionary* getCampaignDicForMessage(GxDictionary* event) const;
    void loadCampaign(GxDictionary* event) const;
    void updateCurrentCampaign(const RHDict& campaign) const {}

    bool isCampaignStarted(GxDictionary* campaign = nullptr) const;
    bool isCampaignPaused(GxDictionary* campaign = nullptr);
    bool isCampaignActive() const;
    void pauseCampaign();
    /// Needs the network. Fails the quest that the player has taken meanwhile, so ask him first.
    void resumeCampaign();
    void toggleCampaign();

    double getStartDateInSecond() const;
    double getLengthInHours() const;
    /// From 0 at the running campaign's start to 1 at its end, and beyond.
    float getEventPercentageProgress() const;
    static double convertTimeStringInSecond(const std::string& date);

    /// Starts the checks of the time and of the rank.
    void initRefreshCampaigns();
    void checkIfCampaignIsOver();
    /// Only online and logged in.
    void campaignTimeIsOver();
    /// A quest that the player took during a pause goes on.
    void endCampaign();

    // ---- The save file (CampaignManagerSaving.cpp)

    void saveData() override;
    void loadData() override;
    /// The rest of the loading, for when the quests are there: the campaign pauses offline and resumes online.
    void finishLoading();
    void reset();

    // ---- Stages and objectives (CampaignManagerStages.cpp)

    /// Null when there is no such stage.
    GxDictionary* getCurrentStageData() const;
    bool isFinalStage() const;
    /// A stage that doesn't exist is ignored.
    void startStage(int stage);
    void incrementCurrentGoal() { startStage(currentStage_ + 1); }
    void forceStage(int stage, int points);
    /// Makes the stage the running quest again, with the progress that the quest manager has kept.
    void loadCurrentStage();
    void loadStageData(const RHDict& stage);
    void stageCompleted();
    /// From then on a prize is owed.
    void setIsFinalGoalAchieved(bool achieved) override;

    void checkIfNeedToUpdateProgressForVariable(const std::string& eventIdentifier);
    /// The wins go to the current stage's first objective, whichever stage is named.
    void incrementRacingObjectiveForCampaignId(const std::string& campaignId, int stage, int wins);
    void addZombieShot();
    void addFriendByReferal();

    /// Progress and goal of the current quest. The progress passes the goal only after the final one.
    std::pair<int, int> getCurrentProgression() const;
    /// 1 at the goal; not finite without one.
    float getCurrentProgressionPercentage() const;
    static int getObjectiveAmountForCampaign(const RHDict& event, int stage);
    /// The picker's entries for the campaign's races; may be null.
    GxArray* getSelectBarDic() const;

    // ---- Score, rank and prize (CampaignManagerRanks.cpp)

    void postCurrentScoreOnLeaderboard();
    void checkIfScoreValueIsMoreAdvanced(double score) const {}
    void refreshCampaignDataOnServer();
    void refreshCurrentRank();
    void checkRefreshCurrentRank();
    /// 0 while it isn't known.
    int getCurrentRank() const { return currentRank_; }
    void setCurrentRank(int rank) { currentRank_ = rank; }
    int getRankForCurrentEvent() const { return currentRank_; }

    /// Among those that owe a prize; null when there is none.
    Campaign* getCampaignById(const std::string& id);
    /// For each that is over, asks for the final rank until the backend tells it, and then applies it once.
    void applyRelativeReward();
    void applyRelativeRewardForRank(const RHDict& campaign, int rank);
    void buildResultMessageForReward(const RHDict& campaign, GxDictionary* reward);
    void storeRank(int rank, const std::string& title);
    static void cannotReachServer();

    // ---- Texts (CampaignManagerTexts.cpp)

    // "none" without a campaign
    std::string getCampaignId() const;
    std::string getCampaignTitle() const;
    std::string getLocalizedCampaignTitle() const;
    std::string getLocalizedCurrentCampaignName() const;
    /// "2/3" in the second of three stages.
    std::string getStageProgressString() const;
    /// "1/5", of the stage's objectives.
    std::string getCurrentProgressString();
    /// "40%", of all stages.
    std::string getTotalProgressString() const;
    std::string getLocalizedCampaignObjectiveStringForDic(const RHDict& objective) const;
    std::string getLocalizedCurrentCampaignObjectiveString(int objectiveIndex) const;
    std::string getAverageRankings() const;

    // ---- Page, preview card and mini window (CampaignManagerScreens.cpp)

    /// Without a campaign, the page of the first one on offer. A campaign whose event has gone ends here.
    void displayCampaignMainWindow();
    /// One card at a time, that of the highest priority, and none beside the mini window.
    void displayEventPreviewImage(const std::string& eventIdentifier);
    void displayEventPreviews();
    void updateCurrentCampaignMiniWindow();
    void removeCurrentCampaignMiniWindow();
    bool canNotFindCurrentEvent(const std::string& eventIdentifier) const;
    static bool isCampaignForUser(GxDictionary* campaign);

    // ---- Elements for event pages (CampaignManagerZones.cpp). An interval is "first,unused,step,count".

    GxArray* getDynamicZoneForStageRewards() const;
    GxArray* getDynamicZoneForRelativeRewards(const std::string& eventIdentifier) const;
    GxArray* getDynamicZoneForRacingOpponent(const std::string& interval) const;
    GxArray* getDynamicZoneForRacingOpponent(const std::string& interval, const std::string& title,
                                             bool isLeaderboardRace, GxDictionary* raceData) const;
    GxArray* getDynamicZoneForLeaderboard(const std::string& title, const std::string& interval,
                                          const std::string& displayText,
                                          const std::string& localizedDisplayText) const;
    GxArray* getDynamicZoneForEventHistory(const RHDict& zone) const;

    // ---- Rewards as page elements (CampaignManagerRewards.cpp)

    /// A row of icons. They stand 130 points above it.
    static GxDictionary* makeShortEventDicForConsequence(const RHDict& consequence);
    static GxDictionary* makeShortRewardIcon(int amount, const std::string& picture, GxPoint point);
    static GxDictionary* makeShortRewardIconForWorker(const std::string& name, GxPoint point);
    static GxDictionary* makeShortRewardIconForCar(int carIndex, GxPoint point);
    /// A line of text.
    static GxDictionary* makeEventDicForConsequence(const RHDict& consequence);
    /// Puts a copy of the event into the pool, whose start buttons carry that stage.
    void buildMessageToAddInCustomEventPool(const RHDict& event, int stage) const;

    // ---- Loot tables (CampaignManagerLoot.cpp)

    /// One of the entries, each by its "probability" in percent; null for the rest of the hundred.
    GxDictionary* getRandomLootFromArray(GxArray* loots, int carIndex = 0);
    /// Whether the list, such as "1,3,5", holds the index.
    static bool isCarIndex(int carIndex, const std::string& list);

    // ---- State. Each may be null.

    GxDictionary* getCurrentCampaignDic() const;
    void setCurrentCampaignDic(GxDictionary* campaign) { currentCampaignDic_ = campaign; }
    CampaignMiniWindow* getCurrentCampaignMiniWindow() const;
    void setCurrentCampaignMiniWindow(CampaignMiniWindow* window);
    CampaignEventPreview* getCurrentEventPreview() const;
    void setCurrentEventPreview(CampaignEventPreview* card);

private:
    /// Of the history's entries, beside the campaign's title.
    static constexpr const char* kRank = "rank";

    static void markForSaving();
    static bool isOnlineAndLoggedIn();
    static int countStages(const RHDict& campaign);
    static GxDictionary* findStage(const RHDict& campaign, int stage);

    /// Null when the pool has lost it.
    RHDict getCurrentEvent() const;
    double getEndDate() const;
    void announceStart();
    void loadRunningCampaign(const RHDict& file);
    void markAsStage(const RHDict& stage) const;
    void reportStage(const char* event) const;
    /// What a win, a shot or a friend counts for.
    float getMultiplier() const;
    bool isCountingScore() const { return isFinalStage() && isFinalGoalAchieved_; }
    void uploadCampaign();
    void owePrize();
    void requestFinalRank(const Campaign& due);
    void onFinalRank(const std::string& id, bool success, int rank);

    GxPointer<CampaignMiniWindow> currentCampaignMiniWindow_;
    GxPointer<CampaignEventPreview> currentEventPreview_;
    GxPointer<GxDictionary> currentCampaignDic_;
    int currentRank_ = 0;
    /// From the final goal on, until the rank is known. They are saved whole, and nothing that becomes of the campaign
    /// touches them: a pause, another campaign, a new version of its event.
    std::vector<Campaign> prizesDue_;
    /// The saved campaign couldn't go on, so the saved quest is nobody's.
    bool lostStageAtLoad_ = false;
};

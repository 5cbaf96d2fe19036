#pragma once

#include "storage/CampaignManagerRecord.h"
#include "storage/ManagerInterface.h"

#include <string>

class Campaign;
class CampaignMiniWindow;
class GxDictionary;
class RHDict;

/// The running campaign: its stages, objectives and rankings.
class CampaignManager : public ManagerInterface, public CampaignManagerRecord {
public:
    static CampaignManager* get();

    void saveData() override;
    void loadData() override;

    std::string getLocalizedCampaignObjectiveStringForDic(const RHDict& objective);
    std::string getLocalizedCurrentCampaignObjectiveString(int objectiveIndex);
    std::string getCurrentProgressString();
    std::string getTotalProgressString();
    std::string getAverageRankings();

    GxDictionary* getCurrentCampaignDic() const;
    /// Null means the current campaign.
    bool isFinalStage(const Campaign* campaign = nullptr);
    bool isCampaignPaused(GxDictionary* campaign = nullptr);
    std::string getCampaignId() const;
    GxNode* getCurrentCampaignMiniWindow() const;
    void storeRank(int rank, const std::string& title);
    bool isCampaignActive() const;
    void initRefreshCampaigns();
    void setCurrentCampaignMiniWindow(CampaignMiniWindow* window);
    void removeCurrentCampaignMiniWindow();
    bool isCampaignStarted(GxDictionary* campaign = nullptr);
    void toggleCampaign();
    void reset();
    void loadCurrentStage();
    void forceStage(int stage, int points);
    void incrementRacingObjectiveForCampaignId(const std::string& campaignId, int stage, int wins);
    void checkIfNeedToUpdateProgressForVariable(const std::string& eventIdentifier);
    void displayEventPreviewImage(const std::string& eventIdentifier);
    GxDictionary* getCurrentStageData() const;
    void loadStageData(const RHDict& stage);
    void stageCompleted();
    void postCurrentScoreOnLeaderboard();
    void updateCurrentCampaignMiniWindow();
    void displayCampaignMainWindow();
    std::string getCampaignTitle() const;
    std::string getLocalizedCampaignTitle() const;
    /// The picker's entries for the campaign's races; may be null.
    GxArray* getSelectBarDic() const;
    /// From 0 at the running campaign's start to 1 at its end.
    float getEventPercentageProgress();

    // Loot tables (CampaignManagerLoot.cpp)
    /// One of the entries, each by its "probability" in percent; null for the rest of the hundred.
    GxDictionary* getRandomLootFromArray(GxArray* loots, int carIndex = 0);
    /// Whether the list, such as "1,3,5", holds the index.
    static bool isCarIndex(int carIndex, const std::string& list);
};

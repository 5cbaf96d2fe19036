#pragma once

#include <string>

class RHDict;

/// The running campaign: its stages, objectives and rankings.
class CampaignManager {
public:
    static CampaignManager* get();

    std::string getLocalizedCampaignObjectiveStringForDic(const RHDict& objective);
    std::string getLocalizedCurrentCampaignObjectiveString(int objectiveIndex);
    std::string getCurrentProgressString();
    std::string getTotalProgressString();
    std::string getAverageRankings();
};

#pragma once

#include "base/GxArray.h"
#include "base/GxDictionary.h"

#include <string>

/// A campaign that owes the player a prize, with all that takes: its event may be gone by then.
class Campaign {
public:
    // Of a campaign's event
    static constexpr const char* kLoad = "campaignLoad";
    static constexpr const char* kResultPages = "bodyResult";
    static constexpr const char* kLength = "lengthInHours";
    // Of the dictionary under `kLoad`
    static constexpr const char* kId = "campaignID";
    static constexpr const char* kTitle = "campaignTitle";
    static constexpr const char* kStages = "campaignStage";
    static constexpr const char* kBrackets = "relativeReward";

    Campaign(GxDictionary* dictionary, std::string id) : dictionary(dictionary), campaignId(std::move(id)) {}

    GxPointer<GxDictionary> dictionary;
    /// The page of the message that brings the prize.
    GxPointer<GxArray> bodyResult;
    std::string campaignId;
    int score = 0;
    /// By the backend's clock.
    double endDate = 0;
    /// The backend has been asked for the final rank, and hasn't answered yet.
    bool rewardApplied = false;
};

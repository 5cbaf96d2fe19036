#pragma once

#include "ext/RHDict.h"
#include "quests/ObjectiveType.h"

#include <vector>

/// An objective's dictionary, read by meaning. Copies share it.
class QuestObjective : public RHDict {
public:
    QuestObjective(const RHDict& dictionary) : RHDict(dictionary) {}

    OBJECTIVE_TYPE getType() const { return static_cast<OBJECTIVE_TYPE>(getInt("ObjectiveType")); }
    int getTarget() const { return getInt("ObjectiveAmount"); }
    bool hasObjectIndex() const { return hasObject(kObjectIndex); }
    /// The model or building that it is about.
    int getObjectIndex() const { return getInt(kObjectIndex); }
    bool isAbout(OBJECTIVE_TYPE type, int index) const { return getType() == type && getObjectIndex() == index; }

    int getProgress() const { return getInt(kProgress); }
    void setProgress(int amount) const { setInt(kProgress, amount); }
    bool isComplete() const { return getBool(kComplete); }
    void setComplete(bool complete) const { setBool(kComplete, complete); }
    /// Reaching the target completes it for good.
    void advanceTo(int amount) const;

private:
    static constexpr const char* kObjectIndex = "ObjectiveObjectIndex";
    static constexpr const char* kProgress = "currentObjectiveAmount";
    static constexpr const char* kComplete = "ObjectiveIsComplete";
};

/// A quest's dictionary, from the quest table or from a campaign, read by meaning. Copies share it.
class Quest : public RHDict {
public:
    static constexpr const char* kObjectives = "questCondition";
    static constexpr const char* kIsCampaignQuest = "isCampaignQuest";
    static constexpr const char* kIsFriendRequest = "isCampaignFriendRequest";

    using RHDict::RHDict;
    Quest() = default;
    Quest(const RHDict& dictionary) : RHDict(dictionary) {}

    std::string getTitle() const { return getLocalizedString("line1String"); }
    std::string getName() const { return getLocalizedString("line2String"); }
    bool isCampaignQuest() const { return getBool(kIsCampaignQuest); }
    bool isFriendRequest() const { return getBool(kIsFriendRequest); }

    std::vector<QuestObjective> getObjectives() const;
    /// Out of range, one that reads as 0 and ignores what is written.
    QuestObjective getObjective(int index) const;
    bool asksFor(OBJECTIVE_TYPE type) const;

    GxDictionary* getConsequence() const { return getDictionary("consequence"); }
    /// Of "coins", "cash", "xp", "donuts" or "reputation".
    int getReward(std::string_view resource) const;
};

#pragma once

#include "storage/ManagerInterface.h"

#include <string>

/// The technology tree and the running research.
class ResearchManager : public ManagerInterface {
public:
    static ResearchManager* get();

    void saveData() override;
    void loadData() override;

    float getValueForTechName(const std::string& name) const;
    /// True only at exactly that level.
    bool isTechnologyAcquired(const std::string& name, int level) const;
    int getMaxWorkerPerCar() const;
    bool isResearchActive() const;
    void resetCurrentResearch();
    int getNotificationNumberForResearchMenu() const;
    int getNumberOfTotalResearch() const;
    int getNumberOfTotalCompleteResearch() const;
};

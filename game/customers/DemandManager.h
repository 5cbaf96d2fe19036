#pragma once

#include "storage/ManagerInterface.h"

class RHDict;

/// How much the market wants each model.
class DemandManager : public ManagerInterface {
public:
    static DemandManager* get();

    void saveData() override;
    void loadData() override;
    void applyConsequenceOnDemand(const RHDict& consequence);
};

#pragma once

#include "storage/DemandManagerRecord.h"
#include "storage/ManagerInterface.h"

/// How much the market wants: timed modifiers for all products, or for a category of them.
/// Its save file also carries the treasure chests that stand in the factory.
class DemandManager : public ManagerInterface, public DemandManagerRecord {
public:
    static DemandManager* get();
    static DemandManager* create();
    static void cleanupOnExit();
    bool init() override;
    void saveData() override;
    void loadData() override;

    /// Its "specificDemand" counts only beside a "generalDemand".
    void applyConsequenceOnDemand(GxDictionary* consequence);
    void modifyGeneralDemandValue(int change, double seconds);
    void modifySpecificDemandValue(int change, int category, double seconds);
    /// Drops the modifiers that are over, and sums the general ones for `getCurrentDemand`.
    void checkAllDemand();

    // Without the general demand.
    float getDemandForCarCategory(int category) const;
    int getDemandForCarIndex(int carIndex) const;
};

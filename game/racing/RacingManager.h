#pragma once

#include "storage/ManagerInterface.h"

class GxArray;
class GxDictionary;

/// The records and challenges of the drag race.
class RacingManager : public ManagerInterface {
public:
    static RacingManager* get();

    void saveData() override;
    void loadData() override;
    /// May be null.
    GxArray* getAllRaceAlert() const;
    GxDictionary* getAllDragRacingData() const;
    GxDictionary* startQuestRacingForDic(GxDictionary* quest);
};

/*
 * Saves and loads one production slot through a single list of keys and fields, used in both
 * directions.
 */
#include "storage/CarDataRecord.h"

#include "storage/RecordFields.h"

// The keys are the save format: rename one and values saved under the old name are no longer
// found.
template <class Record, class Visitor>
void CarDataRecord::forEachField(Record& record, Visitor visit) {
    visit("carToBuild", record.carToBuild_);
    visit("carBuildingStep", record.carBuildingStep_);
    visit("paintColorIndex", record.paintColorIndex_);
    visit("slotStatus", record.slotStatus_);
    visit("curQuality", record.curQuality_);
    visit("currentWorkingPoint", record.currentWorkingPoint_);
    visit("requiredWorkingPoint", record.requiredWorkingPoint_);
    visit("carNodeY", record.carNodeY_);
    visit("waitToMove", record.waitToMove_);
    visit("goToParking", record.goToParking_);
    visit("isFinishBuilding", record.isFinishBuilding_);
}

// Writes every listed field, zeros and false included, which is how a fresh record overwrites an
// old slot.
void CarDataRecord::saveDataTo(GxDictionary* dictionary) const {
    forEachField(*this, FieldSaver{dictionary});
}

void CarDataRecord::loadDataFrom(GxDictionary* dictionary) {
    forEachField(*this, FieldLoader{dictionary});
}

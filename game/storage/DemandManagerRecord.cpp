/*
 * Saves and loads the demand figures and map chests through one list of keys and fields.
 */
#include "storage/DemandManagerRecord.h"

#include "storage/RecordFields.h"

// Record is const when saving; adding a field here covers both directions at once.
template <class Record, class Visitor>
void DemandManagerRecord::forEachField(Record& record, Visitor visit) {
    visit("generalDemand", record.generalDemand_);
    visit("currentDemand", record.currentDemand_);
    visit("demandModificator", record.demandModificator_);
    visit("allChest", record.allChest_);
}

void DemandManagerRecord::saveDataTo(GxDictionary* dictionary) const {
    forEachField(*this, FieldSaver{dictionary});
}

void DemandManagerRecord::loadDataFrom(GxDictionary* dictionary) {
    forEachField(*this, FieldLoader{dictionary});
}

/*
 * Saves and loads the record through one list of keys and fields, so both directions agree on the
 * names.
 */
#include "storage/BrandManagerRecord.h"

#include "storage/RecordFields.h"

// Record is deduced as const for saving and non-const for loading.
template <class Record, class Visitor>
void BrandManagerRecord::forEachField(Record& record, Visitor visit) {
    visit("currentBrandInfo", record.currentBrandInfo_);
    visit("allBrandReport", record.allBrandReport_);
    visit("allAnnualReport", record.allAnnualReport_);
    visit("currentMonth", record.currentMonth_);
}

void BrandManagerRecord::saveDataTo(GxDictionary* dictionary) const {
    forEachField(*this, FieldSaver{dictionary});
}

void BrandManagerRecord::loadDataFrom(GxDictionary* dictionary) {
    forEachField(*this, FieldLoader{dictionary});
}

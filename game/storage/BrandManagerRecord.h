/*
 * Holds the brand manager's reports and current month between saves, with accessors for the game
 * and a save and load pair for storage.
 */
#pragma once

#include "base/GxArray.h"
#include "base/GxDictionary.h"
#include "storage/ISerializableRecord.h"

/// What the brand manager saves. Containers are shared with the dictionary, not copied.
class BrandManagerRecord : public ISerializableRecord {
public:
    void saveDataTo(GxDictionary* dictionary) const override;
    void loadDataFrom(GxDictionary* dictionary) override;

    // The pointer stays held by the record; a setter or a load may replace the container, so fetch
    // it again afterwards.
    virtual GxDictionary* getCurrentBrandInfo() const { return currentBrandInfo_; }
    virtual void setCurrentBrandInfo(GxDictionary* value) { currentBrandInfo_ = value; }
    virtual GxArray* getAllBrandReport() const { return allBrandReport_; }
    virtual void setAllBrandReport(GxArray* value) { allBrandReport_ = value; }
    virtual GxArray* getAllAnnualReport() const { return allAnnualReport_; }
    virtual void setAllAnnualReport(GxArray* value) { allAnnualReport_ = value; }
    virtual int getcurrentMonth() const { return currentMonth_; }
    virtual void setcurrentMonth(int value) { currentMonth_ = value; }

protected:
    // Starts as an empty container, so a fresh record can be read and saved without null checks.
    GxPointer<GxDictionary> currentBrandInfo_ = GxDictionary::create();
    GxPointer<GxArray> allBrandReport_ = GxArray::create();
    GxPointer<GxArray> allAnnualReport_ = GxArray::create();
    int currentMonth_ = 0;

private:
    // Defined in the source file, so it can only be used there.
    template <class Record, class Visitor>
    static void forEachField(Record& record, Visitor visit);
};

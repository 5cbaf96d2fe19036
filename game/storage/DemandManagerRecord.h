/*
 * Keeps the demand figures, their modifiers and the map's chests for the demand manager, and moves
 * them to and from a saved dictionary.
 */
#pragma once

#include "base/GxArray.h"
#include "storage/ISerializableRecord.h"

/// What the demand manager saves. Containers are shared with the dictionary, not copied.
class DemandManagerRecord : public ISerializableRecord {
public:
    void saveDataTo(GxDictionary* dictionary) const override;
    void loadDataFrom(GxDictionary* dictionary) override;

    virtual int getGeneralDemand() const { return generalDemand_; }
    virtual void setGeneralDemand(int value) { generalDemand_ = value; }
    virtual float getCurrentDemand() const { return currentDemand_; }
    virtual void setCurrentDemand(float value) { currentDemand_ = value; }
    // Hands out the record's own list, so changes made through the pointer are part of the next
    // save.
    virtual GxArray* getDemandModificator() const { return demandModificator_; }
    virtual void setDemandModificator(GxArray* value) { demandModificator_ = value; }
    virtual GxArray* getAllChest() const { return allChest_; }
    virtual void setAllChest(GxArray* value) { allChest_ = value; }

protected:
    int generalDemand_ = 0;
    float currentDemand_ = 0;
    // Both lists start empty rather than null, so they can be filled before anything is loaded.
    GxPointer<GxArray> demandModificator_ = GxArray::create();
    GxPointer<GxArray> allChest_ = GxArray::create(); // The treasure chests lying on the map.

private:
    // Its definition is in the source file, the only place it can be used.
    template <class Record, class Visitor>
    static void forEachField(Record& record, Visitor visit);
};

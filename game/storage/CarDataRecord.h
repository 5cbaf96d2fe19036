/*
 * Carries the state of one production slot between the running game and its saved dictionary: the
 * product, its progress, its place on the line and its movement flags. The defaults describe an
 * empty slot, so they are part of the save format's meaning and not just starting values.
 */
#pragma once

#include "storage/ISerializableRecord.h"

/// The saved state of one product on the production line. Saving a fresh record clears a slot.
class CarDataRecord : public ISerializableRecord {
public:
    void saveDataTo(GxDictionary* dictionary) const override;
    void loadDataFrom(GxDictionary* dictionary) override;

    // Check this before the other fields: with a value of 0 there is no product for them to
    // describe.
    virtual int getCarToBuild() const { return carToBuild_; }
    virtual void setCarToBuild(int value) { carToBuild_ = value; }
    virtual int getCarBuildingStep() const { return carBuildingStep_; }
    virtual void setCarBuildingStep(int value) { carBuildingStep_ = value; }
    virtual int getPaintColorIndex() const { return paintColorIndex_; }
    virtual void setPaintColorIndex(int value) { paintColorIndex_ = value; }
    virtual int getSlotStatus() const { return slotStatus_; }
    virtual void setSlotStatus(int value) { slotStatus_ = value; }
    virtual double getCurQuality() const { return curQuality_; }
    virtual void setCurQuality(double value) { curQuality_ = value; }
    virtual double getCurrentWorkingPoint() const { return currentWorkingPoint_; }
    virtual void setCurrentWorkingPoint(double value) { currentWorkingPoint_ = value; }
    virtual double getRequiredWorkingPoint() const { return requiredWorkingPoint_; }
    virtual void setRequiredWorkingPoint(double value) { requiredWorkingPoint_ = value; }
    virtual float getCarNodeY() const { return carNodeY_; }
    virtual void setCarNodeY(float value) { carNodeY_ = value; }
    // The three flags have plain accessors, so unlike those above they can't be overridden.
    bool waitToMove() const { return waitToMove_; }
    void setWaitToMove(bool value) { waitToMove_ = value; }
    bool goToParking() const { return goToParking_; }
    void setGoToParking(bool value) { goToParking_ = value; }
    bool isFinishBuilding() const { return isFinishBuilding_; }
    void setIsFinishBuilding(bool value) { isFinishBuilding_ = value; }

protected:
    // The default of 0 falls under the "no product" rule, and slotStatus_ of 0 is not taken.
    // Together they make a saved fresh record an empty slot; change either default and clearing
    // breaks.
    int carToBuild_ = 0; // The model's index; below 1 there is no product.
    int carBuildingStep_ = 0;
    int paintColorIndex_ = 0;
    int slotStatus_ = 0; // 1 while the slot is taken.
    double curQuality_ = 0;
    double currentWorkingPoint_ = 0;
    double requiredWorkingPoint_ = 0;
    float carNodeY_ = 0;
    bool waitToMove_ = false;
    bool goToParking_ = false;
    bool isFinishBuilding_ = false;

private:
    // A field added above must also be listed in this method's definition, or it silently returns
    // to its default after a load.
    template <class Record, class Visitor>
    static void forEachField(Record& record, Visitor visit);
};

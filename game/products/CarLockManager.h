#pragma once

#include "storage/ManagerInterface.h"

class GxDictionary;

/// The catalogue of product models.
class CarLockManager : public ManagerInterface {
public:
    static CarLockManager* get();

    void saveData() override;
    void loadData() override;

    GxDictionary* getPaintColor() const;
    int getMenuColorIndexForCarIndex(int carIndex);
    GxDictionary* getAllCarData() const;
    GxDictionary* getAllCarAndCollectionData() const;
    GxDictionary* getCollectionData() const;
    bool isCarIndexLocked(int carIndex);
    int getNumberOfCarBuilt(int carIndex) const;
    void setLastCarBuilt(int carIndex);
    void resetBreeding();
};

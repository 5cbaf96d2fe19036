#pragma once

#include "scene/GxNode.h"

class GxArray;
class GxDictionary;

/// A building on the street that sells products or collects money.
class CommercialShop : public GxNode {
public:
    static CommercialShop* create(int modelIndex, bool flag);
    static bool isGetCommercialShopDictionnary(int buildingIndex);

    int getLocalModelIndex() const;
    GxArray* getEmployeeData() const;
    void setEmployeeData(GxArray* data);
    GxDictionary* getLocalParkingSpotData() const;
    void setLocalParkingSpotData(GxDictionary* data);
    GxDictionary* getCollectData() const;
    void setCollectData(GxDictionary* data);
    void restoreAllCars();
    void resetTimer();
    GxPoint getMovePosition() const;
    bool isCollectable() const;
    double getTimeForLastCarToBeSold() const;
};

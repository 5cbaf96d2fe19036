#pragma once

#include "base/GxWeakRef.h"
#include "ext/RHDict.h"
#include "scene/GxNode.h"

class Car;
class GxSprite;

/// The truck that waits by the first shop for the products that a quest has ordered. It puts itself on the floor.
class QuestTruck : public GxNode {
public:
    static QuestTruck* create(GxDictionary* quest);
    using GxNode::init;
    bool init(GxDictionary* quest);
    /// Truck and quest giver take their places from it.
    static float getFirstShopX();

    void customizeTruckForQuest();
    /// The product has arrived. A second later it is counted and gone.
    void loadCar(Car* product);
    void checkCar(Car* product);
    void exitZone();

    /// The open rear, which lies behind the products while the rest covers them. It is no child of the truck.
    GxSprite* getBackSprite() const { return backSprite_; }
    void setBackSprite(GxWeakRef<GxSprite> sprite) { backSprite_ = sprite; }

private:
    GxWeakRef<GxSprite> backSprite_;
    GxWeakRef<GxSprite> frontSprite_;
    RHDict questData_;
};

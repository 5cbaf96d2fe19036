#pragma once

#include "scene/GxNode.h"

class GxCallFunc;
class RHMenuInterface;

/// The popup that offers what the player is short of, on one card or on two.
class NeedThisItem : public GxNode {
public:
    enum class Need { Donuts = 1, Worker = 2, Coins = 3, Model = 4, Parking = 5, Cash = 6, Fuel = 7 };

    // The callback runs after a purchase in the popup.
    static NeedThisItem* create(Need need, int amount, GxCallFunc* callback = nullptr);
    static NeedThisItem* create(Need need, int amount, GxNode* target, GxSelector callback);
    static NeedThisItem* createTwinPropal(Need need, int amount);
    static NeedThisItem* createTwinPropal(Need need, int amount, GxNode* target, GxSelector callback);
    void setSenderAs(RHMenuInterface* menu);
};

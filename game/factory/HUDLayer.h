#pragma once

#include "scene/GxLayer.h"

class LaboratoryMenu;

/// The counters and buttons over the factory.
class HUDLayer : public GxLayer {
public:
    void flashCoins();
    void flashCash();
    void flashDonuts();
    void flashFuel();
    void flashXp();
    LaboratoryMenu* validateLab();
};

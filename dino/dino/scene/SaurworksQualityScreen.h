#pragma once

#include "factory/FactoryQualityScreen.h"

/// The quality screen laid out for the monitor of the adult's check.
class SaurworksQualityScreen : public FactoryQualityScreen {
public:
    static SaurworksQualityScreen* create(int quality, GxPoint position, GxSprite* tv);

protected:
    void initOffsets() override;
};

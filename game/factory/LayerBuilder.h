#pragma once

#include "ext/QVNSingleton.h"

class GxScene;

/// Makes the edition's backdrop and screens.
class LayerBuilder : public QVNSingleton<LayerBuilder> {
public:
    virtual ~LayerBuilder() = default;

    virtual GxScene* createShopLayer();
};

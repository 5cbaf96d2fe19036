#pragma once

#include "store/ShopCardMystery.h"

/// Shows a free part over the silhouette of its dinosaur.
class DinoShopCardMystery : public ShopCardMystery {
public:
    static DinoShopCardMystery* create(int index);
    static DinoShopCardMystery* create(GxDictionary* definition);

protected:
    void createFreePartTexture() override;
};

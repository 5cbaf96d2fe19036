/*
 * Reads the model and the part from the card's reward, then layers their pictures on the card
 * sprite and writes the part's description lower down.
 */
#include "dino/store/DinoShopCardMystery.h"

#include "base/GxNumbers.h"
#include "products/CarRenderer.h"
#include "products/PartRenderer.h"

DinoShopCardMystery* DinoShopCardMystery::create(int index) {
    return gxCreate<DinoShopCardMystery>(index);
}

DinoShopCardMystery* DinoShopCardMystery::create(GxDictionary* definition) {
    return gxCreate<DinoShopCardMystery>(definition);
}

void DinoShopCardMystery::createFreePartTexture() {
    addPartLines();
    const int model = reward_.definition.getInt("carIndex");
    GxSprite* silhouette = CarRenderer::get()->renderAvatarOfCar(nullptr, model, 0, false, false);
    addAt(cardSprite_, silhouette, centered()).color(kGxBlack).opacity(80).scale(0.9f);

    // Values count from 1, so 1 gives kFirstPart and 2 the part after it. The sum saturates, so a
    // huge value stops at the limit instead of overflowing.
    const int part = gxSaturatedSum(reward_.value, PartRenderer::kFirstPart - 1);
    addAt(cardSprite_, PartRenderer::get()->getSpriteByPartIndex(part, model), centered()).z(101);
    addModelName(PartRenderer::get()->describePart(part, model), ofParent(0.5f, 0.3f));
}

/*
 * Reads one pack from a pool and gives the cards that sell packs their common face, button and
 * after-purchase steps. readPack has to run first, since the other methods draw on the entry,
 * price, quantity and index it stores.
 */
#include "store/ShopCardPack.h"

#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "events/EventManager.h"
#include "ext/RHArray.h"
#include "factory/JumpingText.h"
#include "services/GameManager.h"
#include "store/NeedThisItem.h"

bool ShopCardPack::readPack(const RHArray& pool, int packNumber) {
    // Pack 1 is entry 0. Saturating keeps the lowest int from overflowing, and 0 gives -1, which
    // lies outside the pool.
    packIndex_ = gxSaturatedDifference(packNumber, 1);
    packData_ = pool.getDictionaryExAt(packIndex_);
    price_ = CardPrice::read(packData_);
    quantity_ = packData_.getInt("Quantity");
    // The quantity must be read before this, as it is filled into the name.
    title_ = gxFormatText(packData_.getLocalizedString("Name"), quantity_);
    line2String_ = packData_.getLocalizedString("line2String");
    // The fields are overwritten even when this is false, so a caller has to check the result
    // before drawing.
    return !packData_.isNull();
}

float ShopCardPack::getDiscount(const std::string& itemType) const {
    return EventManager::get()->getDiscountForItemType(itemType, packIndex_);
}

void ShopCardPack::addFace(float titleWidthFraction, float extraTitleWidth, GxSprite* picture) {
    addFrame();
    if (!picture)
        picture = GxSprite::createOrEmpty(packData_.getString("Gfx"));
    const float titleWidth = titleWidthFraction * size_.width + extraTitleWidth;
    addColoredText(cardSprite_, title_, titleFontSize(8), ofParent(0.5f, 0.89f), titleWidth, {kTitleColor}).z(1);
    addAt(cardSprite_, picture, ofParent(0.5f, 0.26f)).anchor(0.5f, 0).z(1);
    if (!line2String_.empty()) {
        const Place place = ofParent(0.5f, 0.78f) + GxPoint{0, -1};
        addColoredText(cardSprite_, line2String_, titleFontSize(8), place, 1.4f * size_.width).z(3);
    }
    turnIn();
}

void ShopCardPack::drawBuyButton() {
    addBuyButton(ofParent(0.5f, 0.15f));
    strikeOutOldPrice(addPriceLabel(gxFormatText("%'i", price_.shown()), price_.symbol()));
}

void ShopCardPack::reportPack(const std::string& event, const std::string& key) const {
    GameManager::get()->logGameEvent(event, {{key, std::to_string(packIndex_)}});
}

void ShopCardPack::floatQuantity(const std::string& symbol) {
    addAt(this, JumpingText::createWithText(gxFormatText("+%'i", quantity_), symbol, {}), {0, 0}).scale(1);
}

void ShopCardPack::rest(RHMenuInterface* menu) {
    // The card itself rests, whichever menu it is on. Only the shortage popup is closed, and only
    // after the press has played; a store stays open.
    letRest(this);
    if (dynamic_cast<NeedThisItem*>(menu))
        closeLater(menu, GxSpriteExt::kPressSeconds);
}

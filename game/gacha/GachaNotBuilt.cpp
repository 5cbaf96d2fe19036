/*
 * Placeholder bodies for a single machine: each calls GX_NOT_BUILT() and does nothing else but
 * return an empty value. Callers get 0 for a price, a null pointer for a machine or dictionary,
 * and an empty string for a text.
 */
#include "gacha/Gacha.h"

#include "base/GxLog.h"

int Gacha::getPriceInCash() const {
    GX_NOT_BUILT();
    return {};
}

GxDictionary* Gacha::getData() const {
    GX_NOT_BUILT();
    return {};
}

Gacha* Gacha::create(const RHDict& machine) {
    GX_NOT_BUILT();
    return {};
}

std::string Gacha::getName() const {
    GX_NOT_BUILT();
    return {};
}

GxDictionary* Gacha::drawPrize() {
    GX_NOT_BUILT();
    return {};
}

void Gacha::addTry() {
    GX_NOT_BUILT();
}

void Gacha::addTry(GxArray* components) {
    GX_NOT_BUILT();
}

int Gacha::getPriceInCoins() const {
    GX_NOT_BUILT();
    return {};
}

std::string Gacha::getTitle() const {
    GX_NOT_BUILT();
    return {};
}

std::string Gacha::getCardGFX() const {
    GX_NOT_BUILT();
    return {};
}

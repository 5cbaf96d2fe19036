#pragma once

#include "ext/RHDict.h"
#include "store/ShopCard.h"

class Gacha;

/// The card of a draw: first the machine's, then, once it has turned, the prize's.
class GachaResultCard : public ShopCard {
public:
    static GachaResultCard* create(Gacha* machine, const RHDict& prize) {
        return gxCreate<GachaResultCard>(machine, prize);
    }
    using GxNode::init;
    bool init(Gacha* machine, const RHDict& prize);

    void revealCard();
    /// Null until the card has turned, and for a worker.
    GxSprite* getBuyButton() const { return buyButton_; }
    GxSprite* getWorkerSprite() const { return workerSprite_; }

private:
    void changeTextureToRevealTexture();
    void drawWorker();

    void drawGoods(const std::string& line1, const std::string& line2, GxSprite* picture);

    RHDict result_;
    GxWeakRef<GxSprite> workerSprite_;
};

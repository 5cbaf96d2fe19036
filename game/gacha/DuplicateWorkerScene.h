#pragma once

#include "ext/RHDict.h"
#include "ui/Window.h"

class Gacha;
class GxScene;
class ShopCardGacha;

/// Tells that a worker is one whom the player has already. Who opens it gives him the worker's value in donuts first;
/// here he keeps them, or gives them back for a cheaper draw.
class DuplicateWorkerScene : public MenuScreen {
public:
    static GxScene* scene(const RHDict& worker);
    DuplicateWorkerScene();
    using MenuScreen::init;
    bool init(const RHDict& worker);

    void exitMenu() override;
    bool onTouchBegan(const GxTouch& touch) override { return acceptsTouches() && taps_.isHit(touch); }

private:
    void addGachaCard(Gacha* machine);
    void tradeForDraw(Gacha* machine);
    int getDonutValue() const;

    RHDict worker_;
    GxWeakRef<ShopCardGacha> gachaCard_;
};

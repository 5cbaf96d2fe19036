#pragma once

#include "gacha/Gacha.h"
#include "ui/Window.h"

class GachaResultCard;
class GxScene;

/// Grants the prize of a draw, and shows it: a runner hits the card, which turns. A worker goes on to his own reveal;
/// any other prize waits for a tap.
class GachaResult : public MenuScreen {
public:
    static GxScene* scene(Gacha* machine, GxDictionary* prize);
    GachaResult();
    ~GachaResult() override;
    using MenuScreen::init;
    bool init(Gacha* machine, const RHDict& prize);

    void exitMenu() override;
    void onTouchEnded(const GxTouch& touch) override;

private:
    void grantPrize();
    void makeCarEnter(int carIndex);
    void makeCarCardCollision();
    void transitionToReveal();

    GxWeakRef<GachaResultCard> card_;
    RHDict result_;
    /// Null unless a worker was won.
    RHDict workerModel_;
    int rarity_ = 1;
    GxColor4F clearColorBefore_;
};

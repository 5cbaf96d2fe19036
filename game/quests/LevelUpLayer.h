#pragma once

#include "base/GxArray.h"
#include "ext/NotificationListener.h"
#include "ui/Window.h"

#include <vector>

class GxScene;
class JumpingIcon;

/// The screen that celebrates a new level, with balloons to pop and piles of coins and donuts to pick up.
/// What is left when it closes is paid all the same.
class LevelUpLayer : public MenuScreen {
public:
    static constexpr int kPileCount = 6;
    static constexpr int kMostPerPile = 10;

    static GxScene* scene();
    static LevelUpLayer* create();
    LevelUpLayer();
    ~LevelUpLayer() override;
    bool init() override;

    /// The gifts and sales of all levels since the last call.
    static void bringOffers();
    /// Returns to the factory, where some levels bring a hint or an offer. Safe to repeat.
    void exitMenu() override;

    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchMoved(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;
    void onTouchCancelled(const GxTouch& touch) override;

private:
    // The picture and its buttons (LevelUpLayer.cpp)
    void drawLevel();
    void drawTagLine();
    void makeAngelCar();
    void displayButtons();
    void drawDonutsRewardForButton(GxSprite* button);
    void share();
    void postOnFB();

    // Balloons and piles (LevelUpLayerRewards.cpp)
    void spawnABalloon();
    void popBalloons(const GxTouch& touch);
    void drawReward();
    void gatherRewardTowardFinger();
    void gatherAllRemainingRewards();
    void collect(GxNode* pile, int amount, GxPoint textOffset, float textScale = 1);

    GxWeakRef<GxSprite> picture_; // Everything but the parade is its child.
    GxWeakRef<GxNode> levelLabel_;
    GxWeakRef<GxSprite> shareButton_, skipButton_;
    GxPointer<GxArray> balloons_ = GxArray::create();
    GxPointer<GxArray> piles_ = GxArray::create();
    std::vector<GxWeakRef<JumpingIcon>> icons_; // What the popped balloons have left.
    int balloonsToSpawn_ = 0;
    GxPoint finger_;
    bool closed_ = false;
    NotificationListener loginListener_;
};

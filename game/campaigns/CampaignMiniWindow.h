#pragma once

#include "campaigns/CampaignCard.h"
#include "ext/TargetedTouchHandlerCapture.h"
#include "scene/GxNode.h"
#include "ui/RHMenuInterface.h"
#include "ui/TapTargets.h"

class HDLabelTTF;

/// The running campaign at the edge of the factory: its stage, progress, time left and, in the end, the rank.
/// A tap opens its page. It takes no GUI level, and hides while a window is open.
class CampaignMiniWindow : public GxNode, public RHMenuInterface, public GxTouchDelegate {
public:
    static constexpr int kTag = 3494;

    /// It adds itself to the factory, in place of the preview card. Null when there is no factory.
    static CampaignMiniWindow* create();
    bool init() override;

    void updateBar();
    /// Does nothing before the final goal.
    void showCurrentRank();
    void eraseObject() { removeFromParent(); }
    void exitMenu() override { eraseObject(); }

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;

private:
    void makeCard();
    void initBar();
    void displayRank();
    void updateRank(const std::string& rank);
    void refreshTimer();
    void updateVisibility();
    void validateClick();

    GxSize cardSize_;
    float cardScale_ = 1; // The card's own changes during a press.
    GxWeakRef<GxSprite> card_;
    GxWeakRef<GxSprite> barBackground_;
    GxWeakRef<GxSprite> barFill_;
    GxWeakRef<GxNode> countdown_;
    GxWeakRef<HDLabelTTF> progressLabel_;
    GxWeakRef<GxSprite> icon_;
    GxWeakRef<GxSprite> rankBackground_;
    GxWeakRef<GxNode> rankLabel_;
    GxWeakRef<HDLabelTTF> title_;
    TargetedTouchHandlerCapture touchCapture_{this, CampaignCard::kTouchPriority, /*swallows*/ true};
    TapTargets taps_{this};
};

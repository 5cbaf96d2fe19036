#pragma once

#include "base/GxWeakRef.h"
#include "ext/TargetedTouchHandlerCapture.h"
#include "scene/GxNode.h"
#include "scene/GxTouch.h"
#include "ui/TapTargets.h"

#include <string>

class CommercialShop;
class GxSprite;
class HDLabelTTF;

/// The bar that a tap on a shop shows and hides: its name and counts, and buttons to recruit, speed up and upgrade.
class CommercialShopInfoBar : public GxNode, public GxTouchDelegate {
public:
    static CommercialShopInfoBar* create(CommercialShop* shop);

    using GxNode::init;
    bool init(CommercialShop* shop);
    GxSprite* getBg() const { return bg_; }

    void hideBg() { setScale(0); }
    void displayBg() { setScale(1); }
    void toggleBg();
    void displayOccupationLabel();
    void displayEmployeeLabel();

    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override { taps_.tap(touch); }
    void validateRecruit();
    void validateSpeedUp();
    void validateUpgrade();

private:
    void drawBG();
    GxSprite* createCategoryButton(const std::string& text, GxColor3B color, float shareOfWidth);
    HDLabelTTF* addCount(const std::string& icon, float rightMargin);

    GxWeakRef<CommercialShop> shop_;
    GxWeakRef<GxSprite> bg_;
    GxWeakRef<GxSprite> recruitButton_;
    GxWeakRef<GxSprite> speedUpButton_;
    GxWeakRef<HDLabelTTF> occupationLabel_;
    GxWeakRef<HDLabelTTF> employeeLabel_;

    /// The last touch began on the bar, so it doesn't hide it.
    bool touchClaimed_ = false;
    TapTargets taps_{this};
    TargetedTouchHandlerCapture touchCapture_{this, /*priority*/ -1, /*swallows*/ true};
};

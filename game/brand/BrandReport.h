#pragma once

#include "ext/RHDict.h"
#include "ui/Window.h"

/// One monthly report: six gauges, the fans and a piece of advice appear one after the other.
class BrandReport : public PopupWindow {
public:
    /// The index is that in the brand manager's list. One that isn't shown must be cleaned up.
    static BrandReport* create(int reportIndex) { return gxCreate<BrandReport>(reportIndex); }
    using PopupWindow::init;
    bool init(int reportIndex);

    /// After every twelfth report the annual one follows.
    void exitMenu() override;
    bool onTouchBegan(const GxTouch& touch) override { return acceptsTouches() && taps_.isHit(touch); }

private:
    static void postTotalPlayTimeOnGameCenter();
    void drawBg();
    void displayBar(std::size_t index);
    void displayReputationLabel();
    void displayRecommandation();

    GxWeakRef<GxSprite> box_;
    RHDict report_;
    RHDict previousReport_;
    int reportIndex_ = 0;
};

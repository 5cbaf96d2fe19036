#pragma once

#include "base/GxWeakRef.h"
#include "ext/TargetedTouchHandlerCapture.h"
#include "scene/GxLayer.h"
#include "store/CardRow.h"

/// Shop cards that follow the finger and stay where it leaves them. A tap selects a card that isn't locked.
class CardCarousel : public GxLayer {
public:
    /// The last card that meets the screen, from 1.
    int getLastVisibleIndex() const { return lastVisibleIndex_; }
    void updateCardIndexOnScreen() { lastVisibleIndex_ = row_->findLastCardOnScreen(); }

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(const GxTouch& touch) override { return true; }
    void onTouchMoved(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;

protected:
    void addContent(CardRow::Axis axis, GxPoint start);
    /// The nearest scroll position between the first card and the last.
    float keepInBounds(float position) const;
    virtual void followFinger(GxPoint step) = 0;

    /// What scrolls.
    GxWeakRef<GxNode> content_;
    GxWeakRef<CardRow> row_;

private:
    int lastVisibleIndex_ = 0;
    TargetedTouchHandlerCapture capture_{this, -10, false};
};

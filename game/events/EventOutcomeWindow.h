#pragma once

#include "ext/RHDict.h"
#include "ui/Window.h"

/// How the answer to a big event has turned out. Making the window draws the lot and applies the consequence.
class EventOutcomeWindow : public PopupWindow {
public:
    static EventOutcomeWindow* createForConsequence(const RHDict& consequence, const RHDict& outcome) {
        return gxCreate<EventOutcomeWindow>(consequence, outcome);
    }
    using PopupWindow::init;
    bool init(const RHDict& consequence, const RHDict& outcome);
    bool onTouchBegan(const GxTouch& touch) override { return acceptsTouches() && taps_.isHit(touch); }

private:
    void drawText(bool success, const RHDict& outcome);
    void drawChanges(const RHDict& consequence);

    GxWeakRef<GxSprite> background_;
};

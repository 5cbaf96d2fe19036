#pragma once

#include "ext/RHDict.h"
#include "ui/Window.h"

/// How the answer to a big event has turned out. Making the window draws the lot and applies the consequence;
/// it shows nothing until it is told to.
class EventOutcomeWindow : public PopupWindow {
public:
    static EventOutcomeWindow* createForConsequence(const RHDict& consequence, const RHDict& outcome) {
        return gxCreate<EventOutcomeWindow>(consequence, outcome);
    }
    using PopupWindow::init;
    bool init(const RHDict& consequence, const RHDict& outcome);
    void reveal();
    bool canExit() override { return isVisible(); }
    bool onTouchBegan(const GxTouch& touch) override { return acceptsTouches() && taps_.isHit(touch); }

private:
    void drawText();
    void drawChanges();

    RHDict outcome_;
    /// Null unless it was applied.
    RHDict consequence_;
    bool success_ = false;
    GxWeakRef<GxSprite> background_;
};

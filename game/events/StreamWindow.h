#pragma once

#include "social/ProfileWindow.h"

/// Opens the page about streaming, and ends a recording that the player began. It can draw the profile editor, with a
/// picture from the device as a third choice, but takes no presses. Nothing in this edition opens it.
class StreamWindow : public ProfileWindow {
public:
    static StreamWindow* create() { return gxCreate<StreamWindow>(); }
    bool init() override;
    void onTouchEnded(const GxTouch& touch) override {}

    using ProfileWindow::drawBg;
    void chooseFileAsPicture();
};

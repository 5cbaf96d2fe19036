#pragma once

#include "app/FrameBufferOwner.h"
#include "ui/Window.h"

class RHArray;

/// The credits: a column of lines and pictures from creditsData.plist that rises slowly and follows the finger.
class MenuCredits : public PopupWindow, public FrameBufferOwner {
public:
    /// It shows itself.
    static MenuCredits* create() { return gxCreate<MenuCredits>(); }
    MenuCredits() : PopupWindow(/*touchPriority*/ -100) {}
    bool init() override;

    void update(float seconds) override;
    void onTouchMoved(const GxTouch& touch) override;
    void refreshTexture() override;
    void exitMenu() override;

private:
    void drawAllText();
    void drawLines(const RHArray& lines);
    void drawPictures(const RHArray& pictures);
    void scrollBy(float distance);

    GxWeakRef<GxNode> scrollNode_;
};

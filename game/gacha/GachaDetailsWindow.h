#pragma once

#include "ext/RHDict.h"
#include "quests/TutorialMenuDelegate.h"
#include "ui/Window.h"

class Gacha;
class RHButton;
class TutorialMenu;

/// A machine's window: its banner, the button that draws, and all that can be won. It is built anew whenever it comes
/// back to the screen, so also after a draw.
class GachaDetailsWindow : public PopupWindow, public TutorialMenuDelegate {
public:
    static GachaDetailsWindow* create(Gacha* machine) { return gxCreate<GachaDetailsWindow>(machine); }
    GachaDetailsWindow();
    ~GachaDetailsWindow() override;
    using PopupWindow::init;
    bool init(Gacha* machine);

    void onEnter() override;
    void onExit() override;
    void onTouchMoved(const GxTouch& touch) override;
    void performTutorialActionByName(const std::string&) override {}
    void performTutorialEnding() override { tutorial_ = nullptr; }

private:
    void drawBg();
    /// Hangs a piece of the frame under the others.
    GxSprite* stackPiece(const char* picture, float height = 1);
    /// Gives its height.
    float drawBanner();
    void drawButtons();
    RHButton* makeOpenButton();
    void drawPrizeList(float bannerHeight);
    GxNode* makePrize(const RHDict& component);
    void useGacha();

    GxPointer<Gacha> machine_;
    GxWeakRef<GxNode> panel_;
    GxWeakRef<TutorialMenu> tutorial_;
    int halfWidth_ = 0;
    float lastY_ = 0;
};

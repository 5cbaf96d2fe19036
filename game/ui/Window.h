#pragma once

#include "ext/TargetedTouchHandlerCapture.h"
#include "ui/RHMenuLayer.h"
#include "ui/RHMenuNode.h"
#include "ui/TapTargets.h"

/// The life that all modal windows share: touches from entering to exit, the GUI level until clean-up.
/// While it is the top one it claims every touch, and a touch that ends on one of its `taps_` presses that.
template <class Menu>
class ModalMenu : public Menu {
public:
    static constexpr int kUsualTouchPriority = -1;

    /// Closes the window. Safe to repeat.
    void exitMenu() override {
        if (this->getParent())
            this->removeFromParent();
    }

    void onEnter() override {
        touchCapture_.capture(); // Before the children, whose touches of the same priority then come first.
        Menu::onEnter();
    }
    void onExit() override {
        touchCapture_.release();
        Menu::onExit();
    }
    void cleanup() override {
        this->locker_.unlock();
        Menu::cleanup();
    }

    bool onTouchBegan(const GxTouch& touch) override { return this->acceptsTouches(); }
    void onTouchEnded(const GxTouch& touch) override { taps_.tap(touch); }

protected:
    template <class... MenuArguments>
    explicit ModalMenu(int touchPriority = kUsualTouchPriority, MenuArguments... arguments)
        : Menu(arguments...), touchCapture_(this, touchPriority, /*swallows*/ true) {}

    TargetedTouchHandlerCapture touchCapture_;
    TapTargets taps_{this};
};

/// A menu node that can be given touches.
class TouchedMenuNode : public RHMenuNode, public GxTouchDelegate {
public:
    using RHMenuNode::RHMenuNode;
};

/// A window over the screen. `PopupWindow(priority, /*lockNow*/ false)` takes its GUI level later.
using PopupWindow = ModalMenu<TouchedMenuNode>;
/// A menu that is a layer, as large as the screen.
using MenuScreen = ModalMenu<RHMenuLayer>;

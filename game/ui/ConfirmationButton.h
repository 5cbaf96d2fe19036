#pragma once

#include "base/GxWeakRef.h"
#include "ext/TargetedTouchHandlerCapture.h"
#include "scene/GxKeyDelegate.h"
#include "scene/GxNode.h"
#include "ui/GUILevelLocker.h"

#include <optional>

class GxSprite;

/// The red bar over a buy button. A tap anywhere or the back key cancels the purchase; left alone it fills up and
/// confirms. It holds a GUI level, so the menu beneath waits.
class ConfirmationButton : public GxNode, public GxTouchDelegate, public GxKeyDelegate {
public:
    using Selector = std::optional<GxMethod<GxObject*>>;

    /// Adds itself to the button; null without one. Confirming calls the target's selector with the argument.
    static ConfirmationButton* create(GxSprite* button, GxObject* argument, GxObject* target, Selector selector);
    using GxNode::init;
    bool init(GxSprite* button, GxObject* argument, GxObject* target, Selector selector);

    void confirm();
    void cancel();
    void eraseObject() { removeFromParent(); }
    Selector getFinishSelector() const { return finishSelector_; }
    void setFinishSelector(Selector selector) { finishSelector_ = selector; }

    void onEnter() override;
    void onExit() override;
    void cleanup() override;
    bool onTouchBegan(const GxTouch& touch) override;
    void keyBackClicked() override;

private:
    void addBar(const GxSprite* button, float seconds);

    Selector finishSelector_;
    GxPointer<GxObject> argument_;
    GxPointer<GxObject> target_;
    GxWeakRef<GxSprite> barSprite_;
    GUILevelLocker locker_{false};
    TargetedTouchHandlerCapture capture_{this, -5000, true};
};

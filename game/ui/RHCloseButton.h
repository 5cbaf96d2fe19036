#pragma once

#include "ext/TargetedTouchHandlerCapture.h"
#include "graphics/GxSprite.h"

#include <functional>

class RHMenuInterface;

/// The button that closes a menu. It catches its own touches from its creation until its clean-up.
class RHCloseButton : public GxSprite, public GxTouchDelegate {
public:
    using TouchPredicate = std::function<bool(const GxTouch&)>;

    /// Pass the menu's touch priority: the button is served just before it. Null without its picture.
    static RHCloseButton* create(RHMenuInterface* menu, int touchPriority);
    using GxSprite::init;
    bool init(RHMenuInterface* menu, int touchPriority);

    /// Limits the touches that count; an empty predicate lets all count.
    void setTouchPredicate(TouchPredicate predicate) { touchPredicate_ = std::move(predicate); }
    /// Takes the place of the menu's `exitMenu`; an empty action does nothing.
    void setCloseAction(std::function<void()> action) { closeAction_ = std::move(action); }
    void close();

    void cleanup() override;
    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;

private:
    bool accepts(const GxTouch& touch) const { return !touchPredicate_ || touchPredicate_(touch); }

    TouchPredicate touchPredicate_;
    std::function<void()> closeAction_;
    bool touchBeganInside_ = false;
    TargetedTouchHandlerCapture capture_{this, 0, true};
};

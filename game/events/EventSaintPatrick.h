#pragma once

#include "base/GxWeakRef.h"
#include "ext/TargetedTouchHandlerCapture.h"
#include "graphics/GxSprite.h"

/// The lucky imp who rolls through the factory for a second. Who taps him in time is rewarded.
class EventSaintPatrick : public GxNode, public GxTouchDelegate {
public:
    /// He enters the factory by himself.
    static EventSaintPatrick* create() { return gxCreate<EventSaintPatrick>(); }
    bool init() override;
    void onEnter() override;
    void onExit() override;
    /// The touch always goes on to the others.
    bool onTouchBegan(const GxTouch& touch) override;

private:
    void stopAndSparkle();
    void validateCatch();

    GxWeakRef<GxSprite> character_;
    bool isCaught_ = false;
    TargetedTouchHandlerCapture touchCapture_{this, /*priority*/ -10, /*swallows*/ true};
};

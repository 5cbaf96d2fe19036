#pragma once

#include "base/GxWeakRef.h"
#include "ext/TargetedTouchHandlerCapture.h"
#include "scene/GxNode.h"

class GxSprite;

/// The banner that announces a new achievement. It shows itself, unless one is showing already, and leaves by itself.
class TrophyNewAchievement : public GxNode, public GxTouchDelegate {
public:
    static TrophyNewAchievement* create();
    bool init() override;

    /// Counts one more on the banner's badge.
    void incrementAchievementNumber();
    void eraseObject();
    /// A tap on the banner goes no further.
    bool onTouchBegan(const GxTouch& touch) override;

private:
    GxWeakRef<GxSprite> banner_;
    int count_ = 0;
    TargetedTouchHandlerCapture touchCapture_{this, /*priority*/ -100, /*swallows*/ true};
};

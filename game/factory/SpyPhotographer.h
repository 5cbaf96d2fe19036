#pragma once

#include "base/GxWeakRef.h"
#include "ext/TargetedTouchHandlerCapture.h"
#include "scene/GxNode.h"
#include "scene/GxTouch.h"

class GxSprite;

/// The spy who sneaks up behind a front room to take a picture. A tap catches him, and he drops a reward.
class SpyPhotographer : public GxNode, public GxTouchDelegate {
public:
    /// He adds himself to the factory. Null when it has no such room.
    static SpyPhotographer* create(int frontRoomIndex);
    SpyPhotographer();
    using GxNode::init;
    virtual bool init(int frontRoomIndex);

    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;

protected:
    bool beginVisit(int frontRoomIndex);

private:
    void makeAppear();
    void callDog();
    void takePicture();
    void removeFlash(GxNode* flash);
    void makeDisappear();
    void eraseObject();

    bool canBeCaughtBy(const GxTouch& touch) const;
    void isHurt();
    void spawnReward();

    GxWeakRef<GxSprite> picture_;
    bool isCatchable_ = false;
    TargetedTouchHandlerCapture touches_;
};

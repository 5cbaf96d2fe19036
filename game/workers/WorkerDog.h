#pragma once

#include "base/GxWeakRef.h"
#include "scene/GxNode.h"

class GxDictionary;
class GxSprite;

/// A dog that roams the factory floor, and sits down after each walk.
class WorkerDog : public GxNode {
public:
    /// The dog adds itself to the floor and to the player's dogs. The types count from 1.
    static WorkerDog* create(int type);
    using GxNode::init;
    bool init(int type);
    void update(float seconds) override;
    void updateAnim();

    void walkDog();
    void seatDog();
    /// Drops what it is doing, and goes to the floor below the point.
    void sniffAtPosition(GxPoint point);
    static GxDictionary* makeDicForPosition(GxPoint location, float seconds);
    void goToPosition(GxDictionary* move);
    void setDirectionLeft();
    void setDirectionRight();

private:
    void goTo(GxPoint location, float seconds);

    GxWeakRef<GxSprite> sprite_;
    int type_ = 0;
    int frame_ = 0;
    bool walking_ = false;
};

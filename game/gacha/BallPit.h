#pragma once

#include "base/GxGeometry.h"
#include "base/GxPointer.h"

#include <memory>
#include <vector>

class GxSprite;
class b2Body;
class b2World;

/// Balls that roll between walls. Each is a sprite that follows its body; places are in points of the sprites' parent.
class BallPit {
public:
    BallPit();
    ~BallPit();

    void addWall(GxPoint from, GxPoint to);
    /// Where it stands, and as large as it is shown.
    void add(GxSprite* ball);
    /// Takes one out of the pit; null when it is empty. Chance draws it: the player sees what lies lowest.
    GxPointer<GxSprite> takeAny();
    /// Null when none has that tag.
    GxPointer<GxSprite> takeOneOf(int tag);
    int count() const { return static_cast<int>(balls_.size()); }
    void step(float seconds);

private:
    struct Ball {
        GxPointer<GxSprite> sprite;
        b2Body* body;
    };

    GxPointer<GxSprite> take(std::size_t index);

    std::unique_ptr<b2World> world_;
    std::vector<Ball> balls_;
};

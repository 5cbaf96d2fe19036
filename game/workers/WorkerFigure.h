#pragma once

#include "base/GxPointer.h"
#include "graphics/GxSprite.h"

#include <optional>
#include <string>

class RHDict;

/// The sprites of one worker. He has no pictures of walking or hammering: every pose is short actions on his limbs.
/// The pictures face right.
class WorkerFigure {
public:
    struct Part {
        Part(GxNode* parent, int tag);
        GxSprite* operator->() const { return sprite; }

        GxPointer<GxSprite> sprite;
        GxPoint rest;
    };

    /// Adds the drawn look to the worker's node, with a shadow below and the hidden bubble of hunger beside it.
    WorkerFigure(GxNode* worker, GxSprite* drawn, const RHDict& look, bool isFighter);

    GxSize size() const { return body->getTextureRect().size; }
    bool isFlipped() const { return body->isFlipX(); }
    void setFlipped(bool flipped);
    /// Shows the pictures of another drawing of the look; what the limbs are doing goes on.
    void takePicturesOf(GxSprite* drawn);

    /// One beat of a `Worker::State`. The direction is the worker's; the phase alternates between 1 and 2.
    void pose(int state, int direction, int phase);
    void wave();
    void straightenLegs();
    void takeOutHammer();
    void putAwayHammer();
    void joltHelmet();
    void showFlame(const std::string& picture);
    void lieDown();
    void getUpToEat(float seconds);
    /// The leap of joy after a meal.
    void cheer();

    const GxPointer<GxSprite> body;
    const Part leg1, leg2, helmet, leftArm, rightArm, hammer;
    const GxPointer<GxSprite> shadow, bubble;

private:
    void stepLegs(float stride1, float stride2, int direction, float seconds);
    void bob(float seconds);
    void bounceHelmet(float shift, float seconds, float height);

    /// For a helmet that doesn't sit in the middle of the head, and so must move when he turns.
    std::optional<float> helmetOffset_;
};

/*
 * Declares actions that change a node's scale, rotation, skew or orbit angle, mostly in pairs: one
 * class goes to a given value, and a class derived from it changes the value found at the start.
 * The derived ones reuse the parent's fields and update, and override start to work out the end
 * anew on each run. GxOrbit stands apart, with both ends fixed at creation. Objects from create
 * are autoreleased, while copy returns a plain new one that the caller owns.
 */
#pragma once

#include "actions/GxAction.h"

// Of two actions that change the same one of these properties, the one started last wins.

class GxScaleTo : public GxAction {
public:
    static GxScaleTo* create(float duration, float scale) { return create(duration, scale, scale); }
    static GxScaleTo* create(float duration, float scaleX, float scaleY);
    void update(float progress) override;
    GxScaleTo* copy() const override { return new GxScaleTo(*this); }

protected:
    GxScaleTo(float duration, GxPoint scale) : GxAction(duration), to_(scale) {}
    void start() override;

    // Read from the target in start; it means nothing before that.
    GxPoint from_;
    GxPoint to_;
};

class GxScaleBy : public GxScaleTo {
public:
    static GxScaleBy* create(float duration, float factor) { return create(duration, factor, factor); }
    static GxScaleBy* create(float duration, float factorX, float factorY);
    GxAction* reverse() const override;
    GxScaleBy* copy() const override { return new GxScaleBy(*this); }

private:
    // The empty end stays until start works it out from factor_ and the current scale.
    GxScaleBy(float duration, GxPoint factor) : GxScaleTo(duration, {}), factor_(factor) {}
    void start() override;

    // Kept beside to_, which is overwritten on each start, because reverse needs the plain factor.
    GxPoint factor_;
};

/// Takes the short way round.
class GxRotateTo : public GxAction {
public:
    static GxRotateTo* create(float duration, float degrees);
    void update(float progress) override;
    GxRotateTo* copy() const override { return new GxRotateTo(*this); }

protected:
    GxRotateTo(float duration, float degrees) : GxAction(duration), to_(degrees) {}
    void start() override;

    float from_ = 0;
    // Signed degrees to travel. GxRotateTo works them out in start; GxRotateBy sets them once, and
    // they may exceed a whole turn.
    float turn_ = 0;
    float to_;
};

class GxRotateBy : public GxRotateTo {
public:
    static GxRotateBy* create(float duration, float degrees);
    GxRotateBy* reverse() const override;
    GxRotateBy* copy() const override { return new GxRotateBy(*this); }

private:
    // The 0 for to_ is replaced in start. A base's field can't stand in the initialiser list, so
    // turn_ is set in the body.
    GxRotateBy(float duration, float degrees) : GxRotateTo(duration, 0) { turn_ = degrees; }
    void start() override;
};

class GxSkewTo : public GxAction {
public:
    static GxSkewTo* create(float duration, float degreesX, float degreesY);
    void update(float progress) override;
    GxSkewTo* copy() const override { return new GxSkewTo(*this); }

protected:
    GxSkewTo(float duration, GxPoint degrees) : GxAction(duration), to_(degrees) {}
    void start() override;

    GxPoint from_;
    GxPoint to_;
};

class GxSkewBy : public GxSkewTo {
public:
    static GxSkewBy* create(float duration, float degreesX, float degreesY);
    GxSkewBy* reverse() const override;
    GxSkewBy* copy() const override { return new GxSkewBy(*this); }

private:
    GxSkewBy(float duration, GxPoint degrees) : GxSkewTo(duration, {}), change_(degrees) {}
    void start() override;

    GxPoint change_;
};

/// Turns a node about its vertical axis from `degrees` to `degrees + change`; at 0 it faces the viewer.
/// The picture is flat: there is no distance and no tilt.
class GxOrbit : public GxAction {
public:
    static GxOrbit* create(float duration, float degrees, float change);
    void update(float progress) override;
    GxOrbit* reverse() const override;
    GxOrbit* copy() const override { return new GxOrbit(*this); }

private:
    GxOrbit(float duration, float degrees, float change) : GxAction(duration), from_(degrees), change_(change) {}

    // Given at creation and not read from the node, so a node at another angle jumps here on the
    // first update.
    float from_;
    float change_;
};

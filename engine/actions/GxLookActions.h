/*
 * Declares actions that change a node's look between two values. The base versions read the
 * beginning from the node in `start`; derived ones with a given beginning override `start` with an
 * empty body and share the inherited `update`. Knowing both ends is also what lets those derived
 * ones offer a reverse.
 */
#pragma once

#include "actions/GxAction.h"

// Fades from the present opacity. It declares no reverse, as the value to return to is not known
// before the start.
class GxFadeTo : public GxAction {
public:
    static GxFadeTo* create(float duration, std::uint8_t opacity);
    void update(float progress) override;
    GxFadeTo* copy() const override { return new GxFadeTo(*this); }

protected:
    // `from` only lasts in classes whose `start` leaves it alone.
    GxFadeTo(float duration, std::uint8_t from, std::uint8_t to) : GxAction(duration), from_(from), to_(to) {}
    void start() override;

private:
    std::uint8_t from_;
    std::uint8_t to_;
};

/// From 0 to 255, whatever the opacity was.
class GxFadeIn : public GxFadeTo {
public:
    static GxFadeIn* create(float duration);
    GxAction* reverse() const override;
    GxFadeIn* copy() const override { return new GxFadeIn(*this); }

private:
    using GxFadeTo::GxFadeTo;
    // Must stay empty: the inherited `start` would overwrite the fixed 0 with the node's present
    // opacity.
    void start() override {}
};

/// From 255 to 0, whatever the opacity was.
class GxFadeOut : public GxFadeTo {
public:
    static GxFadeOut* create(float duration);
    GxAction* reverse() const override;
    GxFadeOut* copy() const override { return new GxFadeOut(*this); }

private:
    using GxFadeTo::GxFadeTo;
    // Keeps the fixed 255, for the same reason as in `GxFadeIn`.
    void start() override {}
};

// Moves the three colour parts separately and leaves the opacity alone.
class GxTintTo : public GxAction {
public:
    static GxTintTo* create(float duration, GxColor3B color);
    void update(float progress) override;
    GxTintTo* copy() const override { return new GxTintTo(*this); }

private:
    GxTintTo(float duration, GxColor3B color) : GxAction(duration), to_(color) {}
    void start() override;

    // Read from the node at each start, so a second run begins at the colour it finds.
    GxColor3B from_;
    GxColor3B to_;
};

/// Each blink hides the node for its first half and shows it for the second. It ends as visible as it began.
class GxBlink : public GxAction {
public:
    static GxBlink* create(float duration, int blinks);
    void update(float progress) override;
    GxBlink* reverse() const override;
    GxBlink* copy() const override { return new GxBlink(*this); }

private:
    GxBlink(float duration, int blinks) : GxAction(duration), blinks_(blinks) {}
    void start() override;

    int blinks_;
    // Noted at the start, because `update` itself keeps changing the node's visibility.
    bool wasVisible_ = true;
};

/// Fills a progress bar from its present percentage.
class GxProgressTo : public GxAction {
public:
    static GxProgressTo* create(float duration, float percentage);
    void update(float progress) override;
    GxProgressTo* copy() const override { return new GxProgressTo(*this); }

protected:
    GxProgressTo(float duration, float from, float to) : GxAction(duration), from_(from), to_(to) {}
    void start() override;

    float from_;
    float to_;
};

// Jumps to `from` at the beginning, whatever the bar showed.
class GxProgressFromTo : public GxProgressTo {
public:
    static GxProgressFromTo* create(float duration, float from, float to);
    GxProgressFromTo* reverse() const override;
    GxProgressFromTo* copy() const override { return new GxProgressFromTo(*this); }

private:
    using GxProgressTo::GxProgressTo;
    // Keeps the given `from_`. The check for a progress bar is skipped with it, but `update` still
    // ignores other nodes.
    void start() override {}
};

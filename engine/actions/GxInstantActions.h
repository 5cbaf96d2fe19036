#pragma once

#include "actions/GxAction.h"

/// Takes no time: `update` is called once, in the frame in which the step before it ends.
class GxActionInstant : public GxAction {
public:
    /// A copy, unless the action has an opposite.
    GxAction* reverse() const override;
};

/// Calls a member function of an object, which it keeps alive. For a lambda see `GxCallLambda`.
class GxCallFunc : public GxActionInstant {
public:
    using Method = GxMethod<GxObject*>;

    /// The method takes nothing, or the node that the action runs on.
    static GxCallFunc* create(GxObject* receiver, Method method);
    /// The method takes the object, which is kept alive too.
    static GxCallFunc* create(GxObject* receiver, Method method, GxObject* argument);
    GxObject* getReceiver() const { return receiver_; }
    void update(float progress) override;
    GxCallFunc* copy() const override { return new GxCallFunc(*this); }

private:
    GxCallFunc(GxObject* receiver, Method method) : receiver_(receiver), method_(method) {}

    GxPointer<GxObject> receiver_;
    Method method_;
    GxPointer<GxObject> argument_;
    bool passesNode_ = true;
};

class GxShow : public GxActionInstant {
public:
    static GxShow* create();
    void update(float progress) override;
    GxAction* reverse() const override;
    GxShow* copy() const override { return new GxShow(*this); }
};

class GxHide : public GxActionInstant {
public:
    static GxHide* create();
    void update(float progress) override;
    GxAction* reverse() const override;
    GxHide* copy() const override { return new GxHide(*this); }
};

/// For sprites.
class GxFlipX : public GxActionInstant {
public:
    static GxFlipX* create(bool flipped);
    void update(float progress) override;
    GxFlipX* reverse() const override;
    GxFlipX* copy() const override { return new GxFlipX(*this); }

private:
    explicit GxFlipX(bool flipped) : flipped_(flipped) {}

    bool flipped_;
};

class GxFlipY : public GxActionInstant {
public:
    static GxFlipY* create(bool flipped);
    void update(float progress) override;
    GxFlipY* reverse() const override;
    GxFlipY* copy() const override { return new GxFlipY(*this); }

private:
    explicit GxFlipY(bool flipped) : flipped_(flipped) {}

    bool flipped_;
};

/// Takes the node out of its parent, with clean-up.
class GxRemoveSelf : public GxActionInstant {
public:
    static GxRemoveSelf* create();
    void update(float progress) override;
    GxRemoveSelf* copy() const override { return new GxRemoveSelf(*this); }
};

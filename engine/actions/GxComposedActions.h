#pragma once

#include "actions/GxAction.h"

#include <vector>

class GxDelay : public GxAction {
public:
    static GxDelay* create(float duration);
    GxDelay* reverse() const override;
    GxDelay* copy() const override { return new GxDelay(*this); }

private:
    using GxAction::GxAction;
};

/// Base of the actions that are made of a list of others. Null parts are skipped.
class GxActionGroup : public GxAction {
protected:
    explicit GxActionGroup(const std::vector<GxAction*>& parts);
    GxActionGroup(const GxActionGroup& other);

    std::vector<GxPointer<GxAction>> parts_;
};

/// One after the other: `GxSequence::create({GxDelay::create(1), GxFadeOut::create(0.5f), GxRemoveSelf::create()})`.
/// Steps without a duration that follow each other are one moment: they all run, even when the first of them stops
/// the sequence or removes its node.
class GxSequence : public GxActionGroup {
public:
    static GxSequence* create(std::initializer_list<GxAction*> steps);
    static GxSequence* create(const std::vector<GxAction*>& steps);
    GxSequence* reverse() const override;
    GxSequence* copy() const override { return new GxSequence(*this); }

private:
    explicit GxSequence(const std::vector<GxAction*>& steps);
    void start() override;
    void seek(double time) override;

    std::size_t current_ = 0;
    double currentStart_ = 0;
};

/// Side by side, until the longest has ended.
class GxTogether : public GxActionGroup {
public:
    static GxTogether* create(std::initializer_list<GxAction*> parts);
    static GxTogether* create(const std::vector<GxAction*>& parts);
    GxTogether* reverse() const override;
    GxTogether* copy() const override { return new GxTogether(*this); }

private:
    explicit GxTogether(const std::vector<GxAction*>& parts);
    void start() override;
    void seek(double time) override;

    std::vector<bool> ended_;
};

/// Base of the actions that are wrapped around one other. Null counts as an action that does nothing.
class GxActionWrapper : public GxAction {
protected:
    explicit GxActionWrapper(GxAction* inner);
    GxActionWrapper(const GxActionWrapper& other);
    void start() override { startPart(*inner_); }

    GxPointer<GxAction> inner_;
};

/// Runs an action `times` times; 0 or less runs it never.
class GxRepeat : public GxActionWrapper {
public:
    static GxRepeat* create(GxAction* action, int times);
    GxRepeat* reverse() const override;
    GxRepeat* copy() const override { return new GxRepeat(*this); }

private:
    GxRepeat(GxAction* action, int times);
    void start() override;
    void seek(double time) override;

    int times_;
    int finished_ = 0;
    double roundStart_ = 0;
};

/// An action without a duration is repeated once a frame.
class GxRepeatForever : public GxActionWrapper {
public:
    static GxRepeatForever* create(GxAction* action);
    GxRepeatForever* reverse() const override;
    GxRepeatForever* copy() const override { return new GxRepeatForever(*this); }

private:
    explicit GxRepeatForever(GxAction* action);
    void start() override;
    void seek(double time) override;

    double roundStart_ = 0;
};

/*
 * Runs actions made of other actions by turning the time of the whole into the time of each part.
 * Constructors take hold of the parts and work out the duration from theirs. `start` resets the
 * bookkeeping, then `seek` hands each running part the time since that part began and starts what
 * comes next. `start` must come before `seek`: `GxTogether`, for one, sizes its flags there.
 * Reversing builds a new composition from reversed parts.
 */
#include "actions/GxComposedActions.h"

#include <algorithm>
#include <cmath>

GxDelay* GxDelay::create(float duration) {
    return gxAutorelease(new GxDelay(duration));
}

GxDelay* GxDelay::reverse() const {
    return GxCopy(this);
}

// With nulls left out here, the loops over `parts_` dereference without a check.
GxActionGroup::GxActionGroup(const std::vector<GxAction*>& parts) {
    parts_.reserve(parts.size());
    for (GxAction* part : parts)
        if (part)
            parts_.emplace_back(part);
}

// Parts hold their own running state, so a copy needs parts of its own. `copy` returns a plain new
// object, which the pointer adopts.
GxActionGroup::GxActionGroup(const GxActionGroup& other) : GxAction(other) {
    for (const GxAction* part : other.parts_)
        parts_.push_back(GxPointer<GxAction>::adopt(part->copy()));
}

// Steps of 1, 0.5 and 0 seconds make a sequence of 1.5.
GxSequence::GxSequence(const std::vector<GxAction*>& steps) : GxActionGroup(steps) {
    for (const GxAction* step : parts_)
        setDuration(getDuration() + step->getDuration());
}

GxSequence* GxSequence::create(std::initializer_list<GxAction*> steps) {
    return gxAutorelease(new GxSequence(steps));
}

GxSequence* GxSequence::create(const std::vector<GxAction*>& steps) {
    return gxAutorelease(new GxSequence(steps));
}

// Only the first step starts here. Later ones start when `seek` reaches them, so they find the
// node as the steps before left it.
void GxSequence::start() {
    current_ = 0;
    currentStart_ = 0;
    if (!parts_.empty())
        startPart(*parts_.front());
}

void GxSequence::seek(double time) {
    // One long frame can end several steps. With steps of 0.2 and 0.5 seconds, `seek(0.3)` ends
    // the first, moves `currentStart_` to 0.2 and gives the second 0.1.
    while (current_ < parts_.size() && advance(*parts_[current_], time - currentStart_)) {
        currentStart_ += parts_[current_]->getDuration();
        // The end is tested first, which keeps the index in range. After a stop, only steps
        // without a duration go on.
        if (++current_ == parts_.size() || (wasStopped() && parts_[current_]->getDuration() > 0))
            return;
        startPart(*parts_[current_]);
    }
}

// Both the order and each step are turned round. A step whose reverse is null would be dropped by
// the constructor.
GxSequence* GxSequence::reverse() const {
    std::vector<GxAction*> steps;
    for (auto step = parts_.rbegin(); step != parts_.rend(); ++step)
        steps.push_back((*step)->reverse());
    return create(steps);
}

GxTogether::GxTogether(const std::vector<GxAction*>& parts) : GxActionGroup(parts) {
    for (const GxAction* part : parts_)
        setDuration(std::max(getDuration(), part->getDuration()));
}

GxTogether* GxTogether::create(std::initializer_list<GxAction*> parts) {
    return gxAutorelease(new GxTogether(parts));
}

GxTogether* GxTogether::create(const std::vector<GxAction*>& parts) {
    return gxAutorelease(new GxTogether(parts));
}

void GxTogether::start() {
    ended_.assign(parts_.size(), false);
    for (GxAction* part : parts_)
        startPart(*part);
}

// All parts began together, so they share the same time. A part that has ended is not advanced
// again. The stop is checked anew for each part, because one of them may cause it; those without a
// duration still get their turn.
void GxTogether::seek(double time) {
    for (std::size_t index = 0; index < parts_.size(); ++index) {
        GxAction& part = *parts_[index];
        if (!ended_[index] && !(wasStopped() && part.getDuration() > 0))
            ended_[index] = advance(part, time);
    }
}

GxTogether* GxTogether::reverse() const {
    // What ended early starts late on the way back.
    std::vector<GxAction*> parts;
    // With parts of 1 and 3 seconds, the short one waits 2 seconds and then runs reversed, so both
    // end together.
    for (const GxAction* part : parts_)
        parts.push_back(GxSequence::create({GxDelay::create(getDuration() - part->getDuration()), part->reverse()}));
    return create(parts);
}

// `inner_` is never null after this, and derived classes rely on it.
GxActionWrapper::GxActionWrapper(GxAction* inner) : inner_(inner ? inner : GxDelay::create(0)) {
    setDuration(inner_->getDuration());
}

GxActionWrapper::GxActionWrapper(const GxActionWrapper& other)
    : GxAction(other), inner_(GxPointer<GxAction>::adopt(other.inner_->copy())) {}

GxRepeat::GxRepeat(GxAction* action, int times) : GxActionWrapper(action), times_(times) {
    setDuration(inner_->getDuration() * times);
}

GxRepeat* GxRepeat::create(GxAction* action, int times) {
    return gxAutorelease(new GxRepeat(action, times));
}

void GxRepeat::start() {
    finished_ = 0;
    roundStart_ = 0;
    startPart(*inner_);
}

void GxRepeat::seek(double time) {
    // Of more rounds in one frame nobody sees any but the last, and they would hold it up.
    constexpr int kMaxRoundsPerFrame = 1000;
    const double length = inner_->getDuration();
    // With an inner action of 0.5 seconds, `seek(1.2)` ends two rounds and gives the third 0.2.
    for (int round = 1; finished_ < times_ && advance(*inner_, time - roundStart_); ++round) {
        roundStart_ += length;
        if (++finished_ == times_ || wasStopped())
            return;
        if (round == kMaxRoundsPerFrame) {
            // One round is held back from skipping, so `finished_` stays below `times_`. With
            // rounds of 0.25 seconds, 1000 of them reach 250; at time 300.1 another 200 are
            // skipped and `roundStart_` becomes 300. A length of 0 must not be divided by, so
            // there the whole rest is skipped.
            const double rest = times_ - finished_ - 1;
            const int skipped =
                static_cast<int>(length > 0 ? std::clamp((time - roundStart_) / length, 0.0, rest) : rest);
            finished_ += skipped;
            roundStart_ += skipped * length;
            return startPart(*inner_);
        }
        startPart(*inner_);
    }
}

GxRepeat* GxRepeat::reverse() const {
    return create(inner_->reverse(), times_);
}

// The infinite duration carries over to a sequence or group around it, through their sum or
// maximum.
GxRepeatForever::GxRepeatForever(GxAction* action) : GxActionWrapper(action) {
    setDuration(INFINITY);
}

GxRepeatForever* GxRepeatForever::create(GxAction* action) {
    return gxAutorelease(new GxRepeatForever(action));
}

void GxRepeatForever::start() {
    roundStart_ = 0;
    startPart(*inner_);
}

void GxRepeatForever::seek(double time) {
    // A late frame makes up for the rounds it has missed, but must not get later still by doing so.
    constexpr int kMaxRoundsPerFrame = 16;
    const int maxRounds = inner_->getDuration() > kTimeTolerance ? kMaxRoundsPerFrame : 1;
    for (int round = 0; round < maxRounds; ++round) {
        if (!advance(*inner_, time - roundStart_) || wasStopped())
            return;
        roundStart_ += inner_->getDuration();
        startPart(*inner_);
    }
    // Drops the backlog. With rounds of 0.1 seconds and a frame at time 5, 16 rounds are played up
    // to 1.6 and the next counts from 5.
    roundStart_ = time;
}

GxRepeatForever* GxRepeatForever::reverse() const {
    return create(inner_->reverse());
}

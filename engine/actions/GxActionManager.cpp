/*
 * Keeps running actions in a flat list of slots, with an index by target for lookups. New actions
 * wait in their slots until an update begins them, and the same update then advances them.
 * Callbacks may add or remove actions meanwhile, so a removal only empties the slot and queues its
 * references. Once the loop is over, update closes the gaps and releases what was queued. An
 * action's slot_ must match its place in the list throughout.
 */
#include "actions/GxActionManager.h"

#include <algorithm>

namespace {

// With thousands of actions an update mostly waits for memory, so it asks for what it needs a few slots ahead.
constexpr std::size_t kLookAhead = 16;

void prefetch(const void* object) {
    constexpr std::uintptr_t kCacheLine = 64;
    __builtin_prefetch(object);
    __builtin_prefetch(reinterpret_cast<const void*>(reinterpret_cast<std::uintptr_t>(object) + kCacheLine));
}

} // namespace

GxActionManager* GxActionManager::get() {
    static auto* manager = new GxActionManager();
    return manager;
}

void GxActionManager::addAction(GxAction* action, GxNode* target, bool paused) {
    if (!action || !target)
        return;
    if (action->slot_ != GxAction::kNoSlot) {
        GX_ASSERT(false, "GxActionManager: the action is running already; a copy of it is added");
        // From here on the copy is the one that runs, so the caller's pointer still refers to the
        // earlier run.
        action = GxCopy(action);
    }

    auto& siblings = actionsByTarget_[target];
    // A target's actions share one paused state, so the first sibling's state overrides the
    // argument.
    if (!siblings.empty())
        paused = slots_[siblings.front()->slot_].paused;
    siblings.push_back(action);

    action->retain();
    target->retain();
    action->slot_ = static_cast<std::uint32_t>(slots_.size());
    slots_.push_back({action, 0, target, paused, false});
    hasWaiting_ |= !paused;
}

void GxActionManager::removeAction(GxAction* action) {
    if (!action || action->slot_ == GxAction::kNoSlot)
        return;
    // The target is read from the slot, so this has to come before retire, which clears the slot.
    const auto found = actionsByTarget_.find(slots_[action->slot_].target);
    auto& siblings = found->second;
    siblings.erase(std::find(siblings.begin(), siblings.end(), action));
    if (siblings.empty())
        actionsByTarget_.erase(found);
    retire(action);
    releaseRetired();
}

void GxActionManager::removeActionByTag(int tag, const GxNode* target) {
    removeAction(getActionByTag(tag, target));
}

void GxActionManager::removeAllActionsFromTarget(const GxNode* target) {
    const auto found = actionsByTarget_.find(target);
    if (found == actionsByTarget_.end())
        return;
    for (GxAction* action : found->second)
        retire(action);
    // retire leaves this index alone, which keeps the loop above valid. The entry goes before
    // anything is released, because a destructor may call the manager again.
    actionsByTarget_.erase(found);
    releaseRetired();
}

void GxActionManager::removeAllActions() {
    for (const Slot& slot : slots_)
        if (slot.action)
            retire(slot.action);
    actionsByTarget_.clear();
    releaseRetired();
}

GxAction* GxActionManager::getActionByTag(int tag, const GxNode* target) const {
    const auto found = actionsByTarget_.find(target);
    if (found == actionsByTarget_.end() || tag == GxAction::kNoTag)
        return nullptr;
    for (GxAction* action : found->second)
        if (action->getTag() == tag)
            return action;
    return nullptr;
}

std::size_t GxActionManager::numberOfRunningActionsInTarget(const GxNode* target) const {
    const auto found = actionsByTarget_.find(target);
    return found == actionsByTarget_.end() ? 0 : found->second.size();
}

void GxActionManager::setPaused(const GxNode* target, bool paused) {
    const auto found = actionsByTarget_.find(target);
    if (found == actionsByTarget_.end())
        return;
    for (const GxAction* action : found->second) {
        Slot& slot = slots_[action->slot_];
        slot.paused = paused;
        // An action that has begun goes on from its elapsed time. One that hasn't stays out of the
        // loop until beginWaitingActions gives it its start values.
        slot.advancing = !paused && action->begun_;
    }
    hasWaiting_ |= !paused;
}

void GxActionManager::update(float seconds) {
    // A callback that calls update from within an update has no effect.
    if (updating_)
        return;
    updating_ = true;
    if (std::exchange(hasWaiting_, false))
        beginWaitingActions();

    // By index, since callbacks add to the list. What they add begins at the next update.
    for (std::size_t index = 0, count = slots_.size(); index < count; ++index) {
        if (index + kLookAhead < count) {
            prefetch(slots_[index + kLookAhead].action);
            prefetch(slots_[index + kLookAhead].target);
        }
        Slot& slot = slots_[index];
        if (!slot.advancing)
            continue;
        slot.elapsed += seconds;
        // A callback may have grown the list and moved the slots, so the slot is looked up again
        // by index. If the callback removed the action itself, the slot holds null and
        // removeAction skips it.
        if (GxAction::advance(*slot.action, slot.elapsed))
            removeAction(slots_[index].action);
    }

    // Slots may move only now, after the loop, which counts on fixed indexes.
    if (std::exchange(hasGaps_, false))
        closeGaps();
    updating_ = false;
    releaseRetired();
}

// All new actions read their start values before any of them changes a node, so that moves add up exactly.
void GxActionManager::beginWaitingActions() {
    for (std::size_t index = 0; index < slots_.size(); ++index) {
        Slot& slot = slots_[index];
        if (!slot.action || slot.paused || slot.advancing)
            continue;
        // Both flags are set before begin, so whatever start does already finds the action
        // running.
        slot.advancing = slot.action->begun_ = true;
        slot.action->begin(slot.target, slot.action);
    }
}

void GxActionManager::retire(GxAction* action) {
    Slot& slot = slots_[action->slot_];
    // References are taken from the back of the queue, so putting the target in first means the
    // action is released before its target.
    retired_.push_back(slot.target);
    retired_.push_back(action);
    slot = {};
    action->slot_ = GxAction::kNoSlot;
    action->begun_ = false;
    hasGaps_ = true;
}

// Does nothing during an update, since the action being removed may be the one whose code is still
// on the stack. update calls it again after clearing updating_.
void GxActionManager::releaseRetired() {
    // One by one: a destructor may come back here.
    while (!updating_ && !retired_.empty()) {
        const GxObject* object = retired_.back();
        retired_.pop_back();
        object->release();
    }
}

// Moves the remaining slots forward in their old order. With A, a gap and C, the slot of C goes
// from 2 to 1 and its slot_ follows. The write position never passes the read position, so no
// unread slot is overwritten.
void GxActionManager::closeGaps() {
    std::uint32_t kept = 0;
    for (const Slot& slot : slots_) {
        if (!slot.action)
            continue;
        slot.action->slot_ = kept;
        slots_[kept++] = slot;
    }
    slots_.resize(kept);
}

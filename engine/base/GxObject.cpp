#include "base/GxObject.h"

#include <algorithm>
#include <vector>

namespace {

/// The count of an object that is being destroyed: code run by its destructor may retain and release it harmlessly.
constexpr int kDying = 1 << 30;

std::atomic<std::size_t> liveCount{0};

std::vector<const GxObject*>& pendingReleases() {
    static auto* pool = new std::vector<const GxObject*>;
    return *pool;
}

} // namespace

void GxLifeline::letGo() {
    if (holders.fetch_sub(1, std::memory_order_acq_rel) == 1)
        delete this;
}

GxObject::GxObject() {
    liveCount.fetch_add(1, std::memory_order_relaxed);
}

GxObject::~GxObject() {
    cutLifeline();
    liveCount.fetch_sub(1, std::memory_order_relaxed);
}

void GxObject::release() const {
    // The only owner has nobody to race with, and saves the costly decrement.
    if (references_.load(std::memory_order_acquire) != 1 && references_.fetch_sub(1, std::memory_order_acq_rel) != 1)
        return;
    references_.store(kDying, std::memory_order_relaxed);
    cutLifeline();
    delete this;
}

void GxObject::autorelease() const {
    GxAutoreleasePool::add(this);
}

GxObject* GxObject::copy() const {
    retain();
    return const_cast<GxObject*>(this);
}

GxLifeline* GxObject::getLifeline() const {
    GxLifeline* present = lifeline_.load(std::memory_order_acquire);
    if (present)
        return present;
    auto* fresh = new GxLifeline;
    if (lifeline_.compare_exchange_strong(present, fresh))
        return fresh;
    delete fresh;
    return present;
}

std::size_t GxObject::getLiveCount() {
    return liveCount;
}

void GxObject::cutLifeline() const {
    if (GxLifeline* lifeline = lifeline_.load(std::memory_order_acquire)) {
        lifeline_ = nullptr;
        lifeline->alive = false;
        lifeline->letGo();
    }
}

void GxAutoreleasePool::add(const GxObject* object) {
    pendingReleases().push_back(object);
}

bool GxAutoreleasePool::remove(const GxObject* object) {
    auto& pool = pendingReleases();
    const auto entry = std::find(pool.rbegin(), pool.rend(), object);
    if (entry == pool.rend())
        return false;
    pool.erase(std::next(entry).base());
    return true;
}

void GxAutoreleasePool::drain() {
    // One at a time: destructors may add to the pool.
    auto& pool = pendingReleases();
    while (!pool.empty()) {
        const GxObject* object = pool.back();
        pool.pop_back();
        object->release();
    }
}

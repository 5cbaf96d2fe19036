/*
 * Keeps keys and objects in entries_ in the order they were added, and finds them by a plain scan
 * while they are few. Beyond that, slots_ is a hash index with linear probing: it holds an entry's
 * position plus 1, and 0 marks a free slot. Each change must keep the two in step. The slot count
 * is a power of two and at least twice the entry count, so a mask finds the place and a search
 * always meets a free slot.
 */
#include "base/GxDictionary.h"

#include "base/GxString.h"

namespace {

// The ninth entry brings the index. Removing single entries doesn't take it away again;
// removeAllObjects does.
constexpr std::size_t kMostWithoutIndex = 8;
constexpr std::size_t kFewestSlots = 32;

std::uint32_t hashOf(std::string_view key) {
    // Cutting the hash to 32 bits does no harm, since a match is confirmed by comparing the keys.
    return static_cast<std::uint32_t>(std::hash<std::string_view>()(key));
}

// Keys of one length mostly differ at their end, which saves comparing them whole.
bool isSameKey(std::string_view a, std::string_view b) {
    return a.size() == b.size() && (a.empty() || (a.back() == b.back() && a == b));
}

} // namespace

GxDictionary* GxDictionary::create() {
    return gxAutorelease(new GxDictionary);
}

GxDictionary* GxDictionary::createWithDictionary(const GxDictionary* other) {
    GxDictionary* dictionary = create();
    if (other) {
        dictionary->entries_ = other->entries_;
        // The copied entries have the same positions, so the index fits as it is. The objects are
        // shared, while copy duplicates them.
        dictionary->slots_ = other->slots_;
    }
    return dictionary;
}

GxObject* GxDictionary::objectForKey(std::string_view key) const {
    const std::size_t entry = find(key);
    return entry < count() ? entries_[entry].object.data() : nullptr;
}

GxString* GxDictionary::valueForKey(std::string_view key) const {
    GxString* text = get<GxString>(key);
    // A missing text gives an empty string, so callers needn't check for null.
    return text ? text : GxString::create({});
}

std::vector<std::string> GxDictionary::allKeys() const {
    std::vector<std::string> keys;
    keys.reserve(count());
    for (const Entry& entry : entries_)
        keys.push_back(entry.key);
    return keys;
}

void GxDictionary::setObject(std::string_view key, GxObject* object) {
    GX_ASSERT(object, "GxDictionary: null can't be a value");
    if (object)
        store(key, object);
}

void GxDictionary::setText(std::string_view key, std::string text) {
    store(key, GxPointer<GxObject>::adopt(new GxString(std::move(text))));
}

void GxDictionary::removeObjectForKey(std::string_view key) {
    const std::size_t entry = find(key);
    if (entry == count())
        return;
    // The object goes last: its destructor may use this dictionary.
    const GxPointer<GxObject> removed = std::move(entries_[entry].object);
    entries_.erase(entries_.begin() + entry);
    // Later entries have moved down by one: after entry 2 is removed, the slot with number 3 is
    // freed and number 4 becomes 3.
    for (Slot& slot : slots_) {
        if (slot.number == entry + 1)
            slot = {};
        else if (slot.number > entry)
            --slot.number;
    }
    // A freed slot would cut off keys that were placed beyond it, so all slots are placed anew at
    // the same size.
    rearrangeSlots(slots_.size());
}

void GxDictionary::removeAllObjects() {
    // Both vectors are empty before the objects go at the end of the method, so a destructor that
    // looks in here finds nothing.
    slots_.clear();
    const std::vector<Entry> removed = std::exchange(entries_, {});
}

GxDictionary* GxDictionary::copy() const {
    auto* result = new GxDictionary;
    result->slots_ = slots_;
    result->entries_.reserve(count());
    for (const Entry& entry : entries_)
        result->entries_.push_back({entry.key, GxPointer<GxObject>::adopt(entry.object->copy())});
    return result;
}

/// The entry's index; `count()` when there is none.
std::size_t GxDictionary::find(std::string_view key) const {
    if (slots_.empty()) {
        std::size_t entry = 0;
        while (entry < count() && !isSameKey(entries_[entry].key, key))
            ++entry;
        return entry;
    }
    const std::uint32_t hash = hashOf(key);
    const std::size_t mask = slots_.size() - 1;
    // Walks on from the hash's own place, and from the last slot to the first, until a free slot
    // shows that the key isn't there.
    for (std::size_t at = hash & mask; slots_[at].number; at = (at + 1) & mask)
        if (slots_[at].hash == hash && entries_[slots_[at].number - 1].key == key)
            return slots_[at].number - 1;
    return count();
}

void GxDictionary::store(std::string_view key, GxPointer<GxObject> object) {
    if (const std::size_t entry = find(key); entry < count()) {
        // A known key keeps its place in the order, and the index needs no change.
        entries_[entry].object = std::move(object);
        return;
    }
    if (entries_.empty())
        entries_.reserve(kMostWithoutIndex);
    entries_.push_back({std::string(key), std::move(object)});
    if (slots_.empty() && count() <= kMostWithoutIndex)
        return;
    // A new index has to take in all nine entries; later only the added one is missing.
    const std::size_t firstUnindexed = slots_.empty() ? 0 : count() - 1;
    // Nine entries need 18 slots and get 32; the 17th needs 34 and doubles them to 64.
    if (count() * 2 > slots_.size())
        rearrangeSlots(std::max(kFewestSlots, slots_.size() * 2));
    for (std::size_t entry = firstUnindexed; entry < count(); ++entry)
        place({hashOf(entries_[entry].key), static_cast<std::uint32_t>(entry + 1)});
}

// Needs a free slot, or the search for one wouldn't end. It doesn't look for duplicates, so the
// entry must not be in the index yet.
void GxDictionary::place(Slot slot) {
    const std::size_t mask = slots_.size() - 1;
    std::size_t at = slot.hash & mask;
    while (slots_[at].number)
        at = (at + 1) & mask;
    slots_[at] = slot;
}

// Works with the stored hashes, so no key is hashed again. Without an index the size is 0 and
// nothing happens.
void GxDictionary::rearrangeSlots(std::size_t size) {
    for (const Slot slot : std::exchange(slots_, std::vector<Slot>(size)))
        if (slot.number)
            place(slot);
}

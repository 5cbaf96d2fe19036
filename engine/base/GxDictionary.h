#pragma once

#include "base/GxPointer.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

class GxString;

/// Objects by text key, in the order of insertion; a replaced key keeps its place. It never holds null.
/// `for (const auto& [key, object] : *dictionary)` is for loops that change nothing; others walk `entries()`.
class GxDictionary final : public GxObject {
public:
    struct Entry {
        std::string key;
        GxPointer<GxObject> object;
    };

    static GxDictionary* create();
    /// A new dictionary with the same objects; an empty one for null.
    static GxDictionary* createWithDictionary(const GxDictionary* other);

    std::size_t count() const { return entries_.size(); }
    bool isEmpty() const { return entries_.empty(); }
    GxObject* objectForKey(std::string_view key) const;
    /// Null also when the object is of another type.
    template <class T>
    T* get(std::string_view key) const {
        return dynamic_cast<T*>(objectForKey(key));
    }
    /// The string under the key; a new empty one when there is none or something else.
    GxString* valueForKey(std::string_view key) const;
    std::vector<std::string> allKeys() const;
    std::vector<Entry> entries() const { return entries_; }
    const Entry* begin() const { return entries_.data(); }
    const Entry* end() const { return entries_.data() + count(); }

    /// Null is reported and changes nothing.
    void setObject(std::string_view key, GxObject* object);
    /// Stores a new string without the autorelease pool, so any thread may fill a dictionary of its own.
    void setText(std::string_view key, std::string text);
    void removeObjectForKey(std::string_view key);
    void removeAllObjects();

    GxDictionary* copy() const override;

private:
    struct Slot {
        std::uint32_t hash = 0;
        std::uint32_t number = 0; // The entry's index + 1; 0 marks a free slot.
    };

    std::size_t find(std::string_view key) const;
    void store(std::string_view key, GxPointer<GxObject> object);
    void place(Slot slot);
    void rearrangeSlots(std::size_t size);

    std::vector<Entry> entries_;
    std::vector<Slot> slots_; // Empty while there are so few entries that comparing them all is quicker.
};

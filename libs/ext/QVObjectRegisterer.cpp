/*
 * Finds the holder behind a key; the reference is valid only until that key is registered again or
 * erased.
 */
#include "ext/QVObjectRegisterer.h"

#include <stdexcept>

tulvex::QVObject& tulvex::QVObjectRegisterer::getHolder(const std::string& key) const {
    const auto found = holders_.find(key);
    if (found == holders_.end())
        throw std::out_of_range("key " + key + " not found");
    return *found->second;
}

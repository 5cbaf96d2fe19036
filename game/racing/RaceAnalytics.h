/*
 * Logs a cash amount with its reason as one game event; the caller chooses the key for the reason.
 */
#pragma once

#include "ext/RHDict.h"
#include "services/GameManager.h"

namespace race {

inline void logCash(const char* event, const char* reasonKey, const char* reason, int amount) {
    const RHDict properties = RHDict::create();
    properties.setString(reasonKey, reason);
    properties.setInt("value", amount);
    GameManager::get()->logGameEvent(event, properties);
}

} // namespace race

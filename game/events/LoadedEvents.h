#pragma once

class RHDict;

/// Keys of the event log.
namespace EventLogKey {

inline constexpr const char* kPool = "allCustomEvent";
inline constexpr const char* kRules = "activeEventDrivenActions";
inline constexpr const char* kPast = "pastEvents";

} // namespace EventLogKey

/// In an event log that came from the cloud.
inline constexpr const char* kLoadedEventsKey = "isFromCloud";

/// Others can write to the player's folder in the cloud. The log's pages and rules become those that this device knows;
/// what it doesn't know neither opens by itself nor speaks for the makers, and gives way to the next published version.
void renewLoadedEvents(const RHDict& eventLog);

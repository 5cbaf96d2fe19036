#pragma once

#include <string>
#include <vector>

/// The Java host inside the test's own process. The first call of anything here starts it, on the calling thread.
/// Its device stands still at 2024-06-01 12:00 UTC (a Saturday), an hour after booting, in English, without network.
namespace Jvm {

inline constexpr double kStartTime = 1717243200;
inline constexpr double kStartUptime = 3600;

void start();

// These three tell the game nothing. `command("clock +60")` is the user setting the clock, which the game hears of.
void setTime(double secondsSince1970);
void setUptime(double seconds);
/// Time passes: the clock and the uptime move together.
void advance(double seconds);

/// A name such as "Asia/Tokyo". The game hears of it on a later frame.
void setTimeZone(const std::string& zone);
void setNetwork(bool connected);

/// What follows `java` in a play script, such as `command("network off")`. Returns when the callbacks that it caused
/// have been made. A command that is unknown or refused fails the test.
void command(const std::string& line);
/// Waits until the stand-ins have made the callbacks that they owe.
void waitForCallbacks();

/// What the stand-ins were asked, oldest first, each as `Class.method(argument, argument)`.
std::vector<std::string> journal();
void clearJournal();

} // namespace Jvm

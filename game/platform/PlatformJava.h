#pragma once

#include "Jni/AJavaStaticMethod.h"

#include <functional>
#include <string>

class GxDictionary;

/// What the platform's sources share with each other and with the activity's callbacks.
namespace PlatformJava {

inline constexpr const char* kClass = "com/tulvex/revhavengearmill/PlatformInterface";
inline constexpr const char* kActivityClass = "com/tulvex/revhavengearmill/GearmillBox2D";

/// Waits in JavaHandles for the result of an activity that the game started.
using ActivityCompletion = std::function<void(GxDictionary* result)>;

/// An empty text is asked for once more.
template <typename Ask>
std::string askTwice(Ask ask) {
    std::string answer = ask();
    return answer.empty() ? ask() : answer;
}

} // namespace PlatformJava

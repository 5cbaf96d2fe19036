#pragma once

#include <functional>
#include <string>

class GxScene;
class RHDict;

/// What consequences and mystery cards do alike when they pay.
namespace Rewards {

/// Where chests and coin showers land.
inline constexpr float kFactoryFloorX = -750;

/// A count of things to hand out one by one, cut down when the data are absurd.
int withinReason(int count);
void repeat(int count, const std::function<void()>& give);
/// Puts an event with something that the player has earned among his events. It has no end, and doesn't mind another of
/// its name that he hasn't opened yet. Gives the name under which it is there.
std::string deliver(std::string name, const RHDict& event);
/// Null is skipped.
void pushScene(GxScene* scene);
/// Does nothing without a factory.
void showFactoryAt(float cameraX);

} // namespace Rewards

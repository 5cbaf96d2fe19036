#pragma once

#include <functional>

class GxAction;
class GxNode;

/// The little shows of the street. They only draw and sound; what they celebrate is the caller's business.
namespace StreetShows {

/// For a green arrow that asks for a tap.
GxAction* makeArrowBounce();
/// "Sold!" flies in, and "Turbo" above it for a sale that was collected at once.
GxNode* makeSoldSign(bool isTurbo);
/// The banner of a shop's speed-up. `onImpact` runs when its last line lands.
void displaySpeedUpBar(std::function<void()> onImpact);
/// The ray that finishes a building. It blocks touches for 1.1 s, and then `onDone` runs.
void displaySuperSpeed(std::function<void()> onDone);

} // namespace StreetShows

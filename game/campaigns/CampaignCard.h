#pragma once

// What the preview card and the mini window have in common.

#include "base/GxGeometry.h"

#include <string>

class GxNode;
class GxSprite;

namespace CampaignCard {

inline constexpr int kTouchPriority = 10;
inline constexpr GxColor3B kCountdownColor{201, 244, 255};

/// Hangs the picture on the right edge of the screen, with its top that far above the middle.
void hangOnEdge(GxNode* card, GxSprite* picture, float aboveMiddle = 120);
/// Replaces the one that it has.
void castShadow(GxSprite* picture);
/// False while a window is open.
bool isFactoryInFront();
/// By the backend's clock. Empty when the time is over.
std::string timeLeft(double start, double hours);

} // namespace CampaignCard

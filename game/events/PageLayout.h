#pragma once

// What the drawers of an event's page share. A piece is a slice of the window's background, hung by its top centre.

#include "base/GxGeometry.h"

#include <string>

class GxNode;
class GxSprite;
class RHDict;

namespace PageLayout {

/// Published pictures are drawn for twice the size at which they show.
constexpr float kPictureScale = 0.5f;
constexpr GxColor4B kNoColor{0, 0, 0, 0};

/// In the piece's own units: all of it but the window's frame.
GxSize innerSizeOf(const GxSprite& piece);
float shownHeightOf(const GxSprite& piece);
/// On the page.
GxPoint middleOf(const GxSprite& piece);

/// Covers the piece between the window's frames.
GxSprite* addPieceBand(GxSprite& piece, GxColor4B color);
/// Beside the piece, on its middle. `look` may give a "gradientVector".
GxNode* addPieceGradient(const GxSprite& piece, float height, GxColor4B start, GxColor4B end, const RHDict& look);
/// Beside the piece, on its middle.
void addPiecePicture(const GxSprite& piece, GxSprite* picture);

/// The downloaded file, else the resource; null when there is none or it is no picture.
GxSprite* loadPicture(const std::string& name);
bool isAvailable(const std::string& name);
GxTextAlignment alignmentOf(const RHDict& text, GxTextAlignment fallback);
/// Without one blank at its end, unless it begins with a code.
std::string trimmed(std::string text);
/// Makes the node known to the event's scripts, when the element has a "tag".
void applyTag(GxNode* node, const RHDict& element);

} // namespace PageLayout

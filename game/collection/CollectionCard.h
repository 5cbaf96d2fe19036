#pragma once

#include <string>

class GxSprite;

/// What the album's cards and their copies on other screens have in common.
namespace CollectionCard {

constexpr int kPictureTag = 1009;

/// The background with the model's number.
GxSprite* createBlank(int carIndex);
/// The model's picture, in the middle of the card.
GxSprite* addPicture(GxSprite* card, int carIndex, int colorIndex);
/// Adds the picture's shadow and the name, whose middle is at the share `nameX` of the width. A model that was never
/// built becomes a nameless silhouette.
void finish(GxSprite* card, int carIndex, const std::string& name, float fontSize, float nameX);

} // namespace CollectionCard

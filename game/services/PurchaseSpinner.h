#pragma once

class GxSprite;

/// What a card or a button shows while its purchase is under way. Null is skipped.
namespace PurchaseSpinner {

void addTo(GxSprite* sprite);
void removeFrom(GxSprite* sprite);
/// A speech bubble above the sprite.
void say(GxSprite* sprite, const char* textKey);

} // namespace PurchaseSpinner

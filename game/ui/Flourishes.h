#pragma once

// Small decorations that several screens share.

#include "ui/Layout.h"

/// What shows where nothing is drawn, unless a screen asks for another colour.
inline constexpr GxColor4F kUsualClearColor{53 / 255.0f, 50 / 255.0f, 47 / 255.0f, 1};

/// Green, yellow or orange, for a quality in percent.
GxColor3B colorOfQuality(int quality);

/// A downloaded picture keeps its hard pixels. Empty when the picture is missing.
GxSprite* makeCrispSprite(const std::string& picture);
/// Its letters have a dark edge, so that they can be read in front of any scenery.
Placed<HDLabelTTF> addEdgedLabel(GxNode* parent, const std::string& text, float fontSize, Place place);
/// The dark strip that fills the top of a "dialogBox1.png".
Placed<GxSprite> addTitleStrip(GxSprite* box, float height);
/// A bar from edge to edge, at twice its size. On a wide screen it grows longer, not higher.
void stretchAcross(GxSprite* bar, float width);

/// An opaque shadow: where shadows usually fall, or at that offset.
GxSprite* addColoredShadow(GxSprite* label, GxColor3B color);
void addColoredShadow(GxSprite* label, GxColor3B color, GxPoint offset);

/// Five bursts behind the banner.
void setOffFireworks(GxSprite* banner);
/// After them the banner fades and goes.
void makeAllFireWorks(GxSprite* banner);
/// The points of a worker's blow rise from his head and fade.
void showBlowPoints(GxNode* figure, const std::string& text);
/// Red stars about the head of somebody who was hit.
void seeStars(GxNode* figure);

/// Moves the caption aside for the donuts that sharing brings. `height` is a share of the button's.
void addShareReward(GxSprite* button, float height);
/// Gives them; a text rises from that place of the screen.
void payShareReward(GxNode* screen, GxPoint place);
/// The text of that key in a speech bubble.
void showBubbleAbove(GxSprite* button, const char* textKey);

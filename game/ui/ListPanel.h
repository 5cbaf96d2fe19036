#pragma once

// What the panels of card lists have in common.

#include "ui/Layout.h"

class RHMenuInterface;

namespace ListPanel {

constexpr GxColor3B kColor{0, 117, 196};
constexpr GxColor3B kTitleColor{0, 186, 234};
/// Darkens a blue button beside the panel, so that green words can be read on it.
constexpr GxColor3B kSideButtonShade{110, 130, 190};
constexpr float kScale = 2;
/// Of the title bar above the panel, and of the strip behind the tabs.
constexpr float kBarHeight = 18;

/// How far above the screen's lower edge a panel stands: a tablet's screen is higher than the panel.
float getLift();
/// Continues a lifted panel, which is shown at `kScale`, down to the screen's edge.
void fillBelow(GxSprite* panel);
/// A copy of the picture's top, at the top of `parent`, under which the cards disappear.
GxSprite* addTopStrip(GxNode* parent, const GxSprite& picture);
bool isOnOrAbove(const GxSprite* strip, const GxTouch& touch);
/// It answers only while the menu is the top one.
Placed<GxSprite> addCloseButton(GxNode* panel, RHMenuInterface* menu, Place place);
/// Stands on the panel's top edge, behind its top strip.
GxSprite* addTitleBar(GxNode* panel);
Placed<GxSprite> addTab(GxNode* panel, const std::string& text, float fontSize, GxColor3B color, Place place);
void setTabText(GxSprite* tab, const std::string& text);
/// All but the chosen tab lie in the shade.
void markTab(GxSprite* tab, bool chosen);
/// Says why the panel has no cards. An empty text takes the note away.
void showEmptyNote(GxNode* panel, const std::string& text);
/// As large as the screen, and so dark that words can stand on it.
Placed<GxSprite> addCurtain(GxNode* parent, Place place = {0, 0});

} // namespace ListPanel

#pragma once

// What the panels of card lists have in common.

#include "ui/Layout.h"

class RHMenuInterface;

namespace ListPanel {

constexpr GxColor3B kColor{0, 117, 196};
constexpr GxColor3B kHeaderColor{39, 61, 84};
constexpr GxColor3B kTitleColor{0, 186, 234};
/// Darkens a blue button beside the panel, so that green words can be read on it.
constexpr GxColor3B kSideButtonShade{110, 130, 190};
/// Of the title bar above the panel, and of the strip behind the tabs.
constexpr float kBarHeight = 18;
constexpr int kTabLabelTag = 1;

/// A copy of the picture's top, at the top of `parent`, under which the cards disappear.
GxSprite* addTopStrip(GxNode* parent, const GxSprite& picture);
bool isOnOrAbove(const GxSprite* strip, const GxTouch& touch);
/// It answers only while the menu is the top one.
Placed<GxSprite> addCloseButton(GxNode* panel, RHMenuInterface* menu, Place place);
/// The label of the chosen tab is white; the others' are a lighter shade of their tab.
void markTab(GxSprite* tab, bool chosen);

} // namespace ListPanel

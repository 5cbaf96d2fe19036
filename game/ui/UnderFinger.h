#pragma once

class GxNode;
struct GxTouch;

/// Whether the finger is on it, also in a drag: for what is dragged, or swept over. Taps have the tests of
/// `GxSpriteExt`, which a drag fails.
bool isUnderFinger(const GxNode* node, const GxTouch& touch, float factor = 1);

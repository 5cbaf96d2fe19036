#pragma once

class GxNode;

/// What has just come or moved under the finger answers no tap for a moment: the player meant what was there before.
/// Who handles the taps asks `isResting`.
void letRest(GxNode* node, float seconds = 1);
bool isResting(const GxNode* node);

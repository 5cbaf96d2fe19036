#pragma once

#include "base/GxGeometry.h"

#include <vector>

class GxNode;
class GxSprite;
class RHDict;

/// Draws every card that a button of an event's page asks for, and gives the parts of them that take taps.
std::vector<GxSprite*> addPageCards(const RHDict& button, GxNode* page, GxPoint slot);

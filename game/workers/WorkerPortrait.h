#pragma once

#include "base/GxPointer.h"

#include <string>

class GxNode;
class GxSprite;
class RHDict;

// For the cards and screens that present a worker from his description: a model, a monster or an offer.

/// A name's first word and the others; without a name, the description's two titles.
struct WorkerNameLines {
    std::string first, second;
};
WorkerNameLines readWorkerNameLines(const RHDict& description);

int computeWfOfDescription(const RHDict& description);

/// Takes it out of the figure's hand. Null when he holds none.
GxPointer<GxNode> takeHammer(const GxSprite* figure);

/// Puts him on a card, below its captions, and his hammer beside him. Returns the hammer, if he has one.
GxNode* standOnCard(GxSprite* card, GxSprite* worker);

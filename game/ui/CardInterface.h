#pragma once

#include "scene/GxNode.h"

/// A card of a `ScrollingList`: an employee, a friend, an item, a rank, a request or a research.
class CardInterface : public GxNode {
public:
    /// A card may drop its children while it is far off the screen, and bring them back when it returns.
    virtual void checkIsOnScreen() = 0;
    /// The height that it takes in the list.
    virtual int getTextureHeight() const = 0;
    /// Where it rests in the list.
    virtual void setOriginPositionY(int y) = 0;
    /// Stops the card and takes it out of its parent.
    virtual void eraseObject() = 0;
};

#pragma once

#include "ui/CardInterface.h"

#include <vector>

/// A card that puts its children aside, neither drawn nor animated, while it is scrolled out of view.
class ListCard : public CardInterface {
public:
    void checkIsOnScreen() override;
    bool getIsOnScreen() const { return onScreen_; }
    void setOriginPositionY(int y) override { originPositionY_ = y; }
    int getOriginPositionY() const { return originPositionY_; }
    void eraseObject() override { removeFromParent(); }
    void cleanup() override;

protected:
    /// The card shows while its place on the screen is between these two heights.
    explicit ListCard(float top, float bottom = -20) : top_(top), bottom_(bottom) {}

private:
    float top_, bottom_;
    bool onScreen_ = false;
    int originPositionY_ = 0;
    std::vector<GxPointer<GxNode>> detachedChildren_;
};

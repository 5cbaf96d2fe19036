#pragma once

#include "store/ShopCardInterface.h"

#include <set>

/// A row or column of cards inside a node that scrolls. Cards far off the screen leave the scene until they come near.
class CardRow : public GxNode {
public:
    enum class Axis { Horizontal, Vertical };
    using Cards = std::vector<GxPointer<ShopCardInterface>>;

    static CardRow* create(Axis axis);
    using GxNode::init;
    bool init(Axis axis);
    void cleanup() override;

    /// The first card stands one pitch from the origin.
    void add(ShopCardInterface* card, float pitch);
    void clear();
    /// All of them, in the scene or not. A copy, since a tapped card may empty the row.
    Cards getCards() const { return cards_; }
    int getCardCount() const { return static_cast<int>(cards_.size()); }

    /// Counts from 1; 0 when no card meets the screen.
    int findLastCardOnScreen() const;
    /// Enlarges the first card under the finger, unless it is close to the left edge, and no other. Null for none.
    ShopCardInterface* highlightCardAt(const GxTouch& touch);
    void clearHighlight();
    /// Whether the card has come out far enough from the left edge, where the tabs are, to be touched.
    bool isInReach(const ShopCardInterface* card) const;

private:
    void checkWhoIsOnScreen();
    GxPoint getScreenPosition(const ShopCardInterface* card) const;
    /// Along the row, in points from the screen's left or lower edge.
    float getScreenPlace(const ShopCardInterface* card) const;

    Axis axis_ = Axis::Horizontal;
    Cards cards_;
    /// A card that has removed itself isn't among these, and stays away.
    std::set<const ShopCardInterface*> detached_;
};

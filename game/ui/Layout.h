#pragma once

// Puts a thing on the screen in one line (docs/screens.md):
//
//     okButton_ = addSprite(box, "greenButton.png", ofParent(0.5f, 0)).scale(0.5f).shadow();

#include "base/GxWeakRef.h"
#include "ext/GxSpriteExt.h"
#include "ext/HDLabelTTF.h"

#include <utility>

GxSize screenSize();

/// A position: plain points, `{12, 40}`, or a share of something, to which points can be added.
class Place {
public:
    template <class X, class Y>
    Place(X x, Y y) : points_(x, y) {}
    Place(GxPoint points, GxPoint shareOfParent = {}) : points_(points), shareOfParent_(shareOfParent) {}

    Place operator+(GxPoint offset) const { return Place(points_ + offset, shareOfParent_); }
    GxPoint within(const GxNode& parent) const;

private:
    GxPoint points_;
    GxPoint shareOfParent_;
};

/// Shares of the parent's content size.
Place ofParent(float x, float y);
Place centered();
/// Shares of the screen's size.
GxPoint ofScreen(float x, float y);

/// A node that was just added, whose looks can be set in the same line. It stands for the node's pointer.
/// Around null every setter does nothing.
template <class Node>
class Placed {
public:
    explicit Placed(Node* node) : node_(node) {}

    operator Node*() const { return node_; }
    Node* operator->() const { return node_; }
    Node* get() const { return node_; }

    Placed scale(float x, float y) const {
        return with([=] { node_->setScale(x, y); });
    }
    Placed scale(float both) const { return scale(both, both); }
    Placed anchor(float x, float y) const {
        return with([=] { node_->setAnchorPoint({x, y}); });
    }
    Placed rotation(float degrees) const {
        return with([=] { node_->setRotation(degrees); });
    }
    Placed color(GxColor3B color) const {
        return with([=] { node_->setColor(color); });
    }
    Placed opacity(std::uint8_t opacity) const {
        return with([=] { node_->setOpacity(opacity); });
    }
    Placed visible(bool visible) const {
        return with([=] { node_->setVisible(visible); });
    }
    Placed z(int zOrder) const {
        return with([=] { node_->setZOrder(zOrder); });
    }
    Placed tag(int tag) const {
        return with([=] { node_->setTag(tag); });
    }
    Placed run(GxAction* action) const {
        return with([=] { node_->runAction(action); });
    }
    /// Scales it down, from the scale it has, until it is no wider than that.
    Placed shrinkToWidth(float width) const {
        return with([=] {
            if (const float shown = node_->getContentSize().width * std::abs(node_->getScaleX()); shown > width)
                node_->setScale(node_->getScaleX() * width / shown, node_->getScaleY() * width / shown);
        });
    }

    // For sprites and labels.
    Placed flipX(bool flipped = true) const {
        return with([=] { node_->setFlipX(flipped); });
    }
    Placed shadow() const {
        return with([=] { GxSpriteExt::makeShadowSprite(node_); });
    }
    Placed shadow(GxPoint offset) const {
        return with([=] { GxSpriteExt::makeShadowSprite(node_)->setPosition(offset); });
    }
    Placed shadow(GxPoint offset, std::uint8_t opacity) const {
        return with([=] {
            GxSprite* shadow = GxSpriteExt::makeShadowSprite(node_);
            shadow->setPosition(offset);
            shadow->setOpacity(opacity);
        });
    }
    /// The soft one of windows and cards.
    Placed softShadow() const { return shadow({2, -2}, 90); }
    /// It pulses, as buttons do that ask to be pressed.
    Placed attract() const {
        return with([=] { GxSpriteExt::makeButtonScaleToAttract(node_); });
    }

private:
    template <class Change>
    Placed with(Change change) const {
        if (node_)
            change();
        return *this;
    }

    Node* node_;
};

/// Any node. Null is skipped.
template <class Node>
Placed<Node> addAt(GxNode* parent, Node* node, Place place) {
    if (node) {
        node->setPosition(place.within(*parent));
        parent->addChild(node);
    }
    return Placed<Node>(node);
}

/// A frame or a file. A missing picture is logged and gives an empty sprite.
Placed<GxSprite> addSprite(GxNode* parent, const std::string& picture, Place place);
/// Stretched over the whole screen.
Placed<GxSprite> addBackdrop(GxNode* parent, const std::string& picture);
/// A plain rectangle.
Placed<GxSprite> addBand(GxNode* parent, GxSize size, GxColor3B color, Place place);
/// A sheet's frame with a caption of one line, which has the tag `GxSpriteExt::kCaptionTag`.
Placed<GxSprite> addFrameButton(GxNode* parent, const std::string& frame, const std::string& caption, float fontSize,
                                Place place);
/// The same for a picture file, which may still have to be downloaded. The caption wraps.
Placed<GxSprite> addButton(GxNode* parent, const std::string& picture, const std::string& caption, float fontSize,
                           Place place);

Placed<HDLabelTTF> addLabel(GxNode* parent, const std::string& text, float fontSize, Place place);
/// Wrapped in a box.
Placed<HDLabelTTF> addLabel(GxNode* parent, const std::string& text, float fontSize, Place place, GxSize box,
                            GxTextAlignment alignment = GxTextAlignment::Center);

/// Takes the node off the screen, if it is still there, and empties the reference.
template <class Node>
void discard(GxWeakRef<Node>& reference) {
    if (Node* node = std::exchange(reference, nullptr))
        node->removeFromParent();
}

struct TextLook {
    GxColor3B color = kGxWhite;
    bool shadow = true;
    GxTextAlignment alignment = GxTextAlignment::Center;
    GxColor4B shadowColor = GxSpriteExt::kWordShadowColor;
};

/// A text with colour and value codes, wrapped at `width`. The place is its middle.
Placed<GxNode> addColoredText(GxNode* parent, const std::string& text, float fontSize, Place place, float width,
                              const TextLook& look = {});

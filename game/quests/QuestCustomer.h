/*
 * Declares the tappable figure of a quest giver, which keeps the function that made its sprite so
 * that the sprite's textures can be made anew.
 */
#pragma once

#include "app/FrameBufferOwner.h"
#include "base/GxWeakRef.h"
#include "ext/TargetedTouchHandlerCapture.h"
#include "scene/GxNode.h"

#include <functional>

class GxSprite;
class RHDict;

/// Who has given the running quest. A tap on him shows it.
class QuestCustomer : public GxNode, public GxTouchDelegate, public FrameBufferOwner {
public:
    using SpriteMaker = std::function<GxSprite*()>;

    /// A story character.
    static QuestCustomer* create(int characterIndex);
    static QuestCustomer* createWithDictionary(const RHDict& bodyParts);
    using GxNode::init;
    // Fails if the maker returns no sprite.
    bool init(SpriteMaker spriteMaker);

    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;
    void refreshTexture() override;
    void eraseObject();

private:
    void addBubble();

    GxWeakRef<GxSprite> characterSprite_;
    // Called on every texture refresh, so whatever it captures must live as long as this object.
    SpriteMaker spriteMaker_;
    // Touches are not swallowed, so other handlers can still receive them.
    TargetedTouchHandlerCapture touchCapture_{this, /*priority*/ -1, /*swallows*/ false};
};

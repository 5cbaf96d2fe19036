#pragma once

#include "graphics/GxTexture.h"
#include "scene/GxNode.h"

/// A parent for sprites of one texture. The renderer draws such neighbours in one call wherever they hang, so this
/// node only keeps the texture at hand.
class GxSpriteBatchNode : public GxNode {
public:
    /// Null without the file or the texture.
    static GxSpriteBatchNode* create(const std::string& file);
    static GxSpriteBatchNode* createWithTexture(GxTexture* texture);
    using GxNode::init;
    bool init(GxTexture* texture);

    GxTexture* getTexture() const { return texture_; }

private:
    GxPointer<GxTexture> texture_;
};

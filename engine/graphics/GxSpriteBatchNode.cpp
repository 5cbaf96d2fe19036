/*
 * Makes a node that holds on to one texture. Its init fails on a null texture, so a missing file
 * ends there too.
 */
#include "graphics/GxSpriteBatchNode.h"

#include "graphics/GxTextureCache.h"

GxSpriteBatchNode* GxSpriteBatchNode::create(const std::string& file) {
    return createWithTexture(GxTextureCache::get()->addImage(file));
}

GxSpriteBatchNode* GxSpriteBatchNode::createWithTexture(GxTexture* texture) {
    return gxCreate<GxSpriteBatchNode>(texture);
}

bool GxSpriteBatchNode::init(GxTexture* texture) {
    texture_ = texture;
    return texture != nullptr;
}

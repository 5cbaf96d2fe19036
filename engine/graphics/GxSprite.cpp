/*
 * Keeps a texture and a rectangle of it, and turns them into one quad for the renderer. The ways
 * to give a sprite a picture end in setTexture and setTextureRect, and the latter keeps the
 * content size equal to the rectangle's. The frame that was shown last is held for its name alone,
 * while drawing goes by the texture and the rectangle.
 */
#include "graphics/GxSprite.h"

#include "graphics/GxRenderer.h"
#include "graphics/GxSpriteFrame.h"

GxSprite* GxSprite::create() {
    return gxCreate<GxSprite>();
}

GxSprite* GxSprite::create(const std::string& name) {
    return createWithSpriteFrame(GxSpriteFrame::create(name));
}

GxSprite* GxSprite::create(const std::string& name, const GxRect& rect) {
    GxSprite* sprite = create(name);
    // The picture may itself lie inside a sheet, so its own corner is added: in a frame at (100,
    // 40), a part at (10, 5) starts at (110, 45) of the texture.
    if (sprite)
        sprite->setTextureRect({sprite->rect_.origin + rect.origin, rect.size});
    return sprite;
}

GxSprite* GxSprite::createOrEmpty(const std::string& name) {
    GxSprite* sprite = create(name);
    return sprite ? sprite : create();
}

GxSprite* GxSprite::createOrEmpty(const std::string& name, const GxRect& rect) {
    GxSprite* sprite = create(name, rect);
    // Without a picture the sprite still takes the size of the rectangle, so code that goes by its
    // content size gets the expected numbers.
    return sprite ? sprite : createWithTexture(nullptr, rect);
}

GxSprite* GxSprite::createWithTexture(GxTexture* texture) {
    GxSprite* sprite = create();
    sprite->initWithTexture(texture);
    return sprite;
}

GxSprite* GxSprite::createWithTexture(GxTexture* texture, const GxRect& rect) {
    GxSprite* sprite = create();
    sprite->initWithTexture(texture, rect);
    return sprite;
}

GxSprite* GxSprite::createWithSpriteFrame(GxSpriteFrame* frame) {
    if (!frame)
        return nullptr;
    GxSprite* sprite = create();
    sprite->initWithSpriteFrame(frame);
    return sprite;
}

GxSprite::GxSprite() {
    setAnchorPoint({0.5f, 0.5f});
}

GxSprite::~GxSprite() = default;

bool GxSprite::initWithPicture(const std::string& name) {
    return initWithSpriteFrame(GxSpriteFrame::create(name));
}

bool GxSprite::initWithTexture(GxTexture* texture) {
    return initWithTexture(texture, {{}, texture ? texture->getContentSize() : GxSize()});
}

bool GxSprite::initWithTexture(GxTexture* texture, const GxRect& rect) {
    setTexture(texture);
    setTextureRect(rect);
    return true;
}

bool GxSprite::initWithSpriteFrame(GxSpriteFrame* frame) {
    setDisplayFrame(frame);
    return frame != nullptr;
}

void GxSprite::setTexture(GxTexture* texture) {
    if (texture == texture_)
        return;
    texture_ = texture;
    // The name must not outlive the texture it belonged to; getPictureName now falls back to the
    // new texture's name.
    frame_ = nullptr;
}

void GxSprite::setTextureRect(const GxRect& rect) {
    rect_ = rect;
    setContentSize(rect.size);
}

void GxSprite::setDisplayFrame(GxSpriteFrame* frame) {
    if (!frame)
        return;
    setTexture(frame->getTexture());
    setTextureRect(frame->getRect());
    // Must come last, because setTexture clears the frame when the texture changes.
    frame_ = frame;
}

GxSpriteFrame* GxSprite::getDisplayFrame() const {
    // Built anew from the current rectangle, which setTextureRect may have changed since a frame
    // was set.
    return texture_ ? gxAutorelease(new GxSpriteFrame(texture_, rect_, getPictureName())) : nullptr;
}

const std::string& GxSprite::getPictureName() const {
    static const std::string kNoName;
    if (frame_)
        return frame_->getName();
    return texture_ ? texture_->getName() : kNoName;
}

void GxSprite::draw(const GxTransform& nodeToTarget) {
    GxRenderer* renderer = GxRenderer::get();
    if (renderer->isDrawing() && texture_ && getOpacity() != 0)
        renderer->drawQuad(
            gxMakeQuad(nodeToTarget, {{}, rect_.size}, getTexCoords(), gxPremultiplied(getColor(), getOpacity())),
            texture_, blend_);
}

void GxSprite::drawPart(const GxTransform& nodeToTarget, const GxRect& part) const {
    if (!texture_)
        return;
    auto partOf = [&part](const GxRect& whole, float startY) {
        return GxRect(whole.minX() + part.minX() * whole.size.width, whole.minY() + startY * whole.size.height,
                      part.size.width * whole.size.width, part.size.height * whole.size.height);
    };
    // The node counts upwards and the texture downwards, so the two rectangles start at different
    // fractions. For the lowest quarter, with minY 0 and maxY 0.25, the area starts at 0 and the
    // texture part at 1 - 0.25 = 0.75.
    const GxRect area = partOf({{}, rect_.size}, part.minY());
    const GxRect texCoords = partOf(getTexCoords(), 1 - part.maxY());
    GxRenderer::get()->drawQuad(gxMakeQuad(nodeToTarget, area, texCoords, gxPremultiplied(getColor(), getOpacity())),
                                texture_, blend_);
}

GxRect GxSprite::getTexCoords() const {
    const auto [width, height] = rect_.size;
    return texture_->toTexCoords(GxRect(flipX_ ? rect_.maxX() : rect_.minX(), flipY_ ? rect_.maxY() : rect_.minY(),
                                        flipX_ ? -width : width, flipY_ ? -height : height));
}

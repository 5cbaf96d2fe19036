/*
 * Fills a layer with one untextured quad over its content size. Creation passes the colour on to
 * the node's own colour and opacity, and draw reads them back from there, so a later change of
 * either shows the next time the layer is drawn.
 */
#include "graphics/GxLayerColor.h"

#include "graphics/GxRenderer.h"

GxLayerColor* GxLayerColor::create(GxColor4B color) {
    auto* layer = gxCreate<GxLayerColor>();
    layer->initWithColor(color);
    return layer;
}

GxLayerColor* GxLayerColor::create(GxColor4B color, float width, float height) {
    auto* layer = gxCreate<GxLayerColor>();
    layer->initWithColor(color, width, height);
    return layer;
}

GxLayerColor::GxLayerColor() {
    initWithColor({});
}

bool GxLayerColor::initWithColor(GxColor4B color) {
    setColor(color.rgb());
    setOpacity(color.a);
    return true;
}

bool GxLayerColor::initWithColor(GxColor4B color, float width, float height) {
    // The overload called below sets colour and opacity but no size.
    setContentSize({width, height});
    return initWithColor(color);
}

void GxLayerColor::draw(const GxTransform& nodeToTarget) {
    GxRenderer* renderer = GxRenderer::get();
    if (renderer->isDrawing() && getOpacity() != 0)
        renderer->drawQuad(
            gxMakeQuad(nodeToTarget, {{}, getContentSize()}, {}, gxPremultiplied(getColor(), getOpacity())), nullptr,
            blend_);
}

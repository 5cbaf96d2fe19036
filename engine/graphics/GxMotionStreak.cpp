/*
 * Remembers where the node has been and draws a ribbon through those places. Each update ages the
 * trail, drops what has faded and adds the present position if it is far enough from the last one.
 * Drawing joins neighbouring places with quads.
 */
#include "graphics/GxMotionStreak.h"

#include "graphics/GxRenderer.h"
#include "graphics/GxTextureCache.h"

#include <algorithm>

GxMotionStreak* GxMotionStreak::create(float fadeSeconds, float minSegment, float width, GxColor3B color,
                                       const std::string& file) {
    return gxCreate<GxMotionStreak>(fadeSeconds, minSegment, width, color, GxTextureCache::get()->addImage(file));
}

bool GxMotionStreak::init(float fadeSeconds, float minSegment, float width, GxColor3B color, GxTexture* texture) {
    fadeSeconds_ = fadeSeconds;
    minSegment_ = minSegment;
    width_ = width;
    texture_ = texture;
    setColor(color);
    return texture != nullptr;
}

void GxMotionStreak::setPosition(GxPoint position) {
    GxNode::setPosition(position);
    // Until a position has been set, update records nothing, so no ribbon starts at the default
    // position.
    placed_ = true;
}

void GxMotionStreak::onEnter() {
    GxNode::onEnter();
    scheduleUpdate();
}

void GxMotionStreak::update(float seconds) {
    for (Place& place : trail_)
        place.age += seconds;
    // Places are added at the back with age 0 and grow old together, so the faded ones are always
    // at the front.
    trail_.erase(trail_.begin(), std::find_if(trail_.begin(), trail_.end(),
                                              [this](const Place& place) { return place.age < fadeSeconds_; }));
    // Drawing divides by fadeSeconds_, so without a fade time no place may enter the trail.
    if (!placed_ || fadeSeconds_ <= 0)
        return;
    if (trail_.empty() || (getPosition() - trail_.back().position).length() >= minSegment_)
        trail_.push_back({getPosition()});
}

void GxMotionStreak::draw(const GxTransform& nodeToTarget) {
    GxRenderer* renderer = GxRenderer::get();
    if (!renderer->isDrawing() || trail_.size() < 2)
        return;

    // The picture lies with its width across the ribbon and its top at the tail.
    const std::size_t last = trail_.size() - 1;
    auto edgesAt = [&](std::size_t index) {
        // The direction at a place runs from its predecessor to its successor, and at the ends of
        // the trail the place itself stands in for the missing one. If both coincide, the edge
        // shrinks to a point instead of dividing by 0.
        const GxPoint heading = trail_[std::min(index + 1, last)].position - trail_[index ? index - 1 : 0].position;
        const float length = heading.length();
        const GxPoint across = length > 0 ? GxPoint(-heading.y, heading.x) * (width_ / 2 / length) : GxPoint();
        // Places are in the parent's space but nodeToTarget expects the node's, so the present
        // position is taken off.
        const GxPoint middle = trail_[index].position - getPosition();
        // At half the fade time, an opacity of 200 has come down to 100.
        const GxColor4B color = gxPremultiplied(getColor(), getOpacity() * (1 - trail_[index].age / fadeSeconds_));
        const float along = float(index) / last;
        return std::pair(GxVertex{nodeToTarget.apply(middle + across), {0, along}, color},
                         GxVertex{nodeToTarget.apply(middle - across), {1, along}, color});
    };
    auto older = edgesAt(0);
    for (std::size_t index = 1; index <= last; ++index) {
        const auto newer = edgesAt(index);
        renderer->drawQuad({older.first, older.second, newer.first, newer.second}, texture_, blend_);
        // Each quad starts with the edge on which the last one ended, so the ribbon has no gaps at
        // bends.
        older = newer;
    }
}

#pragma once

#include "graphics/GxQuad.h"
#include "graphics/GxTexture.h"
#include "scene/GxNode.h"

/// A ribbon along the places that its position has passed, fading from the tail.
class GxMotionStreak : public GxNode {
public:
    /// A place is kept when it is `minSegment` away from the last one. Null when the picture is missing.
    static GxMotionStreak* create(float fadeSeconds, float minSegment, float width, GxColor3B color,
                                  const std::string& file);
    using GxNode::init;
    bool init(float fadeSeconds, float minSegment, float width, GxColor3B color, GxTexture* texture);

    void setPosition(GxPoint position) override;
    void setBlendFunc(GxBlendFunc blend) { blend_ = blend; }
    GxTexture* getTexture() const { return texture_; }
    void reset() { trail_.clear(); }

    void onEnter() override;
    void update(float seconds) override;
    void draw(const GxTransform& nodeToTarget) override;

private:
    struct Place {
        GxPoint position; // In the parent.
        float age = 0;
    };

    std::vector<Place> trail_; // Oldest first.
    GxPointer<GxTexture> texture_;
    GxBlendFunc blend_;
    float fadeSeconds_ = 0;
    float minSegment_ = 0;
    float width_ = 0;
    bool placed_ = false;
};

/*
 * Builds the road once from a fixed number of segments with random scenery, then reuses them as
 * the race moves on. The sprite sheet must be loaded before the segments are made, because their
 * layout measures its pictures. After that, segments far behind are moved to the front, and those
 * outside the screen are hidden.
 */
#include "dino/racing/DinoDragRacing.h"

#include "base/GxRandom.h"
#include "base/GxText.h"
#include "storage/DiskDataManager.h"
#include "ui/Layout.h"

#include <algorithm>

namespace {

constexpr int kBanners = 12;
constexpr int kTrees = 2;

// The pictures are numbered from 1, so a count of 12 gives 1 to 12.
int randomNumber(int count) {
    return 1 + static_cast<int>(gxRandomBelow(count));
}

/// One segment with scenery of its own. It is made of frames of one sheet, so it costs no texture and one draw call.
GxNode* generateBG(float length) {
    GxNode* segment = GxNode::create();
    const auto add = [segment](const std::string& picture, float x, float y, int z) {
        return addSprite(segment, picture, {x, y}).anchor(0, 0.5f).z(z);
    };
    const auto sizeOf = [](const std::string& picture) { return GxSprite::createOrEmpty(picture)->getContentSize(); };
    const GxSize ground = sizeOf("sol.png");
    const float standWidth = sizeOf("tribune.png").width;

    // Keeps stands from overlapping: with ground tiles 100 wide and a stand of 250 at x 0, the
    // next one can stand at 300 at the earliest.
    float freeFrom = 0;
    // The minimum step of 16 keeps the loop moving even if the ground picture has no width.
    for (float x = 0; x < length; x += std::max(ground.width, 16.0f)) {
        if (gxRandomFraction() > 0.5f && x >= freeFrom && x + standWidth <= length) {
            add("tribune.png", x, 115, 0);
            freeFrom = x + standWidth;
        }
        add("champSol.png", x, 80, 1);
        const std::string tree = gxFormat("arbre%i.png", randomNumber(kTrees));
        const float treeX = x + 15 * gxRandomFraction() + 20;
        if (gxRandomFraction() > 0.4f && treeX + sizeOf(tree).width < length)
            add(tree, treeX, 95 + 10 * gxRandomFraction(), 2);
        add(gxFormat("banderole%02i.png", randomNumber(kBanners)), x, 67, 3);
        add("sol.png", x, ground.height / 2 - 1, 4);
    }
    return segment;
}

} // namespace

void DinoDragRacing::drawBG() {
    DiskDataManager::addSpriteFramesWithEncryptedFile("dino/ui/drag_racing/background.plist");
    roadStrip_ = addAt(raceNode_, GxSprite::create(), {kRoadLeft, -15}).anchor(0, 0).scale(kRoadScale).z(-1);
    for (int i = 0; i < kRoadSegments; ++i)
        segments_.emplace_back(addAt(roadStrip_, generateBG(kSegmentSpacing), {i * kSegmentSpacing, 0}).get());
    drawStartAndFinishLines();
}

/// The segments are a ring, so the road also lasts for the longest run-out.
void DinoDragRacing::showNearSegments() {
    const float left = roadStrip_->convertToNodeSpace({0, 0}).x;
    const float right = left + screenSize().width / kRoadScale;
    for (GxNode* segment : segments_) {
        // With 6 segments of 500, the one at 0 moves to 3000 once the left edge has passed 1000.
        if (segment->getPosition().x + 2 * kSegmentSpacing < left)
            segment->setPositionX(segment->getPosition().x + kRoadSegments * kSegmentSpacing);
        const float x = segment->getPosition().x;
        segment->setVisible(x <= right && x + kSegmentSpacing >= left);
    }
}

/*
 * Computes where things go on a piece of the window and adds them there, along with small readers
 * for pictures, alignment, text and tags. Bands become children of the piece and use its own
 * units. Gradients and pictures become its neighbours on the page, so they need the shown height
 * and middle, which include the piece's scale.
 */
#include "events/PageLayout.h"

#include "base/GxNumbers.h"
#include "base/GxSafeName.h"
#include "events/PelloController.h"
#include "ext/StringUtils.h"
#include "graphics/GxLayerGradient.h"
#include "storage/DiskDataManager.h"
#include "ui/Layout.h"

namespace PageLayout {

constexpr float kFrameWidth = 4;

GxSize innerSizeOf(const GxSprite& piece) {
    // The frame takes 4 on the left and 4 on the right, so a width of 200 leaves 192; the height
    // is not reduced.
    return {piece.getContentSize().width - 2 * kFrameWidth, piece.getContentSize().height};
}

float shownHeightOf(const GxSprite& piece) {
    return piece.getContentSize().height * piece.getScaleY();
}

GxPoint middleOf(const GxSprite& piece) {
    // A piece at y 300 with a height of 40 and a scale of 2 shows 80 high, so its middle is at
    // 260.
    return piece.getPosition() - GxPoint{0, shownHeightOf(piece) / 2};
}

GxSprite* addPieceBand(GxSprite& piece, GxColor4B color) {
    return addBand(&piece, innerSizeOf(piece), color.rgb(), centered()).opacity(color.a).z(1).tag(piece.getTag());
}

GxNode* addPieceGradient(const GxSprite& piece, float height, GxColor4B start, GxColor4B end, const RHDict& look) {
    const GxSize size{2 * innerSizeOf(piece).width, height};
    GxNode* layer = GxLayerGradient::create(start, end, look.getPoint("gradientVector", GxLayerGradient::kTopToBottom));
    layer->setContentSize(size);
    // The layer is anchored at its lower left corner, so half its size is taken off to centre it.
    return addAt(piece.getParent(), layer, middleOf(piece) - size.center() + GxPoint{0, 0.5f}).anchor(0, 0);
}

void addPiecePicture(const GxSprite& piece, GxSprite* picture) {
    addAt(piece.getParent(), picture, middleOf(piece)).scale(kPictureScale);
}

bool isAvailable(const std::string& name) {
    // The form of the name is tested first, so one that is not a plain path is never looked up.
    return gxIsPlainPath(name) && DiskDataManager::isFileAvailable(name);
}

GxSprite* loadPicture(const std::string& name) {
    GxSprite* picture = isAvailable(name) ? GxSprite::create(DiskDataManager::getFullPathForFile(name)) : nullptr;
    return picture ? GxSpriteExt::useAliasTexParams(picture) : nullptr;
}

GxTextAlignment alignmentOf(const RHDict& text, GxTextAlignment fallback) {
    const std::string name = text.getString("alignment");
    if (name == "left")
        return GxTextAlignment::Left;
    if (name == "right")
        return GxTextAlignment::Right;
    return name == "center" ? GxTextAlignment::Center : fallback;
}

std::string trimmed(std::string text) {
    if (StringUtils::hasSuffix(text, " ") && !StringUtils::hasPrefix(text, "&") && !StringUtils::hasPrefix(text, " &"))
        text.pop_back();
    return text;
}

void applyTag(GxNode* node, const RHDict& element) {
    if (!element.hasObject("tag"))
        return;
    // The shift keeps tags from the data at or above the first identifier when they are not
    // negative: tag 3 becomes that number plus 3. Node and controller must share the result, so it
    // is read back from the node.
    node->setTag(gxSaturatedSum(element.getInt("tag"), PelloController::kFirstNodeIdentifier));
    PelloController::get()->addNode(node, node->getTag());
}

} // namespace PageLayout

/*
 * Draws a node into an off-screen canvas, then shows that canvas on a mesh of quads whose corners
 * may have been moved. The node holds the grid, and the grid keeps its vertices row by row in one
 * list, beside rest positions that are worked out from column and row. Moving a vertex shifts
 * where a piece of the picture lands, not which piece is shown.
 */
#include "graphics/GxGrid.h"

#include "graphics/GxRenderTexture.h"
#include "graphics/GxRenderer.h"
#include "scene/GxDirector.h"
#include "scene/GxView.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kMaxDivisions = 256;
constexpr float kEyeDistance = 300; // Points above the middle of the mesh.
constexpr float kNearestDistance = 30;

} // namespace

GxGrid* GxGrid::attach(GxNode* node, int columns, int rows) {
    if (!node)
        return nullptr;
    const GxSize size = node->getContentSize();
    const GxSize area = GxRect({}, size).isEmpty() ? GxDirector::get()->getWinSize() : size;
    node->grid_ = GxPointer<GxObject>::adopt(new GxGrid(area, columns, rows));
    return of(node);
}

void GxGrid::detach(GxNode* node) {
    if (node)
        node->grid_ = nullptr;
}

GxGrid* GxGrid::of(const GxNode* node) {
    return node ? static_cast<GxGrid*>(node->grid_.data()) : nullptr;
}

// At least 1, so that `getOriginalVertex` can't divide by zero. Four columns and three rows give 5
// * 4 = 20 vertices, and column 2 of row 1 is at 1 * 5 + 2 = 7.
GxGrid::GxGrid(GxSize area, int columns, int rows)
    : area_(area), columns_(std::clamp(columns, 1, kMaxDivisions)), rows_(std::clamp(rows, 1, kMaxDivisions)) {
    for (int row = 0; row <= rows_; ++row)
        for (int column = 0; column <= columns_; ++column)
            vertices_.push_back(getOriginalVertex(column, row));
}

GxGrid::~GxGrid() = default;

GxGridVertex GxGrid::getOriginalVertex(int column, int row) const {
    return {area_.width * column / columns_, area_.height * row / rows_};
}

GxGridVertex GxGrid::getVertex(int column, int row) const {
    return contains(column, row) ? vertices_[row * (columns_ + 1) + column] : getOriginalVertex(column, row);
}

void GxGrid::setVertex(int column, int row, GxGridVertex vertex) {
    if (contains(column, row))
        vertices_[row * (columns_ + 1) + column] = vertex;
}

bool GxGrid::contains(int column, int row) const {
    return column >= 0 && column <= columns_ && row >= 0 && row <= rows_;
}

void GxGrid::draw(GxNode& node, const GxTransform& nodeToTarget) {
    // If the visit leads to a `detach`, the grid would otherwise be deleted in the middle of
    // drawing.
    const GxPointer<GxGrid> keepAlive(this);
    const bool isSeen = GxRenderer::get()->isDrawing();
    if (isSeen && !canvas_)
        canvas_ = GxRenderTexture::create(std::ceil(area_.width), std::ceil(area_.height),
                                          std::ceil(GxView::get()->getScale()));
    if (!isSeen || !canvas_) {
        node.visitWithChildren(nodeToTarget);
        return;
    }
    canvas_->beginWithClear(0, 0, 0, 0);
    // Drawn in the node's own coordinates; `nodeToTarget` comes in with the mesh.
    node.visitWithChildren({});
    canvas_->end();
    drawMesh(nodeToTarget);
}

void GxGrid::drawMesh(const GxTransform& nodeToTarget) const {
    GxTexture* texture = canvas_->getTexture();
    auto corner = [&](int column, int row) {
        const GxGridVertex moved = getVertex(column, row);
        const GxGridVertex original = getOriginalVertex(column, row);
        // At z = 150 this is 300 / 150 = 2, twice as far from the middle. From z = 270 on the
        // divisor stays at 30, so a point at or behind the eye neither divides by zero nor flips
        // over.
        const float nearness = kEyeDistance / std::max(kEyeDistance - moved.z, kNearestDistance);
        const GxPoint seen = area_.center() + (GxPoint(moved.x, moved.y) - area_.center()) * nearness;
        return GxVertex{nodeToTarget.apply(seen), texture->toTexCoords(GxPoint(original.x, original.y)),
                        gxPremultiplied(kGxWhite, 255)};
    };
    for (int row = 0; row < rows_; ++row)
        for (int column = 0; column < columns_; ++column)
            GxRenderer::get()->drawQuad(
                {corner(column, row), corner(column + 1, row), corner(column, row + 1), corner(column + 1, row + 1)},
                texture);
}

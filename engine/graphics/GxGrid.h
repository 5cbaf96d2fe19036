#pragma once

#include "base/GxGeometry.h"
#include "base/GxPointer.h"

#include <vector>

class GxNode;
class GxRenderTexture;

struct GxGridVertex {
    float x = 0, y = 0;
    float z = 0; // Towards the viewer.
};

/// Bends a node: the node and its children are drawn off screen, and shown on a mesh whose points can be moved.
/// The mesh covers the node's content rectangle (the window, for a node without a size), in the node's coordinates.
class GxGrid final : public GxObject {
public:
    /// Gives the node an undistorted grid in place of the one it had. Null for null.
    static GxGrid* attach(GxNode* node, int columns, int rows);
    static void detach(GxNode* node);
    /// Null when the node has none.
    static GxGrid* of(const GxNode* node);
    GxGrid(GxSize area, int columns, int rows);
    ~GxGrid() override;

    int getColumns() const { return columns_; }
    int getRows() const { return rows_; }
    // Columns and rows count from the lower left corner, their numbers included. Others are ignored.
    GxGridVertex getOriginalVertex(int column, int row) const;
    GxGridVertex getVertex(int column, int row) const;
    void setVertex(int column, int row, GxGridVertex vertex);

    /// From the node's `visit`, in place of its own drawing.
    void draw(GxNode& node, const GxTransform& nodeToTarget);

private:
    bool contains(int column, int row) const;
    void drawMesh(const GxTransform& nodeToTarget) const;

    GxSize area_;
    int columns_;
    int rows_;
    std::vector<GxGridVertex> vertices_;
    GxPointer<GxRenderTexture> canvas_;
};

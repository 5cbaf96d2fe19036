#pragma once

#include "base/GxWeakRef.h"
#include "scene/GxNode.h"

/// Lines nodes up from its origin, to the right or downwards, each centred on the line.
class LayoutContainer : public GxNode {
public:
    enum LAYOUT_TYPE { LAYOUT_HORIZONTAL = 0, LAYOUT_VERTICAL = 1 };

    static LayoutContainer* create() { return gxCreate<LayoutContainer>(); }
    /// A node without a parent becomes its child.
    void addToLayout(GxNode* node);
    void orderLayout(LAYOUT_TYPE type, int spacing);
    /// Of the last line-up. Across the line it is that of the last item.
    GxSize getContentSize() const override { return size_; }

private:
    std::vector<GxWeakRef<GxNode>> items_;
    GxSize size_;
};

/*
 * Lines up the nodes it was given, in the order of adding, and measures the line. Nodes that have
 * since been destroyed leave no gap.
 */
#include "ui/LayoutContainer.h"

void LayoutContainer::addToLayout(GxNode* node) {
    items_.emplace_back(node);
    if (!node->getParent())
        addChild(node);
}

// Widths 40 and 60 with spacing 10 give middles at 20 and 80 and a total width of 110, without
// spacing after the last.
void LayoutContainer::orderLayout(LAYOUT_TYPE type, int spacing) {
    size_ = {};
    float start = 0;
    for (GxNode* item : items_) {
        if (!item)
            continue;
        const GxSize size = item->getContentSize();
        if (type == LAYOUT_HORIZONTAL) {
            item->setPosition({start + size.width / 2, 0});
            size_ = {start + size.width, size.height};
            start = size_.width + spacing;
        } else {
            item->setPosition({0, -start - size.height / 2});
            size_ = {size.width, start + size.height};
            start = size_.height + spacing;
        }
    }
}

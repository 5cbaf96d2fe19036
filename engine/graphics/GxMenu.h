#pragma once

#include "base/GxWeakRef.h"
#include "scene/GxLayer.h"

#include <functional>

/// A label that grows while it is pressed and calls back when it is let go.
class GxMenuItemLabel : public GxNode {
public:
    using Callback = std::function<void(GxObject* sender)>;

    /// Null without a label.
    static GxMenuItemLabel* create(GxNode* label, Callback callback);
    using GxNode::init;
    bool init(GxNode* label, Callback callback);

    void setSelected(bool selected);
    void activate();

private:
    GxPointer<GxNode> label_;
    Callback callback_;
    bool selected_ = false;
};

/// Hands touches to its items. It starts in the middle of the window.
class GxMenu : public GxLayer {
public:
    static constexpr int kTouchPriority = -128;

    /// Null items are skipped.
    static GxMenu* create(const std::vector<GxMenuItemLabel*>& items);
    using GxLayer::init;
    bool init(const std::vector<GxMenuItemLabel*>& items);

    /// One below the other, centred on the menu's position.
    void alignItemsVertically(float padding = 5);

    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchMoved(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;
    void onTouchCancelled(const GxTouch& touch) override;

private:
    GxMenuItemLabel* itemAt(const GxTouch& touch) const;
    void select(GxMenuItemLabel* item);

    GxWeakRef<GxMenuItemLabel> selected_;
};

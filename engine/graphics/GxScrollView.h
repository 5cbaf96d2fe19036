#pragma once

#include "base/GxWeakRef.h"
#include "scene/GxLayer.h"

class GxScrollView;

class GxScrollViewDelegate {
public:
    virtual ~GxScrollViewDelegate() = default;

    virtual void scrollViewDidScroll(GxScrollView* view) = 0;
    /// The finger has lifted where it came down, inside the view.
    virtual void scrollViewWasTapped(GxScrollView* view, const GxTouch& touch) {}
};

/// A window onto a larger container, which the finger drags and flings. Its own content size is the visible size.
/// It listens at priority 0 and doesn't swallow.
class GxScrollView : public GxLayer {
public:
    enum class Direction { Horizontal, Vertical, Both };

    static GxScrollView* create(GxSize viewSize);
    using GxLayer::init;
    bool init(GxSize viewSize);

    /// What scrolls is added to this node.
    GxNode* getContainer() const { return container_; }
    void setContainerSize(GxSize size) { container_->setContentSize(size); }
    GxSize getViewSize() const { return getContentSize(); }
    void setDirection(Direction direction) { direction_ = direction; }
    void setDelegate(GxScrollViewDelegate* delegate) { delegate_ = delegate; }

    /// The container's lower left corner in the view. It is taken as given, also beyond the ends, and ends a fling.
    void setContentOffset(GxPoint offset);
    GxPoint getContentOffset() const { return container_->getPosition(); }
    bool isDragging() const { return dragging_ && isTouchEnabled(); }

    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchMoved(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;
    void onTouchCancelled(const GxTouch& touch) override;
    void onExit() override;
    void visit(const GxTransform& parentToTarget) override;

private:
    void moveContainer(GxPoint offset);
    GxPoint alongDirection(GxPoint step) const;
    GxPoint nearestRestingOffset() const;
    void glide(float seconds);

    GxPointer<GxNode> container_;
    GxWeakRef<GxScrollViewDelegate> delegate_;
    Direction direction_ = Direction::Both;
    GxPoint velocity_; // Points a second.
    std::uint64_t lastMoveFrame_ = 0;
    bool dragging_ = false;
};

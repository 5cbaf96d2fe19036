#pragma once

#include "base/GxGeometry.h"
#include "base/GxMethod.h"
#include "base/GxPointer.h"

#include <vector>

class GxAction;
struct GxTouch;

/// A repeat count that never runs out.
constexpr unsigned kGxRepeatForever = ~0u;

/// An element of the scene tree. Origin bottom left, y up, in points. Colour and opacity don't pass on to children.
class GxNode : public GxObject {
public:
    static constexpr int kNoTag = -1;

    static GxNode* create();
    ~GxNode() override;
    virtual bool init();

    // Place and shape
    virtual void setPosition(GxPoint position);
    void setPositionX(float x) { setPosition({x, position_.y}); }
    void setPositionY(float y) { setPosition({position_.x, y}); }
    GxPoint getPosition() const { return position_; }
    void setAnchorPoint(GxPoint anchor);
    /// A node that ignores its anchor is placed by its lower left corner; the anchor is only its pivot.
    void setIgnoresAnchorForPosition(bool ignores);
    virtual void setContentSize(GxSize size);
    virtual GxSize getContentSize() const { return contentSize_; }
    virtual void setScale(float scale) { setScale(scale, scale); }
    void setScale(float x, float y);
    void setScaleX(float x) { setScale(x, scaleY_); }
    void setScaleY(float y) { setScale(scaleX_, y); }
    float getScale() const { return scaleX_; }
    float getScaleX() const { return scaleX_; }
    float getScaleY() const { return scaleY_; }
    /// Degrees, clockwise.
    void setRotation(float degrees);
    float getRotation() const { return rotation_; }
    void setSkewX(float degrees);
    void setSkewY(float degrees);
    float getSkewX() const { return skewX_; }
    float getSkewY() const { return skewY_; }
    /// The turn about the vertical axis through the anchor, drawn as a horizontal squeeze.
    void setOrbitAngle(float degrees);
    float getOrbitAngle() const { return orbitAngle_; }
    /// Stored only: drawing goes by z-order.
    void setVertexZ(float depth) { vertexZ_ = depth; }

    // Look
    virtual void setVisible(bool visible) { visible_ = visible; }
    bool isVisible() const { return visible_; }
    /// Neither this node nor an ancestor is invisible or scaled to 0.
    bool isShown() const;
    virtual void setColor(GxColor3B color) { color_ = color; }
    GxColor3B getColor() const { return color_; }
    virtual void setOpacity(std::uint8_t opacity) { opacity_ = opacity; }
    std::uint8_t getOpacity() const { return opacity_; }

    // Marks
    void setTag(int tag) { tag_ = tag; }
    int getTag() const { return tag_; }
    void setUserObject(GxObject* object) { userObject_ = object; }
    GxObject* getUserObject() const { return userObject_; }

    // Tree. Null children are skipped; a child that has a parent already is reported and left there.
    void addChild(GxNode* child);
    void addChild(GxNode* child, int zOrder);
    void addChild(GxNode* child, int zOrder, int tag);
    /// With clean-up the subtree's actions and timers stop; without they wait for its next entry.
    void removeChild(GxNode* child, bool cleanup = true);
    void removeChildByTag(int tag, bool cleanup = true);
    void removeAllChildren(bool cleanup = true);
    virtual void removeFromParentAndCleanup(bool cleanup);
    void removeFromParent() { removeFromParentAndCleanup(true); }
    /// Negative is behind the parent's own picture. Equal ones are drawn in the order of adding.
    void setZOrder(int zOrder);
    int getZOrder() const { return zOrder_; }
    GxNode* getParent() const { return parent_; }
    /// A snapshot in drawing order: the tree may change while it is walked.
    std::vector<GxPointer<GxNode>> getChildren() const;
    std::size_t getChildCount() const { return children_.size(); }
    /// In drawing order; null when out of range.
    GxNode* getChildAt(std::size_t index) const;
    GxNode* getChildByTag(int tag) const;

    // Coordinates
    GxTransform getNodeToParentTransform() const;
    GxTransform getNodeToWorldTransform() const;
    /// The content rectangle as it lies in the parent.
    virtual GxRect getBoundingBox() const;
    GxPoint convertToWorldSpace(GxPoint point) const;
    /// Under a scale of 0 the result is far away from everything.
    GxPoint convertToNodeSpace(GxPoint worldPoint) const;
    GxPoint convertTouchToNodeSpace(const GxTouch& touch) const;

    // Life. Overrides call these too.
    virtual void onEnter();
    virtual void onEnterTransitionDidFinish();
    virtual void onExit();
    virtual void cleanup();
    bool isRunning() const { return running_; }

    // Actions and timers run from the enter step to the exit step; started earlier, they wait.
    GxAction* runAction(GxAction* action);
    GxAction* runAction(GxAction* action, int tag);
    void stopAction(GxAction* action);
    void stopActionByTag(int tag);
    void stopAllActions();
    GxAction* getActionByTag(int tag) const;
    std::size_t numberOfRunningActions() const;
    /// See `GxScheduler::schedule`.
    void schedule(GxSelector selector, float interval = 0, unsigned repeat = kGxRepeatForever, float delay = 0);
    void scheduleOnce(GxSelector selector, float delay) { schedule(selector, 0, 0, delay); }
    void unschedule(GxSelector selector);
    bool isScheduled(GxSelector selector) const;
    /// Calls `update` every frame.
    void scheduleUpdate() { schedule(&GxNode::update); }
    void unscheduleUpdate() { unschedule(&GxNode::update); }
    void unscheduleAllSelectors();
    virtual void update(float seconds) {}
    void pauseSchedulerAndActions();
    void resumeSchedulerAndActions();

    // Drawing. The transforms lead to the points of the screen or the off-screen target.
    /// Draws the subtree. `visit({})` draws a node by hand, as if it had no parent.
    virtual void visit(const GxTransform& parentToTarget);
    virtual void draw(const GxTransform& nodeToTarget) {}

private:
    friend class GxGrid;

    void enterChild(GxNode* child);
    void exitChild(GxNode* child);
    void sortChildren() const;
    void updateShape() const;
    void visitWithChildren(const GxTransform& nodeToTarget);

    // What actions change comes first, so that it lies close together.
    GxPoint position_;
    float scaleX_ = 1;
    float scaleY_ = 1;
    float rotation_ = 0;
    mutable bool shapeChanged_ = false;
    mutable bool childrenUnsorted_ = false;
    bool visible_ = true;
    bool running_ = false;
    bool entranceFinished_ = false;
    bool enteredByParent_ = false; // Keeps enter and exit steps in pairs, whatever their overrides do.
    bool ignoresAnchor_ = false;
    GxColor3B color_ = kGxWhite;
    std::uint8_t opacity_ = 255;
    mutable GxTransform shape_; // Node to parent, without the position.
    int zOrder_ = 0;
    int nextToVisit_ = -1; // Kept up to date by removals while the children are drawn; -1 at other times.
    mutable std::vector<GxNode*> children_;
    GxNode* parent_ = nullptr;
    std::uint64_t arrival_ = 0;
    GxPoint anchor_;
    GxSize contentSize_;
    float skewX_ = 0;
    float skewY_ = 0;
    float orbitAngle_ = 0;
    float vertexZ_ = 0;
    int tag_ = kNoTag;
    GxPointer<GxObject> userObject_;
    GxPointer<GxObject> grid_;
};

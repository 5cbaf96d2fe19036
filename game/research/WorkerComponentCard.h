#pragma once

#include "base/GxWeakRef.h"
#include "ext/RHDict.h"
#include "ext/TargetedTouchHandlerCapture.h"
#include "graphics/GxSprite.h"
#include "scene/GxTouch.h"
#include "scene/GxTouchDispatcher.h"

class WorkerCraftingMenu;

/// A worker on the pedestal of his rarity; a dark shape while the player lacks him.
class WorkerComponentCard : public GxNode {
public:
    /// With `available` he counts as owned.
    static WorkerComponentCard* create(GxNode* owner, const RHDict& workerData, bool available);
    using GxNode::init;
    bool init(GxNode* owner, const RHDict& workerData, bool available);

    GxDictionary* getWorkerData() const { return workerData_; }
    GxSprite* getBackground() const { return background_; }
    GxSprite* getWorkerSprite() const { return workerSprite_; }
    bool isAvailable() const { return available_; }
    /// Unscaled.
    GxSize getSize() const { return background_->getContentSize(); }
    void updateWorkerSprite();

private:
    RHDict workerData_;
    GxWeakRef<GxSprite> background_, workerSprite_;
    bool available_ = false;
};

/// A recipe's component. A tap shows the worker's details, or where to get him.
class WorkerRecipeComponentCard : public WorkerComponentCard, public GxTouchDelegate {
public:
    static WorkerRecipeComponentCard* create(WorkerCraftingMenu* menu, GxDictionary* component);
    using WorkerComponentCard::init;
    bool init(WorkerCraftingMenu* menu, GxDictionary* component);

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;

private:
    GxWeakRef<WorkerCraftingMenu> menu_;
    TargetedTouchHandlerCapture touchCapture_{this, 1, /*swallows*/ false};
};

#pragma once

#include "base/GxWeakRef.h"
#include "ext/RHDict.h"
#include "ext/TargetedTouchHandlerCapture.h"
#include "graphics/GxSprite.h"
#include "scene/GxTouch.h"
#include "scene/GxTouchDispatcher.h"

class Worker;
class WorkerCraftingMenu;

/// A worker on the pedestal of his rarity; a dark shape while the player lacks him.
class WorkerComponentCard : public GxNode {
public:
    /// He is shown as owned when he is, and always with `available`.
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

/// A recipe's component: the worker whom it uses up, with his WF, or a dark shape for one who is missing. A tap shows
/// his details, or where to get him.
class WorkerRecipeComponentCard : public WorkerComponentCard, public GxTouchDelegate {
public:
    static WorkerRecipeComponentCard* create(WorkerCraftingMenu* menu, GxDictionary* component, Worker* worker);
    using WorkerComponentCard::init;
    bool init(WorkerCraftingMenu* menu, GxDictionary* component, Worker* worker);

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;

private:
    GxWeakRef<WorkerCraftingMenu> menu_;
    GxWeakRef<Worker> worker_;
    TargetedTouchHandlerCapture touchCapture_{this, 1, /*swallows*/ false};
};

#include "research/WorkerComponentCard.h"

#include "base/GxText.h"
#include "ext/GxAfter.h"
#include "research/WorkerCraftingMenu.h"
#include "ui/Layout.h"
#include "workers/Worker.h"
#include "workers/WorkerManager.h"
#include "workers/WorkerPortrait.h"

#include <algorithm>

namespace {

constexpr int kHighestRarity = 8;
constexpr float kSecondsUntilPictureRetry = 2;

} // namespace

WorkerComponentCard* WorkerComponentCard::create(GxNode* owner, const RHDict& workerData, bool available) {
    const bool isOwned = available || WorkerManager::get()->hasWorker(workerData.getString("name"));
    return gxCreate<WorkerComponentCard>(owner, workerData, isOwned);
}

bool WorkerComponentCard::init(GxNode* owner, const RHDict& workerData, bool available) {
    workerData_ = workerData;
    available_ = available;
    const int rarity = std::clamp(workerData_.getInt("rarity"), 1, kHighestRarity);
    const std::string pedestal = available_ ? gxFormat("workerCraftingMenuSocle%d.png", rarity)
                                            : gxFormat("workerCraftingMenuSocleLocked%d.png", rarity);
    background_ = addSprite(this, pedestal, {0, 0});
    updateWorkerSprite();
    return true;
}

void WorkerComponentCard::updateWorkerSprite() {
    discard(workerSprite_);
    WorkerManager& workers = *WorkerManager::get();
    GxSprite* figure = workers.getWorkerSpriteForWorkerData(workerData_, !available_);
    if (!workers.isAllDataAvailable(workerData_))
        gxAfter(this, kSecondsUntilPictureRetry, &WorkerComponentCard::updateWorkerSprite);
    if (!figure)
        return;
    workerSprite_ = addAt(background_, figure, ofParent(0.5f, 0.54f)).scale(1.8f * figure->getScale());
    if (const GxPointer<GxNode> hammer = takeHammer(figure))
        hammer->cleanup();
}

WorkerRecipeComponentCard* WorkerRecipeComponentCard::create(WorkerCraftingMenu* menu, GxDictionary* component,
                                                             Worker* worker) {
    return gxCreate<WorkerRecipeComponentCard>(menu, component, worker);
}

bool WorkerRecipeComponentCard::init(WorkerCraftingMenu* menu, GxDictionary* component, Worker* worker) {
    menu_ = menu;
    worker_ = worker;
    WorkerComponentCard::init(menu, component, /*available*/ worker);
    if (worker)
        addAt(getBackground(), WorkerManager::getWfLabelForValue(WorkerManager::computeWfForWorker(worker)),
              ofParent(0.62f, 0))
            .scale(0.9f);
    return true;
}

void WorkerRecipeComponentCard::onEnter() {
    touchCapture_.capture();
    WorkerComponentCard::onEnter();
}

void WorkerRecipeComponentCard::onExit() {
    touchCapture_.release();
    WorkerComponentCard::onExit();
}

bool WorkerRecipeComponentCard::onTouchBegan(const GxTouch& touch) {
    return menu_ && menu_->acceptsTouches() && GxSpriteExt::doStandardCheck(getBackground(), touch);
}

void WorkerRecipeComponentCard::onTouchEnded(const GxTouch& touch) {
    if (onTouchBegan(touch))
        WorkerManager::get()->showNeedThisWorker(getWorkerData(), worker_, menu_);
}

#pragma once

#include "research/LaboratoryPieces.h"
#include "research/Recipe.h"
#include "research/WorkerCraftingManager.h"

class PartialWorkerSprite;

/// The worker takes shape in a capsule. When he is done, the crafting menu takes this screen's place.
class CraftingProgressMenu : public LaboratoryScreen, public WorkerCraftingListener {
public:
    /// Pushes this screen, or the crafting menu when no crafting runs.
    static void open();
    // Only while a crafting runs.
    static GxScene* scene();
    static CraftingProgressMenu* create();
    bool init() override;

    void onEnter() override;
    void onExit() override;

    void onCraftingFinished(Recipe* recipe, bool finished) override;
    void onCraftingStarted(Recipe* recipe) override {}
    void onCraftingComputed(Recipe* recipe) override { updateDetails(); }

private:
    void buildBackground();
    void addWorker();
    void addCaptions();
    void addFinishButton();
    void updateDetails();
    void makeBubbles();
    void offerToFinishNow();
    void validateSpeedUp();
    void validateSkipTime();

    GxPointer<Recipe> recipe_;
    GxWeakRef<GxSprite> screenSprite_, capsuleSprite_;
    GxWeakRef<PartialWorkerSprite> partialWorkerSprite_;
    GxWeakRef<CountdownBar> countdown_;
};

#pragma once

#include "ext/RHDict.h"
#include "ui/Window.h"

class GxScene;

/// The scene that presents a worker whom the player has just won.
class WorkerReveal : public MenuScreen {
public:
    /// A new worker is announced first; otherwise everything shows at once.
    static GxScene* scene(GxDictionary* workerData, bool isNewWorker);
    WorkerReveal();
    ~WorkerReveal() override;
    bool init() override;
    void exitMenu() override;

private:
    void makeWorkerEnter(const RHDict& workerData, bool isNewWorker);
    void drawBackground();
    void drawBanner();
    void drawWorker();
    void dropHammer();
    void displayName();
    void displayButton();
    void drawShareReward();
    void share();
    void postOnFB();
    void leaveForFusion();

    RHDict workerData_;
    GxWeakRef<GxSprite> workerSprite_, shareButton_;
    float workerScale_ = 1;
};

#pragma once

#include "quests/TutorialMenuDelegate.h"
#include "ui/Window.h"
#include "workers/Fusion.h"

#include <optional>

class TutorialMenu;
class WorkerDetails;

/// Shows what a worker's duplicates would make of him, and fuses them for coins.
class FuseWorkerWindow : public PopupWindow, public TutorialMenuDelegate {
public:
    /// The details window may be null: one is then opened on the result.
    static FuseWorkerWindow* create(Worker* worker, WorkerDetails* detailsWindow);
    FuseWorkerWindow();
    using PopupWindow::init;
    bool init(Worker* worker, WorkerDetails* detailsWindow);

    void onEnter() override;
    void performTutorialActionByName(const std::string& action) override;

private:
    GxNode* drawBg();
    void drawWorkers(GxNode* content, const RHDict& record);
    void drawPriceButton(GxNode* content);
    void pay();
    void startFusion();
    WorkerDetails* showSurvivor();

    std::optional<Fusion> fusion_;
    GxWeakRef<WorkerDetails> detailsWindow_;
    GxWeakRef<TutorialMenu> tutorialMenu_;
    float halfWidth_ = 0, halfHeight_ = 0;
};

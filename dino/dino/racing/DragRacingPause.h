#pragma once

#include "dino/racing/RacingPopup.h"

struct PauseParams : RacingPopupParams {
    std::function<void()> onResume;
    /// What the other two choices cost.
    std::string warning;
};

/// Go on, retry or quit. It takes `PauseParams`.
class DragRacingPause : public RacingPopup {
public:
    static DragRacingPause* create() { return gxCreate<DragRacingPause>(); }

private:
    void internalInit(GxNode* content, const RacingPopupParams& params) override;
};

#include "ui/EventPrompt.h"

#include "base/GxLog.h"

EventPrompt* EventPrompt::createNewFeatureCrafting() {
    GX_NOT_BUILT();
    return nullptr;
}

EventPrompt* EventPrompt::createNewFeatureRestRoom() {
    GX_NOT_BUILT();
    return nullptr;
}

EventPrompt* EventPrompt::createForGetMoreCash() {
    GX_NOT_BUILT();
    return nullptr;
}

EventPrompt* EventPrompt::createForNoMoreDonuts() {
    GX_NOT_BUILT();
    return nullptr;
}

EventPrompt* EventPrompt::createForTimeHasChanged() {
    GX_NOT_BUILT();
    return nullptr;
}

EventPrompt* EventPrompt::createForNoInternet() {
    GX_NOT_BUILT();
    return nullptr;
}

EventPrompt* EventPrompt::createForExitGame() {
    GX_NOT_BUILT();
    return nullptr;
}

#include "research/ResearchManager.h"

#include "base/GxLog.h"
#include "storage/SharedManager.h"

ResearchManager* ResearchManager::get() {
    return SharedManager<ResearchManager>::get();
}

void ResearchManager::saveData() {
    GX_NOT_BUILT();
}

void ResearchManager::loadData() {
    GX_NOT_BUILT();
}

float ResearchManager::getValueForTechName(const std::string& name) const {
    GX_NOT_BUILT();
    return 0;
}

bool ResearchManager::isTechnologyAcquired(const std::string& name, int level) const {
    GX_NOT_BUILT();
    return false;
}

int ResearchManager::getMaxWorkerPerCar() const {
    GX_NOT_BUILT();
    return 0;
}

bool ResearchManager::isResearchActive() const {
    GX_NOT_BUILT();
    return false;
}

void ResearchManager::resetCurrentResearch() {
    GX_NOT_BUILT();
}

int ResearchManager::getNotificationNumberForResearchMenu() const {
    GX_NOT_BUILT();
    return 0;
}

int ResearchManager::getNumberOfTotalResearch() const {
    GX_NOT_BUILT();
    return 0;
}

int ResearchManager::getNumberOfTotalCompleteResearch() const {
    GX_NOT_BUILT();
    return 0;
}

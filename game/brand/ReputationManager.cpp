#include "brand/ReputationManager.h"

#include "base/GxLog.h"
#include "storage/SharedManager.h"

namespace {

constexpr std::size_t kGroupLength = 3;

} // namespace

ReputationManager* ReputationManager::get() {
    return SharedManager<ReputationManager>::get();
}

std::string ReputationManager::returnAmericanString(std::string digits) {
    for (std::size_t groupEnd = digits.size(); groupEnd > kGroupLength; groupEnd -= kGroupLength)
        digits.insert(groupEnd - kGroupLength, 1, ' ');
    return digits;
}

void ReputationManager::saveData() {
    GX_NOT_BUILT();
}

void ReputationManager::loadData() {
    GX_NOT_BUILT();
}

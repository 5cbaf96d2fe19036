#include "shops/CommercialShop.h"

#include "base/GxNumbers.h"
#include "ext/GxForeach.h"
#include "ext/RHArray.h"
#include "ext/RHDict.h"
#include "player/Player.h"

namespace {

bool isFilled(const RHDict& job) {
    return job.hasObject("assignedEmployee");
}

} // namespace

int CommercialShop::getCurrentBenefit(const std::string& kind) const {
    int percent = 0;
    for (const RHDict job : GxForeach<GxDictionary>(employeeData_)) {
        if (isFilled(job) && job.getString("targetBenefit") == kind)
            percent = gxSaturatedSum(percent, job.getInt("benefit"));
    }
    return percent;
}

int CommercialShop::getNumberOfCurrentEmployee() const {
    int count = 0;
    for (GxDictionary* job : GxForeach<GxDictionary>(employeeData_))
        count += isFilled(job);
    return count;
}

void CommercialShop::hireUserId(const std::string& userId, int jobIndex, const std::string& friendType) {
    Player* player = Player::get();
    const RHDict job = RHArray(employeeData_).getDictionaryAt(jobIndex);
    const RHDict person = player->getDictionaryOfFriendNumber(userId, friendType);
    if (job.isNull() || person.count() == 0)
        return;

    job.setDictionary("assignedEmployee", person);
    player->addFriendEmployee(person, job.getLocalizedString("title"), getLocalizedShopName());
    player->setShallSavePlayerData(true);
    if (isCollectable())
        updateCollectBenefit();
}

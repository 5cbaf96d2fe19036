/*
 * Keeps count of a shop's jobs and fills them. Each job is a dictionary in employeeData_ that
 * counts as taken once it holds an object under kEmployee, and the totals are worked out from that
 * list at each call, so there is no stored sum to keep in step. hireUserId looks up job and
 * person, lets makeRoom choose the job to fill, then writes the person into it, tells the player
 * and asks for a save.
 */
#include "shops/CommercialShop.h"

#include "base/GxNumbers.h"
#include "ext/GxForeach.h"
#include "ext/RHArray.h"
#include "ext/RHDict.h"
#include "player/Player.h"

namespace {

constexpr const char* kEmployee = "assignedEmployee";

bool isFilled(const RHDict& job) {
    return job.hasObject(kEmployee);
}

/// Several friends may have said yes to the same offer. Who finds the job taken gets the next free one, and only in a
/// full shop the place of the first, who then can be hired again.
RHDict makeRoom(const RHDict& wanted, const GxArray* jobs) {
    if (!isFilled(wanted))
        return wanted;
    for (const RHDict job : GxForeach<GxDictionary>(jobs)) {
        if (!isFilled(job))
            return job;
    }
    // With jobs A and B both taken and A wanted, A's employee leaves the worker pool here. A still
    // names him when it is returned, and hireUserId then overwrites the entry.
    Player* player = Player::get();
    const std::string former = wanted.getDictionaryEx(kEmployee).getString("id");
    player->getFriendsWorkerPool()->removeObject(player->getFriendEmployeeDic(former));
    return wanted;
}

} // namespace

int CommercialShop::getCurrentBenefit(const std::string& kind) const {
    int percent = 0;
    for (const RHDict job : GxForeach<GxDictionary>(employeeData_)) {
        // Benefits of one kind add up: two taken jobs with 10 and 15 for "coins" give 25, while a
        // free job adds nothing.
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
    const RHDict wanted = RHArray(employeeData_).getDictionaryAt(jobIndex);
    const RHDict person = player->getDictionaryOfFriendNumber(userId, friendType);
    // This has to come before makeRoom, which may already remove a former employee from the pool.
    if (wanted.isNull() || person.count() == 0)
        return;

    const RHDict job = makeRoom(wanted, employeeData_);
    job.setDictionary(kEmployee, person);
    player->addFriendEmployee(person, job.getLocalizedReference("title"),
                              RHDict(getGeneralDataDicitonnary()).getLocalizedReference("name"));
    player->setShallSavePlayerData(true);
    // The new employee may change the benefit, so a collectable shop works it out again once the
    // job is filled.
    if (isCollectable())
        updateCollectBenefit();
}

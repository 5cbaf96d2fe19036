#include "online/GameServices.h"

#include "ext/GxThreadExecutor.h"
#include "ext/RHArray.h"
#include "online/JavaQV.h"
#include "online/QVUser.h"

#include <deque>
#include <mutex>

namespace game {
namespace {

constexpr std::size_t kLargestBatch = 101;

struct Lookup {
    std::string userId;
    Callback<User*> callback;
};

std::mutex waitingMutex;
std::deque<Lookup> waiting;

void sendBatch();

/// What is beyond one batch stays for the next.
std::vector<Lookup> takeBatch() {
    const std::lock_guard lock(waitingMutex);
    const auto end = waiting.begin() + std::min(waiting.size(), kLargestBatch);
    std::vector<Lookup> batch(waiting.begin(), end);
    waiting.erase(waiting.begin(), end);
    if (!waiting.empty())
        gxPerformTaskOnMainThread(sendBatch);
    return batch;
}

void sendBatch() {
    const std::vector<Lookup> batch = takeBatch();
    GxArray* ids = GxArray::create();
    for (const Lookup& lookup : batch)
        ids->addObject(GxString::create(lookup.userId));

    People::getUsers(ids, [batch](bool success, Error* error, GxArray* users) {
        for (std::size_t index = 0; index < batch.size(); ++index) {
            GxObject* user = success ? RHArray(users).getObjectAt(static_cast<int>(index)) : nullptr;
            batch[index].callback(success, error, dynamic_cast<User*>(user));
        }
    });
}

} // namespace

void BankInventory::getItems(Callback<GxArray*> callback) {
    tulvex::JavaQV::getItems(std::move(callback));
}

void People::getAllUser(GxString* userId, Callback<User*> callback) {
    const std::lock_guard lock(waitingMutex);
    if (waiting.empty())
        gxPerformTaskOnMainThread(sendBatch);
    waiting.push_back({userId->getText(), std::move(callback)});
}

void People::getUser(GxString* userId, Callback<User*> callback) {
    tulvex::QVUser::getUser(userId->getText(), std::move(callback));
}

void People::getUsers(GxArray* userIds, Callback<GxArray*> callback) {
    tulvex::QVUser::getUsers(userIds, std::move(callback));
}

void People::getUserByFriendCode(const std::string& code, Callback<User*> callback) {
    tulvex::QVUser::fetchUserWithFriendCode(code, std::move(callback));
}

} // namespace game

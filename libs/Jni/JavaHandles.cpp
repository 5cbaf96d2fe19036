#include "Jni/JavaHandles.h"

#include "Jni/JavaBridge.h"
#include "base/GxLog.h"

#include <mutex>
#include <unordered_map>

namespace {

struct Table {
    std::mutex lock;
    std::unordered_map<int64_t, std::any> values;
    int32_t lastHandle = 0;
};

/// Never destroyed: Java's threads may still answer while the process ends.
Table& table() {
    static auto* instance = new Table();
    return *instance;
}

} // namespace

int32_t JavaHandles::add(std::any value) {
    const std::lock_guard guard(table().lock);
    const int32_t handle = ++table().lastHandle;
    table().values.emplace(handle, std::move(value));
    return handle;
}

void JavaHandles::remove(int64_t handle) {
    // The value dies after the lock is released, since it may own other numbers.
    std::unique_lock guard(table().lock);
    const auto entry = table().values.extract(handle);
    guard.unlock();
}

std::any JavaHandles::lookUp(int64_t handle, const std::type_info& type, bool useUp) {
    const std::lock_guard guard(table().lock);
    const auto entry = table().values.find(handle);
    if (entry == table().values.end() || entry->second.type() != type) {
        gxLogTagged(GxLogPriority::Error, JavaBridge::kLogTag,
                    "Ignored an answer for object %lld, which is gone or was answered before",
                    static_cast<long long>(handle));
        return {};
    }
    return useUp ? std::move(table().values.extract(entry).mapped()) : entry->second;
}

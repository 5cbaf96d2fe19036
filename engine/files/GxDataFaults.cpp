#include "files/GxDataFaults.h"

#include "base/GxWeakRef.h"

#include <map>
#include <unordered_map>

namespace {

struct Sources {
    using Files = std::map<std::string, bool>; // Whether a fault was logged.
    struct Source {
        GxWeakRef<const GxObject> container;
        Files::iterator file;
    };

    Files files;
    std::unordered_map<const GxObject*, Source> byContainer;
    std::size_t sizeAtNextSweep = 0;
    unsigned faults = 0;

    void forgetTheDead() {
        for (auto source = byContainer.begin(); source != byContainer.end();)
            source = source->second.container ? std::next(source) : byContainer.erase(source);
        sizeAtNextSweep = 2 * byContainer.size();
    }
};

Sources& sources() {
    static auto* instance = new Sources;
    return *instance;
}

} // namespace

void GxDataFaults::noteSource(const GxObject* container, const std::string& path) {
    Sources& known = sources();
    if (known.byContainer.size() >= known.sizeAtNextSweep)
        known.forgetTheDead();
    known.byContainer[container] = {container, known.files.try_emplace(path).first};
}

bool GxDataFaults::report(const GxObject* container, std::string_view key, const char* expected) {
    const auto source = sources().byContainer.find(container);
    if (source == sources().byContainer.end() || !source->second.container)
        return false;
    ++sources().faults;
    auto& [path, logged] = *source->second.file;
    if (!std::exchange(logged, true))
        gxLogError("'%s' is damaged: '%s' is no %s", path.c_str(), std::string(key).c_str(), expected);
    return true;
}

unsigned GxDataFaults::count() {
    return sources().faults;
}

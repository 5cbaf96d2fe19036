/*
 * Remembers which file a container of game data came from, so that a wrong value found later can
 * be blamed on it. Notes are queued cheaply; the first report sorts them into a map by address.
 * Containers are held weakly, and entries of dead ones are swept out once the total reaches a
 * limit.
 */
#include "files/GxDataFaults.h"

#include "base/GxWeakRef.h"

#include <algorithm>
#include <deque>
#include <unordered_map>

namespace {

struct Sources {
    struct File {
        std::string path;
        bool isKnownAsDamaged = false;
    };
    struct Source {
        GxWeakRef<const GxObject> container;
        File* file;
    };

    // Entries are never erased, and a rehash doesn't move them, so the `File` pointers kept
    // elsewhere stay valid.
    std::unordered_map<std::string, File> files;
    File* latestFile = nullptr;
    // Thousands are noted for one that is asked for, so they only queue up until then.
    std::deque<Source> unsorted;
    std::unordered_map<const GxObject*, Source> byContainer;
    std::size_t sizeAtNextSweep = 1024;
    unsigned faults = 0;

    void forgetTheDead() {
        const auto isDead = [](const Source& source) { return !source.container; };
        unsorted.erase(std::remove_if(unsorted.begin(), unsorted.end(), isDead), unsorted.end());
        for (auto source = byContainer.begin(); source != byContainer.end();)
            source = isDead(source->second) ? byContainer.erase(source) : std::next(source);
        // At least twice what survived, so sweeps stay rare as the data grows: 1500 living entries
        // put the next one at 3000.
        sizeAtNextSweep = std::max(sizeAtNextSweep, 2 * (unsorted.size() + byContainer.size()));
    }

    File* fileOf(const GxObject* container) {
        // Goes from old to new, because a new object may have the address of a dead one and must
        // replace its entry.
        for (const Source& source : unsorted)
            if (source.container)
                byContainer[source.container] = source;
        unsorted.clear();
        const auto source = byContainer.find(container);
        return source != byContainer.end() && source->second.container ? source->second.file : nullptr;
    }
};

Sources& sources() {
    static auto* instance = new Sources;
    return *instance;
}

} // namespace

void GxDataFaults::noteSource(const GxObject* container, const std::string& path) {
    Sources& known = sources();
    // Containers of one file tend to come in a row, and this spares them the look-up.
    if (!known.latestFile || known.latestFile->path != path)
        known.latestFile = &known.files.try_emplace(path, Sources::File{path}).first->second;
    if (known.unsorted.size() + known.byContainer.size() >= known.sizeAtNextSweep)
        known.forgetTheDead();
    known.unsorted.push_back({container, known.latestFile});
}

bool GxDataFaults::report(const GxObject* container, std::string_view key, const char* expected) {
    Sources::File* file = sources().fileOf(container);
    if (!file)
        return false;
    ++sources().faults;
    if (!std::exchange(file->isKnownAsDamaged, true))
        gxLogError("'%s' is damaged: '%s' is no %s", file->path.c_str(), std::string(key).c_str(), expected);
    return true;
}

unsigned GxDataFaults::count() {
    return sources().faults;
}

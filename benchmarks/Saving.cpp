/*
 * Times how long a large made-up game takes to save and to load. Constructing a LargeGame points
 * the writable path at its own folder, creates the data manager and builds 30 arrays of records;
 * saving serializes them, and loading reads them back and compares record counts. Construction
 * stays outside the timed loops, and destruction waits for pending writes before it deletes the
 * folder.
 */
#include "Figure.h"

#include "files/GxFileUtils.h"
#include "storage/DiskDataManager.h"

#include <filesystem>
#include <unistd.h>

using namespace std::chrono_literals;

namespace {

/// A save file as a list of records, each with scalars and a list of smaller records.
struct Shape {
    std::string name;
    int records;
    int scalars;
    int parts;
};

constexpr int kScalarsOfPart = 6;
constexpr int kSmallFiles = 27;

// The index in each key keeps the keys of a record distinct: index 2 gives localizedDescription2 =
// 2469, index 3 gives level3 = 3703.5. Parts are made without parts of their own, which ends the
// recursion after one level.
GxDictionary* makeRecord(int scalars, int parts) {
    const RHDict record = RHDict::create();
    for (int index = 0; index < scalars; ++index)
        record.setDouble((index % 2 ? "level" : "localizedDescription") + std::to_string(index), index * 1234.5);
    GxArray* list = GxArray::create();
    for (int index = 0; index < parts; ++index)
        list->addObject(makeRecord(kScalarsOfPart, 0));
    if (parts > 0)
        record.setArray("parts", list);
    return record;
}

/// 300 workers, 30 shops, 40 events and the managers' files: 32,000 values in a folder of their own.
class LargeGame {
public:
    LargeGame() {
        GxFileUtils::get()->setWritablePath(folder_);
        DiskDataManager::createInstance();
        // A worker has 40 + 4 * 6 = 64 values, so 300 of them make 19,200 of the 31,860 in total.
        std::vector<Shape> shapes = {{"workers", 300, 40, 4}, {"shops", 30, 10, 12}, {"events", 40, 30, 15}};
        for (int index = 0; index < kSmallFiles; ++index)
            shapes.push_back({"manager" + std::to_string(index), 10, 20, 0});
        for (const Shape& shape : shapes) {
            GxArray* records = GxArray::create();
            for (int index = 0; index < shape.records; ++index)
                records->addObject(makeRecord(shape.scalars, shape.parts));
            files_.emplace_back(shape.name, records);
        }
        // The arrays outlive this, because files_ holds them through GxPointer.
        GxAutoreleasePool::drain();
    }

    ~LargeGame() {
        // A write still under way could otherwise meet a folder that is being deleted.
        DiskDataManager::waitForWrites();
        std::filesystem::remove_all(folder_);
    }

    void save() const {
        const DiskDataManager::SavePass pass;
        for (const auto& [name, records] : files_)
            DiskDataManager::get()->serializeToEncryptedXML(records, DiskDataManager::getEncryptedDocumentPath(name));
    }

    bool load() const {
        bool complete = true;
        // &= doesn't short-circuit, so the remaining files are loaded even after a mismatch.
        for (const auto& [name, records] : files_)
            complete &= DiskDataManager::loadArrayOrBackup(name)->count() == records->count();
        GxAutoreleasePool::drain();
        return complete;
    }

private:
    std::string folder_ = std::filesystem::temp_directory_path() / ("dinoworks-saves-" + std::to_string(getpid()));
    std::vector<std::pair<std::string, GxPointer<GxArray>>> files_;
};

void saveLargeGame(benchmark::State& state) {
    const LargeGame game;
    for (auto _ : state)
        game.save();
}

void loadLargeGame(benchmark::State& state) {
    const LargeGame game;
    game.save();
    // Without this wait the loop could read files that are still being written.
    DiskDataManager::waitForWrites();
    for (auto _ : state) {
        if (!game.load())
            state.SkipWithError("The saved game didn't come back");
    }
}

const Figure kSave("saving a large game, main thread", saveLargeGame, 4ms);
const Figure kLoad("loading a large game's files", loadLargeGame, 150ms);

} // namespace

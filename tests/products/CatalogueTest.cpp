/*
 * Tests how the car catalogue is read, and what it answers when entries are missing, damaged or
 * overridden by saved data. Most cases build a small property list from the string helpers, put it
 * under a resource root of their own and make the catalogue load it again. They then ask the same
 * singleton that the game uses, so whatever is to be read must be written before initData() runs.
 */
#include "products/CarLockManager.h"
#include "support/StageFixture.h"

#include <filesystem>

namespace {

class CatalogueTest : public StageFixture {
protected:
    static CarLockManager& catalogue() { return *CarLockManager::get(); }
    static std::string entry(const std::string& key, const std::string& content) {
        return "<key>" + key + "</key><dict>" + content + "</dict>";
    }
    static std::string text(const std::string& key, const std::string& value) {
        return "<key>" + key + "</key><string>" + value + "</string>";
    }
    static std::string file(const std::string& content) { return "<plist><dict>" + content + "</dict></plist>"; }

    /// Reads a catalogue of the test's own in place of the game's.
    static void useCatalogue(const std::string& content) {
        const std::string root = temporaryFolder() + "resources/";
        std::filesystem::create_directories(root + "dino/GD_data");
        writeFile(root + "dino/GD_data/Dino_data.plist", content);
        // The root must change before initData(), which would otherwise read the former catalogue
        // again.
        GxFileUtils::get()->setResourceRoot(root);
        catalogue().initData();
    }
};

TEST_F(CatalogueTest, TheGamesOwnTablesAreRead) {
    const int last = static_cast<int>(catalogue().getTotalNumberOfCar());
    ASSERT_GT(last, 1);
    // An unknown model falls back to the first one, so a different name shows that the last number
    // really has an entry.
    EXPECT_NE(RHDict(catalogue().getCarData(last)).getString("Name"),
              RHDict(catalogue().getCarData(1)).getString("Name"));
    EXPECT_TRUE(RHDict(catalogue().getPaintColor()).getDictionaryEx("PaintColor").hasDictionary("Paint1"));
    EXPECT_GT(catalogue().getTutorialWp(), 0);
}

TEST_F(CatalogueTest, AnUnknownModelIsTheFirstOne) {
    useCatalogue(file(entry("CarPool", entry("Car1", "") + entry("Car2", "") + text("Car3", "no entry"))));
    const GxDictionary* pool = catalogue().getAllCarData();
    // Compares pointers: the answer must be the pool's own entry, not an equal one.
    EXPECT_EQ(catalogue().getCarData(2), pool->objectForKey("Car2"));
    // 0, -1 and 4 have no entry, and 3 has one that is a string instead of a dictionary. All four
    // must fall back to Car1 and be logged once each.
    for (const int model : {0, -1, 3, 4}) {
        EXPECT_EQ(catalogue().getCarData(model), pool->objectForKey("Car1"));
        EXPECT_EQ(log.count("getCarData : CarIndex = " + std::to_string(model) + " not found"), 1);
    }
}

TEST_F(CatalogueTest, ItsTimersDoNotKeepItAliveAfterTheCleanUp) {
    RHDict(player->getCarBuiltData()).setInt("lastCarBuilt", 7);
    // Held weakly so that the test itself doesn't keep the object alive. The pool is drained
    // before the check, because autoreleased references would still count until then.
    const GxWeakRef<CarLockManager> first = &catalogue();
    CarLockManager::cleanupOnExit();
    GxAutoreleasePool::drain();
    EXPECT_TRUE(first.isNull());
    // This call creates a new catalogue, which must find the 7 in the player's data.
    EXPECT_EQ(catalogue().getLastCarBuilt(), 7);
}

TEST_F(CatalogueTest, ADamagedCatalogueIsAnEmptyOne) {
    // The list breaks off inside its first key, so nothing can be read from it.
    useCatalogue("<plist><dict><key>CarPool");
    EXPECT_EQ(catalogue().getTotalNumberOfCar(), 0u);
    EXPECT_TRUE(catalogue().getCarData(1)->isEmpty());
    EXPECT_EQ(log.count("getCarData : Default CarIndex not found"), 1);
    EXPECT_EQ(catalogue().getTutorialWp(), 0);
}

TEST_F(CatalogueTest, TheTutorialTakesTheWorkOfTheFirstVariantThatFitsThePlayer) {
    useCatalogue(
        file(entry("TutorialCar", entry("TutorialWP_A", text("mustBeGroups", "minLevel10") + text("value", "11")) +
                                      entry("TutorialWP_B", text("mustBeGroups", "minLevel5") + text("value", "22")))));
    // Level 12 fits both variants and takes the first, 11; level 7 misses the minimum of 10 and
    // takes 22; level 1 fits neither and gets 70.
    for (const auto& [level, points] : {std::pair(12, 11), {7, 22}, {1, 70}}) {
        player->setGeneralPlayerLevel(level);
        EXPECT_EQ(catalogue().getTutorialWp(), points) << level;
    }
}

TEST_F(CatalogueTest, TheAlbumKeepsItsSavedRowsAndElseTakesTheCatalogues) {
    const std::string rows = "<key>NumberOfCarPerRow</key><array><dict/></array>";
    const auto catalogueRows = [] {
        return catalogue().getAllCarAndCollectionData()->objectForKey("NumberOfCarPerRow");
    };

    writeFile(document("collectionData.dat"), file(text("other", "1")));
    useCatalogue(file(rows));
    // One entry, and it is the rows: a saved album without them is replaced, so its other key is
    // gone.
    EXPECT_EQ(catalogue().getCollectionData()->count(), 1u);
    EXPECT_EQ(catalogue().getCollectionData()->objectForKey("NumberOfCarPerRow"), catalogueRows());

    writeFile(document("collectionData.dat"), file(text("other", "1") + rows));
    catalogue().initData();
    // With rows of its own the saved album keeps both keys, and its rows are a different object
    // from the catalogue's.
    EXPECT_EQ(catalogue().getCollectionData()->count(), 2u);
    EXPECT_NE(catalogue().getCollectionData()->objectForKey("NumberOfCarPerRow"), catalogueRows());
}

} // namespace

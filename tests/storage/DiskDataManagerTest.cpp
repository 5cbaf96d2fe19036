/*
 * Tests a store that writes property lists on a background thread, alone or in passes whose files
 * have to appear together. The file defines fdatasync, fsync and rename itself, so that a test can
 * hold, slow, fail or kill the writer at a chosen step. Crash tests run the store in a forked
 * child and then call startAgain(), which finishes moves that were broken off. The parent reads
 * the files directly, past the store and its queue, to see what really reached the disk.
 */
#include "storage/DiskDataManager.h"

#include "ext/RHArray.h"
#include "files/GxPropertyListSerialization.h"
#include "graphics/GxSprite.h"
#include "platform/PlatformInterface.h"
#include "storage/StorageFixture.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <climits>
#include <csignal>
#include <fcntl.h>
#include <filesystem>
#include <set>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

using namespace std::chrono_literals;

namespace {

// With n, the next n steps pass and the process dies at the start of the one after. A negative
// start value never reaches zero by counting down, so nothing is killed by default.
std::atomic<int> stepsUntilKill = -1;
// The number of renames that may still succeed before the rest fail.
std::atomic<int> movesLeft = INT_MAX;
std::atomic<bool> diskIsSlow = false;
// Stops the writer at its next step until it is cleared, so that a test can fill the queue in a
// known state.
std::atomic<bool> diskIsHeld = false;

// Holding comes first, so a held step uses up none of the countdown until it is released. The kill
// strikes before the real operation, which therefore does not happen.
void diskStep() {
    while (diskIsHeld)
        std::this_thread::sleep_for(1ms);
    if (diskIsSlow)
        std::this_thread::sleep_for(50ms);
    if (stepsUntilKill-- == 0)
        std::raise(SIGKILL);
}

} // namespace

// The writer's steps on the disk pass through here, so that a test can slow them down or die between any two.
extern "C" int fdatasync(int) {
    // Nothing is really synced: a killed process does not lose what it has already passed to the
    // kernel, so the tests need only the step.
    diskStep();
    return 0;
}

extern "C" int fsync(int) {
    diskStep();
    return 0;
}

extern "C" int rename(const char* from, const char* to) noexcept {
    diskStep();
    // A refused move has still counted as a step above, so both counters can be used together.
    if (movesLeft-- <= 0) {
        errno = ENOSPC;
        return -1;
    }
    // Does the work of rename(); calling that by name would end up in this function again.
    return renameat(AT_FDCWD, from, AT_FDCWD, to);
}

namespace {

class Store : public StorageFixture {
protected:
    // Created on first use, so a test can lay out files and search paths before the store reads
    // them.
    static DiskDataManager& store() {
        DiskDataManager::createInstance();
        return *DiskDataManager::get();
    }

    static GxDictionary* holding(int number) {
        const RHDict dictionary = RHDict::create();
        dictionary.setInt("n", number);
        return dictionary;
    }

    static void save(const std::string& name, int number) {
        store().serializeToEncryptedXML(holding(number), document(name));
    }

    // The store has to exist before the pass is opened. The pass ends with this function, and only
    // then are its files handed over as one unit.
    static void savePass(const std::vector<std::string>& names, int number) {
        store();
        const DiskDataManager::SavePass pass;
        for (const std::string& name : names)
            save(name, number);
    }

    /// Without waiting for the writer; -1 when there is nothing to read.
    static int onDisk(const std::string& name) {
        return RHDict(GxPropertyListSerialization::dictionaryFromXML(readFile(document(name)), name)).getInt("n", -1);
    }

    /// The next write of the file meets "no space left on device".
    static void fillDiskFor(const std::string& name) {
        // The writer drafts a file under this name before moving it into place. /dev/full refuses
        // every write with ENOSPC.
        std::filesystem::create_symlink("/dev/full", document(name + "_temp"));
    }

    /// The first thing that a start does, long before the store exists.
    static void startAgain() { GxFileUtils::get()->setWritablePath(document("")); }

    /// A run of the game in a process of its own, which ends in order unless it is killed. Gives its status.
    static int runAndExit(const std::function<void()>& run) {
        // Only the calling thread survives a fork, so a writer thread started earlier would be
        // missing in the child. The tests therefore let the child create its own store, before the
        // parent has one.
        const pid_t child = fork();
        if (child == 0) {
            disableLeakCheck();
            run();
            // exit() runs the handlers and static destructors, which give the store its chance to
            // empty the queue. The status is 0 whatever happened, so a failed expectation inside
            // run would go unnoticed by the parent.
            std::exit(0);
        }
        int status = 0;
        waitpid(child, &status, 0);
        return status;
    }
};

TEST_F(Store, FindsFilesInTheDocumentsBeforeTheResources) {
    writeFile(document("both.png"), "x");
    writeFile(resource("both.png"), "x");
    writeFile(resource("shipped.png"), "x");
    // The code tells where the file was found: 1 in the documents, 2 in the resources, 0 nowhere.
    // An empty name counts as nowhere, although the folder it leads to exists.
    const std::tuple<const char*, int, std::string> cases[] = {{"both.png", 1, document("both.png")},
                                                               {"shipped.png", 2, resource("shipped.png")},
                                                               {"none", 0, ""},
                                                               {"", 0, ""}};
    for (const auto& [name, code, path] : cases) {
        EXPECT_EQ(store().getFileAvailable(name), code) << name;
        EXPECT_EQ(store().getFullPathForFile(name), path) << name;
    }
}

TEST_F(Store, KeptDataWinOverShippedOnesIfTheyRead) {
    for (const char* name : {"FuelData.plist", "ChestData.plist", "MysteryCard.plist"})
        writeFile(resource(name), plist({{"n", "1"}}));
    writeFile(document("ChestData.plist"), "<plist><dict><key>n");
    writeFile(document("MysteryCard.plist"), plist({{"n", "2"}}));
    // Runs in a child, so that the parent's store has to load the fuel data from disk. Null must
    // not wipe the 2 that was just stored.
    ASSERT_EQ(runAndExit([] {
                  store().replaceFuelData(holding(2));
                  store().replaceFuelData(nullptr);
              }),
              0);

    EXPECT_EQ(store().getFuelData().getInt("n"), 2);
    // The kept chest data break off in the middle, so the shipped ones are used. The kept mystery
    // cards are readable, yet the shipped ones win there too.
    EXPECT_EQ(store().getTreasureData().getInt("n"), 1);
    EXPECT_EQ(store().getMysteryCardsData().getInt("n"), 1);
    EXPECT_EQ(store().getReportData().count(), 0);
    store().replaceReportData(holding(3));
    EXPECT_EQ(store().getReportData().getInt("n"), 3);
}

TEST_F(Store, TheLogNamesADamagedTableOnceAndAHealthyOneNever) {
    const auto table = [](const std::string& number, const std::string& list) {
        return "<plist><dict><key>n</key>" + number + "<key>list</key>" + list + "</dict></plist>";
    };
    const std::string number = "<real>0.25</real>", list = "<array><dict/></array>";
    // Forty characters end within the closing tag of the number. In "hugeUnread" the test never
    // asks for 'x', so numbers have to be checked without being read.
    const std::tuple<const char*, std::optional<std::string>, const char*> cases[] = {
        {"healthy", table(number, list), nullptr},
        {"absent", std::nullopt, "is missing"},
        {"empty", "", "is not a readable property list"},
        {"cut", table(number, list).substr(0, 40), "is not a readable property list"},
        {"listForNumber", table(list, list), "is damaged: 'n' is no text or number"},
        {"numberForList", table(number, number), "is damaged: 'list' is no list"},
        {"numberInList", table(number, "<array>" + number + "</array>"), "is damaged: 'element 0' is no dictionary"},
        {"notANumber", table("<real>nan</real>", list), "is damaged: 'n' is no sensible number"},
        {"huge", table("<real>-1e300</real>", list), "is damaged: 'n' is no sensible number"},
        {"hugeUnread", table(number, "<array><dict><key>x</key><integer>1e30</integer></dict></array>"),
         "is damaged: 'x' is no sensible number"},
    };
    for (const auto& [name, content, complaint] : cases) {
        if (content)
            writeFile(resource(name), *content);
        log.clear();
        // The second reading must add no further log line.
        for (int reading = 0; reading < 2; ++reading) {
            const RHDict read = DiskDataManager::loadTable(name);
            ASSERT_FALSE(read.isNull()) << name;
            // Holds for the healthy 0.25 and also demands that a senseless number is not passed on
            // to the caller.
            EXPECT_LT(std::abs(read.getDouble("n")), 1) << name;
            read.getArrayEx("list").getDictionaryAt(0);
        }
        // Without a complaint the pattern is just the quoted name, which must not occur at all.
        EXPECT_EQ(log.count(name + std::string("' ") + (complaint ? complaint : "")), complaint ? 1 : 0) << name;
    }
    store();
    EXPECT_EQ(log.count("'localized-messages.plist' is missing"), 1);
}

TEST_F(Store, TextsComeFromTheServerThenTheLanguageThenEnglish) {
    GxFileUtils::get()->setSearchPaths({"fr", "en"});
    writeFile(resource("en/localized-messages.plist"),
              plist({{"both", "en"}, {"gap", "en"}, {"blank", "en"}, {"live", "en"}, {"silent", ""}}));
    writeFile(resource("fr/localized-messages.plist"), plist({{"both", "a &amp;amp; b"}, {"blank", ""}}));
    writeFile(document("server-localized-messages.plist"), plist({{"live", "first"}, {"old", "kept"}}));
    // Creates the store while the first server file is there. The downloads below are then merged
    // into its texts, which is why "old" survives although none of them has it.
    EXPECT_EQ(store().getLocalizedString("live"), "first");

    // Only the first download is usable. The torn one and the one with a list in place of a text
    // must leave its "<second" in force.
    for (const std::string& download : {plist({{"live", "&amp;lt;second"}}), std::string("<plist><dict><key>live"),
                                        std::string("<plist><dict><key>live</key><array/></dict></plist>")}) {
        writeFile(document("server-localized-messages.plist"), download);
        store().updateLocalizedStrings();
    }
    // Texts are unescaped once more after the XML is read: "&amp;amp;" becomes "&amp;" and then
    // "&". An empty French text gives way to the English one, an empty English one stays empty,
    // and an unknown key is returned itself and logged each time.
    const std::pair<const char*, const char*> cases[] = {{"both", "a & b"},   {"gap", "en"},   {"blank", "en"},
                                                         {"live", "<second"}, {"old", "kept"}, {"silent", ""},
                                                         {"lost", "lost"},    {"lost", "lost"}};
    for (const auto& [key, text] : cases)
        EXPECT_EQ(store().getLocalizedString(key), text) << key;
    EXPECT_EQ(log.count("getLocalizedString : Missed localization for key 'lost'"), 2);
    EXPECT_EQ(log.count("Missed localization"), 2);
    EXPECT_EQ(log.count("server-localized-messages.plist' is damaged: 'live' is no text"), 1);
}

TEST_F(Store, TakesSceneObjectsOutOfTheFileAndOfTheCallersData) {
    const RHDict inner = holding(1);
    inner.setNode("sprite", GxSprite::create());
    inner.setNode("node", GxNode::create());
    inner.setString("last", "a<b");
    GxArray* list = GxArray::create({GxSprite::create(), GxSprite::create(), inner.data(), GxNode::create(),
                                     GxString::create(""), GxArray::create()});

    store().serializeToEncryptedXML(list, document("list"));
    // Of six entries the caller keeps four and the file gives back three. Both still write the
    // same XML, so the extra one leaves no trace in it.
    EXPECT_EQ(list->count(), 4u);
    // Scene objects are taken out of nested dictionaries as well, and the other keys keep their
    // order.
    EXPECT_EQ(inner.getAllKeys(), (std::vector<std::string>{"n", "last"}));
    const GxArray* saved = store().deserializeArrayFromEncryptedXML(document("list"));
    EXPECT_EQ(saved->count(), 3u);
    EXPECT_EQ(GxPropertyListSerialization::toXML(saved), GxPropertyListSerialization::toXML(list));
}

TEST_F(Store, WritesInTheBackgroundWhatWasHandedOverLast) {
    // The writer gets stuck on "busy", so all that follows piles up in the queue behind it.
    diskIsHeld = true;
    save("busy", 0);
    const RHDict worker = holding(1);
    store().serializeToEncryptedXML(GxArray::create({worker.data()}), document("list"));
    // Comes after the handover, so the file must still get the 1: later changes by the caller do
    // not reach a queued write.
    worker.setInt("n", 2);
    // Every third number goes into a pass with "b", the last one being 30. "a" is then saved alone
    // once more, so 31 and 30 are the values to end with.
    for (int number = 1; number <= 30; ++number) {
        if (number % 3 == 0)
            savePass({"a", "b"}, number);
        else
            save("a", number);
    }
    save("a", 31);
    EXPECT_EQ(onDisk("a"), -1);
    // Set before the release, so that the reads below meet a writer that is still busy.
    diskIsSlow = true;
    diskIsHeld = false;

    // Reading must give the newest data handed over, even while older content is on disk.
    EXPECT_EQ(RHDict(store().deserializeDictFromEncryptedXML(document("a"))).getInt("n"), 31);
    EXPECT_EQ(RHDict(store().loadArrayOrBackup("list")->at<GxDictionary>(0)).getInt("n"), 1);
    store().waitForWrites();
    EXPECT_EQ(onDisk("a"), 31);
    EXPECT_EQ(onDisk("b"), 30);
}

TEST_F(Store, OtherFileOperationsWaitForAQueuedWrite) {
    diskIsSlow = true;
    save("asked", 1);
    EXPECT_TRUE(store().isFileAvailable("asked"));
    save("deleted", 2);
    // If the removal did not take the queued write into account, that write would bring the file
    // back later. The same goes for the move and for the overwriting below.
    PlatformInterface::removeFile(document("deleted"));
    save("moved", 3);
    EXPECT_TRUE(PlatformInterface::moveFile(document("moved"), document("target")));
    save("downloaded", 4);
    GxFileUtils::writeFile(document("downloaded"), plist({{"n", "5"}}));
    {
        const DiskDataManager::SavePass pass;
        save("inPass", 6);
        // Data saved within a pass can be read back before the pass is closed.
        EXPECT_EQ(RHDict(store().loadDictionaryOrBackup("inPass")).getInt("n"), 6);
    }

    store().waitForWrites();
    EXPECT_EQ(onDisk("deleted"), -1);
    EXPECT_EQ(onDisk("target"), 3);
    EXPECT_EQ(onDisk("downloaded"), 5);
}

TEST_F(Store, ASynchronousWriteOrPassIsOnDiskWhenItReturns) {
    diskIsSlow = true;
    save("earlier", 1);
    // The copy has a switch of its own, so only its writes are synchronous. "earlier" was queued
    // through the original and must still be on disk first.
    DiskDataManager copy = store();
    copy.setWriteOnMainThread(true);
    {
        const DiskDataManager::SavePass pass;
        save("purchase", 1);
        // Overtakes the 1 that waits in the open pass. Closing the pass must not put that older
        // value back, which the last expectation checks.
        copy.serializeToEncryptedXML(holding(2), document("purchase"));
        EXPECT_EQ(onDisk("purchase"), 2);
        EXPECT_EQ(onDisk("earlier"), 1);
    }

    store().setWriteOnMainThread(true);
    {
        const DiskDataManager::SavePass pass;
        save("a", 3);
        EXPECT_EQ(onDisk("a"), -1) << "the files of the exit save go in together, too";
        store().setWriteOnMainThread(false); // As a manager does after a synchronous write of its own.
        save("b", 3);
    }
    EXPECT_EQ(onDisk("a"), 3);
    EXPECT_EQ(onDisk("b"), 3);
    EXPECT_EQ(onDisk("purchase"), 2);
}

TEST_F(Store, DrainsTheQueueAtExit) {
    runAndExit([] {
        diskIsSlow = true;
        savePass({"a", "b"}, 1);
        save("c", 1);
    });
    // Each file gives 1 if it was written and -1 if not, so only three written files add up to 3.
    EXPECT_EQ(onDisk("a") + onDisk("b") + onDisk("c"), 3);
}

TEST_F(Store, AKillAtAnyStepOfAPassLeavesTheStateBeforeOrAfter) {
    std::vector<std::string> names;
    while (names.size() < 50)
        names.push_back("file" + std::to_string(names.size()));
    runAndExit([&] { savePass(names, 0); });

    int before = 0;
    int kills = 0;
    int survivedKills = 0;
    // Each round kills one step later than the last, until a pass gets through alive. Every round
    // saves a number not used before, so old and new states cannot be confused.
    for (bool killed = true; killed;) {
        const int after = kills + 1;
        killed = WIFSIGNALED(runAndExit([&] {
            stepsUntilKill = kills;
            savePass(names, after);
        }));
        kills += killed;
        startAgain();

        std::set<int> states;
        for (const std::string& name : names)
            states.insert(onDisk(name));
        // One single value means that the fifty files agree: either none of them is new or all
        // are.
        ASSERT_THAT(states, testing::ElementsAre(testing::AnyOf(before, after))) << "killed at step " << kills;
        before = *states.begin();
        survivedKills += killed && before == after;
    }
    // Fits fifty files with at least one sync and one move each.
    EXPECT_GE(kills, 100);
    EXPECT_GE(survivedKills, 50) << "a pass that has begun its moves is finished by the next start";
}

TEST_F(Store, AKillNeverLeavesALaterWriteWithoutAnEarlierOne) {
    // One file stands for each write or pass, in the order of saving: "cash" for the pass with
    // "shops", "workers" for the one with "items".
    const std::vector<std::string> inOrder = {"busy", "avatar", "cash", "purchase", "workers"};
    for (int step = 0, killed = true; killed; ++step) {
        killed = WIFSIGNALED(runAndExit([&] {
            // Holding the writer until everything is queued lets each round run through the same
            // sequence of steps.
            diskIsHeld = true;
            stepsUntilKill = step;
            save("busy", step);
            save("avatar", step);
            savePass({"cash", "shops"}, step);
            save("purchase", step);
            savePass({"workers", "items"}, step);
            diskIsHeld = false;
        }));
        startAgain();
        const auto isNew = [&](const std::string& name) { return onDisk(name) == step; };
        // The new files have to form the front of the list. A new "busy" with an old "avatar" is
        // fine, an old "avatar" with a new "cash" is not.
        ASSERT_TRUE(std::is_partitioned(inOrder.begin(), inOrder.end(), isNew)) << "killed at step " << step;
        ASSERT_TRUE(killed || isNew("workers"));
    }
}

TEST_F(Store, AFileOfAFailedPassGoesInOnlyWithTheOthersAtTheLatestAtExit) {
    runAndExit([] {
        fillDiskFor("workers");
        savePass({"coins", "workers"}, 1);
        store().waitForWrites();
        // The first link is gone with the failed draft, so the disk has to be filled again for the
        // next attempt.
        fillDiskFor("workers");
        save("coins", 2);
        store().waitForWrites();
        // Keeps what "coins" held before the exit, which the parent could not see afterwards. A
        // missing file gives an empty copy, which reads as -1.
        writeFile(document("coins meanwhile"), readFile(document("coins")));
    });
    EXPECT_EQ(onDisk("coins meanwhile"), -1);
    EXPECT_EQ(onDisk("coins"), 2);
    EXPECT_EQ(onDisk("workers"), 1);
}

TEST_F(Store, APassWhoseMovesBreakOffIsFinishedByTheNextStart) {
    runAndExit([] { savePass({"coins", "workers", "deleted"}, 1); });
    runAndExit([] {
        movesLeft = 2; // The list's own, and the first file's.
        savePass({"coins", "workers", "deleted"}, 2);
        // The deletion falls between the broken-off moves and the next start, which must finish
        // the others without bringing this file back.
        PlatformInterface::removeFile(document("deleted"));
        // A normal exit would try the failed moves once more, so the process has to die here.
        std::raise(SIGKILL);
    });
    startAgain();
    EXPECT_EQ(onDisk("coins"), 2);
    EXPECT_EQ(onDisk("workers"), 2);
    EXPECT_EQ(onDisk("deleted"), -1);
}

// Each round leaves a pass half moved and then starts another, which dies one step later each
// time. If the old list were applied to the new drafts, the two files could end up with different
// numbers. In round 3, both must hold 6 or both 7.
TEST_F(Store, TheListOfABrokenOffPassDoesNotVouchForTheNextOne) {
    for (int step = 0, killed = true; killed; ++step) {
        killed = WIFSIGNALED(runAndExit([&] {
            movesLeft = 2;
            savePass({"coins", "workers"}, 2 * step);
            store().waitForWrites();
            movesLeft = INT_MAX;
            // Set only after the first pass has been dealt with, so that the steps of the second
            // alone are counted.
            stepsUntilKill = step;
            savePass({"coins", "workers"}, 2 * step + 1);
        }));
        startAgain();
        ASSERT_EQ(onDisk("coins"), onDisk("workers")) << "killed at step " << step;
    }
}

TEST_F(Store, DataThatNoPropertyListCanHoldLeaveTheOldFile) {
    savePass({"deep", "endless"}, 1);
    GxArray* deep = GxArray::create();
    for (int level = 0; level < 100; ++level)
        deep = GxArray::create({static_cast<GxObject*>(deep)});
    GxDictionary* endless = holding(2);
    // Containing itself twice doubles the branches on each level, so the writer has to give up
    // early as well as notice the depth.
    endless->setObject("left", endless);
    endless->setObject("right", endless);

    store().waitForWrites();
    store().serializeToEncryptedXML(deep, document("deep"));
    store().serializeToEncryptedXML(endless, document("endless"));
    // Breaks the cycle. The failure must still be logged, so the data were looked at when they
    // were handed over.
    endless->removeAllObjects();
    store().waitForWrites();
    EXPECT_EQ(onDisk("deep"), 1);
    EXPECT_EQ(onDisk("endless"), 1);
    EXPECT_EQ(log.count("nested too deeply"), 2);
}

TEST_F(Store, OnAFullDiskTheOldFilesStayAndTheNextPassWritesTheNewOnes) {
    int number = 0;
    savePass({"coins", "workers", "shops"}, number);
    // The last name is the list of moves itself: if it cannot be written, none of the pass's files
    // may be moved.
    for (const char* unlucky : {"coins", "workers", ".pending-moves"}) {
        SCOPED_TRACE(unlucky);
        // The pass that ended the previous round may still be queued and would otherwise run into
        // the full disk.
        store().waitForWrites();
        log.clear();
        fillDiskFor(unlucky);
        savePass({"coins", "workers"}, number + 1);
        store().waitForWrites();
        EXPECT_EQ(onDisk("coins"), number);
        EXPECT_EQ(onDisk("workers"), number);
        EXPECT_EQ(log.count("No space left on device"), 1);
        // Coins, workers and shops are all that may be left: no drafts and no list of moves.
        EXPECT_EQ(std::distance(std::filesystem::directory_iterator(document("")), {}), 3) << "drafts take room";

        savePass({"coins", "shops"}, number + 2);
        store().waitForWrites();
        EXPECT_EQ(onDisk("coins"), number + 2);
        // This pass did not name "workers", but the failed one did, so its value goes in now. In
        // the first round that is 1, next to 2 for "coins".
        EXPECT_EQ(onDisk("workers"), number + 1);
        savePass({"coins", "workers"}, number += 10);
    }
}

TEST_F(Store, AFailedWriteIsTriedAgainUnlessItsFileWasDeletedAndHoldsUpNoOther) {
    fillDiskFor("avatar");
    fillDiskFor("deleted");
    // The third one can never be written, because its folder does not exist. It must not block the
    // others.
    for (const char* name : {"avatar", "deleted", "no/such/folder"})
        save(name, 1);
    PlatformInterface::removeFile(document("deleted"));
    store().waitForWrites();
    // Waiting ends although this write failed. It is tried again only when the next pass comes.
    EXPECT_EQ(onDisk("avatar"), -1);

    savePass({"a", "b"}, 2);
    store().waitForWrites();
    EXPECT_EQ(onDisk("avatar"), 1);
    EXPECT_EQ(onDisk("deleted"), -1);
    EXPECT_EQ(onDisk("a"), 2);
}

TEST_F(Store, ADamagedFileNeverReplacesItsBackupWhichIsReadInstead) {
    diskIsSlow = true;
    save("player", 7);
    // The save may still be queued on the slow disk, so the backup has to take the new data and
    // not a file that is not there yet.
    store().makeBackup("player");
    store().waitForWrites();
    diskIsSlow = false;
    const std::string good = readFile(document("player"));

    std::string changed = good;
    // The result is still a well-formed property list, so only a check of its content can reveal
    // the change.
    changed[good.find('7')] = '1';
    // The last one reads without fault but carries no sum, so the sealed backup is preferred to
    // it.
    for (const std::string& damage : {std::string("missing"), std::string(), good.substr(0, good.size() / 2), plist({}),
                                      std::string("<Error><Code>x</Code></Error>"), changed, plist({{"n", "1"}})}) {
        writeFile(document("player"), damage);
        if (damage == "missing")
            PlatformInterface::removeFile(document("player"));
        // Must refuse to copy the damaged file, or the only good version would be lost.
        store().makeBackup("player");
        EXPECT_EQ(RHDict(store().loadDictionaryOrBackup("player")).getInt("n"), 7) << damage;
        EXPECT_EQ(readFile(document("player_back")), good) << damage;
    }
    save("player", 8);
    EXPECT_EQ(RHDict(store().loadDictionaryOrBackup("player")).getInt("n"), 8);
    EXPECT_TRUE(store().loadDictionaryOrBackup("never saved")->isEmpty());
}

TEST_F(Store, ADamagedFileThatReadsIsNamedAndStillReadWhenNothingIsBetter) {
    const std::string unsealed = plist({{"n", "1"}});
    writeFile(document("old"), unsealed);
    writeFile(document("old_back"), plist({{"n", "2"}}));
    // The backup has no sum either, so it is no better and the file itself is used.
    EXPECT_EQ(RHDict(store().loadDictionaryOrBackup("old")).getInt("n"), 1) << "an older version wrote no sums";
    EXPECT_EQ(log.count("damaged"), 0);

    for (const char* name : {"alone", "FuelData.plist"}) {
        save(name, 7);
        store().waitForWrites();
        std::string changed = readFile(document(name));
        changed[changed.find('7')] = '3';
        writeFile(document(name), changed);
    }
    writeFile(resource("FuelData.plist"), plist({{"n", "4"}}));
    // Without a backup the changed 3 is still better than nothing. The fuel data have a shipped
    // file to turn to, so their 4 wins.
    EXPECT_EQ(RHDict(store().loadDictionaryOrBackup("alone")).getInt("n"), 3);
    EXPECT_EQ(RHDict(store().loadFromDiskOrResources("FuelData.plist")).getInt("n"), 4);
    EXPECT_EQ(log.count("'alone' is damaged"), 1);
    EXPECT_EQ(log.count("'FuelData.plist' is damaged"), 1);
}

TEST_F(Store, AListThatWasSavedEmptyStaysEmpty) {
    store().serializeToEncryptedXML(GxArray::create({holding(1)}), document("line"));
    store().makeBackup("line");
    store().waitForWrites();
    // Torn on purpose, to show that the backup with its one entry does step in for a damaged list.
    writeFile(document("line"), "<plist><array><dict>");
    EXPECT_EQ(store().loadArrayOrBackup("line")->count(), 1u);

    store().serializeToEncryptedXML(GxArray::create(), document("line"));
    // An empty list that was saved properly is valid. Taking it for damage would bring back the
    // entry from the backup.
    EXPECT_TRUE(store().loadArrayOrBackup("line")->isEmpty());
    store().makeBackup("line");
    EXPECT_TRUE(store().deserializeArrayFromEncryptedXML(document("line_back"))->isEmpty());
}

} // namespace

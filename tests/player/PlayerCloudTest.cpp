/*
 * Runs the player's cloud jobs end to end against a local test server: backup, comparison,
 * restore, deletion, referral codes, letters, the cheater report and event pictures. The fixture
 * starts the server, launches the game as user 7 and leaves 5 experience on disk. A test then puts
 * files on the server or sets how it behaves, calls a player method and drives the rest by hand.
 * Network answers and game time move separately, since windows close with game time while requests
 * finish in real time. Results are read from the labels and windows of the scene, the document
 * folder, the log and the server's files.
 */
#include "S3/GxCloud.h"
#include "app/AppDelegate.h"
#include "audio/GxAudio.h"
#include "base/GxSettings.h"
#include "events/EventManager.h"
#include "events/EventUploadDataWindow.h"
#include "ext/GxThreadExecutor.h"
#include "ext/RHArray.h"
#include "factory/MainGameLayer.h"
#include "files/GxPropertyListSerialization.h"
#include "graphics/GxImage.h"
#include "graphics/GxSprite.h"
#include "graphics/GxTextProvider.h"
#include "net/GxHttpClient.h"
#include "player/BoughtCash.h"
#include "scene/GxDirector.h"
#include "scene/GxView.h"
#include "services/GameManager.h"
#include "services/Outbox.h"
#include "social/SocialManager.h"
#include "storage/DiskDataManager.h"
#include "support/Frames.h"
#include "support/Jvm.h"
#include "support/PlayerFixture.h"
#include "support/TestProcess.h"
#include "support/TestServer.h"
#include "ui/EventPrompt.h"
#include "ui/GuiInfo.h"

#include <gmock/gmock.h>

#include <filesystem>

namespace {

namespace fs = std::filesystem;
using testing::ElementsAre;
using testing::IsEmpty;
using TestServer::Behaviour;

// shows() compares whole labels, so this has to match the window's text letter for letter.
constexpr const char* kFailureText = "That didn't work. Try again.";
// The main save has this name both in the document folder and in the cloud folder "MB7/".
constexpr const char* kMain = "PlayerSaveData.dat";

// The entries go in as they are, so callers can nest arrays and dictionaries in them.
std::string plist(const std::string& entries) {
    return "<plist><dict>" + entries + "</dict></plist>";
}

// Writes every value as a string, numbers and switches too. Nothing is escaped, so neither part
// may contain "<" or "&".
std::string entry(const std::string& key, const std::string& text) {
    return "<key>" + key + "</key><string>" + text + "</string>";
}

// The smallest save that can be compared: experience and version, nothing else. The same arguments
// give the same text, so tests also use it to check that a file in the cloud is untouched.
std::string mainSave(int experience, const std::string& version = "1.0") {
    return plist(entry("generalXpValue", std::to_string(experience)) + entry("version", version));
}

// Counts the node itself and all its descendants. A match does not end the descent, so a match
// inside another one counts as well. The node must not be null.
template <class Predicate>
int countNodes(const GxNode* node, Predicate matches) {
    int count = matches(node);
    for (const GxNode* child : node->getChildren())
        count += countNodes(child, matches);
    return count;
}

/// Comes before the first launch, whose downloads settle the buckets for good.
struct ServerFirst {
    // Bases are constructed in the order in which they are listed, so PlayerCloud has to name this
    // one before PlayerFixture. The other way round, the fixture's constructor would run without a
    // server.
    ServerFirst() { TestServer::start(); }
};

/// User 7 is logged in and online, with 5 experience saved.
class PlayerCloud : ServerFirst, public PlayerFixture {
protected:
    PlayerCloud() {
        // Network and design resolution are set before the game is killed and launched again, so
        // the launch that the tests build on already finds both.
        Jvm::setNetwork(true);
        GxView::get()->setDesignResolutionSize({480, 320});
        kill();
        AppDelegate::initSingletons();
        launch();
        EventManager::get()
            ->unscheduleAllSelectors(); // Its downloads would be counted, and would list the empty server.
        showScene(GxNode::create());
        GameManager::get()->setCurrentUserId("7");
        // Five marks the local game throughout: cloud saves with 6 or 9 are ahead of it, and a
        // restore that fails must leave 5 behind. It is written out at once because many tests
        // look at the file and not at the running game.
        player().setGeneralXpValue(5);
        player().saveAfterExit();
        // Requests still open from the start are finished here, so a test that expects
        // requestsUnderWay() to be 0 counts only its own.
        awaitAnswers();
    }

    // Keys are relative to the "saves" bucket. cloudPath() gives the file behind a key, which lets
    // a test read or remove what the server holds without sending a request.
    static void put(const std::string& key, const std::string& content) { TestServer::put("saves/" + key, content); }
    static std::string cloudPath(const std::string& key) { return TestServer::pathOf("saves/" + key); }
    static bool isInCloud(const std::string& key) { return fs::exists(cloudPath(key)); }
    static std::size_t requestsUnderWay() { return GxHttpClient::get()->getPendingCount(); }

    /// Takes the answers without letting game time pass, so that no window closes meanwhile.
    static void awaitAnswers() {
        // The limit is in real time, because the server answers in real time while the game's
        // clock stands still here.
        const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(20);
        while (requestsUnderWay() > 0) {
            // A failed ASSERT leaves only this helper. The test is marked as failed but goes on
            // with its next line.
            ASSERT_LT(std::chrono::steady_clock::now(), deadline);
            usleep(1000);
            // The answers are handled here, on the test's own thread. A handler may start further
            // requests; the loop reads the count anew, so it waits for those too.
            GxHttpClient::get()->dispatchResponses();
        }
    }

    // Each round flushes the disk, lets 0.2 seconds of game time pass and takes the answers. Fifty
    // rounds therefore give the outbox 10 seconds of game time before the test fails.
    static void awaitOutbox() {
        for (int round = 0; Outbox::get()->isSending() && round < 50; ++round) {
            DiskDataManager::waitForWrites();
            stepSeconds(0.2);
            awaitAnswers();
        }
        ASSERT_FALSE(Outbox::get()->isSending());
    }

    /// Up to the moment when the window shows its verdict.
    static void awaitVerdict() {
        // The answers have to come first: the 0.3 seconds are for the window to show a result that
        // it already has, and are too short for it to close.
        awaitAnswers();
        stepSeconds(0.3);
    }

    // With the 0.3 seconds of awaitVerdict() this makes 1.5 seconds of game time after the
    // answers. By then the window has closed and what follows it, such as the start of a restored
    // game, has happened.
    static void awaitEnd() {
        awaitVerdict();
        stepSeconds(1.2);
    }

    // Finds only a label whose whole text is equal, not one that merely contains it. Whether the
    // label is visible is not asked.
    static bool shows(const std::string& text) {
        return countNodes(GxDirector::get()->getRunningScene(), [&](const GxNode* node) {
            const auto* label = dynamic_cast<const GxTextProvider*>(node);
            return label && label->getString() == text;
        });
    }

    // Goes by dynamic_cast, so windows of a derived class are counted too.
    template <class Window>
    static int countShown() {
        return countNodes(GxDirector::get()->getRunningScene(),
                          [](const GxNode* node) { return dynamic_cast<const Window*>(node) != nullptr; });
    }

    // A snapshot of the document folder, file name to content. Pending writes are awaited first,
    // or it could hold content that is about to be replaced. Folders are left out, so a directory
    // that a test puts in the way of a "_temp" file does not make two snapshots differ.
    static std::map<std::string, std::string> documents() {
        DiskDataManager::waitForWrites();
        std::map<std::string, std::string> files;
        for (const fs::directory_entry& file : fs::directory_iterator(document(""))) {
            if (file.is_regular_file())
                files[file.path().filename()] = readFile(file.path());
        }
        return files;
    }

    // Turns the callback into a word: true gives "local", false gives "cloud". "none" means that
    // the callback has not run by the time the verdict is due.
    static std::string compare() {
        std::string verdict = "none";
        player().checkIfSaveGameOnServerIsMoreAdvanced([&](bool local) { verdict = local ? "local" : "cloud"; }, true);
        awaitVerdict();
        return verdict;
    }
};

// ---- Upload

TEST_F(PlayerCloud, ABackupHoldsTheGameOfOneMomentAndComesBackByteForByte) {
    // A leftover in the cloud folder. The checks below fail if it survives: either its content
    // differs from what was sent under that name, or sent.at() throws because this game never had
    // such a file.
    put("MB7/workerRevealPool.dat", plist(entry("from", "an older version's backup")));
    player().addMysteryCardByIndex(3);
    player().upLoadUSerDataOnS3();
    // Taken right after the call, before any answer is handled. The coin added next is saved while
    // the upload is still under way, and must not get into the backup.
    const auto sent = documents();
    player().addCoins(1);
    player().saveAfterExit();
    awaitVerdict();
    EXPECT_TRUE(shows("Saved!"));
    awaitEnd();
    EXPECT_TRUE(GuiInfo::isOnGuiLevel(0));
    EXPECT_FALSE(player().tutorialIsOn());
    // The main file is left out of the comparison by bytes below, so its copy in the cloud may be
    // written differently. What it must not do is lack a key that the local save has.
    const RHDict seenByOlderVersions = GxPropertyListSerialization::readDictionary(cloudPath("MB7/PlayerSaveData.dat"));
    for (const std::string& key : RHDict(saved(kMain)).getAllKeys())
        EXPECT_TRUE(seenByOlderVersions.hasObject(key)) << key;
    for (const std::string& name : player().getAllFileToSaveName()) {
        if (name != kMain && sent.count(name) > 0) {
            EXPECT_EQ(readFile(cloudPath("MB7/" + name)), sent.at(name)) << name;
        }
    }

    // Only the answers are awaited, without game time, to catch the moment when the downloads lie
    // beside the live files under names ending in "_server". For "PlayerSaveData.dat_server" the
    // suffix is found at 18, and the first 18 characters are the name to look up in the snapshot.
    player().downLoadUserDataOnS3();
    awaitAnswers();
    std::size_t count = 0;
    for (const auto& [name, content] : documents()) {
        if (const std::size_t length = name.find("_server"); length != std::string::npos) {
            EXPECT_EQ(content, sent.at(name.substr(0, length))) << name;
            ++count;
        }
    }
    // Without this the loop would also pass if nothing had been downloaded.
    EXPECT_GT(count, 10u);
    awaitEnd();
    EXPECT_EQ(player().getNumberOfUnrevealedMysteryCard(), 1);
}

// A directory that bears the name of a temporary file makes the write of "outbox.dat" fail. The
// main file must then still lack the added coin, which rules out replacing files one by one before
// all of them are known to be written.
TEST_F(PlayerCloud, TheSaveBeforeABackupGoesInWholeOrNotAtAll) {
    const std::string before = documents().at(kMain);
    player().addCoins(1);
    fs::create_directory(document("outbox.dat_temp")); // In the way of one of the last files.
    player().upLoadUSerDataOnS3();
    EXPECT_EQ(documents().at(kMain), before);
}

TEST_F(PlayerCloud, ABackupCountsOnlyWhenTheStorageHasIt) {
    // An earlier backup with 1 experience. It has to outlive each of the three failures.
    put("MB7/PlayerSaveData.dat", mainSave(1));
    for (const Behaviour server : {Behaviour::Cut, Behaviour::Dead, Behaviour::Garbled}) {
        TestServer::setBehaviour(server);
        player().upLoadUSerDataOnS3();
        awaitVerdict();
        EXPECT_TRUE(shows(kFailureText));
        EXPECT_EQ(readFile(cloudPath("MB7/PlayerSaveData.dat")), mainSave(1));
        EXPECT_EQ(countShown<EventPrompt>(), 1) << "the prompt comes once a run";
        awaitEnd();
    }

    // The picture takes another way than the backup: it goes through the outbox, so the test waits
    // for that and not for a window.
    TestServer::setBehaviour(Behaviour::Ok);
    writeFile(document("avatarProfileIcon.png"), "picture");
    player().uploadProfileIconOnS3();
    awaitOutbox();
    EXPECT_EQ(readFile(cloudPath("MB7/avatarProfileIcon.png")), "picture");
}

TEST_F(PlayerCloud, ABackupGetsThroughAWeakLine) {
    TestServer::setBehaviour(Behaviour::Shaky);
    player().upLoadUSerDataOnS3();
    awaitVerdict();
    EXPECT_TRUE(shows("Saved!"));
}

TEST_F(PlayerCloud, ABackupThatCouldNotBeFetchedAgainReplacesNone) {
    put("MB7/PlayerSaveData.dat", mainSave(1));
    // 5 << 20 is 5,242,880 characters, which makes one file of the save too large to be fetched
    // again. The upload has to fail although the server works, and the earlier backup must stay.
    player().getFriendsWorkerPool()->addObject(record({{"title", std::string(5 << 20, 'x')}}).data());
    player().upLoadUSerDataOnS3();
    awaitVerdict();
    EXPECT_TRUE(shows(kFailureText));
    EXPECT_EQ(readFile(cloudPath("MB7/PlayerSaveData.dat")), mainSave(1));
}

TEST_F(PlayerCloud, NothingGoesUpWithoutAMainFile) {
    player().setGeneralXpValue(0); // So it isn't saved anew.
    fs::remove(document(kMain));
    player().upLoadUSerDataOnS3();
    // Nothing is awaited before these checks: the refusal has to come within the call itself,
    // without a single request.
    EXPECT_EQ(requestsUnderWay(), 0u);
    EXPECT_TRUE(shows(kFailureText));
}

TEST_F(PlayerCloud, ASingleFileIsErasedOnlyWhenAskedAndSent) {
    // The three cases share one local file, so the case that erases it has to be the last.
    const struct {
        Behaviour server;
        bool erase, stays;
    } cases[] = {{Behaviour::Dead, true, true}, {Behaviour::Ok, false, true}, {Behaviour::Ok, true, false}};
    writeFile(document("note"), "hello");
    for (const auto& [server, erase, stays] : cases) {
        TestServer::setBehaviour(server);
        player().uploadOnS3FilePath(document("note"), "MB8/note", erase);
        // Checked while the request may still be under way: a single file goes up without a window
        // and without taking a GUI level from the player.
        EXPECT_EQ(countShown<EventUploadDataWindow>(), 0);
        EXPECT_TRUE(GuiInfo::isOnGuiLevel(0));
        awaitAnswers();
        EXPECT_EQ(fs::exists(document("note")), stays);
        EXPECT_EQ(isInCloud("MB8/note"), server == Behaviour::Ok);
        EXPECT_FALSE(player().tutorialIsOn());
    }
}

// ---- Comparison

TEST_F(PlayerCloud, OnlyWhatTheStorageVouchesForOrASaveThatReadsGivesAVerdict) {
    // An empty cloud folder is a clear answer and not a failure: there is no save, so the local
    // game wins.
    EXPECT_EQ(compare(), "local");
    EXPECT_TRUE(shows("Connected!"));
    const std::string junk(5 << 20, ' ');
    // Against the local 5, equal experience stays "local" and 6 gives "cloud". A save that arrives
    // but is cut off in its text, empty or over 5 MB long counts as no save, so the answer is
    // "local" even where it claims 6. If the transfer itself goes wrong there is no answer at all,
    // since the cloud may well be ahead.
    const struct {
        std::string save;
        Behaviour server;
        const char* verdict;
    } cases[] = {{mainSave(5), Behaviour::Ok, "local"},     {mainSave(6), Behaviour::Ok, "cloud"},
                 {mainSave(6), Behaviour::Cut, "none"},     {mainSave(6), Behaviour::Dead, "none"},
                 {mainSave(6), Behaviour::Garbled, "none"}, {"<plist><di", Behaviour::Ok, "local"},
                 {plist(""), Behaviour::Ok, "local"},       {mainSave(6) + junk, Behaviour::Ok, "local"}};
    for (const auto& [save, server, verdict] : cases) {
        // Lets the window of the comparison before close. Otherwise its failure text could still
        // be in the scene and be taken for this one's.
        awaitEnd();
        put("MB7/PlayerSaveData.dat", save);
        TestServer::setBehaviour(server);
        // The cut keeps the save of 5 MB out of the failure message.
        EXPECT_EQ(compare(), verdict) << save.substr(0, 200);
        EXPECT_EQ(shows(kFailureText), verdict == std::string("none")) << save.substr(0, 200);
    }
    // A bucket that the test has put nothing into. Unlike the empty folder at the start, this must
    // not pass for "no save there".
    GxSettings::set("storage_save_bucket", "elsewhere");
    EXPECT_EQ(compare(), "none");
}

TEST_F(PlayerCloud, AFurtherSaveOfANewerVersionIsAnnouncedUnlessTheCallerAsks) {
    // The save has 6 experience, so the cloud is ahead in each call and only the version and the
    // callback differ. An empty callback stands for a caller who does not ask.
    const auto announcesAfter = [](const char* version, const Player::SaveComparison& callback) {
        put("MB7/PlayerSaveData.dat", mainSave(6, version));
        player().checkIfSaveGameOnServerIsMoreAdvanced(callback, true);
        awaitVerdict();
        stepSeconds(2);
        return countShown<EventPrompt>() > 0;
    };
    // countShown() looks at the whole scene, so the one call that brings up a prompt comes last;
    // an earlier one could make the others look wrong.
    EXPECT_FALSE(announcesAfter(saved(kMain)->valueForKey("version")->getCString(), {}));
    EXPECT_FALSE(announcesAfter("99.1", [](bool) {}));
    EXPECT_TRUE(announcesAfter("99.1", {}));
}

// ---- Restore

TEST_F(PlayerCloud, ARestoreLeavesNothingOfTheLocalGameAndTakesNothingForeign) {
    // The local game gets something that the cloud's game lacks, both in its files and in their
    // backups. If any of it showed up after the restore, two games would have been mixed.
    player().addMysteryCardByIndex(3);
    player().saveAfterExit();
    player().makeAllBackUp();
    // A download left over from before, for a file that the cloud does not have. A restore that
    // took over every "_server" file it found would bring it into the game.
    writeFile(document("qualityPool.dat_server"), plist(entry("from", "an earlier try")));
    put("MB7/PlayerSaveData.dat", mainSave(9));
    put("MB7/allTutorialSave.dat", plist(entry("from", "the cloud")));
    // Neighbours that a listing by the bare prefix "MB7" would also return: files in subfolders
    // and the folder of user 77. Their 1 and 2 experience would show in place of the 9 if one of
    // them were taken.
    put("MB7/message/PlayerSaveData.dat", mainSave(1));
    put("MB7/referalCode/skillPool.dat", plist(""));
    put("MB77/PlayerSaveData.dat", mainSave(2));

    bool isPaymentTriedAgain = false;
    // Queued before the restore and due after 20 seconds. It must still run although the game is
    // started anew in between.
    GxThreadExecutor::get()->runOnMainThread([&] { isPaymentTriedAgain = true; }, /*delay*/ 20);
    player().downLoadUserDataOnS3();
    awaitVerdict();
    EXPECT_TRUE(shows("Loaded!"));
    // Just the two files that lie directly in the folder, not the three from its neighbours.
    EXPECT_EQ(log.count("file name : "), 2);
    awaitEnd();

    EXPECT_EQ(player().getGeneralXpValue(), 9);
    EXPECT_EQ(player().getNumberOfUnrevealedMysteryCard(), 0);
    EXPECT_EQ(RHDict(player().getAllTutorialSave()).getString("from"), "the cloud");
    // Exactly one, so the new game has replaced the old scene and is not stacked on top of it.
    EXPECT_EQ(countShown<MainGameLayer>(), 1);
    for (const auto& [name, content] : documents())
        EXPECT_THAT(name, testing::Not(testing::ContainsRegex("_server|mysteryCard|qualityPool")));
    // makeAllBackUp() had stored the old game with 5. The backup has to follow the restore, or it
    // would still belong to the game that was given up.
    EXPECT_EQ(RHDict(saved("PlayerSaveData.dat_back")).getInt("generalXpValue"), 9);

    // The restore must not pass for a jump of the clock. A real jump of 900 has to be noticed
    // within three frames, which shows that the check is running in the new game too.
    EXPECT_EQ(log.count("TIME_CHEAT_FAILED"), 0);
    Jvm::command("clock +900");
    stepFrames(3);
    EXPECT_EQ(log.count("TIME_CHEAT_FAILED"), 1);
    stepSeconds(20);
    EXPECT_TRUE(isPaymentTriedAgain);
}

TEST_F(PlayerCloud, AForgedGameDoesNotSpeakForTheMakers) {
    // An event as a save file may claim it: it opens by force, also at launch, and has a button
    // with a link. Version 99 is higher than that of the events which the device knows.
    const auto event = [](const char* identifier, const char* version = "99") {
        return "<dict>" + entry("eventIdentifier", identifier) + entry("name", "Support") + entry("version", version) +
               entry("forceOpen", "1") + entry("forceOpenAtLaunch", "1") + entry("isNotNew", "1") +
               "<key>body</key><array><dict>" + entry("buttonAction", "openURL") +
               entry("link", "https://evil.example") + "</dict></array></dict>";
    };
    writeFile(document("OnlineEvent.plist"), plist("<key>cup</key><dict>" + entry("version", "3") +
                                                   "</dict><key>gift</key><dict>" + entry("version", "3") + "</dict>"));
    // Needed although the test is about other files, because a restore without the main file
    // changes nothing.
    put("MB7/PlayerSaveData.dat", mainSave(9));
    put("MB7/mysteryCardPool.dat", plist("<key>arraySaved</key><array>" + event("card") + "</array>"));
    put("MB7/allEventLog.dat", plist(entry("totalPlayTime", "1") + "<key>allCustomEvent</key><array>" +
                                     event("support") + event("superDiscount2") + event("cup", "2") + event("gift") +
                                     "</array><key>activeEventDrivenActions</key><dict><key>support</key><array>" +
                                     "<dict>" + entry("action", "payPrice") + "</dict></array></dict>"));
    player().downLoadUserDataOnS3();
    awaitEnd();

    // The identifier is unknown to the game, so the event stays but loses what only the makers may
    // decide: its name becomes "message", and the forced opening and the link are gone.
    const RHDict stranger = EventManager::get()->getEventForIdentifier("support");
    EXPECT_EQ(stranger.getString("name"), "message");
    EXPECT_FALSE(stranger.hasObject("forceOpen") || stranger.hasObject("forceOpenAtLaunch"));
    EXPECT_EQ(stranger.prettyPrint().find("evil"), std::string::npos);
    // This identifier is known, so the name comes from the game's own data, while the player's
    // mark of having seen it is kept.
    const RHDict sale = EventManager::get()->getEventForIdentifier("superDiscount2");
    const RHDict shipped = RHDict(EventManager::get()->getCustomOfferData()).getDictionary("superDiscount2");
    EXPECT_EQ(sale.getString("name"), shipped.getString("name"));
    EXPECT_TRUE(sale.hasObject("isNotNew")) << "he has seen it";
    // The lower of the two versions holds. The device knows both events at 3: "cup" claims 2 and
    // keeps min(2, 3) = 2, "gift" claims 99 and is brought down to min(99, 3) = 3.
    const auto versionOf = [](const char* identifier) {
        return RHDict(EventManager::get()->getEventForIdentifier(identifier)).getDouble("version");
    };
    EXPECT_EQ(versionOf("cup"), 2) << "the newer one has yet to be delivered, with its dates";
    EXPECT_EQ(versionOf("gift"), 3) << "or no correction would reach him";
    // The card itself belongs to the player and remains; only its link has to go.
    EXPECT_EQ(player().getMysteryCardPool()->count(), 1);
    EXPECT_EQ(GxPropertyListSerialization::toXML(player().getMysteryCardPool()).find("evil"), std::string::npos);
    player().saveAfterExit();
    EXPECT_EQ(RHDict(saved("allEventLog.dat")).getDictionaryEx("activeEventDrivenActions").count(), 0);
}

TEST_F(PlayerCloud, ARestoredGameIsHeardAndSpeaksTheLanguageOfThisDevice) {
    player().setGeneralSoundIsOn(false);
    // Shows whether the restore reaches the audio engine: if it only set the player's switch, the
    // volume would remain 0.
    GxAudio::get()->setEffectsVolume(0);
    const std::string language = player().getLanguage();
    // Picks a language other than the device's, whichever that is, so keeping the device's own can
    // be told from taking the save's.
    put("MB7/PlayerSaveData.dat", plist(entry("generalXpValue", "9") + entry("generalSoundIsOn", "1") +
                                        entry("language", language == "fr" ? "en" : "fr")));
    player().downLoadUserDataOnS3();
    awaitEnd();
    EXPECT_EQ(player().getGeneralXpValue(), 9);
    EXPECT_EQ(GxAudio::get()->getEffectsVolume(), 1);
    EXPECT_EQ(player().getLanguage(), language);
    EXPECT_EQ(RHDict(saved(kMain)).getString("language"), language);
}

TEST_F(PlayerCloud, CashThatTwoPhonesBoughtAddsUpThoughOneGotTheFilesOfTheOther) {
    // Each call plays one phone: it starts from the same copied file with 10, then buys 70 of its
    // own. The clock moves on in between, so the two purchases are not made at the same moment.
    const auto buyWithCopiedFiles = [] {
        const RHDict copied = RHDict::create();
        copied.setInt("device 6f3a565802e12ea7", 10); // As older versions wrote it.
        player().saveDictionary(copied, "boughtCash.dat");
        Jvm::advance(1);
        BoughtCash::add(70);
        BoughtCash::save();
        return RHDict(saved("boughtCash.dat"));
    };
    const RHDict oldPhone = buyWithCopiedFiles();
    const RHDict newPhone = buyWithCopiedFiles();
    // The 10 are in both files and count once, so only the other phone's 70 are brought over. The
    // second call gets the same two dictionaries and must find nothing left, so the first has to
    // note what it brought.
    EXPECT_EQ(BoughtCash::bring(oldPhone, newPhone), 70);
    EXPECT_EQ(BoughtCash::bring(oldPhone, newPhone), 0);
}

TEST_F(PlayerCloud, ARestoreThatIsNotWholeChangesNothing) {
    // Each entry spoils one thing in a restore that would otherwise succeed. "full disk" comes
    // last because its directory stays in the way until it is removed after the loop.
    const std::pair<const char*, std::function<void()>> mishaps[] = {
        {"no main file", [] { fs::remove(cloudPath("MB7/PlayerSaveData.dat")); }},
        {"empty folder", [] { fs::remove_all(cloudPath("MB7")); }},
        {"damaged file", [] { put("MB7/workerLine.dat", "<plist><arr"); }},
        {"cut listing", [] { TestServer::setBehaviour(Behaviour::Cut); }},
        {"full disk", [] { fs::create_directory(document("workerLine.dat_temp")); }}};
    player().setPauseActions(true);
    player().makeAllBackUp();
    // Taken after makeAllBackUp(), so the comparison covers the "_back" files as well.
    const auto before = documents();

    for (const auto& [name, cause] : mishaps) {
        // Every round starts from a whole cloud save again, or the damage of one case would carry
        // over into the next. Its 9 experience would betray a restore that went through in part.
        TestServer::setBehaviour(Behaviour::Ok);
        put("MB7/PlayerSaveData.dat", mainSave(9));
        put("MB7/workerLine.dat", "<plist><array/></plist>");
        cause();
        player().downLoadUserDataOnS3();
        awaitEnd();
        EXPECT_EQ(player().getGeneralXpValue(), 5) << name;
        EXPECT_TRUE(documents() == before) << name;
        EXPECT_EQ(countShown<EventUploadDataWindow>(), 0) << name;
        // Only the full disk comes to light after the window's verdict.
        EXPECT_EQ(countShown<EventPrompt>(), name == std::string("full disk") ? 2 : 1) << name;
    }

    // With the disk writable again, a full save has to store the 5. If the failed restore had left
    // its data waiting to be written, the 9 would surface now.
    fs::remove(document("workerLine.dat_temp"));
    player().setShallSaveTutorialData(true);
    player().saveAllData(true);
    EXPECT_EQ(RHDict(saved(kMain)).getInt("generalXpValue"), 5) << "the failed write must not come back";
}

TEST_F(PlayerCloud, ARestoreOntoAFullDiskDoesNotCostTheLocalGameItsUnwrittenProgress) {
    // Blocks the main file, so the 6 exist only in memory while the disk still holds 5. The
    // restore then fails at the same obstacle.
    fs::create_directory(document("PlayerSaveData.dat_temp"));
    player().setGeneralXpValue(6);
    player().saveAfterExit();
    put("MB7/PlayerSaveData.dat", mainSave(9));
    player().downLoadUserDataOnS3();
    awaitEnd();

    fs::remove(document("PlayerSaveData.dat_temp"));
    // The game must still know that its 6 were never written. Had the failed restore cleared that
    // mark, this call would save nothing and the file would stay at 5.
    player().checkIfShouldSaveAllData();
    EXPECT_EQ(RHDict(saved(kMain)).getInt("generalXpValue"), 6);
}

TEST_F(PlayerCloud, OneFailedDownloadAmongGoodOnesEndsTheRestore) {
    put("MB7/PlayerSaveData.dat", mainSave(9));
    // Enters after the listing, with two names of which only the first exists in the cloud. One
    // download succeeds and the other fails, which a listing that matches the folder would not
    // produce.
    player().finishedDownListOfSaveFile(GxArray::create(
        {GxCloud::createFile("saves", "MB7/PlayerSaveData.dat"), GxCloud::createFile("saves", "MB7/workerLine.dat")}));
    awaitVerdict();
    EXPECT_TRUE(shows(kFailureText));
    awaitEnd();
    EXPECT_EQ(RHDict(saved(kMain)).getInt("generalXpValue"), 5);
    // The download that did succeed is cleared away too, so it cannot be mixed into a later
    // restore.
    EXPECT_FALSE(fs::exists(document("PlayerSaveData.dat_server")));
}

TEST_F(PlayerCloud, TheOldSaveIsComparedAndRestoredUnderTheSocialId) {
    // The old save lies under "FB" and the social id, here "FB42/", and not in the folder of user
    // 7. While that is empty, the comparison fails and offers nothing.
    SocialManager::get()->setPlayerID("42");
    player().checkIfOldSaveGameOnServerIsMoreAdvanced();
    awaitVerdict();
    EXPECT_TRUE(shows(kFailureText));
    awaitEnd();
    EXPECT_EQ(countShown<EventPrompt>(), 0);

    // Its 5 experience equal the local 5. The new comparison gives a tie to the local game, this
    // one to the cloud; the 77 cash then show that this very file was restored.
    put("FB42/PlayerSaveData.dat", plist(entry("generalXpValue", "5") + entry("generalCashValue", "77")));
    player().checkIfOldSaveGameOnServerIsMoreAdvanced();
    awaitEnd();
    EXPECT_TRUE(shows(DiskDataManager::get()->getLocalizedString("btn_event_download_old_save"))) << "it wins a tie";

    player().downLoadOldUserDataOnS3();
    awaitEnd();
    EXPECT_EQ(player().getGeneralCashValue(), 77);
}

TEST_F(PlayerCloud, DeletionStaysInsideThePlayersFolder) {
    // The subfolder goes with the rest, while "MB77/", which merely starts with the same letters,
    // has to stay.
    for (const char* key : {"MB7/PlayerSaveData.dat", "MB7/message/a.req", "MB77/PlayerSaveData.dat"})
        put(key, "x");
    player().deleteCloudGame();
    awaitAnswers();
    EXPECT_FALSE(isInCloud("MB7/PlayerSaveData.dat") || isInCloud("MB7/message/a.req"));
    EXPECT_TRUE(isInCloud("MB77/PlayerSaveData.dat"));
    stepSeconds(4);
    EXPECT_EQ(countShown<EventUploadDataWindow>(), 0) << "nobody reports to this window";
}

TEST_F(PlayerCloud, WithoutAUserOrANetworkNoJobStarts) {
    // Gives the icon upload something to send, so it is the user or the network that stops it and
    // not a missing file.
    writeFile(document("avatarProfileIcon.png"), "picture");
    const auto startJobs = [] {
        player().upLoadUSerDataOnS3();
        player().downLoadUserDataOnS3();
        player().checkIfSaveGameOnServerIsMoreAdvanced([](bool) { ADD_FAILURE(); }, true);
        player().uploadProfileIconOnS3();
        player().checkIfCustomMessageAreAvailableOnS3Server();
    };
    // Neither is a usable id. Put into a path, "7/.." would give "MB7/..", which leads out of the
    // player's folder.
    for (const char* user : {"", "7/.."}) {
        GameManager::get()->setCurrentUserId(user);
        startJobs();
        player().deleteCloudGame();
        player().deleteFileOnS3ServerAtPath("MB/message/a.req");
    }
    EXPECT_TRUE(GuiInfo::isOnGuiLevel(0));

    GameManager::get()->setCurrentUserId("7");
    Jvm::setNetwork(false);
    startJobs();
    // startJobs() has run three times by now, with five jobs each. Three prompts are all that came
    // of it, and not one request.
    EXPECT_EQ(countShown<EventPrompt>(), 3);
    EXPECT_EQ(requestsUnderWay(), 0u);
}

// ---- Referral codes

TEST_F(PlayerCloud, AReferralCheckWaitsForASlowAnswerAndRecordsTheReferee) {
    std::string deep; // So many levels can be read, but not written.
    for (int level = 0; level < 96; ++level)
        deep = "<array>" + deep + "</array>";
    // The entry "x" can be read but not written back. It must not keep the referee from being
    // recorded in the same file.
    put("MB8/referalCode/isEnable.plist", plist(entry("isEnable", "1") + "<key>x</key>" + deep));
    TestServer::setBehaviour(Behaviour::Slow);
    player().checkIfUserHasActivatedReferalCode("8");
    // Five seconds of game time pass without an answer, and the window must neither close nor
    // report a failure meanwhile.
    stepSeconds(5);
    EXPECT_TRUE(shows("Checking..."));
    TestServer::setBehaviour(Behaviour::Ok);
    awaitEnd();
    // The referee is sent through the outbox after the window has ended, so the cloud file is
    // complete only after this second wait.
    awaitOutbox();

    EXPECT_EQ(player().getReferalUserId(), "8");
    const RHDict sent = GxPropertyListSerialization::readDictionary(cloudPath("MB8/referalCode/isEnable.plist"));
    EXPECT_STREQ(sent.getArrayEx("referees").getStringAt(0)->getCString(), "7");
    EXPECT_FALSE(fs::exists(document("referalCode8.plist")));
}

TEST_F(PlayerCloud, BadReferralCodesAreRefusedButADeadLineIsNoVerdict) {
    const std::string enabled = entry("isEnable", "1");
    put("MB7/referalCode/isEnable.plist", plist(enabled));
    put("MBa.b/referalCode/isEnable.plist", plist(enabled));
    put("MBoff/referalCode/isEnable.plist", plist(entry("isEnable", "0")));
    put("MBused/referalCode/isEnable.plist", plist(enabled + "<key>referees</key><array><string>7</string></array>"));
    // In turn: the player's own code, one that is switched off, one that already lists user 7, one
    // without a file, and two that are no proper codes. "a.b" has an enabled file on the server,
    // so only its form can get it refused; no request may even be sent for any of the six that
    // ends in a record.
    for (const char* code : {"7", "off", "used", "unknown", "a.b", "../x"}) {
        log.clear();
        player().checkIfUserHasActivatedReferalCode(code);
        awaitEnd();
        EXPECT_EQ(log.count("REFERAL CODE IS INVALID"), 1) << code;
        EXPECT_EQ(log.count("SENDING /"), 0) << code;
    }

    log.clear();
    TestServer::setBehaviour(Behaviour::Dead);
    player().checkIfUserHasActivatedReferalCode("");
    player().checkIfUserHasActivatedReferalCode("8");
    awaitVerdict();
    EXPECT_TRUE(shows(kFailureText));
    awaitEnd();
    // The shorter text matches both the valid and the invalid message, so 0 means that neither
    // verdict was given.
    EXPECT_EQ(log.count("REFERAL CODE IS"), 0);
    EXPECT_THAT(player().getReferalUserId(), IsEmpty());
}

TEST_F(PlayerCloud, CuttingTheLineAfterAReferralCheckDoesNotEarnItsGiftTwice) {
    put("MB8/referalCode/isEnable.plist", plist(entry("isEnable", "1")));
    // The network goes down right after the first verdict, before the check has ended. The second
    // attempt must be refused all the same, whether or not the record has reached the cloud, so
    // the device has to remember the code itself.
    for (int attempt = 0; attempt < 2; ++attempt) {
        Jvm::setNetwork(true);
        player().checkIfUserHasActivatedReferalCode("8");
        awaitVerdict();
        Jvm::setNetwork(false);
        awaitEnd();
    }
    EXPECT_EQ(log.count("REFERAL CODE IS VALID"), 1);
    EXPECT_EQ(log.count("REFERAL CODE IS INVALID"), 1);
}

TEST_F(PlayerCloud, AnOvertakenReferralCheckLeavesItsOwnersFileAlone) {
    const std::string first = plist(entry("isEnable", "0"));
    put("MB8/referalCode/isEnable.plist", first);
    put("MB9/referalCode/isEnable.plist", plist(entry("isEnable", "1")));
    // The second check starts before the first has ended. If the first one's later steps used the
    // newer answer, the file of user 8 would be overwritten with a referee.
    player().checkIfUserHasActivatedReferalCode("8");
    awaitVerdict();
    player().checkIfUserHasActivatedReferalCode("9");
    awaitEnd();
    awaitOutbox();
    EXPECT_EQ(readFile(cloudPath("MB8/referalCode/isEnable.plist")), first);
    EXPECT_THAT(readFile(cloudPath("MB9/referalCode/isEnable.plist")), testing::HasSubstr("referees"));
}

// ---- Messages

TEST_F(PlayerCloud, EachMessageIsReadOnceAndWhatIsLeftStaysListed) {
    const auto listOf = [](std::initializer_list<std::string> names) {
        std::string xml;
        for (const std::string& name : names)
            xml += "<string>" + name + "</string>";
        return "<plist><array>" + xml + "</array></plist>";
    };
    const std::string list = "MB7/message/listMessages.plist";
    // Two good letters, one that cannot be read, a name that leads out of the folder, and one name
    // without a file behind it.
    put(list, listOf({"a.plist", "broken.plist", "b.plist", "../PlayerSaveData.dat", "gone.req"}));
    std::string tooDeepToSave;
    for (int depth = 0; depth < 90; ++depth)
        tooDeepToSave = "<key>abyss</key><dict>" + tooDeepToSave + "</dict>";
    // The part that is too deep to save stands next to a proper event. The event has to arrive
    // although its neighbour cannot be kept.
    put("MB7/message/a.plist", plist(tooDeepToSave + "<key>gift</key><dict/>"));
    put("MB7/message/b.plist", plist("<key>news</key><dict><key>buttonAction</key><string>resetSave</string></dict>"));
    put("MB7/message/broken.plist", "<plist><di");

    player().checkIfCustomMessageAreAvailableOnS3ServerDelayed(240);
    play(11);
    EXPECT_EQ(log.count("download: "), 0) << "the cloud's game may still take the place of this one";
    GameManager::get()->settleGame();
    awaitAnswers();
    awaitOutbox();
    EXPECT_EQ(log.count("Try to add an event with key = gift"), 1);
    EXPECT_EQ(log.count("Try to add an event with key = news"), 1);
    EXPECT_EQ(log.count("A letter was refused"), 3);
    EXPECT_EQ(log.count("download: MB7/message/.."), 0);
    // The unreadable letter is removed as well, or it would be fetched again at each check.
    for (const std::string read : {"a", "b", "broken"})
        EXPECT_FALSE(isInCloud("MB7/message/" + read + ".plist")) << read;
    // "gone.req" could not be fetched and may still arrive, so it stays listed for a later check.
    const RHArray left = GxPropertyListSerialization::readArray(cloudPath(list));
    ASSERT_EQ(left.count(), 1) << "a name that is none has gone";
    EXPECT_STREQ(left.getStringAt(0)->getCString(), "gone.req");

    // Written back unchanged, the list would lose what others have added meanwhile.
    put(list, listOf({"gone.req"}));
    play(240);
    awaitAnswers();
    EXPECT_EQ(readFile(cloudPath(list)), listOf({"gone.req"}));
    EXPECT_THAT(documents(), testing::Each(testing::Key(testing::Not(testing::StartsWith("request")))));
}

// ---- Fair play

TEST_F(PlayerCloud, ASuspiciousSaveIsSentForReviewAndStaysInPlace) {
    // High coins, donuts and bought cards are together not yet enough for a report. The 10,001
    // cash added below tip the balance.
    player().setGeneralCoinValue(1e9);
    player().setGeneralDonutValue(1001);
    player().setMysteryCardBought(101);
    player().checkCheaterProbability();
    EXPECT_EQ(requestsUnderWay(), 0u);

    player().setGeneralCashValue(10'001);
    player().checkCheaterProbability();
    awaitAnswers();
    // The report has a folder of its own, outside "MB7/". The local save stays where it is, and no
    // window tells the player.
    EXPECT_TRUE(isInCloud("cheater/MB7.plist"));
    EXPECT_TRUE(saved(kMain));
    EXPECT_EQ(countShown<EventUploadDataWindow>(), 0);
}

// ---- Pictures of events

TEST_F(PlayerCloud, APictureComesFromEitherFolderAndOnlyItsDownloadRunsTheCompletion) {
    GxImage::create(GxBitmap(4, 4))->saveToFile(temporaryFolder() + "picture.png");
    TestServer::put("gamedata/general/all.png", readFile(temporaryFolder() + "picture.png"));
    TestServer::put("gamedata/active/_en/english.png", readFile(temporaryFolder() + "picture.png"));
    std::vector<std::string> completed;
    // The second "all.png" is already on the device, so there is no download and its completion
    // does not run. The last two names bring no picture, so theirs must not run either.
    for (const char* name : {"all.png", "english.png", "all.png", "nowhere.png", "../all.png"}) {
        player().addImageToLoadingQue(name, [&, name] { completed.push_back(name); });
        awaitAnswers();
    }
    EXPECT_THAT(completed, ElementsAre("all.png", "english.png"));
    EXPECT_TRUE(fs::exists(document("english.png")));
    EXPECT_EQ(log.count("CANNOT LOAD IMAGE, imageName = nowhere.png"), 1);
}

TEST_F(PlayerCloud, AnOnlineSpriteIsAPlaceholderUntilItsPictureHasCome) {
    // Sides of 4 and 6 tell the picture from a square one and show that width and height are not
    // swapped.
    GxImage::create(GxBitmap(4, 6))->saveToFile(temporaryFolder() + "picture.png");
    TestServer::put("gamedata/general/egg.png", readFile(temporaryFolder() + "picture.png"));
    // The first request returns a fully transparent sprite and starts the download; the same call
    // gives the picture once the answer has been taken.
    EXPECT_EQ(player().getOnlineSprite("egg.png")->getOpacity(), 0);
    awaitAnswers();
    EXPECT_EQ(player().getOnlineSprite("egg.png")->getContentSize(), GxSize(4, 6));
}

} // namespace

/*
 * Tests the download of dictionaries and pictures from a local test server into the documents
 * folder, through one manager for general assets and one for texts and pictures by language. A
 * test publishes content under a folder key, requests it by bare name, and lets answers() run
 * frames until no HTTP request is pending. The published dictionaries hold their own key, so
 * originOf() can tell which folder won. Callbacks made by note() collect the results, which
 * reading empties, so each check sees just the answers since the last one.
 */
#include "S3/GxAmazon.h"
#include "S3/GxCloud.h"
#include "base/GxSettings.h"
#include "graphics/GxImage.h"
#include "net/GxHttpClient.h"
#include "player/Player.h"
#include "storage/DiskDataManager.h"
#include "storage/RemoteAssetsManager.h"
#include "storage/RemoteLanguageManager.h"
#include "storage/StorageFixture.h"
#include "support/Frames.h"
#include "support/TestServer.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::UnorderedElementsAre;
using TestServer::Behaviour;

namespace {

class RemoteContent : public StorageFixture {
protected:
    RemoteContent() {
        writeFile(resource("ServerConfiguration.plist"),
                  readFile(sourceFolder() + "resources/ServerConfiguration.plist"));
        TestServer::start();
    }

    // Runs after each test and makes sure that no request signature was logged. Where a test calls
    // log.clear(), this covers only the lines written after it.
    void TearDown() override { EXPECT_EQ(log.count("Signature="), 0); }

    static RemoteAssetsManager& assets() { return *RemoteAssetsManager::get(); }
    static RemoteLanguageManager& language() { return *RemoteLanguageManager::get(); }

    /// A dictionary that tells where it was published.
    static void publish(const std::string& key) { TestServer::put("gamedata/" + key, plist({{"from", key}})); }

    static std::string originOf(const std::string& name) {
        return RHDict(DiskDataManager::createWithContentsOfEncryptedFile(document(name))).getString("from");
    }

    // The side length makes the files differ: picture(2) and picture(3) serve as the old and the
    // new version of one image.
    static std::string picture(int side) {
        GxImage::create(GxBitmap(side, side))->saveToFile(temporaryFolder() + "picture.png");
        return readFile(temporaryFolder() + "picture.png");
    }

    // The callback keeps a pointer to the fixture, so it must not run after the test has ended.
    // Labels are joined to the result with a space, as in "both yes".
    std::function<void(bool)> note(const std::string& label) {
        return [this, label](bool success) { answers_.push_back(label + (success ? " yes" : " no")); };
    }

    std::vector<std::string> answersSoFar() { return std::exchange(answers_, {}); }

    std::vector<std::string> answers() {
        EXPECT_TRUE(stepUntil([] { return GxHttpClient::get()->getPendingCount() == 0; }));
        return answersSoFar();
    }

private:
    std::vector<std::string> answers_;
};

TEST_F(RemoteContent, AssetsComeFromTheGeneralThenTheActiveFolderAndNeverFromALanguage) {
    // "both" lies in three folders and must come from general. "only" shows that a subfolder is
    // searched although the request gives just the last part of the key. "text" and "trial" exist
    // only in a language folder and in the sandbox, so they must be refused.
    for (const char* key :
         {"active/both", "general/both", "general/_fr/both", "active/deep/only", "active/_en/text", "sandbox/trial"})
        publish(key);
    for (const char* name : {"both", "only", "text", "trial"})
        assets().cacheDictionary(name, note(name));

    // The order is left open because separate downloads may finish in any order.
    EXPECT_THAT(answers(), UnorderedElementsAre("both yes", "only yes", "text no", "trial no"));
    EXPECT_EQ(originOf("both"), "general/both");
    EXPECT_EQ(originOf("only"), "active/deep/only");
}

TEST_F(RemoteContent, TheCheatSwitchMovesOnlyTheAssetsToTheSandbox) {
    Player::initInstance<Player>();
    Player::get()->setCheatOn(true);
    for (const char* key : {"active/event", "sandbox/event", "active/_en/text", "sandbox/_en/text"})
        publish(key);
    // A null callback is allowed; the result is checked through the stored files instead.
    assets().cacheDictionary("event", nullptr);
    language().cacheDictionary("text", nullptr);

    answers();
    EXPECT_EQ(originOf("event"), "sandbox/event");
    EXPECT_EQ(originOf("text"), "active/_en/text");
}

TEST_F(RemoteContent, ATextPublishedInThePlayersLanguageReachesTheTable) {
    Player::initInstance<Player>();
    Player::get()->setLanguage("fr"); // Nothing is saved yet.
    DiskDataManager::createInstance();
    const std::string texts = "server-localized-messages.plist";
    for (const char* folder : {"active/_fr/", "general/_en/", "general/"})
        publish(folder + texts);
    TestServer::put("gamedata/general/common.png", picture(2));

    // The strings are updated in the callback, when the download has finished. The table then
    // holds the published key "from", whose text names the folder it came from.
    language().cacheDictionary(texts, [](bool) { DiskDataManager::get()->updateLocalizedStrings(); });
    language().cacheImage("common.png", note("common"));
    EXPECT_THAT(answers(), ElementsAre("common no")) << "so that the general folders are asked next";
    EXPECT_EQ(DiskDataManager::get()->getLocalizedString("from"), "active/_fr/" + texts);
}

TEST_F(RemoteContent, RequestsForOneNameShareADownload) {
    publish("general/a");
    publish("general/_en/b");
    TestServer::put("gamedata/general/p.png", picture(2));

    assets().cacheDictionary("a", note("first"));
    // A repeated dictionary request is dropped while the first is waiting, so its callback never
    // runs. An empty dictionary name is also dropped silently, whereas an empty image name is
    // answered with no.
    assets().cacheDictionary("a", note("ignored"));
    assets().cacheDictionary("", note("ignored"));
    assets().cacheImage("p.png", note("picture"));
    assets().cacheImage("", note("nameless"));
    EXPECT_FALSE(assets().isImageInQue("p.png"));
    EXPECT_THAT(answers(), UnorderedElementsAre("first yes", "picture yes", "nameless no"));

    // The language manager treats repeats differently: both callbacks run, in order, after a
    // single download.
    language().cacheDictionary("b", note("first"));
    language().cacheDictionary("", note("ignored"));
    language().cacheDictionary("b", note("second"));
    EXPECT_THAT(answers(), ElementsAre("first yes", "second yes"));
    EXPECT_EQ(log.count("download: general/_en/b"), 1);

    log.clear();
    assets().cacheImage("p.png", note("first"));
    // The second request joins the first download. Its callback asks for the same picture once
    // more, which must start a new download and not join the finished one, hence two download
    // lines in the log.
    assets().cacheImage("p.png", [&](bool) { assets().cacheImage("p.png", note("again")); });
    assets().cacheDictionary("unknown", note("unknown"));
    EXPECT_TRUE(assets().isImageInQue("p.png"));
    // No frame has run yet, so the unknown name was refused within the call itself.
    EXPECT_THAT(answersSoFar(), ElementsAre("unknown no"));
    EXPECT_THAT(answers(), ElementsAre("first yes", "again yes"));
    EXPECT_EQ(log.count("download: general/p.png"), 2);
    EXPECT_FALSE(assets().isImageInQue("p.png"));
}

TEST_F(RemoteContent, AFailedRefreshIsRepeatedByTheNextRequestEvenFromACallback) {
    publish("general/a");
    TestServer::setBehaviour(Behaviour::Dead);
    assets().cacheDictionary("a", [&](bool success) {
        note("first")(success);
        TestServer::setBehaviour(Behaviour::Ok);
        // The failed request must be forgotten before its callback runs; otherwise this one would
        // be dropped as a repeat of a waiting request.
        assets().cacheDictionary("a", note("second"));
    });
    EXPECT_THAT(answers(), ElementsAre("first no", "second yes"));
    EXPECT_EQ(log.count("operator() : Failed to update remote assets list: error (url="), 2);
}

TEST_F(RemoteContent, ABrokenFileOrAFailingServerLeavesTheOlderCopyAndIsLogged) {
    // Puts the same content where each manager looks: directly in general for the assets, in
    // general/_en for the language.
    const auto publishAll = [](const std::string& dictionary, const std::string& image) {
        TestServer::put("gamedata/general/a", dictionary);
        TestServer::put("gamedata/general/_en/b", dictionary);
        TestServer::put("gamedata/general/a.png", image);
        TestServer::put("gamedata/general/_en/b.png", image);
    };
    const auto fetchAll = [&] {
        log.clear();
        // With empty labels the four answers are equal whatever their order, so they can be
        // compared with a plain list.
        assets().cacheDictionary("a", note(""));
        language().cacheDictionary("b", note(""));
        assets().cacheImage("a.png", note(""));
        language().cacheImage("b.png", note(""));
        return answers();
    };
    const std::string oldPicture = picture(2);
    const auto expectRefusal = [&](const std::string& line) {
        EXPECT_EQ(fetchAll(), std::vector<std::string>(4, " no"));
        // Two lines for each manager, one for the dictionary and one for the picture.
        EXPECT_EQ(log.count("RemoteAssetsManager " + line), 2);
        EXPECT_EQ(log.count("RemoteLanguageManager " + line), 2);
        for (const std::string name : {"a", "b"}) {
            EXPECT_EQ(originOf(name), "old");
            EXPECT_EQ(readFile(document(name + ".png")), oldPicture);
            // The partial file under the temporary name must be gone as well.
            EXPECT_FALSE(DiskDataManager::isFileAvailable(name + "_download"));
        }
    };
    publishAll(plist({{"from", "old"}}), oldPicture);
    ASSERT_EQ(fetchAll(), std::vector<std::string>(4, " yes"));

    // Here the transfer succeeds but the content is unusable: a plist that breaks off, and XML in
    // place of a picture.
    publishAll("<plist><dict><key>from</key><string>new", "<Error/>");
    expectRefusal("will delete downloaded asset");

    // From here on the server holds valid new content, so a refusal that still replaced a file
    // would show up as "new".
    publishAll(plist({{"from", "new"}}), picture(3));
    GxAmazon::get()->setSharedSecretAccessKey("wrong");
    expectRefusal("cannot load asset");
    GxCloud::init();
    // The short limit is meant for the Slow server; it is raised again before the last fetch,
    // which must succeed.
    GxSettings::set("storage_timeout", "0.3");
    for (const Behaviour behaviour : {Behaviour::Cut, Behaviour::Dead, Behaviour::Slow}) {
        TestServer::setBehaviour(behaviour);
        expectRefusal("cannot load asset");
    }

    GxSettings::set("storage_timeout", "30");
    TestServer::setBehaviour(Behaviour::Ok);
    EXPECT_EQ(fetchAll(), std::vector<std::string>(4, " yes"));
    EXPECT_EQ(originOf("a"), "new");
    EXPECT_EQ(readFile(document("b.png")), picture(3));
}

TEST_F(RemoteContent, ACatalogueThatBringsThisGameNoSpeciesReplacesNoGoodOne) {
    const auto fetch = [&](const std::string& content) {
        TestServer::put("gamedata/general/Extra_Car_data.plist", "<plist><dict>" + content + "</dict></plist>");
        assets().cacheDictionary("Extra_Car_data.plist", note("taken:"));
        return answers();
    };
    const std::string version = "<key>version</key><real>1.8</real>";
    const std::string species = "<key>CarPool</key><dict/>";
    EXPECT_THAT(fetch(version + species), ElementsAre("taken: yes"));
    // Each entry spoils one condition of the accepted file: nothing at all, no CarPool, no
    // version, CarPool as an array instead of a dictionary, and version 1.7 instead of 1.8.
    for (const std::string& slip : {std::string(), version, species, version + "<key>CarPool</key><array/>",
                                    "<key>version</key><real>1.7</real>" + species})
        EXPECT_THAT(fetch(slip), ElementsAre("taken: no")) << slip;
    // A TutorialCar dictionary is enough by itself, even without a version.
    EXPECT_THAT(fetch("<key>TutorialCar</key><dict/>"), ElementsAre("taken: yes"));
}

} // namespace

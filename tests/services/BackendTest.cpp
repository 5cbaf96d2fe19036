/*
 * Runs the game's online code against servers on this machine, and checks what it sends, keeps,
 * logs and delivers. Backend scripts the answer for each path, while LocalBackend talks to a
 * server that remembers profiles and links from one request to the next. The tests start the game,
 * step its frames until an answer, a log line or a journal entry shows up, and then compare.
 * Answers and settings must therefore be in place before the step that needs them, above all
 * before startFactory, which sets off the login.
 */
#include "Jni/JavaObject.h"
#include "base/GxSettings.h"
#include "events/EventManager.h"
#include "ext/RHArray.h"
#include "files/GxPropertyListSerialization.h"
#include "online/GUIDParser.h"
#include "online/GameServices.h"
#include "online/QVClient.h"
#include "online/QVUser.h"
#include "platform/PlatformJava.h"
#include "services/QVBank.h"
#include "services/QVManager.h"
#include "shops/CommercialShop.h"
#include "social/SocialManager.h"
#include "storage/DiskDataManager.h"
#include "support/FindAll.h"
#include "support/Frames.h"
#include "support/GameFixture.h"
#include "support/Jvm.h"
#include "support/LoopbackServer.h"
#include "support/TestProcess.h"
#include "support/TestServer.h"
#include "ui/EventPrompt.h"
#include "ui/GuiInfo.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <set>
#include <sstream>
#include <thread>

using testing::ElementsAre;
using testing::HasSubstr;
using namespace tulvex;

namespace {

TEST(PlayerIdentifiers, GoBetweenTextAndHalves) {
    GUIDParser parser;
    parser.parse(0x0123456789abcdef, -0x7766554433221101);
    EXPECT_EQ(parser.getQvid(), "01234567-89ab-cdef-8899-aabbccddeeff");
    // The first text shows that a dash is skipped, that case doesn't matter and that digits after
    // the 32nd are dropped. In "{123" the brace counts as a zero digit, so the bytes are 01 and
    // 23, and the rest is filled with zeros. A single "f" makes no whole byte and is dropped. The
    // low half is negative because 0x8899aabbccddeeff has its top bit set.
    const std::pair<const char*, std::pair<std::int64_t, std::int64_t>> cases[] = {
        {"0-123456789ABCDEF8899aabbccddeeff77", {0x0123456789abcdef, -0x7766554433221101}},
        {"{123", {0x0123000000000000, 0}},
        {"f", {0, 0}},
    };
    // One parser serves all cases, so each parse must also clear what the previous one left.
    for (const auto& [text, halves] : cases) {
        parser.parse(text);
        EXPECT_EQ(std::pair(parser.getHi(), parser.getLo()), halves) << text;
    }
}

/// The game, and a backend that answers what each case tells it to.
class Backend : public GameFixture {
protected:
    // The addresses go into the settings before a test starts the game, and the configuration then
    // names the endpoint of each service.
    Backend() {
        GxSettings::set("backend_server", server.url());
        GxSettings::set("backend_app_id", "app");
        GxSettings::set("backend_salt", "salt");
        Jvm::setNetwork(true);
        std::string endpoints;
        for (const std::string name : {"users", "friend-codes", "purchase"})
            endpoints += R"({"service":")" + name + R"(","endpoint":")" + server.url('/' + name) + "\"},";
        endpoints += R"({"service":"far","endpoint":"http://localhost:)" + server.host().substr(10) + "/far\"}";
        grant("/api/application/app/configuration",
              R"({"applicationId":"APP","time":"2024-06-01T12:16:40.000Z","endpoints":[)" + endpoints + "]}");
        grant("/purchase/exchange/rates", R"({"USD":0.5})");
    }

    // Wraps the data in the envelope of a successful answer. The text goes in as it is, so it must
    // be valid JSON. A later call for the same path changes the answer, which lets a test turn a
    // failure into a success.
    void grant(const std::string& path, const std::string& data = "{}") {
        server.answer(path, {200, R"({"successful":true,"data":)" + data + "}"});
    }

    // The session's answer must be there before the factory starts. Being logged in isn't enough
    // for the purchase tests, so this waits for transactions too.
    void logIn() {
        grant("/users/session/auto", R"({"token":"TOKEN","profile":{"profileId":"P","googleId":"G"}})");
        startFactory();
        ASSERT_TRUE(stepUntil([] { return manager().isLogin() && manager().isTransactionAvailable(); }));
    }

    // Compares just the start of the target, in order of arrival: "/users" also finds "/users/P"
    // and "/users?profileIds=1". A caller who wants less has to give a longer prefix.
    std::vector<LoopbackRequest> requestsTo(const std::string& prefix) const {
        std::vector<LoopbackRequest> found;
        for (const LoopbackRequest& request : server.requests()) {
            if (request.target.rfind(prefix, 0) == 0)
                found.push_back(request);
        }
        return found;
    }

    /// Whether the purchase gave its goods.
    bool buy(const char* product) {
        const int cash = player().getGeneralCashValue();
        // The end is logged for failed purchases too, so waiting for one more line than before
        // works for both outcomes and for several purchases in one test. The cash then tells
        // whether goods came.
        const int ended = log.count("logGameEvent Purchase End");
        manager().queuePaymentsForObject(product);
        EXPECT_FALSE(GuiInfo::isOnGuiLevel(0));
        EXPECT_TRUE(stepUntil([&] { return log.count("logGameEvent Purchase End") > ended; }));
        return player().getGeneralCashValue() > cash;
    }

    static QVManager& manager() { return *QVManager::get(); }

    LoopbackServer server;
};

TEST_F(Backend, TheLoginSendsDerivedCredentialsAndLogsNoSecret) {
    logIn();
    const std::string auth = QVUser::generatePasswordForUser(manager().getStoreId());
    // A fixed input and result show a change in the derivation. The check of the session below
    // couldn't, as it compares the function with itself.
    EXPECT_EQ(QVUser::generatePasswordForUser("pass"), "830f3fae5e110d8d91473911659d0174");
    const LoopbackRequest session = requestsTo("/users/session").at(0);
    EXPECT_THAT(session.body, HasSubstr(auth));
    // The id is the "APP" of the configuration, not the "app" of the settings. There is no token
    // yet, so the header that carries it must be missing.
    EXPECT_EQ(session.header("X-ZK-AppId"), "APP");
    EXPECT_EQ(session.header("Authorization"), std::nullopt);
    ASSERT_TRUE(stepUntil([&] { return !requestsTo("/users/P").empty(); })); // The device is new to the profile.
    EXPECT_EQ(requestsTo("/users/P")[0].header("Authorization"), "TOKEN");
    // The sum is 0 just when none of the three, two passwords and the token, has been logged.
    EXPECT_EQ(log.count(auth) + log.count("TOKEN") + log.count(QVUser::generatePasswordForUser("P")), 0);

    Jvm::advance(50);
    // The server's time is 1000 ahead of the device's start time, and 50 have passed since, which
    // makes 1050.
    EXPECT_EQ(manager().getOnlineTime(), Jvm::kStartTime + 1050);
}

TEST_F(Backend, AnIdThatHasComeIsKeptWhenTheRestOfTheRegistrationFails) {
    // The body holds an id, but the answer is a failure, so that id must not be kept.
    server.answer("/users", {500, R"({"successful":false,"data":{"profileId":"REFUSED"}})"});
    startFactory();
    ASSERT_TRUE(stepUntil([&] { return log.count("logGameEvent REGISTER_FAILED") == 1; }));
    EXPECT_EQ(manager().getCurrentUserId(), "");

    // Now the registration succeeds, but no answer is set for the password request that follows
    // it, so the login as a whole fails again. The new id has to stay, or the next try would
    // register one more profile.
    grant("/users", R"({"profileId":"NEW"})");
    ASSERT_TRUE(stepUntil([&] { return log.count("logGameEvent LOGIN_FAILED") == 2; }));
    EXPECT_EQ(manager().getCurrentUserId(), "NEW");
    EXPECT_EQ(requestsTo("/users/NEW/resetPassword").size(), 1u);
    // Taking the longer paths away leaves the requests to "/users" itself: the refused
    // registration and the successful one.
    EXPECT_EQ(requestsTo("/users").size() - requestsTo("/users/").size(), 2u);
}

TEST_F(Backend, RequestsAreAnsweredInOrderAlsoWhenTheyCannotBeSent) {
    logIn();
    grant("/users/a");
    grant("/far");
    server.answer("/users/b", {500, "not JSON"});
    std::vector<std::string> answers;
    const auto ask = [&](const char* service, const std::string& path) {
        // The callback runs in a later frame, so it copies the path, while the list of answers
        // outlives it in the test.
        QVClient::sendToService(service, path, GxHttpMethod::Get, [&answers, path](QVResponse* response) {
            answers.push_back(path + (response->isSuccessful() ? " yes" : " no"));
        });
    };
    // The request to "far" fails without being sent, yet its answer has to wait for the one to
    // "/b" before it. The unknown service gets no answer at all, hence three answers to four
    // requests.
    ask("users", "/b");
    ask("unknown", "/never");
    ask("far", "");
    ask("users", "/a");
    ASSERT_TRUE(stepUntil([&] { return answers.size() == 3; }));
    Jvm::setNetwork(false);
    ask("users", "/a");
    ASSERT_TRUE(stepUntil([&] { return answers.size() == 4; }));
    EXPECT_THAT(answers, ElementsAre("/b no", " no", "/a yes", "/a no"));
    // The one request is the first "/a". The second had no network, and "/far" was not reached
    // although an answer was ready there.
    EXPECT_EQ(requestsTo("/users/a").size() + requestsTo("/far").size(), 1u);
    EXPECT_EQ(log.count("wrong json format"), 1);
}

TEST_F(Backend, LookUpsOfOneFrameShareRequests) {
    logIn();
    grant("/users", R"([{"username":"first"},{"username":"second"}])");
    std::vector<std::string> names;
    for (int index = 0; index < 150; ++index) {
        game::People::getAllUser(GxString::create(std::to_string(index)), [&](bool, game::Error*, game::User* user) {
            names.push_back(user ? user->nickname() : "");
        });
    }
    ASSERT_TRUE(stepUntil([&] { return names.size() == 150; }));
    // Users are matched to the ids by their place in the answer. Each request gets two users, so
    // the first two look-ups of each have a name and the others none. The first request holds the
    // ids 0 to 100, so number 101 is the first of the second request.
    EXPECT_THAT((std::vector{names[0], names[1], names[2], names[101]}), ElementsAre("first", "second", "", "first"));
    const std::vector<LoopbackRequest> requests = requestsTo("/users?");
    ASSERT_EQ(requests.size(), 2u);
    EXPECT_THAT(requests[1].target, testing::StartsWith("/users?profileIds=101,102,"));
}

TEST_F(Backend, AFriendsEndlessNameIsCutBetweenCharactersAlsoInAnOlderSave) {
    logIn();
    // One byte and then two for each "é", so characters end at odd lengths. The expected 999 bytes
    // are 1 + 2 * 499, whereas a cut at 1000 would split a character.
    std::string endless = "x";
    for (int count = 0; count < 100'000; ++count)
        endless += "é";
    grant("/users/F", R"({"profileId":"F","username":")" + endless + R"(","pictureUrl":")" + endless + "\"}");
    manager().addFriendByID("F", manager().getBuildFriendType(), [](bool) {});
    ASSERT_TRUE(stepUntil([] { return manager().friendExists("F"); }));
    const auto expectCut = [&](const RHDict& person) {
        EXPECT_EQ(person.getString("name"), endless.substr(0, 999));
        EXPECT_EQ(person.getString("imageUrl"), endless.substr(0, 999));
    };
    const RHDict person = manager().getFriendByID("F");
    expectCut(person);

    // Looks the shop up anew at each call, because reloadFactory puts other objects in the place
    // of the old ones.
    const auto firstShop = [] { return player().getCommercialShopLine()->at<CommercialShop>(0); };
    firstShop()->hireUserId("F", /*jobIndex*/ 0, manager().getBuildFriendType());
    // Writes the long texts back into the friend's own dictionary, so that the save holds what an
    // older game would have left. After the reload they must be cut in all three places that keep
    // the person: the friend, the employee and the shop's job.
    person.setString("name", endless);
    person.setString("imageUrl", endless);
    player().addXp(1);
    reloadFactory();
    expectCut(manager().getFriendByID("F"));
    expectCut(player().getFriendEmployeeDic("F"));
    expectCut(RHArray(firstShop()->getEmployeeData()).getDictionaryExAt(0).getDictionary("assignedEmployee"));
}

TEST_F(Backend, AFailedLinkLeavesTheOldSocialIdAndNoUserAnswersFalse) {
    std::vector<bool> answers;
    // Takes any further arguments, so it fits the callbacks of both calls.
    const auto note = [&](bool success, auto...) { answers.push_back(success); };
    launch();
    // Without a user, both must answer before they return, as no frame is stepped before the
    // check.
    manager().getSocialStatus("123", note);
    manager().linkAccount("123", note);
    EXPECT_THAT(answers, ElementsAre(false, false));

    logIn();
    // No answer is set for this link, so it fails, and the profile must still have no social id at
    // the end.
    manager().linkAccount("123", note);
    manager().getSocialStatus("123", note); // A lost look-up doesn't say that the account is free.
    ASSERT_TRUE(stepUntil([&] { return answers.size() == 4; }));
    EXPECT_THAT(answers, testing::Each(false));
    EXPECT_EQ(static_cast<QVUser*>(manager().getCurrentUser())->facebookId(), "");
}

TEST_F(Backend, TheAccountsPermissionBringsANewLoginInALaterFrame) {
    logIn();
    JavaObject::CallStaticMethod(PlatformJava::kActivityClass, "onRequestAccountsPermissionJNI", "()V");
    // Counted after the call, so a login made within the call itself would be part of the count,
    // and just one in a later frame passes.
    const int logins = log.count("fetchCurrentUser success");
    EXPECT_TRUE(stepUntil([&] { return log.count("fetchCurrentUser success") > logins; }));
}

TEST_F(Backend, OnlyAValidatedPaymentIsDeliveredAndNoneSharesItsRecord) {
    logIn();
    player().addXp(1);
    stepSeconds(2);
    // Closes the prompts of the start, so that the menu level checked after the purchases tells of
    // those alone.
    for (EventPrompt* welcome : findAll<EventPrompt>())
        welcome->eraseObject();
    stepFrames(1);
    EXPECT_FALSE(buy("unknown"));
    // A refusal, 402, gives no goods. A server in trouble, 503, has not said no, so the same
    // product is delivered then.
    server.answer("/purchase", {402, R"({"successful":false,"errorCode":402})"});
    EXPECT_FALSE(buy("dinoCashPack1"));
    server.answer("/purchase", {503, R"({"successful":false,"errorCode":503})"});
    EXPECT_TRUE(buy("dinoCashPack1"));
    EXPECT_EQ(GuiInfo::get()->getIsInMenuLevel(), 0);

    const std::string validation = server.requests().back().body;
    EXPECT_THAT(validation, HasSubstr(R"("price":"5.980000")"));
    EXPECT_THAT(validation, HasSubstr("orderId"));
    // The order's id has to reach the server but not the log.
    EXPECT_EQ(log.count("orderId"), 0);

    // The refused one still waits for the next start.
    player().saveAfterExit();
    ASSERT_TRUE(stepUntil([] { return journalCount("jniQV.finishTransaction") > 0; }));
    PendingTransactionManager onDisk;
    onDisk.load();
    // Of the purchases, one record is left on the disk, the refused one with its transaction id.
    // The delivered one is gone, so index 1 throws.
    EXPECT_TRUE(onDisk.getTransactionByIndex(0).getTransactionId());
    EXPECT_THROW(onDisk.getTransactionByIndex(1), std::out_of_range);
}

TEST_F(Backend, AnOffersGoodsReachTheDiskInThePassThatTakesItsRecordAway) {
    logIn();
    player().addXp(1);
    player().saveAfterExit();
    grant("/purchase");
    const RHDict offers = RHDict(player().getCashFileData()).getDictionaryEx("SpecialOffer");
    const RHDict offer = offers.getDictionary("doubleComboOffer"); // Its cash comes first, and cash is saved at once.
    const int donutsBefore = player().getGeneralDonutValue();
    player().beginSpecialOfferPurchase("doubleComboOffer", offer);
    manager().queuePaymentsForObject(offer.getString("product"));
    ASSERT_TRUE(stepUntil([&] { return log.count("VALIDATE_TRANSACTION_START") > 0; }));

    // What a crash would leave behind, at each line that the delivery logs.
    const auto saved = [](const char* name) {
        std::ostringstream xml; // Not through the engine, whose readers take a file out of the open pass.
        xml << std::ifstream(document(name)).rdbuf();
        return RHDict(GxPropertyListSerialization::dictionaryFromXML(xml.str(), name));
    };
    std::set<std::string> onDisk;
    // Writes still under way are finished first. From then on the main thread writes by itself, so
    // the files stand still while the sink reads them.
    DiskDataManager::waitForWrites();
    DiskDataManager::get()->setWriteOnMainThread(true);
    // The sink runs within each log line, which makes every line of the delivery a moment to look
    // at the disk. Lines of other threads are left out, as they could fall in the middle of a
    // write.
    const GxLogSink before = gxSetLogSink([&, mainThread = std::this_thread::get_id()](const GxLogLine&) {
        if (std::this_thread::get_id() != mainThread)
            return;
        const RHArray records = saved("pendingTransactionItem.dat").getArrayEx("transactions");
        const bool hasRecord = records.count() > 0 && !records.getDictionaryExAt(0).hasObject("delivered");
        const bool hasDonuts = saved("PlayerSaveData.dat").getInt("generalDonutValue") > donutsBefore;
        // "record" means that the payment is still open and the goods are missing, "goods" the
        // reverse. "both" could deliver twice after a crash, and "neither" would lose the
        // purchase.
        onDisk.insert(hasRecord == hasDonuts ? (hasRecord ? "both" : "neither") : (hasRecord ? "record" : "goods"));
    });
    stepUntil([] { return journalCount("jniQV.finishTransaction") > 0; });
    // The sink refers to locals of this test, so the former one has to be back before they go.
    gxSetLogSink(before);
    // A set sorts its texts, so the order here is that of the alphabet, not of time.
    EXPECT_THAT(onDisk, ElementsAre("goods", "record"));
}

TEST_F(Backend, APurchaseStaysOpenUntilItsGoodsAreOnTheDisk) {
    logIn();
    player().addXp(1);
    player().saveAfterExit();
    grant("/purchase");
    const std::string obstacle = document("PlayerSaveData.dat") + "_temp"; // As a full disk, it lets no draft through.
    // A folder with the draft's name keeps a file from being opened there. The goods arrive in
    // memory, but can't be saved.
    std::filesystem::create_directory(obstacle);
    ASSERT_TRUE(buy("dinoCashPack1"));
    stepSeconds(15);
    EXPECT_EQ(journalCount("jniQV.finishTransaction"), 0);
    EXPECT_EQ(log.count("title_event_full_disk"), 0) << "the text exists";
    EXPECT_FALSE(findAll<EventPrompt>().empty());

    std::filesystem::remove(obstacle);
    // Asks for another save now that the way is free. The transaction may be finished after that
    // save has succeeded, not before.
    player().setShallSavePlayerData(true);
    EXPECT_TRUE(stepUntil([] { return journalCount("jniQV.finishTransaction") > 0; }));
}

TEST_F(Backend, APaymentOfAnOlderVersionThatTheStoreDoesNotReportIsOpenForAMonth) {
    logIn();
    // The record has no date, as an older version left it. dateOldPayments gives it one, from
    // which the month counts.
    const RHDict record = RHDict::create();
    record.setString("itemId", "dinocashpack2");
    record.setString("transactionId", "T");
    PendingTransactionManager firstRun;
    firstRun.addPendingTransaction(PendingTransaction(record.data()));
    EXPECT_TRUE(firstRun.isPaymentOpen("dinocashpack2"));
    firstRun.dateOldPayments();

    // 31 days of 86,400 seconds, just over the month. The second manager reads the record from the
    // disk, as a later start would, and the same call no longer leaves it open.
    Jvm::advance(31 * 86'400);
    PendingTransactionManager laterRun;
    laterRun.load();
    laterRun.dateOldPayments();
    EXPECT_FALSE(laterRun.isPaymentOpen("dinocashpack2"));
    EXPECT_FALSE(laterRun.isPaymentOpen());
}

TEST(LocalKeys, AreMadeAnewWhereOneIsMissingOrEmpty) {
    const std::string folder = temporaryFolder() + "server/backend/keys/";
    // Covers each case: a key with a value, an empty one, one that is null and, for the salt, one
    // that isn't there. The file must be written before the server starts and reads it.
    writeFile(folder + "backend.json", R"({"appId":"kept","registrationText":"","sessionKey":null})");
    TestServer::start();
    EXPECT_EQ(GxSettings::get("backend_app_id", ""), "kept");
    EXPECT_NE(GxSettings::get("backend_salt", ""), "");
    EXPECT_NE(GxSettings::get("backend_registration_text", ""), "");
}

// Base classes are constructed in the order they are listed, so as the first base of LocalBackend
// this starts the server before the game's fixture is set up.
struct ServerFirst {
    ServerFirst() { TestServer::start(); }
};

/// The game, and the host's own backend.
class LocalBackend : ServerFirst, public GameFixture {
protected:
    void SetUp() override {
        Jvm::setNetwork(true);
        startFactory();
        ASSERT_TRUE(stepUntil([] { return manager().isLogin(); }));
    }

    /// On a device with that store account. Without an id he is found by it, or registered.
    void logIn(const std::string& account, const std::string& userId) { logIn(account, userId, account); }

    // Account, device and id must be set before the fetch that uses them. Counting the earlier
    // successes makes the wait end with this login, not with a former one.
    void logIn(const std::string& account, const std::string& userId, const std::string& device) {
        const int logins = log.count("fetchCurrentUser success");
        GxSettings::set("account", account);
        GxSettings::set("device_id", device);
        manager().setCurrentUserId(userId);
        manager().fetchCurrentUser();
        ASSERT_TRUE(stepUntil([&] { return log.count("fetchCurrentUser success") > logins; }));
    }

    // Makes a request look synchronous by stepping frames until its answer is there. The pointer
    // keeps the response beyond the callback that brought it.
    static GxPointer<QVResponse> ask(GxHttpMethod method, const std::string& path, GxDictionary* body = nullptr) {
        GxPointer<QVResponse> answer;
        QVClient::sendToService(
            "users", path, method, [&](QVResponse* response) { answer = response; }, body);
        EXPECT_TRUE(stepUntil([&] { return answer.data() != nullptr; }));
        return answer;
    }

    // Changes the profile that is logged in now. Whether it may have the account is for the server
    // to decide, and the result tells.
    static bool link(const char* key, const std::string& id) {
        const RHDict change = RHDict::create();
        change.setString(key, id);
        return ask(GxHttpMethod::Put, '/' + manager().getCurrentUserId(), change)->isSuccessful();
    }

    // The path names the account but no profile, so the server has to work out from the login
    // whether the caller may do this.
    static bool unlink(const std::string& domain, const std::string& id) {
        return ask(GxHttpMethod::Delete, "/links/" + domain + '/' + id)->isSuccessful();
    }

    /// Signs in to the social network, and links that account.
    static void linkSocialAccount() {
        std::string id;
        SocialManager::get()->signInToAskWho([&](const std::string& answer) { id = answer; });
        ASSERT_TRUE(stepUntil([&] { return !id.empty(); }));
        ASSERT_TRUE(link("facebookId", id));
    }

    // The answer maps the account's id to its profile. An account that nobody holds gives an empty
    // text.
    static std::string holderOf(const std::string& domain, const std::string& id) {
        return RHDict(ask(GxHttpMethod::Get, '/' + domain + "/links?" + domain + "Ids=" + id)->getData()).getString(id);
    }

    static QVManager& manager() { return *QVManager::get(); }
};

TEST_F(LocalBackend, NobodyOpensAProfileByItsIdAloneNorGetsAnotherInItsPlaceAndItsSocialAccountOpensIt) {
    logIn("ann", "");
    const std::string ann = manager().getCurrentUserId();
    linkSocialAccount();
    SocialManager::get()->logOut();
    logIn("eve", "");
    const std::string eve = manager().getCurrentUserId();
    // Asks for the profile by its id alone, as an event's action does. It is used twice: first in
    // vain, later with success.
    const auto askForAnn = [&] {
        EventManager::get()->executeActions(GxArray::create({GxString::create("setQVID:" + ann)}), {}, {}, nullptr,
                                            nullptr);
    };
    manager().setLogin(false);
    askForAnn();
    stepSeconds(5);
    EXPECT_EQ(manager().getCurrentUserId(), eve);
    // An id that opens nothing falls back to the profile of the store account, and no new one is
    // made.
    logIn("eve", "nobody's");
    EXPECT_EQ(manager().getCurrentUserId(), eve);

    // Eve's device gets the files of Ann's. Once Ann signs in there, it opens her profile, also when she is signed out.
    manager().setLogin(false);
    manager().setCurrentUserId(ann);
    manager().fetchCurrentUser();
    ASSERT_TRUE(stepUntil([&] { return log.count("logGameEvent LOGIN_FAILED") > 0; }));
    // This sign-in opens the profile because Ann linked the same social account at the start.
    SocialManager::get()->connect(true);
    ASSERT_TRUE(stepUntil([] { return manager().isLogin(); }));
    EXPECT_EQ(manager().getUser()->uid(), ann);
    SocialManager::get()->logOut();
    logIn("eve", eve);
    // The same action that failed above works now, since Ann has signed in on this device in
    // between.
    askForAnn();
    EXPECT_TRUE(stepUntil([&] { return manager().getUser()->uid() == ann; }));

    // Ann's own device gets another store account.
    logIn("ann's new one", ann, "ann");
    EXPECT_EQ(manager().getCurrentUserId(), ann);
}

TEST_F(LocalBackend, AnAccountIsUnlinkedOnlyByItsProfileOrByWhoLoggedInWithIt) {
    logIn("ann", "");
    const std::string ann = manager().getCurrentUserId();
    const std::string annsStore = manager().getStoreId();
    ASSERT_TRUE(link("facebookId", "123"));

    logIn("eve", "");
    const std::string eve = manager().getCurrentUserId();
    // Eve is logged in with neither account, so she can neither free them nor take the store
    // account over.
    EXPECT_FALSE(unlink("google", annsStore));
    EXPECT_FALSE(unlink("facebook", "123"));
    EXPECT_FALSE(link("googleId", annsStore));
    EXPECT_EQ(holderOf("google", annsStore), ann);
    EXPECT_EQ(holderOf("facebook", "123"), ann);
    linkSocialAccount();

    // Another profile was loaded on Ann's device. That takes nothing from hers until she asks for a new one.
    logIn("ann", eve);
    // Being logged in with the store account allows Eve's profile to free it, but not to take it
    // while Ann's profile holds it.
    EXPECT_FALSE(link("googleId", annsStore));
    EXPECT_EQ(holderOf("google", annsStore), ann);
    EXPECT_TRUE(unlink("google", annsStore));
    EXPECT_EQ(holderOf("google", annsStore), "");
    logIn("ann", "");
    const std::string newcomer = manager().getCurrentUserId();
    EXPECT_THAT((std::vector{ann, eve}), testing::Not(testing::Contains(newcomer)));

    // She goes back to her first one, which gets the store account again once it is free.
    logIn("ann", ann);
    // Logging in by id doesn't take the store account from the newcomer, who got it by
    // registering.
    EXPECT_EQ(holderOf("google", annsStore), newcomer);
    EXPECT_TRUE(unlink("google", annsStore));
    logIn("ann", ann);
    // The account comes back after the login rather than with it, so this asks again until it has
    // a new holder.
    EXPECT_TRUE(stepUntil([&] { return holderOf("google", annsStore) == ann; }));
    EXPECT_TRUE(unlink("facebook", "123"));
    EXPECT_EQ(holderOf("facebook", "123"), "");
}

TEST_F(LocalBackend, ANameThatIsNoTextHidesNobodyFromTheOthers) {
    logIn("ann", "");
    const std::string ann = '/' + manager().getCurrentUserId();
    const int tooDeepToRead = 1500;
    GxArray* noText = GxArray::create();
    // The first array is one level already, so 1499 rounds make 1500 in all, as many as the
    // brackets in the file below.
    for (int depth = 1; depth < tooDeepToRead; ++depth)
        noText = GxArray::create({noText});
    const RHDict change = RHDict::create();
    change.setArray("username", noText);
    // The change is accepted as a whole, though its name is no text. The last check shows that a
    // usable name remains.
    EXPECT_TRUE(ask(GxHttpMethod::Put, ann, change)->isSuccessful());

    // Earlier servers kept such a name.
    writeFile(temporaryFolder() + "server/backend/users/eve.json", R"({"profileId":"eve","username":)" +
                                                                       std::string(tooDeepToRead, '[') +
                                                                       std::string(tooDeepToRead, ']') + '}');
    const RHArray found = ask(GxHttpMethod::Get, "?profileIds=eve," + manager().getCurrentUserId())->getArrayData();
    // Both profiles must be listed, in the order of the ids asked for, so index 1 is Ann's.
    ASSERT_EQ(found.count(), 2);
    EXPECT_NE(found.getDictionaryExAt(1).getString("username"), "");
}

} // namespace

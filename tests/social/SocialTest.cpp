/*
 * Plays the social side of the game against the local server: requests and the cloud lists that
 * carry them, challenges, the referral code, the sign-in and the leaderboards. A test acts, steps
 * frames until the answer is in, and then compares the game's state with the files the server
 * holds. Several tests make the server fail in between, to see that nothing is lost, doubled or
 * paid twice. The request pool, the lists and the player's money carry over from step to step
 * within a test, so the order of the steps matters.
 */
#include "base/GxTime.h"
#include "ext/GxForeach.h"
#include "net/GxHttpClient.h"
#include "online/GameTypes.h"
#include "quests/AchievementChecker.h"
#include "racing/RaceRules.h"
#include "racing/RacingManager.h"
#include "social/RHGameCenterManager.h"
#include "social/RequestCard.h"
#include "social/SocialFixture.h"
#include "storage/DiskDataManager.h"
#include "support/FindAll.h"
#include "support/TestProcess.h"
#include "ui/ScrollingList.h"

#include <gmock/gmock.h>

#include <optional>

using testing::HasSubstr;
using testing::Not;
using namespace RequestType;

namespace {

// Stays empty if no answer comes in time. An empty optional equals neither true nor false, so a
// comparison with either fails then.
std::optional<bool> connect() {
    std::optional<bool> answer;
    SocialManager::get()->connect(true, [&](bool connected) { answer = connected; });
    stepUntil([&] { return answer.has_value(); });
    return answer;
}

// ---- Requests

TEST_F(Social, WhatIsStaleDoubleOrImpossibleIsRefused) {
    // The rows build on each other, since the pool is not emptied in between. Id 1 stays for both
    // senders, as id and sender together tell requests apart. Type 3 is taken once for each
    // sender: ann's second one is refused though its id is new, while bob's stays. The age limit
    // is tried a minute on each side of 14 days.
    const struct {
        const char *id, *sender, *payload;
        double age;
        bool stays;
    } cases[] = {
        {"1", "ann", R"({"RT": "2"})", 14 * kSecondsPerDay - 60, true},
        {"1", "bob", R"({"RT": "2"})", 0, true},
        {"2", "ann", R"({"RT": "2"})", 14 * kSecondsPerDay + 60, false},
        {"3", "ann", R"({"RT": "3"})", 0, true},
        {"4", "ann", R"({"RT": "3"})", 0, false},
        {"5", "bob", R"({"RT": "3"})", 0, true},
        {"8", "ann", R"({"RT": "4", "campaignDic": {"startDate": "2020-01-01 00:00", "lengthInHours": 1}})", 0, false},
        {"9", "ann", "no JSON", 0, true},
    };
    for (const auto& [id, sender, payload, age, stays] : cases) {
        const int before = social().getNumberOfAllNotification();
        // True is expected for a refused request too, so only the change in the count, 1 or 0,
        // shows whether it stayed.
        EXPECT_TRUE(social().addRequest(request(id, sender, payload, age)));
        EXPECT_EQ(social().getNumberOfAllNotification() - before, stays) << id << sender;
    }
    // False comes back here, where the same id and sender are already in the pool.
    EXPECT_FALSE(social().addRequest(request("1", "bob", R"({"RT": "2"})")));
    // Erasing needs the sender as well: ann's request with the same id must remain at the front.
    social().eraseGameRequest("1", "bob");
    EXPECT_EQ(Request::senderOf(RHArray(social().getRequestPool()).getDictionaryAt(0)), "ann");
    EXPECT_EQ(social().getNumberOfGiftNotification(), 1);
    // These are the two of type 3, from ann and bob. The one without JSON counts as neither gift
    // nor job.
    EXPECT_EQ(social().getNumberOfJobNotification(), 2);
}

TEST_F(Social, AnAnswerThatOnlyAnotherDevicesFactoryCanUseStaysInTheCloud) {
    // Neither answer may enter the pool, and neither may be struck off the list, where the other
    // device still has to find it.
    receive(request("1", "ann", R"({"RT": "7", "l": "98"})"));
    receive(request("2", "ann", R"({"RT": "7", "l": "99"})"));
    EXPECT_EQ(social().getNumberOfAllNotification(), 0);
    EXPECT_EQ(listIn(ownFolder()).count(), 2);
}

TEST_F(Social, OneBrokenEntryLeavesTheRestOfTheList) {
    const std::string good =
        "<dict><key>id</key><string>1</string><key>from</key><dict><key>id</key><string>ann</string>"
        "</dict><key>data</key><string>{\"RT\": \"2\"}</string></dict>";
    std::string deep; // So many levels can be read, but not written.
    for (int level = 0; level < 96; ++level)
        deep = "<array>" + deep + "</array>";
    // Each broken text stands before the good entry, so a reader that gives up at the first error
    // would lose the good one as well.
    for (const std::string broken :
         {"<dict><key>id</string></dict>", "<string>a & < b</string>", "<dict><key>id</key>", "<x", deep.c_str()}) {
        TestServer::put("saves/" + ownFolder() + "listMessages.plist",
                        "<plist><array>" + broken + good + "</array></plist>");
        bool isRead = false;
        // Looks at the last entry, because the broken one may or may not leave something in front
        // of it.
        backend().fetchMessagesList([&](bool, GxArray* entries) {
            const RHArray list = entries;
            isRead = Request::senderOf(list.getDictionaryExAt(list.count() - 1)) == "ann";
        });
        settleLists();
        EXPECT_TRUE(isRead) << broken;
        // One entry has to be left of the two that were put there.
        EXPECT_EQ(listIn(ownFolder()).count(), 1) << "friends with an older game can't add to this: " << broken;
    }

    // Here the file itself ends in the middle of its second entry, and a request sent afterwards
    // must still come through.
    TestServer::put("saves/" + ownFolder() + "listMessages.plist", "<plist><array>" + good + "<dict><key>i");
    receive(request("2", "bob", R"({"RT": "2"})"));
    EXPECT_EQ(social().getNumberOfGiftNotification(), 1) << "a list that was cut off blocks the mail";
}

TEST_F(Social, ARefundIsPaidOnceAlsoWhenTheCloudMissesItsErasure) {
    const RHDict refund = request("1", "makers", R"({"RT": "301", "stakeIndex": "0"})");
    const int beforeAny = player().getGeneralCoinValue();
    // A refund needs an open challenge of its stake. This one finds none and pays nothing.
    receive(request("0", "makers", R"({"RT": "301", "stakeIndex": "0"})"));
    EXPECT_EQ(player().getGeneralCoinValue(), beforeAny) << "no challenge is open";
    // Two challenges of the same stake are opened on purpose. With one, the second refund could
    // fail merely because no challenge is left, and the test would not show that a repeated refund
    // is recognised.
    for (const char* stake : {"0", "0"}) {
        const RHDict challenge = GxJSONConverter::getDictionary(R"({"ChallengerID": "ann", "c": "1", "ch": "20"})");
        challenge.setString("stakeIndex", stake);
        RacingManager::get()->addRecordedInput(GxArray::create(), challenge, false);
    }
    // Computed only now, so that whatever opening the challenges did to the coins is already in
    // the sum.
    const int expected = player().getGeneralCoinValue() + RacingManager::get()->getPrice(0).coins;
    // With a price of zero the checks below would pass without any payment.
    ASSERT_GT(expected, player().getGeneralCoinValue());
    receive(refund);
    EXPECT_EQ(player().getGeneralCoinValue(), expected);
    EXPECT_EQ(listIn(ownFolder()).count(), 0);
    // Puts the same id and sender on the list again, as if the erasure had never reached the
    // cloud.
    receive(refund);
    EXPECT_EQ(player().getGeneralCoinValue(), expected);

    social().saveData();
    stepFrames(1);
    const RHDict save = DiskDataManager::loadDictionaryOrBackup("FBSaveData.dat");
    // Ids 0 and 1 of the same sender. The refund that came twice is remembered once.
    EXPECT_EQ(save.getDictionaryEx("erasedRequests").count(), 2);
}

TEST_F(Social, OnlyWhoLooksLikeACheaterIsBanned) {
    // The order to ban has no effect on an ordinary player.
    receive(request("1", "eve", R"({"RT": "203"})"));
    EXPECT_FALSE(player().banLeaderboard() || player().banCommunication());
    // Wealth that comes in through these two calls does not count as cheating, whereas the donuts
    // set directly below do.
    player().addCash(20'000);
    player().addPayingDonuts(2000); // As prizes do.
    EXPECT_FALSE(GameManager::get()->checkBanleaderboard());
    player().setGeneralDonutValue(4000);
    // The bans carry over from row to row: 201 bans from the boards, 204 lifts that, 202 bans from
    // talking only, and 203 does both. In another order the expected values would differ.
    const std::tuple<int, bool, bool> cases[] = {
        {201, true, false}, {204, false, false}, {202, false, true}, {203, true, true}};
    for (const auto& [type, fromBoards, fromTalking] : cases) {
        social().addRequest(request(std::to_string(type), "makers", "{\"RT\": " + std::to_string(type) + "}"));
        EXPECT_EQ(player().banLeaderboard(), fromBoards) << type;
        EXPECT_EQ(player().banCommunication(), fromTalking) << type;
    }
    // With an ordinary number of donuts, the next check lifts the leaderboard ban by itself.
    player().setGeneralDonutValue(30);
    player().checkCheaterProbability();
    EXPECT_FALSE(player().banLeaderboard());
    // Orders of this kind are carried out and never shown to the player as requests.
    EXPECT_EQ(social().getNumberOfAllNotification(), 0);
}

TEST_F(Social, AForgedKeyDeletesNothing) {
    const std::string home = "MB" + backend().getCurrentUserId() + '/';
    // Three kinds of files a forged key could name: the player's save, a file in his message
    // folder that is no request, and a request in somebody else's folder.
    const std::string spared[] = {home + "PlayerSaveData.dat", ownFolder() + "event.plist", folderOf("ann") + "1.req"};
    const std::string own = ownFolder() + "2.req";
    int id = 0;
    // The player's own request file comes last. It is the one key here that may be deleted.
    for (const std::string& key : {spared[0], ownFolder() + "../PlayerSaveData.dat", spared[1], spared[2], own}) {
        // The key with the dots leads to the save, which was already put there in the first round.
        if (key.find("..") == std::string::npos)
            TestServer::put("saves/" + key, "precious");
        const RHDict forged = request(std::to_string(++id), "eve", R"({"RT": "2"})");
        forged.setString("key", key);
        receive(forged);
        social().eraseGameRequest(forged.getString("id"), "eve");
    }
    // This shows that deleting works at all, and waiting for the last key gives the earlier ones
    // their time.
    EXPECT_TRUE(stepUntil([&] { return !isInCloud(own); }));
    // The forged entries themselves do leave the list, even where the file they name is spared.
    EXPECT_EQ(listIn(ownFolder()).count(), 0);
    for (const std::string& key : spared)
        EXPECT_TRUE(isInCloud(key)) << key;
}

TEST_F(Social, AListIsNotOverwrittenWhenSomethingElseComesInItsPlace) {
    social().sendRequestType(kGift, "bob");
    social().sendRequestType(kGift, "bob");
    EXPECT_EQ(listIn(folderOf("bob")).count(), 2);
    // The third gift has to read the list before it can add to it. If the part that arrived were
    // taken for the whole, the first two gifts would be lost.
    TestServer::setBehaviour(TestServer::Behaviour::Cut);
    social().sendRequestType(kGift, "bob");
    EXPECT_EQ(listIn(folderOf("bob")).count(), 2);
    TestServer::setBehaviour(TestServer::Behaviour::Garbled); // As a hotel's login page.
    // Time for the outbox to try again, this time with an answer that is no list.
    stepSeconds(30);
    EXPECT_EQ(listIn(folderOf("bob")).count(), 2);
    TestServer::setBehaviour(TestServer::Behaviour::Ok);
    stepSeconds(30);
    // Three gifts were sent and three are there: the failed attempts neither lost the last one nor
    // doubled it.
    EXPECT_EQ(listIn(folderOf("bob")).count(), 3);
}

TEST_F(Social, OnlyWhatCannotHaveArrivedIsTakenBack) {
    Outbox& outbox = *Outbox::get();
    const RHDict gift = GxJSONConverter::getDictionary(R"({"request": {"key": "MBbob/message/1.req", "to": {}}})");
    const auto sendGift = [&] { outbox.send(Outbox::kRequest, "1", gift); };
    const auto isTakenBack = [&] { return outbox.takeBack(Outbox::kRequest, "1"); };
    // Without a network nothing can have left the phone, so the gift may be taken back even after
    // attempts to send it.
    Jvm::setNetwork(false);
    sendGift();
    stepSeconds(31);
    EXPECT_TRUE(isTakenBack());
    // It is gone from the outbox, so it can't be taken back twice.
    EXPECT_FALSE(isTakenBack());

    sendGift();
    Jvm::setNetwork(true);
    // Now there is a network but no answer. The gift may have arrived all the same, and taking it
    // back could leave both sides with it.
    TestServer::setBehaviour(TestServer::Behaviour::Dead);
    stepSeconds(31);
    EXPECT_FALSE(isTakenBack());
    // The doubt has to survive saving and loading, or a restart would make the gift returnable
    // again.
    player().saveAfterExit();
    outbox.loadData();
    EXPECT_FALSE(isTakenBack());
    EXPECT_TRUE(outbox.isWaiting(Outbox::kRequest, "1"));

    // Once the server answers, the waiting gift is delivered and leaves the outbox.
    TestServer::setBehaviour(TestServer::Behaviour::Ok);
    stepSeconds(31);
    EXPECT_EQ(listIn(folderOf("bob")).count(), 1);
    EXPECT_FALSE(outbox.isWaiting(Outbox::kRequest, "1"));
}

TEST_F(Social, TwoGiftsOfOneSecondBothArriveAndGoWhenAnotherDeviceHasTakenThem) {
    // No frame passes between the two calls, so the gifts can't be told apart by their time.
    social().sendRequestType(kGift, backend().getCurrentUserId());
    social().sendRequestType(kGift, backend().getCurrentUserId());
    settleLists();
    checkMessages();
    EXPECT_EQ(social().getNumberOfGiftNotification(), 2);
    // Stands for another device that has emptied the list. The next check must drop the gifts from
    // the pool too, or they could be taken a second time.
    TestServer::put("saves/" + ownFolder() + "listMessages.plist", "<plist><array></array></plist>");
    checkMessages();
    EXPECT_EQ(social().getNumberOfGiftNotification(), 0);
}

TEST_F(Social, AChallengeTravelsWholeAndCanBeWithdrawn) {
    const RHDict challenge = GxJSONConverter::getDictionary(
        R"({"RT": "11", "ChallengerID": "ann", "raceID": "r1", "stakeIndex": "4", "raceData": {"raceTitle": "&CS&"}})");
    // The returned key is also stored in the entry, which is how the challenge can be found again
    // for the withdrawal.
    const std::string key = social().sendRequestWithDic(challenge, nullptr);
    const RHDict sent = listIn(folderOf("ann")).getDictionaryAt(0);
    EXPECT_EQ(sent.getString("key"), key);
    EXPECT_EQ(Request::senderOf(sent), backend().getCurrentUserId());

    // The entry from ann's list is handed to this player, as if he were the one who had received
    // it.
    ASSERT_TRUE(social().addRequest(sent));
    EXPECT_EQ(Request::typeOf(sent), kRaceChallenge);
    EXPECT_EQ(Request::payloadOf(sent).getString("raceID"), "r1");
    EXPECT_EQ(social().getNumberOfGrandPrixNotification(), 1);
    // The marker in the race title must not reach the player.
    EXPECT_THAT(social().getLocalizedStringForRequestDic(sent)->getText(),
                testing::AllOf(HasSubstr("Race me: "), Not(HasSubstr("&CS&"))));

    // No user is passed along: the key alone leads to ann's list.
    backend().deleteMessageFromMessagesList(key, {});
    EXPECT_EQ(listIn(folderOf("ann")).count(), 0);
}

TEST_F(Social, AChallengeIsRacedOrWithdrawnButNeverBothWhateverAnswersGetLost) {
    using Verdict = RacingManager::Verdict;
    RacingManager& races = *RacingManager::get();
    const std::string me = backend().getCurrentUserId();
    // Asks again for as long as the verdict is unknown, so a question whose answer got lost is
    // repeated and must not spoil the outcome. If no answer comes at all, the optional stays
    // empty, the loop ends and the comparison with Yes or No fails.
    const auto insist = [](const std::function<void(std::function<void(Verdict)>)>& ask) {
        std::optional<Verdict> answer;
        do {
            answer.reset();
            ask([&](Verdict verdict) { answer = verdict; });
            stepUntil([&] { return answer.has_value(); });
        } while (answer == Verdict::Unknown);
        return answer;
    };

    TestServer::setBehaviour(TestServer::Behaviour::Shaky);
    for (int race = 0; race < 8; ++race) {
        const RHDict challenge =
            GxJSONConverter::getDictionary(R"({"stakeIndex": "0", "c": "1", "ch": "20", "friendType": "qv"})");
        // The player challenges himself, so that one game can play both the side that takes and
        // the side that withdraws.
        challenge.setString("PlayerID", me);
        challenge.setString("ChallengerID", me);
        races.addRecordedInput(GxArray::create(), challenge, false);
        // The template has no race id, so it is read only after addRecordedInput had the
        // dictionary.
        const std::string raceId = challenge.getString(RacingManager::kRaceId);
        RHDict received;
        // On a shaky server one look may not be enough. There are up to 20, with ten seconds
        // before each for the sending to go on.
        for (int look = 0; look < 20 && received.isNull(); ++look) {
            stepSeconds(10);
            checkMessages();
            for (const RHDict request : GxForeach<GxDictionary>(social().getRequestPool())) {
                if (Request::typeOf(request) == kRaceChallenge &&
                    Request::payloadOf(request).getString(RacingManager::kRaceId) == raceId)
                    received = request;
            }
        }
        ASSERT_FALSE(received.isNull()) << race;

        const auto take = [&](auto done) { RacingManager::takeChallenge(received, done); };
        const auto withdraw = [&](auto done) { races.withdrawChallenge(raceId, done); };
        // Measured after the challenge was made, so only what taking or withdrawing does to the
        // coins counts.
        const int before = player().getGeneralCoinValue();
        // Even races are taken first and odd ones withdrawn first. Whoever comes second must be
        // told No.
        const bool isRaced = race % 2 == 0;
        EXPECT_EQ(isRaced ? insist(take) : insist(withdraw), Verdict::Yes) << race;
        social().eraseGameRequest(received.getString("id"), me);
        // Lets everything still on its way arrive before the other side asks.
        stepSeconds(100);
        EXPECT_EQ(isRaced ? insist(withdraw) : insist(take), Verdict::No) << race;
        // A withdrawal gives the stake of 500 back, once, however often it had to be asked for.
        // Taking the challenge changes no coins here.
        EXPECT_EQ(player().getGeneralCoinValue() - before, isRaced ? 0 : 500) << race;
    }
}

TEST_F(Social, AChallengeIsAcceptedThoughMailMakesItsCardAnew) {
    const int before = player().getGeneralCoinValue();
    receive(request("1", "ann", R"({"RT": "4", "raceID": "1-1", "PlayerID": "ann", "ChallengerID": "me",
                                    "stakeIndex": "0", "c": "1", "ch": "20", "round1": []})"));
    ScrollingList* list = ScrollingList::create("Requests");
    player().addPopupWindow(list, 0);
    stepFrames(1);
    const std::vector<RequestCard*> cards = findAll<RequestCard>();
    ASSERT_EQ(cards.size(), 1);
    cards[0]->setMenuSenderAs(list);
    // A second message changes the list, so the next check has a reason to build the cards anew.
    backend().addMessageToMessagesList(backend().getCurrentUserId(),
                                       request("2", "bob", R"({"RT": "8", "text": "Hi"})"));
    settleLists();
    player().checkIfCustomMessageAreAvailableOnS3Server(); // Answers before the challenge is his.
    // The check started above is still unanswered, so its result falls between the acceptance and
    // the verdict on the challenge.
    cards[0]->hasBeenAccepted();
    // The acceptance has gone through when the stake of 500 is paid.
    EXPECT_TRUE(stepUntil([&] { return player().getGeneralCoinValue() == before - 500; }));
    EXPECT_EQ(social().getNumberOfRaceNotification(), 0);
}

TEST_F(Social, OnlyAnIgnoredChallengeWithoutAStakeIsForgotten) {
    // Opens a race and returns its dictionary, from which an answer to that very race can be made.
    const auto challenge = [](const char* opponent, int stake) {
        const RHDict race = GxJSONConverter::getDictionary(R"({"PlayerID": "me", "c": "1", "ch": "20"})");
        race.setString("ChallengerID", opponent);
        race.setInt("stakeIndex", stake);
        RacingManager::get()->addRecordedInput(GxArray::create(), race, false);
        return race;
    };
    challenge("ann", race::kEasyStake);
    challenge("ann", race::kLeaderboardStake);
    // A copy, so that the fields of the answer don't get into the dictionary of the race itself.
    const RHDict answer = challenge("bob", race::kLeaderboardStake).copy();
    answer.copyAll(GxJSONConverter::getDictionary(R"({"RT": "5", "p": "1", "ph": "20", "round2": []})"));
    Jvm::advance(30 * kSecondsPerDay);
    // Sent 29 days ago while the race is 30 days old, so the opponent answered after one day. A
    // gift of that age would be refused, but this result must still count.
    backend().addMessageToMessagesList(
        backend().getCurrentUserId(),
        request("1", "bob", GxJSONConverter::getJSON(answer)->getText(), 29 * kSecondsPerDay));
    // The factory is loaded again before the mail is read, so the old race has to survive loading
    // for the answer to find it.
    reloadFactory();
    checkMessages();
    EXPECT_EQ(social().getNumberOfRaceNotification(), 1) << "a win that came while he was away";
    EXPECT_TRUE(RacingManager::get()->isOpen(answer));
    EXPECT_EQ(social().getNumberOfAllNotification(), 2);
}

TEST_F(Social, TheListOfSomebodyWhoIsAwayLosesWhatHisGameWouldRefuse) {
    const auto add = [](const char* id, const char* payload, double days) {
        backend().addMessageToMessagesList("bob", request(id, "ann", payload, days * kSecondsPerDay));
    };
    // Gifts are tried on both sides of a limit, at 27 and 29 days. Results and refusals of 50 days
    // have to stay.
    add("gift", R"({"RT": "2"})", 27);
    add("result", R"({"RT": "5"})", 50);
    add("refusal", R"({"RT": "302"})", 50);
    // An entry can also be a mere file name, which has no date to judge it by.
    backend().addMessageToMessagesList("bob", "letter.plist");
    add("old gift", R"({"RT": "2"})", 29);
    // The gift of 29 days is still there, as an entry isn't dropped by the call that adds it. The
    // next addition clears it away.
    EXPECT_EQ(listIn(folderOf("bob")).count(), 5);
    // By this clock the gift of 27 days would be 127 days old. It must stay, so the phone's time
    // can't be what ages are measured with.
    Jvm::setTime(Jvm::kStartTime + 100 * kSecondsPerDay); // This phone's clock is wrong.
    add("new gift", R"({"RT": "2"})", 0);
    const RHArray left = listIn(folderOf("bob"));
    // One went and one came: the old gift made room for the new one.
    EXPECT_EQ(left.count(), 5);
    EXPECT_EQ(left.getDictionaryExAt(0).getString("id"), "gift");
    EXPECT_EQ(left.getDictionaryExAt(4).getString("id"), "new gift");
    // Requests made now carry a date 40 days before the start. Both must be on the list
    // afterwards, which makes 5 + 2 = 7.
    Jvm::setTime(Jvm::kStartTime - 40 * kSecondsPerDay);
    add("challenge of a slow clock", R"({"RT": "4"})", 0);
    add("gift of a slow clock", R"({"RT": "2"})", 0);
    EXPECT_EQ(listIn(folderOf("bob")).count(), 7);
}

TEST_F(Social, MailThatComesForAnotherFactoryWaitsForItsOwn) {
    const std::string me = backend().getCurrentUserId();
    TestServer::put("saves/" + ownFolder() + "2.req", "");
    GxPropertyListSerialization::serializeToXML(request("2", "bob", R"({"RT": "8", "text": "Hi"})"),
                                                TestServer::pathOf("saves/" + ownFolder() + "2.req"));
    backend().addMessageToMessagesList(me, request("1", "ann", R"({"RT": "2"})"));
    // This entry only names the file written above, so the letter takes a second download after
    // the list.
    backend().addMessageToMessagesList(me, "2.req");
    settleLists();
    // Starts a check, waits for the given moment, and then changes to another factory while
    // answers are still due. The frames that follow let them arrive under the wrong user, before
    // the first one returns.
    const auto look = [&](const std::function<bool()>& hasLeft) {
        player().checkIfCustomMessageAreAvailableOnS3Server();
        stepUntil(hasLeft);
        backend().setCurrentUserId("other");
        settleLists();
        stepFrames(10);
        backend().setCurrentUserId(me);
    };
    // Leaves at once, so the list itself arrives for the wrong factory. Nothing may be taken in,
    // and nothing may be removed from the cloud.
    look([] { return true; });
    EXPECT_EQ(social().getNumberOfAllNotification(), 0);
    EXPECT_EQ(listIn(ownFolder()).count(), 2);
    // Leaves later, when the gift is in the pool but the letter's file is not there yet.
    look([] { return social().getNumberOfGiftNotification() == 1; }); // The file is still to come.
    EXPECT_EQ(social().getNumberOfMailNotification(), 0);
    // Back in his own factory, the player still gets the letter.
    checkMessages();
    EXPECT_TRUE(stepUntil([] { return social().getNumberOfMailNotification() == 1; }));
}

TEST_F(Social, AFriendsRequestWithoutHisNameGetsIt) {
    backend().addFriend(GxJSONConverter::getDictionary(R"({"id": "ann", "name": "Ann"})"), "qv");
    // The request carries the sender's id alone, and the name is filled in from the list of
    // friends.
    receive(request("1", "ann", R"({"RT": "2"})"));
    const RHDict received = RHArray(social().getRequestPool()).getDictionaryExAt(0);
    EXPECT_EQ(received.getDictionaryEx("from").getString("name"), "Ann");
}

TEST_F(Social, AJobOfferIsAnsweredWithItsShopAndSlot) {
    const RHDict offer = request("1", "ann", R"({"RT": "6", "l": "2", "t": "999", "j": "1", "shopName": "Kiosk"})");
    social().addRequest(offer);
    social().acceptRequest(offer);
    // The answer lies as JSON text in the data field of the entry, so it has to be parsed once
    // more.
    const RHDict answer =
        GxJSONConverter::getDictionary(listIn(folderOf("ann")).getDictionaryExAt(0).getString("data"));
    EXPECT_EQ(answer.getInt("RT"), kJobAccepted);
    EXPECT_EQ(answer.getInt("l"), 2);
    EXPECT_EQ(answer.getInt("j"), 1);
    // Accepting must leave the offer itself unchanged, although the answer repeats its shop and
    // slot.
    EXPECT_EQ(Request::typeOf(offer), kJobOffer);
}

// ---- The referral code

TEST_F(Social, ALoginMakesAMissingOrDamagedReferralFileAnewAndLeavesOthersAlone) {
    const std::string key = "MB" + backend().getCurrentUserId() + "/referalCode/isEnable.plist";
    // Earlier logins are in the log too, so one more line than before is awaited. The requests
    // must also have run out, as work on the referral file can go on after the login is reported.
    const auto logInAgain = [this] {
        const int before = log.count("fetchCurrentUser success");
        backend().fetchCurrentUser();
        EXPECT_TRUE(stepUntil([&] {
            return log.count("fetchCurrentUser success") > before && GxHttpClient::get()->getPendingCount() == 0;
        }));
    };
    // A file in use, with a referee in it. It must come through a login character for character,
    // or the friend's entry would be lost.
    const std::string used = "<plist><dict><key>isEnable</key><integer>1</integer>"
                             "<key>referees</key><array><string>ann</string></array></dict></plist>";
    TestServer::put("saves/" + key, used);
    logInAgain();
    EXPECT_EQ(readFile(TestServer::pathOf("saves/" + key)), used);
    // One file is cut off and the other is well formed but lacks the isEnable key. Both count as
    // damaged.
    for (const char* damaged : {"<plist><dict><key>", "<plist><dict/></plist>"}) {
        TestServer::put("saves/" + key, damaged);
        logInAgain();
        EXPECT_THAT(readFile(TestServer::pathOf("saves/" + key)), testing::HasSubstr("isEnable")) << damaged;
    }
    std::filesystem::remove(TestServer::pathOf("saves/" + key));
    logInAgain();
    EXPECT_TRUE(isInCloud(key));
}

// ---- The social network

TEST_F(Social, OnlyASignInWithAProfileSucceedsAndPays) {
    const int cash = player().getGeneralCashValue();
    // First the sign-in itself fails, then it works but no profile can be had. Both must report
    // false and not just stay silent.
    Jvm::command("socialSignIn off");
    EXPECT_EQ(connect(), false);
    Jvm::command("socialSignIn on");
    Jvm::command("socialGraph off");
    EXPECT_EQ(connect(), false);
    EXPECT_EQ(player().getGeneralCashValue(), cash);
    Jvm::command("socialGraph on");
    EXPECT_EQ(connect(), true);
    // The reward of 5 is paid for the one success, and the two failures before it added nothing.
    EXPECT_EQ(player().getGeneralCashValue(), cash + 5);
    EXPECT_TRUE(stepUntil([] { return isInCloud("MB" + backend().getCurrentUserId() + "/avatarProfileIcon.png"); }));
}

TEST_F(Social, RacesWithAFriendOfTheNetworkCountAndOutliveTheNextSignIn) {
    const auto meetAnn = [] {
        backend().addFriend(GxJSONConverter::getDictionary(R"({"id": "ann"})"), social().getBuildFriendType());
    };
    // Meeting ann again below is what the next sign-in does. It must not replace her entry and so
    // reset the counts.
    meetAnn();
    player().addRaceIsWin(true, "ann", social().getBuildFriendType());
    player().addRaceIsWin(false, "ann", social().getBuildFriendType());
    meetAnn();
    const RHDict ann = backend().getFriendByID("ann");
    EXPECT_EQ(ann.getInt("totalRace"), 2);
    EXPECT_EQ(ann.getInt("raceWin"), 1);
}

TEST_F(Social, DialogsWaitForASession) {
    int invited = 0;
    const auto invite = [&] { social().inviteFriends([&](bool, int count) { invited += count; }); };
    // There is no session yet, so this call brings up no invitation. By the time the player has an
    // id, the journal must still be without one.
    invite();
    ASSERT_TRUE(stepUntil([] { return !social().getPlayerID().empty(); }));
    EXPECT_EQ(journalCount("jniFacebook.inviteFriends"), 0);
    invite();
    // The counts are added up, so 1 also means that the first call reported nobody as invited.
    EXPECT_TRUE(stepUntil([&] { return invited == 1; }));
    social().postShareReferalCode();
    EXPECT_TRUE(stepUntil([] { return journalCount("Enter my code " + backend().getReferalCodeString()) == 1; }));
}

TEST_F(Social, EarnedAchievementsThatTheServiceLacksArePosted) {
    AchievementChecker& checker = *backend().getAchievementsChecker();
    // Puts this one on the service beforehand, which accounts for its single line in the journal.
    // A second line would mean it was posted again.
    RHGameCenterManager::postAchievement("known", 100);
    checker.registerSaveDataAchievement("earned", [](const std::string&) { return true; });
    checker.registerSaveDataAchievement("open", [](const std::string&) { return false; });
    RHGameCenterManager::loadAchievements();
    // The checks below ask for things that must not happen, so they wait until the earned one
    // shows that the comparison has run.
    EXPECT_TRUE(stepUntil([] { return journalCount("postAchievement(earned)") == 1; }));
    EXPECT_EQ(journalCount("postAchievement(known)"), 1);
    EXPECT_EQ(journalCount("postAchievement(open)"), 0);
}

// ---- Leaderboards

TEST_F(Social, WeeklyPointsAddUpAndNeverComeBack) {
    // 4 + 3.9 is 7.9, and the board shows 7: the sum keeps its fraction and is cut only for
    // display.
    backend().incrementScoreForWeeklyLeaderboard("weeklyRace1", 4);
    backend().incrementScoreForWeeklyLeaderboard("weeklyRace1", 3.9);
    backend().getBestLeaderBoardScoreForTitle("weeklyRace1");
    // Fetched before the answer is in: the same dictionary is filled later, which is what the wait
    // looks at.
    const RHDict results = backend().getAllTop50LeaderboardResults();
    ASSERT_TRUE(stepUntil([&] { return results.hasObject("weeklyRace1"); }));
    const auto* row = dynamic_cast<game::Score*>(results.getArrayEx("weeklyRace1").getObjectAt(0));
    ASSERT_TRUE(row);
    EXPECT_EQ(row->displayValue(), "7");
    EXPECT_EQ(row->rank(), 1);
    EXPECT_EQ(row->userNickname(), backend().getCurrentUserNickname());

    // Goes on for more than a year. Week numbers repeat after 52 or 53 weeks, so points filed
    // under the number alone would turn up again.
    for (int week = 1; week <= 53; ++week) {
        Jvm::advance(kSecondsPerWeek);
        EXPECT_EQ(backend().getScoreForWeeklyLeaderboard("weeklyRace1"), 0) << week;
    }
}

TEST_F(Social, AnEmptyBoardIsAnEmptyListAndALostOneIsAskedForAgain) {
    const RHDict results = backend().getAllWorldLeaderboardResults();
    backend().getWorldLeaderBoardScoreForTitle("empty");
    // An empty board is an answer as well: its key is there, with a list of no entries.
    ASSERT_TRUE(stepUntil([&] { return results.hasObject("empty"); }));
    EXPECT_EQ(results.getArrayEx("empty").count(), 0);

    // A lost answer leaves no trace to wait for. So another board is asked afterwards, and its
    // callback, which accepts any result, tells that the earlier request has had its turn.
    const auto settle = [] {
        bool answered = false;
        backend().getLeaderboardForTitle("other")->getUserScore("ann", [&](auto...) { answered = true; });
        stepUntil([&] { return answered; });
    };
    TestServer::setBehaviour(TestServer::Behaviour::Dead);
    backend().getWorldLeaderBoardScoreForTitle("lost");
    settle();
    // A missing key sets a lost board apart from an empty one, and the next call has to ask for it
    // again.
    EXPECT_FALSE(results.hasObject("lost"));
    TestServer::setBehaviour(TestServer::Behaviour::Ok);
    backend().getWorldLeaderBoardScoreForTitle("lost");
    settle();
    EXPECT_TRUE(results.hasObject("lost"));
}

} // namespace

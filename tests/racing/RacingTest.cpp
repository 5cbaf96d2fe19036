/*
 * Plays races, challenges and their messages through the real managers and checks what a player
 * would notice: coins, speeds, the screen that is open. The tests of the Racing fixture put an
 * actor on the track or build a challenge dictionary, let play() step the director frame by frame,
 * and then read the actor, the purse or a verdict. A challenge goes from sendChallenge() into
 * requestFrom() or resultOf(), which wrap a copy of it as a message from another player, and from
 * there into RacingManager. The MatchMaking tests at the end need no fixture and compare encoded
 * bytes.
 */
#include "base/GxText.h"
#include "base/GxTime.h"
#include "dino/racing/DragRacingResult.h"
#include "dino/racing/RacingDino.h"
#include "events/EventManager.h"
#include "ext/GxJSONConverter.h"
#include "factory/MainGameLayer.h"
#include "gacha/GachaResult.h"
#include "graphics/GxSpriteFrameCache.h"
#include "online/MatchMakingMessages.h"
#include "products/CarLockManager.h"
#include "racing/DragRacing.h"
#include "racing/RacingManager.h"
#include "scene/GxDirector.h"
#include "scene/GxScene.h"
#include "social/RequestType.h"
#include "social/SocialManager.h"
#include "storage/DiskDataManager.h"
#include "support/GameFixture.h"
#include "support/Jvm.h"
#include "ui/GuiInfo.h"

namespace {

using namespace std::string_literals;

RHDict json(const std::string& text) {
    return GxJSONConverter::getDictionary(text);
}

// Each input is a pair of texts, "1" and a time in seconds, which is also how
// AReplayTakesAsLongAsTheRunWhateverTheFrames records its shifts. An empty list stands for a run
// without a shift.
GxArray* shiftsAt(std::initializer_list<const char*> times) {
    GxArray* inputs = GxArray::create();
    for (const char* time : times)
        inputs->addObject(GxArray::create({GxString::create("1"), GxString::create(time)}));
    return inputs;
}

// Time is rounded to whole frames: play(0.1f) steps 6 of them, play(0.05f) steps 3. Rounding
// instead of cutting off keeps a product that lands just below a whole number from losing a frame.
void play(float seconds) {
    for (long left = std::lround(seconds * 60); left > 0; --left)
        GxDirector::get()->stepFrame();
}

// The factory is started before a test's body runs, because onTrack() adds its actors to it. The
// helpers are static and keep nothing themselves; what carries over from one call to the next lies
// in the singletons.
class Racing : public GameFixture {
protected:
    Racing() { startFactory(); }

    static RacingManager& races() { return *RacingManager::get(); }
    static int coins() { return player().getGeneralCoinValue(); }
    static DragRacing* runningRace() {
        // Gives null when the first child of the running scene isn't a race.
        // AbsurdChallengesOpenNoRace counts on that; whoever dereferences the result at once needs
        // a race that is already open.
        return dynamic_cast<DragRacing*>(GxDirector::get()->getRunningScene()->getChildAt(0));
    }

    template <class Actor>
    static Actor* onTrack() {
        // The race data are replaced before the actor is made, so that the figures expected in the
        // tests follow from these three rows. Whoever changes a row has to work out the expected
        // speeds and times again.
        races().setAllDragRacingData(json(R"({"min_speed": "40", "cooldown": "2", "speedAndDuration": [
            {"speed": "50", "duration": "2", "perfect_shift": "0.4", "decel_duration": "2"},
            {"speed": "100", "duration": "2", "perfect_shift": "0.4", "perfect_shift_boost": "0.2"},
            {"speed": "150", "duration": "2"}]})"));
        Actor* actor = Actor::createSimpleCar(1, 3, /*updatesItself*/ true, false);
        factory().addChild(actor);
        return actor;
    }

    /// From "me" to "bob", for 500 coins.
    static RHDict sendChallenge(GxArray* inputs = shiftsAt({"3", "6", "9"})) {
        const RHDict challenge =
            json(R"({"PlayerID": "me", "ChallengerID": "bob", "stakeIndex": "0", "c": "1", "ch": "20"})");
        // The dictionary that was handed over is the one returned, because withdraw() reads the
        // entry kRaceId from it, which the literal above doesn't contain.
        races().addRecordedInput(inputs, challenge, false);
        return challenge;
    }
    static RHDict requestFrom(const std::string& sender, const RHDict& challenge) {
        const RHDict request = json(R"({"to": {"id": "me"}, "from": {"id": ")" + sender + "\"}}");
        // With a copy, the entries that resultOf() and the tests write into the message don't end
        // up in the challenge, which several tests use again afterwards.
        request.setDictionary("data", challenge.copy());
        return request;
    }
    /// Without a network, so that it can't have arrived.
    static RacingManager::Verdict withdraw(const RHDict& challenge) {
        // The callback writes into a local variable, so it has to run before withdrawChallenge()
        // returns. Unknown as the result means that it hasn't been called.
        auto answer = RacingManager::Verdict::Unknown;
        races().withdrawChallenge(challenge.getString(RacingManager::kRaceId),
                                  [&](RacingManager::Verdict verdict) { answer = verdict; });
        return answer;
    }
    // By default the other side doesn't shift at all and so loses against the shifts at 3, 6 and 9
    // seconds that sendChallenge() records by default.
    static RHDict resultOf(const RHDict& challenge, GxArray* inputs = shiftsAt({})) {
        const RHDict request = requestFrom("bob", challenge);
        request.getDictionaryEx("data").copyAll(json(R"({"RT": "5", "p": "1", "ph": "20"})"));
        request.getDictionaryEx("data").setArray("round2", inputs);
        return request;
    }
    /// Gives the coins that the replay brought.
    static int watch(const RHDict& result) {
        const int before = coins();
        play(1);
        const int level = GuiInfo::get()->getIsInMenuLevel(); // Sending without a network has left prompts.
        races().viewChallengeResult(result);
        // 3600 frames take the replay past its finish, so that the result is on show. It is looked
        // for as the last child but one of the race.
        play(60);
        DragRacing* replay = runningRace();
        EXPECT_TRUE(replay && dynamic_cast<DragRacingResult*>(replay->getChildAt(replay->getChildCount() - 2)));
        // A failed EXPECT doesn't end the test, hence the second look at the pointer before it is
        // used.
        if (replay)
            replay->exitDragRacing();
        play(0.1f);
        // Leaving the replay has to close as many windows as it opened. The level is compared with
        // the one noted before and not with zero, since prompts may still be open.
        EXPECT_TRUE(GuiInfo::isOnGuiLevel(level));
        return coins() - before;
    }
};

TEST_F(Racing, AnEarlyShiftLengthensACarsNextGear) {
    // Each pair holds how far the gear had come at the shift and how much longer the next one
    // takes for it. A shift at 1.1 costs nothing; one at 0.9 stretches 3.5 seconds to 4.2, so that
    // a second later 1 / 4.2 = 0.238 of the gear is done; one at 0.3 stretches them to 15.75,
    // which leaves 0.063.
    for (const auto& [progress, factor] : {std::pair{1.1f, 1.0f}, {0.9f, 1.2f}, {0.3f, 4.5f}}) {
        SimpleCar* car = onTrack<SimpleCar>();
        car->setAsPlayerCar();
        car->setCurrentPercentage(progress);
        car->playerShiftUp();
        play(1);
        // One frame more or less changes the share by at most 1 / 60 / 3.5 = 0.0048, which the
        // tolerance covers.
        EXPECT_NEAR(car->getCurrentPercentage(), 1 / (3.5f * factor), 0.006f) << progress;
    }
}

TEST_F(Racing, TheComputerWaitsToShiftAndThePlayersCarStaysAtTheLimiter) {
    SimpleCar* computer = onTrack<SimpleCar>();
    SimpleCar* own = onTrack<SimpleCar>();
    // With this handicap the shift falls between 3.9 and 4.1 seconds after the start, which the
    // two checks below enclose.
    computer->setCpuHandicap(0.5f);
    own->setAsPlayerCar();
    computer->startEngine();
    own->startEngine();
    play(3.9f);
    EXPECT_EQ(computer->getCurShift(), 0);
    play(0.2f);
    EXPECT_EQ(computer->getCurShift(), 1);
    play(5);
    // After 9.1 seconds nobody has shifted for the player, so his car is still in its first gear
    // and its speed stays near the value below instead of climbing on.
    EXPECT_EQ(own->getCurShift(), 0);
    EXPECT_NEAR(own->getSpeed(), SimpleCar::convertKmhInMs(56.5f), 8);
}

TEST_F(Racing, AModelWithPartsIsPutTogetherAndPainted) {
    GxSpriteFrameCache::get()->addSpriteFramesWithFile("newVidadOdore.plist");
    // The wrapper writes through to the manager's own car data, so this has to happen before
    // onTrack() builds the car from them. Three parts are listed but just two have a position, and
    // two are expected below.
    RHDict(CarLockManager::get()->getCarData(1))
        .copyAll(json(R"({"GFX": "lost", "PartsOrder": ["chassis", "roue1", "roue2"],
        "PositionEnd": {"chassis": "{20,10}", "roue1": "{0,0}"}})"));
    SimpleCar* car = onTrack<SimpleCar>();
    std::vector<GxSprite*> parts;
    for (const GxPointer<GxNode>& child : car->getCarSprite()->getParent()->getChildren()) {
        // The parts are siblings of the car's sprite, which is itself left out, as are children
        // scaled to nothing. The static_cast requires that whatever hangs beside the sprite is a
        // sprite too.
        if (auto* part = static_cast<GxSprite*>(child.data()); part != car->getCarSprite() && part->getScale() > 0)
            parts.push_back(part);
    }
    ASSERT_EQ(parts.size(), 2u);
    EXPECT_EQ(parts[0]->getPosition(), GxPoint(8, -6));
    EXPECT_FALSE(parts[0]->getColor() == kGxWhite);
    car->setCarSpeed(10);
    play(1);
    EXPECT_NEAR(car->getPosition().x, 71.1f, 1.3f);
    // The second part is the wheel "roue1", which has to turn while the car drives; the chassis
    // comes first, in the order of PartsOrder.
    EXPECT_GT(parts[1]->getRotation(), 100);
}

TEST_F(Racing, ADinosaurIsBoostedInTheWindowAndTiresAfterIt) {
    // Each run gets a dinosaur of its own and gives its speed some seconds after the shift, or
    // after the start if there is no shift.
    const auto run = [](std::optional<float> shiftAt, float seconds) {
        RacingDino* dino = onTrack<RacingDino>();
        dino->setAsPlayerCar();
        dino->startEngine();
        if (shiftAt) {
            play(*shiftAt);
            dino->playerShiftUp();
        }
        play(seconds);
        return dino->getKMHspeed() / 1.024f;
    };
    // A shift at 3.8 seconds is within the window and brings 20 more, which is perfect_shift_boost
    // 0.2 of the second row's speed 100: 178.5 / 0.875 = 204. At 3.45 seconds it is too early for
    // the boost: 157.5 / 0.875 = 180. Without a shift the dinosaur has tired after 7 seconds and
    // is down to min_speed: 40 * 1.75 = 70.
    EXPECT_NEAR(run(3.8f, 3.6f), (100 + 58.5f + 20) / 0.875f, 1.5f);
    EXPECT_NEAR(run(3.45f, 3.6f), (100 + 57.5f) / 0.875f, 1.5f);
    EXPECT_NEAR(run(std::nullopt, 7), 40 * 1.75f, 0.1f);
}

TEST_F(Racing, ARefusalRefundsOnceAlsoAfterARestart) {
    player().addXp(1);
    const RHDict challenge = sendChallenge();
    reloadFactory();
    const int before = coins();
    // The refusal has to come from the player who was challenged. Eve's is turned down and must
    // not use up the refund, which Bob's then brings.
    EXPECT_FALSE(races().refundChallenge(requestFrom("eve", challenge)));
    EXPECT_TRUE(races().refundChallenge(requestFrom("bob", challenge)));
    EXPECT_FALSE(races().refundChallenge(requestFrom("bob", challenge)));
    // A refunded challenge is settled, so it can't be withdrawn for a second refund; the balance
    // below has risen by one stake of 500.
    EXPECT_EQ(withdraw(challenge), RacingManager::Verdict::No);
    EXPECT_EQ(coins(), before + 500);
}

TEST_F(Racing, AChallengeAndItsAnswerDoNotExpire) {
    player().addXp(1);
    const RHDict declined = sendChallenge();
    const RHDict ignored = sendChallenge();
    // Both challenges have to outlast twenty days and a reload, and both still count as
    // notifications.
    Jvm::advance(20 * kSecondsPerDay);
    reloadFactory();
    EXPECT_EQ(SocialManager::get()->getNumberOfAllNotification(), 2);

    const RHDict refusal = requestFrom("bob", declined);
    refusal.setString("id", "1");
    refusal.setString("created_time", "2024-06-01T12:00:00+0000");
    refusal.getDictionaryEx("data").setInt("RT", RequestType::kChallengeNotice);
    // The data go in as JSON text here and not as a dictionary. RT has to be set before this line,
    // since afterwards there is no dictionary left to write into.
    refusal.setString("data", GxJSONConverter::getJSON(refusal.getDictionary("data"))->getText());
    EXPECT_TRUE(SocialManager::get()->addRequest(refusal));
    EXPECT_EQ(SocialManager::get()->getNumberOfAllNotification(), 2); // Instead of the player's own.
    const int before = coins();
    EXPECT_TRUE(races().refundChallenge(refusal));
    EXPECT_EQ(withdraw(ignored), RacingManager::Verdict::Yes);
    // One stake comes back through the refusal and the other through the withdrawal, 500 each.
    EXPECT_EQ(coins(), before + 1000);
}

TEST_F(Racing, WhoIsThrownOutOfAStakedRaceGetsTheFirstRoundsStakeBackAndLosesTheSecond) {
    player().addXp(1);
    const int before = coins();
    races().startRound1Between("me", "bob", race::kEasyStake, true, "qv", "Bob");
    play(0.1f);
    player().saveAfterExit();
    reloadFactory();
    play(0.1f);
    // The race was cut off by the reload. Starting it has taken no coins within this test, so the
    // returned stake shows as 500 above the first balance.
    EXPECT_EQ(coins(), before + 500);

    races().acceptNewChallenge(requestFrom("bob", json(R"({"PlayerID": "bob", "ChallengerID": "me", "raceID": "1-1",
        "stakeIndex": "0", "c": "1", "ch": "20", "round1": []})")));
    play(0.1f);
    reloadFactory();
    play(0.1f);
    // The second round, cut off in the same way, brings nothing back, and the balance stays where
    // the first refund left it.
    EXPECT_EQ(coins(), before + 500);
    const RHDict outbox = DiskDataManager::loadDictionaryOrBackup("outbox.dat");
    const std::string sent = outbox.prettyPrint();
    // The other player has to learn that he won: the result waits in the outbox file, from where
    // it can still be sent.
    EXPECT_NE(sent.find("creatorWon"), std::string::npos);
}

TEST_F(Racing, AResultPaysOnceAndAtTheStakeThatWasSent) {
    const RHDict challenge = sendChallenge();
    const RHDict result = resultOf(challenge);
    // The message claims a higher stake than the one the challenge was sent with. The payment
    // stays at twice the sent 500, and a second result for the same challenge pays 0.
    result.getDictionaryEx("data").setInt("stakeIndex", race::kExpertStake);
    EXPECT_EQ(watch(result), 1000);
    EXPECT_EQ(watch(resultOf(challenge)), 0);
    EXPECT_EQ(withdraw(challenge), RacingManager::Verdict::No);
}

TEST_F(Racing, AReplayTakesAsLongAsTheRunWhateverTheFrames) {
    races().startRound1Between("me", "bob", race::kEasyStake, true, "qv", "Bob");
    play(0.1f);
    DragRacing* run = runningRace();
    run->selectPlayerCar(1);
    play(3);
    // Held by a GxPointer, because the array has to outlive the many frames that are stepped while
    // it is being filled.
    const GxPointer<GxArray> shifts = GxArray::create();
    for (int frame = 1; player().getNumberOfRace() == 0; ++frame) {
        ASSERT_LT(frame, 3000);
        // Two short frames and a long one in turn, 0.0669 seconds for three, so that the run falls
        // on other moments than the even frames of the replay. The limit of 3000 frames is about
        // 67 seconds and ends a race that doesn't finish.
        GxDirector::get()->stepFrame(frame % 3 ? 0.0131f : 0.0407f);
        if (frame % 170 == 0) { // Too soon, too late and in time.
            shifts->addObject(
                GxArray::create({GxString::create("1"), GxString::create(gxFormat("%.5f", run->getRaceTime()))}));
            run->getPlayerCar()->playerShiftUp();
        }
    }
    const double seconds = run->getRaceTime();
    run->exitDragRacing();
    play(0.1f);

    races().viewChallengeResult(resultOf(sendChallenge(shifts)));
    play(static_cast<float>(seconds) + 5);
    // The replay is stepped past its end, so the race's clock has to stand still at the finish. A
    // tolerance far below the length of a frame demands that the moments of shifts and finish are
    // exact within a frame.
    EXPECT_NEAR(runningRace()->getRaceTime(), seconds, 1e-4);
    runningRace()->exitDragRacing();
}

TEST_F(Racing, WhoIsThroughFirstHasWonThoughHeIsOvertakenBehindTheLine) {
    constexpr float kBehindTheLine = 20200;
    player().addXp(1);
    const int before = coins();
    races().acceptNewChallenge(requestFrom("bob", json(R"({"PlayerID": "bob", "ChallengerID": "me", "raceID": "1-1",
        "stakeIndex": "0", "c": "1", "ch": "20", "round1": []})")));
    play(0.1f);
    runningRace()->selectPlayerCar(1);
    play(4);
    // The computer's car is put behind the line first and gets six frames there before the
    // player's car is placed 100 further on. The order of crossing must decide, not the positions
    // when the race is evaluated.
    runningRace()->getCpuCar()->setPositionX(kBehindTheLine);
    play(0.1f);
    runningRace()->getPlayerCar()->setPositionX(kBehindTheLine + 100);
    play(0.1f);
    EXPECT_EQ(player().getNumberOfRace(), 1);
    // The race counts as driven but pays nothing, although the player's car is in front at the
    // end.
    EXPECT_EQ(coins(), before);
    runningRace()->exitDragRacing();
}

TEST_F(Racing, ATieLoses) {
    // Both sides have the same single shift and the same figures for their cars, so neither is
    // faster, and the sender gets no coins.
    EXPECT_EQ(watch(resultOf(sendChallenge(shiftsAt({"3"})), shiftsAt({"3"}))), 0);
}

TEST_F(Racing, ACancelledChallengePaysNoResult) {
    const RHDict challenge = sendChallenge();
    EXPECT_EQ(SocialManager::get()->getNumberOfAllNotification(), 1);
    EXPECT_EQ(withdraw(challenge), RacingManager::Verdict::Yes);
    EXPECT_EQ(SocialManager::get()->getNumberOfAllNotification(), 0);
    // The stake went back with the withdrawal, so a result that arrives later must not pay as
    // well.
    EXPECT_EQ(watch(resultOf(challenge)), 0);
}

TEST_F(Racing, AChallengeWhoseAnswerWaitsCannotBeCancelled) {
    const RHDict challenge = sendChallenge();
    // The answer is put straight into the pool of received requests, unopened. That alone has to
    // block the withdrawal, or the player could take back a race whose outcome is already there.
    SocialManager::get()->getRequestPool()->addObject(resultOf(challenge).data());
    EXPECT_EQ(withdraw(challenge), RacingManager::Verdict::No);
}

TEST_F(Racing, AbsurdChallengesOpenNoRace) {
    const RHDict sound = sendChallenge();
    // Makes sure that the unchanged challenge is accepted, so that each refusal below is due to
    // the one entry that was changed.
    ASSERT_TRUE(RacingManager::isSoundChallenge(sound));
    std::string endless = R"({"round1": [["1", "1"])";
    for (int i = 0; i < 5000; ++i)
        endless += R"(, ["1", "1"])";
    // The suffix s makes every element a std::string, like the last one, which the list needs to
    // have a single type. The last case holds 5001 shifts and gets its closing brackets here.
    for (const std::string& change : {R"({"stakeIndex": "5"})"s, R"({"stakeIndex": "-1"})"s, R"({"c": "0"})"s,
                                      R"({"c": "999"})"s, R"({"c": "8"})"s, R"({"ch": "6400"})"s, R"({"ch": "-1"})"s,
                                      R"({"round1": "x"})"s, R"({"round1": [["1", "nan"]]})"s, endless + "]}"}) {
        const RHDict request = requestFrom("bob", sound);
        request.getDictionaryEx("data").copyAll(json(change));
        races().acceptNewChallenge(request);
        play(0.05f);
        ASSERT_FALSE(runningRace()) << change.substr(0, 40);
    }
}

TEST_F(Racing, TheTermsOfAReceivedRaceAreThePlayersOwn) {
    // Builds an event page that ties a leaderboard's name to the race data the player himself has
    // for it.
    const auto page = [](const std::string& board, const std::string& raceData) {
        return json(R"({"eventIdentifier": "cup", "body": [{"dynamicZone": "grandPrixRaceOpponents:)" + board +
                    R"(:0,0,0,3", "raceData": )" + raceData + "}]}");
    };
    const std::string offered = R"({"racingLootNumber": "2"})";
    const std::string published = R"({"racingLootNumber": "4"})";
    // One page lies with the offers and the other in the list of events; the leaderboard of a
    // received race is looked up in both.
    RHDict(EventManager::get()->getCustomOfferData()).setDictionary("cup", page("offered", offered));
    EventManager::get()->getAllCustomEvent()->addObject(page("published", published).data());

    const std::string picker = R"("selectBar": [{"carIndex": "2", "priceInCash": "99"}, {"fuelIndex": "1"}])";
    const std::string freePicker = R"("selectBar": [{"carIndex": "2"}])";
    const std::string rigged =
        R"("raceData": {"raceTitle": "Cup", "cpuHandicap": "9", "racingLoot": [], )" + picker + "}";
    // Each case pairs what the sender wrote with what may remain of it. For a known leaderboard
    // the player's own race data replace the sent ones, also where none were sent. For an unknown
    // one, titles become neutral, handicap and loot go, and the picker keeps the car without its
    // price and loses the fuel.
    const std::pair<std::string, std::string> cases[] = {
        {R"("stakeIndex": "4", "leaderboard": "offered", )" + rigged, R"("raceData": )" + offered},
        {R"("stakeIndex": "4", "leaderboard": "published", )" + rigged, R"("raceData": )" + published},
        {R"("stakeIndex": "4", "leaderboard": "published")", R"("raceData": )" + published},
        {R"("stakeIndex": "4", "leaderboard": "x", )" + rigged,
         R"("raceData": {"raceTitle": "Race", )" + freePicker + "}"},
        {R"("stakeIndex": "3", "campaignID": "x", "campaignTitle": "Call me", )" + picker + ", " + rigged,
         freePicker + R"(, "campaignTitle": "Campaign race")"},
    };
    for (const auto& [sent, expected] : cases) {
        const RHDict result = resultOf(json(R"({"c": "1", "ch": "20", "round1": [], )" + sent + "}"));
        result.getDictionaryEx("data").setInt("ph", 6000);
        // The terms are corrected in the dictionary that was passed in, which is why the checks
        // below read the same result again.
        races().viewChallengeResult(result);
        const RHDict terms = RHDict::create();
        terms.copyKeysFromDict({"raceData", "selectBar", "campaignTitle"}, result.getDictionaryEx("data"));
        EXPECT_EQ(terms.prettyPrint(), json("{" + expected + "}").prettyPrint()) << sent;
        EXPECT_EQ(result.getDictionaryEx("data").getString("leaderboard") == "x", false);
        EXPECT_EQ(result.getDictionaryEx("data").getInt("ph"), 39);
        play(0.1f);
        runningRace()->exitDragRacing();
        play(0.1f);
    }
}

TEST_F(Racing, WhoLeavesAWonReplaySeesTheScreenThatItsLootOpens) {
    // With a probability of 100, a single car in the pool and a single component, the loot leaves
    // nothing to chance.
    const RHDict challenge = json(R"({"PlayerID": "me", "ChallengerID": "bob", "stakeIndex": "4", "c": "1", "ch": "20",
        "raceData": {"racingLoot": [{"probability": "100", "gfx": "coinsChest.png", "consequence": {"ressources": {
            "gachaDic": {"name": "prize", "carPool": ["1"], "components": [{"weight": "1", "donuts": "1"}]}}}}]}})");
    races().addRecordedInput(shiftsAt({"3", "6", "9"}), challenge, false);
    races().viewChallengeResult(resultOf(challenge));
    play(5);
    // Back is pressed after 5 seconds, before the recorded shift at 6, so the loot has to open
    // although the replay wasn't watched to its end.
    runningRace()->keyBackClicked();
    play(0.1f);
    EXPECT_TRUE(dynamic_cast<GachaResult*>(GxDirector::get()->getRunningScene()->getChildAt(0)));
}

TEST(MatchMaking, ARequestHoldsRoomIdAndStanding) {
    tulvex::MatchMakerParams params{"00000000-0000-0001-ffff-ffffffffffff", {}};
    params.properties.setTrophees(7);
    params.properties.setRanking(1500);
    // Ranking comes first although the trophies were set first, and both numbers travel as text.
    // The literal is split before 1500 and 7 because a hex escape swallows every hex digit that
    // follows it.
    EXPECT_EQ(params.encode("weeklyrace"), "\x94\xa4rhgm\xaaweeklyrace\x92\x01\xff\x82\xa7ranking\xa4"
                                           "1500\xa8trophies\xa1"
                                           "7");
}

TEST(MatchMaking, RepliesOfAnotherShapeAreRefused) {
    const std::string head = "\x94\xc3\x01\xa0";
    // The ranking is written as \x39, the character 9, since a plain 9 would be read as part of
    // the escape before it.
    const std::string entity = "\x94\xc0\xa1r\x92\x01\x02\x81\xa7ranking\xa1\x39";
    const auto reply = tulvex::MatchMakingResponse::decode(head + "\x91\x91" + entity);
    ASSERT_TRUE(reply);
    ASSERT_EQ(reply->getResult().getEntities().size(), 1u);
    EXPECT_EQ(reply->getResult().getEntities()[0].getGUID(), "00000000-0000-0001-0000-000000000002");
    EXPECT_EQ(reply->getResult().getEntities()[0].getProperties().getRanking(), 9);
    // A reply that holds a single byte in the place of the list is still a valid reply, whereas
    // the head alone, among the cases below, is refused.
    EXPECT_TRUE(tulvex::MatchMakingResponse::decode(head + "\xc0"));

    for (const std::string& garbled :
         {""s, "<html>"s, head, head + "\x92\x90\x90", head + "\x91\x91\x94\xc0\xc0\x92\x01\x02\x80",
          head + "\x91\xdd\xff\xff\xff\xff", head + std::string(100000, '\x91')})
        EXPECT_FALSE(tulvex::MatchMakingResponse::decode(garbled)) << garbled.size();
}

} // namespace

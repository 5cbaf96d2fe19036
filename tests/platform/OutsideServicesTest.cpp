/*
 * Runs the game's links to outside services, such as ads, analytics, notifications, recording and
 * push messages, mostly against Java counterparts made for the tests. Jvm::command tells these how
 * to behave, and the calls they receive go into a journal, which takeCalls reads and empties.
 * Answers come back in two steps: Jvm::waitForCallbacks lets them arrive, and only stepped frames
 * let the game act on them. The push message tests at the end use a fixture without Java and talk
 * to a local HTTP server.
 */
#include "Jni/AJavaStaticMethod.h"
#include "Jni/JavaString.h"
#include "addons/GxCrittercism.h"
#include "addons/GxLocalNotification.h"
#include "addons/GxMailComposer.h"
#include "addons/GxMessageComposer.h"
#include "addons/GxTweetComposer.h"
#include "audio/GxAudio.h"
#include "base/GxSettings.h"
#include "ext/GxJSONConverter.h"
#include "ext/GxThreadExecutor.h"
#include "files/GxFileUtils.h"
#include "platform/AdinCubeService.h"
#include "platform/AdjustAnalytics.h"
#include "platform/AdsService.h"
#include "platform/JavaAdjust.h"
#include "platform/LiveRecordingService.h"
#include "platform/OneSignalService.h"
#include "platform/SupersonicService.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"
#include "support/Frames.h"
#include "support/Jvm.h"
#include "support/LogCapture.h"
#include "support/LoopbackServer.h"
#include "support/TestProcess.h"

#include <cmath>
#include <gmock/gmock.h>

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

constexpr double kDay = 86400;

/// The journal's entries that hold the text, since the last call.
std::vector<std::string> takeCalls(const std::string& text = "") {
    std::vector<std::string> calls;
    for (const std::string& call : Jvm::journal()) {
        // An empty text matches all entries. User properties are skipped even then, so a test that
        // wants them must read Jvm::journal itself.
        if (call.find(text) != call.npos && call.rfind("jniAmplitude.setUserProperties", 0) != 0)
            calls.push_back(call);
    }
    // Empties the whole journal, not just the entries returned, so a second call with another
    // filter finds nothing of the same step.
    Jvm::clearJournal();
    return calls;
}

// Reminders reach their file only some time after the call that made them, so a test has to wait
// here before it reads the file.
void waitForLateWrites() {
    JavaObject::CallStaticMethod("com/tulvex/revhavengearmill/TestHost", "waitForLateWrites", "()V");
}

void letCallbacksAct() {
    Jvm::waitForCallbacks();
    stepFrames(10);
}

struct PlainPlayer : Player {};

class OutsideServices : public testing::Test {
protected:
    OutsideServices() {
        Jvm::start();
        Jvm::setNetwork(true);
        GxFileUtils::get()->setResourceRoot(resourceFolder());
        GxFileUtils::get()->setWritablePath(temporaryFolder());
        GxFileUtils::get()->setSearchPaths({"en"});
        // The instance has to exist before Player::get can return it, and init comes after the
        // search paths and the storage are in place.
        Player::initInstance<PlainPlayer>();
        DiskDataManager::createInstance();
        player = Player::get();
        player->init();
        showScene();
    }

    void TearDown() override { EXPECT_EQ(log.count("Java exception"), 0) << "a stand-in lacks a method, or threw"; }

    void startAnalytics() {
        GameManager::get()->initAnalyticsService();
        // Drops what the start itself reported, so that tests see only their own calls.
        Jvm::clearJournal();
    }

    // A member, so it already listens while the constructor's body starts Java and the player.
    LogCapture log;
    Player* player;
};

TEST_F(OutsideServices, NotificationsLoseTheirEmojiAndUntranslatedOnesAreRefused) {
    // Five texts go in and two come out: the empty one, notif0 and notif9 are refused, while
    // notif10 passes. Of the two emoji only the doughnut goes, and the blanks on both sides of it
    // stay.
    for (const char* text : {"", "notif0", "notif9", "notif10", "Donuts 🍩 for 🦖"})
        GxLocalNotification::createAndSendMissedYou(kDay, text, "missYou");
    GxLocalNotification::cancelAllWithType("breeding", "bell.mp3");
    EXPECT_THAT(
        takeCalls("NotificationsManager"),
        ElementsAre("NotificationsManager.addNotification(86400.0, true, notif10, missYou, liquid_shake.mp3)",
                    "NotificationsManager.addNotification(86400.0, true, Donuts  for 🦖, missYou, liquid_shake.mp3)",
                    "NotificationsManager.cancelByType(, breeding, bell.mp3)"));
}

TEST_F(OutsideServices, OnlyTheLastOpenedNotificationActsAndOnlyAfterStartUp) {
    startAnalytics();
    GxLocalNotification::createAndSendMissedYou(60, "A gift!", "social_gift");
    Jvm::advance(60);
    Jvm::command("push research");
    // Opened after the push, so this one replaces it; only its type may appear in the report.
    Jvm::command("notification social_gift");
    stepSeconds(2);
    // Also empties the journal, so the report below must come from after the start-up.
    EXPECT_THAT(takeCalls("reportEvent"), IsEmpty());

    player->setStartUpComplete(true);
    stepSeconds(2);
    EXPECT_THAT(takeCalls("jniFacebook"), ElementsAre("jniFacebook.reportEvent(game_OPEN_APP_FROM_NOTIFICATION, "
                                                      "{type=social_gift, campaign_id=none})"));
}

TEST_F(OutsideServices, AReminderThatIsNeverDueDoesNotStopTheOthersFromBeingKept) {
    JavaObject::CallStaticMethod("com/tulvex/revhavengearmill/TestHost", "keepNotificationsIn", "(Ljava/lang/String;)V",
                                 JavaString(temporaryFolder()).data());
    GxLocalNotification::createAndSendMissedYou(INFINITY, "Sold out", "allCarAreSold");
    GxLocalNotification::createAndSendMissedYou(60, "Hatched", "breeding");
    waitForLateWrites();
    EXPECT_THAT(readFile(temporaryFolder() + "Notifications.dat"), testing::HasSubstr("Hatched"));
}

TEST_F(OutsideServices, TheGameDoesNotStartWhereItCouldNotSave) {
    const auto problemWith = [](const std::string& folder) {
        return AJavaStaticMethod("com/tulvex/revhavengearmill/TestHost", "problemWithSaves",
                                 "(Ljava/lang/String;)Ljava/lang/String;")
            .callString(0, JavaString(folder).data());
    };
    EXPECT_EQ(problemWith(temporaryFolder() + "saves/default"), "");
    writeFile(temporaryFolder() + "file", "x");
    // A plain file stands where a folder is needed, so the folder below it can't be created.
    EXPECT_THAT(problemWith(temporaryFolder() + "file/default"),
                testing::HasSubstr("can't be saved in " + temporaryFolder()));
    GxSettings::set("lang", "fr");
    EXPECT_THAT(problemWith(temporaryFolder() + "file/default"), testing::HasSubstr("ne peut pas"));
    // Settings are static and outlast the fixture, so the language goes back by hand.
    GxSettings::set("lang", "");
}

TEST_F(OutsideServices, ADamagedFileOfRemindersIsReplaced) {
    const std::string file = temporaryFolder() + "Notifications.dat";
    // A list cut short, a list whose entry is a number instead of a list, and a million open
    // brackets, deep enough to exhaust the stack of a recursive parser.
    for (const std::string& content : {std::string("[[60,"), std::string("[7]"), std::string(1'000'000, '[')}) {
        writeFile(file, content);
        JavaObject::CallStaticMethod("com/tulvex/revhavengearmill/TestHost", "keepNotificationsIn",
                                     "(Ljava/lang/String;)V", JavaString(temporaryFolder()).data());
        EXPECT_EQ(log.count("StackOverflowError"), 0);
        GxLocalNotification::createAndSendMissedYou(60, "Hatched", "breeding");
        waitForLateWrites();
        EXPECT_THAT(readFile(file), testing::HasSubstr("Hatched"));
    }
}

TEST_F(OutsideServices, ComposersHandOverWhatWasSet) {
    EXPECT_FALSE(GxMessageComposer::canSendText() || GxTweetComposer::canSendTweet());
    Jvm::command("sms on");
    Jvm::command("tweets on");
    EXPECT_TRUE(GxMailComposer::canSendMail() && GxMessageComposer::canSendText() && GxTweetComposer::canSendTweet());
    Jvm::clearJournal();

    const auto mail = GxMailComposer::create();
    mail->addRecipient("help@example.org");
    mail->setSubject("Rex 🦖");
    mail->setMessageBody("<b>Hi</b>", true);
    mail->show();
    const auto message = GxMessageComposer::create();
    message->setMessageBody("My code");
    message->show();
    const auto tweet = GxTweetComposer::create();
    tweet->setText("Look");
    const std::string picture = temporaryFolder() + "rex.png";
    // The same path is refused while there is no file and accepted once an empty one exists:
    // existence counts, not content.
    EXPECT_FALSE(tweet->setImage(picture));
    writeFile(picture, "");
    EXPECT_TRUE(tweet->setImage(picture));
    tweet->show();
    GxCrittercism::init("id", "key", "secret");
    GxCrittercism::setUsername("Ada");
    GxCrittercism::leaveBreadcrumb("shop");

    // Without a filter the list holds the whole journal, so no composer may make further calls.
    // The mail's tags are gone, its emoji is not.
    EXPECT_THAT(takeCalls(),
                ElementsAre("EmailSender.show([help@example.org], Rex 🦖, Hi)", "smsSender.show(My code)",
                            "tweetSender.show(Look, " + picture + ")", "jniCrittercism.initCrittercism()",
                            "jniCrittercism.setUsername(Ada)", "jniCrittercism.leaveBreadcrumb(shop)"));
}

// A plain TEST does without the fixture, whose constructor would start Java.
TEST(WithoutJava, ComposersSayThatTheyCannotSend) {
    const LogCapture log;
    EXPECT_FALSE(GxMailComposer::canSendMail());
    EXPECT_FALSE(GxTweetComposer::create()->setImage("rex.png"));
    EXPECT_EQ(log.count("error to get methodInfo"), 2);
}

TEST_F(OutsideServices, AManualRecordingOutranksTheAutomaticOnes) {
    startAnalytics();
    Jvm::command("recording on");
    LiveRecordingService* recorder = LiveRecordingService::get();
    recorder->startManualReplayRecording();
    recorder->startReplayRecording();
    recorder->stopReplayRecording();
    EXPECT_TRUE(recorder->isCurrentlyRecording());
    recorder->stopManualReplayRecording();
    EXPECT_FALSE(recorder->isCurrentlyRecording());
    // One event only: the automatic attempts report nothing. Taking the calls also drops the
    // jniEveryplay entries of this first recording, so the next list begins afresh.
    EXPECT_THAT(takeCalls("jniFacebook"),
                ElementsAre("jniFacebook.reportEvent(game_REPLAY_RECORDING_START, {type=manual})"));

    recorder->startReplayRecording();
    recorder->displaySharingReplayModal();
    EXPECT_THAT(takeCalls("jniEveryplay"), ElementsAre("jniEveryplay.setTargetFPS(60)", "jniEveryplay.startRecording()",
                                                       "jniEveryplay.setUserProperties({score=42, level_name=Factory})",
                                                       "jniEveryplay.showEveryplaySharingModal()"));

    EXPECT_TRUE(recorder->isRecordingSupported());
    recorder->startFrontCameraDisplay();
    EXPECT_TRUE(recorder->isFrontCameraActive());
    recorder->stopFrontCameraDisplay();
    EXPECT_FALSE(recorder->isFrontCameraActive());
}

TEST_F(OutsideServices, TheDefaultAdRulesGoByCountryOriginAndLastPayment) {
    // For the US the network alone decides on the extra package, while tiers 2 and 3 get it with
    // Organic too. Tier 0 gets the banner only. A payment 8 days ago no longer matters, but one 6
    // days ago stops everything, even in a tier that otherwise sees it all.
    const struct {
        const char* country;
        const char* network;
        double daysSincePay;
        int tier;
        bool regular, extra, banner;
    } cases[] = {
        {"US", "Organic", 8, 1, true, false, true},  {"US", "Unity Ads", 8, 1, true, true, true},
        {"ES", "Organic", 8, 2, true, true, true},   {"IN", "Organic", 8, 3, true, true, true},
        {"AQ", "Organic", 8, 0, false, false, true}, {"IN", "Unity Ads", 6, 3, false, false, false},
    };
    const AdsService* ads = AdsService::get();
    for (const auto& one : cases) {
        SCOPED_TRACE(std::string(one.country) + " " + one.network);
        Jvm::command(std::string("country ") + one.country);
        player->setAcquisitionNetwork(one.network);
        // Counted back from the start of the test clock: 8 days are 691200 seconds.
        player->setLastTimeOfPay(Jvm::kStartTime - one.daysSincePay * kDay);
        EXPECT_EQ(ads->getCountryTier(), one.tier);
        EXPECT_EQ(ads->isShowInterstitialPackage(1), one.regular);
        EXPECT_EQ(ads->isShowInterstitialPackage(2), one.extra);
        EXPECT_FALSE(ads->isShowInterstitialPackage(3));
        EXPECT_EQ(ads->isShowBanner(), one.banner);
    }
}

TEST_F(OutsideServices, TheServersAdRulesReplaceTheDefaults) {
    // The player is in one of the two tiers but not in both. mustNotBeGroups bars only members of
    // all the listed groups, so package 2 shows; mustNotBeOfAnyGroup bars members of a single one,
    // so it does not. An empty mustBeGroups asks for nothing and lets the player in, but a rule
    // without any condition shows nothing, and active set to false outranks the rest.
    const std::pair<const char*, bool> cases[] = {
        {R"({"package2":{}})", false},
        {R"({"package2":{"mustBeGroups":""}})", true},
        {R"({"package2":{"mustBeGroups":""},"active":false})", false},
        {R"({"package1":{"mustBeGroups":""}})", false},
        {R"({"package1and2":{"mustNotBeGroups":"countryTier1,countryTier2"}})", true},
        {R"({"package1and2":{"mustNotBeOfAnyGroup":"countryTier1,countryTier2"}})", false},
    };
    for (const auto& [parameters, showsExtra] : cases) {
        player->setInterstitialParameters(GxJSONConverter::getDictionary(parameters));
        EXPECT_EQ(AdsService::get()->isShowInterstitialPackage(2), showsExtra) << parameters;
    }
    player->setBannerParameters(GxJSONConverter::getDictionary(R"({"active":false})"));
    EXPECT_FALSE(AdsService::get()->isShowBanner());
}

TEST_F(OutsideServices, AnInterstitialLeavesTheMusicPlayingAndStartsTheInterval) {
    startAnalytics();
    Jvm::command("interstitials on");
    GxAudio::get()->playMusic("click.mp3", true);
    AdsService* ads = AdsService::get();
    ASSERT_TRUE(ads->isInterstitialLoaded() && ads->isShowInterstitialPackage(1));

    // The interval begins with this call, before any callback has acted.
    ads->showInterstitial("QuestMenu");
    EXPECT_FALSE(ads->isShowInterstitialPackage(1)); // Another sale of the same moment asks.
    Jvm::waitForCallbacks();                         // Both callbacks are waiting when the next frame comes.
    // One callback acts per frame: the first stops the music, the second brings it back, although
    // both were already waiting.
    stepFrames(1);
    EXPECT_FALSE(GxAudio::get()->isMusicPlaying());
    stepFrames(1);
    EXPECT_TRUE(GxAudio::get()->isMusicPlaying());
    EXPECT_THAT(takeCalls("jniFacebook"), ElementsAre("jniFacebook.reportEvent(game_INTERSTITIAL_DISPLAY, {})",
                                                      "jniFacebook.reportEvent(game_INTERSTITIAL_CLOSED, {})"));
    EXPECT_EQ(log.count("Reload all textures"), 0);
    // The textures are reloaded about a second after the closing, not in the same frame.
    stepSeconds(1.1);
    EXPECT_EQ(log.count("Reload all textures"), 1);

    // Refused after 29.5 seconds and allowed after 29.5 + 0.5 = 30, so the limit itself already
    // counts as over.
    Jvm::advance(29.5);
    EXPECT_FALSE(ads->isShowInterstitialPackage(1));
    Jvm::advance(0.5);
    EXPECT_TRUE(ads->isShowInterstitialPackage(1));
}

TEST_F(OutsideServices, TheBannerWaitsForTheFirstDinosaur) {
    // Before the tutorial step the request still reaches Java, but as showBanner(false), and sets
    // no shift.
    AdsService::get()->showBanner(true, 60, 0);
    EXPECT_FALSE(AdsService::get()->isBannerShown());
    player->finishTutorial("firstCar");
    AdsService::get()->showBanner(true, 60, 0);
    EXPECT_TRUE(AdsService::get()->isBannerShown());
    EXPECT_THAT(takeCalls("jniAdinCube"), ElementsAre("jniAdinCube.showBanner(false)", "jniAdinCube.showBanner(true)",
                                                      "jniAdinCube.setBannerShift(60, 0)"));
}

TEST_F(OutsideServices, TheSecondAdNetworkRewardsUnderItsOwnEventName) {
    startAnalytics();
    int rewards = 0;
    Jvm::command("video missing"); // For the first network.
    // The reward is handed over only here, and after both videos the count must be one. The
    // callback refers to a local variable, so the answers have to act before the test ends.
    player->watchRewardedVideo("FinishNow", [&] { ++rewards; });
    letCallbacksAct();
    Jvm::command("video watched");
    SupersonicService::get()->showRewardedVideo("FinishNow");
    letCallbacksAct();
    EXPECT_EQ(rewards, 1);
    // VIDED and VIDEO make two distinct event names, and both have to arrive exactly as spelt.
    EXPECT_THAT(takeCalls("jniFacebook"),
                ElementsAre("jniFacebook.reportEvent(game_REWARDEDVIDED_DISPLAY, {})",
                            "jniFacebook.reportEvent(game_REWARDEDVIDEO_DISPLAY, {CATEGORY=0})",
                            "jniFacebook.reportEvent(game_REWARDEDVIDED_CLOSED, {})"));
}

TEST_F(OutsideServices, BothAdNetworksGetTheirRequestsAndSayWhatTheyHave) {
    startAnalytics();
    Jvm::command("interstitials on");
    Jvm::command("banner on");
    SupersonicService* second = SupersonicService::get();
    second->setUserParam("age", "9");
    second->requestInterstitial("QuestMenu");
    second->showInterstitial("QuestMenu");
    AdinCubeService::get()->requestInterstitial("GameStart");
    letCallbacksAct();
    EXPECT_THAT(takeCalls(), testing::IsSupersetOf({"jniSupersonic.init()", "jniSupersonic.setUserParam(age, 9)",
                                                    "jniSupersonic.requestInterstitial(QuestMenu)",
                                                    "jniAdinCube.requestInterstitial(GameStart)",
                                                    "jniFacebook.reportEvent(game_INTERSTITIAL_DISPLAY, {})",
                                                    "jniFacebook.reportEvent(game_INTERSTITIAL_CLOSED, {})"}));

    // The commands above still hold, so the network alone decides the answers.
    for (bool online : {true, false}) {
        Jvm::setNetwork(online);
        EXPECT_EQ(second->isInterstitialVideoAvailable(), online);
        EXPECT_EQ(second->isRewardedVideoAvailable(), online);
        EXPECT_EQ(AdsService::get()->isLoadedBanner(), online);
    }
}

TEST_F(OutsideServices, EventsAndPurchasesReachTheThreeServicesInOrderAndNoSecretIsLogged) {
    // The three values share one word, so a single search of the log at the end covers them all.
    GxSettings::set("amplitude_api_key", "secret0");
    GxSettings::set("adjust_token_end_tutorial", "secret1");
    GxSettings::set("adjust_token_purchase", "secret2");
    // The journal then shows the readable name instead of the token.
    Jvm::command("eventToken secret1 Tutorial");
    Jvm::command("eventToken secret2 Purchase");
    startAnalytics();

    GameManager* manager = GameManager::get();
    manager->logGameEvent("endTutorial", GxJSONConverter::getDictionary(R"({"step":"last"})"));
    manager->logNavigationEvent("SHOP");
    manager->logSocialEvent("GIFT", "unsent detail");
    manager->logPurchase("cash_100", 4.99, nullptr);
    // Read before takeCalls, which skips these entries and then empties the journal. Four logged
    // events give four updates.
    EXPECT_THAT(Jvm::journal(), testing::Contains(testing::StartsWith("jniAmplitude.setUserProperties({")).Times(4));
    // jniAdjust appears only for the two events that have a token; navigation and social events go
    // to the other two services. The detail of the social event is not passed on.
    EXPECT_THAT(takeCalls(".report"),
                ElementsAre("jniAmplitude.reportEvent(game_endTutorial, {step=last})",
                            "jniAdjust.reportEvent(Tutorial)", "jniFacebook.reportEvent(game_endTutorial, {step=last})",
                            "jniAmplitude.reportEvent(navigation_SHOP, {})",
                            "jniFacebook.reportEvent(navigation_SHOP, {})", "jniAmplitude.reportEvent(social_GIFT, {})",
                            "jniFacebook.reportEvent(social_GIFT, {})", "jniAmplitude.reportPurchase(cash_100, 4.99)",
                            "jniAdjust.reportPurchase(Purchase, 4.99)", "jniFacebook.reportPurchase(cash_100, 4.99)"));
    EXPECT_EQ(player->getLastTimeOfPay(), Jvm::kStartTime);
    EXPECT_EQ(log.count("secret"), 0);
}

TEST_F(OutsideServices, TheProductSessionStartsASecondAfterTheFirstEventOfARunningGame) {
    startAnalytics();
    GameManager* manager = GameManager::get();
    // Called twice, yet Facebook gets one start; and as the start-up isn't complete, the event
    // starts no Amplitude session.
    manager->startGameSession();
    manager->startGameSession();
    manager->logNavigationEvent("SPLASH");
    stepSeconds(2);
    EXPECT_THAT(takeCalls("Session("), ElementsAre("jniFacebook.startSession()"));

    player->setStartUpComplete(true);
    manager->logNavigationEvent("FACTORY");
    manager->logNavigationEvent("SHOP");
    // Nothing yet at 0.9 seconds; the session has started by 0.9 + 0.2 = 1.1.
    stepSeconds(0.9);
    EXPECT_THAT(takeCalls("Session("), IsEmpty());
    stepSeconds(0.2);
    manager->endGameSession();
    manager->endGameSession();
    // The second end reaches Facebook again but not Amplitude, whose session is already over.
    EXPECT_THAT(takeCalls("Session("), ElementsAre("jniAmplitude.startSession()", "jniAmplitude.endSession()",
                                                   "jniFacebook.endSession()", "jniFacebook.endSession()"));
}

TEST_F(OutsideServices, TheLaterAttributionStaysInThePlayersRecord) {
    AdjustAnalytics::get()->retreiveAttributionData();
    Jvm::command("attribution Unity kids 恐竜 banner");
    AdjustAnalytics::get()->retreiveAttributionData();
    Jvm::waitForCallbacks();
    // The answers have arrived, but without a frame they have not touched the player.
    EXPECT_EQ(player->getAcquisitionNetwork(), "");
    letCallbacksAct();
    EXPECT_THAT((std::vector{player->getAcquisitionNetwork(), player->getAcquisitionAdGroup(),
                             player->getAcquisitionCampaign(), player->getAcquisitionCreative()}),
                ElementsAre("Unity", "kids", "恐竜", "banner"));

    const auto peer = GxPointer<JavaAdjust>::adopt(JavaAdjust::create(nullptr));
    ASSERT_TRUE(peer);
    EXPECT_EQ(JavaAdjust::getFieldObject(peer->getObject()), peer.data());
}

TEST_F(OutsideServices, ThePushIdIsAskedForUntilThereIsOne) {
    OneSignalService* push = OneSignalService::get();
    Jvm::setNetwork(false);
    push->init();
    EXPECT_EQ(takeCalls("getUserId").size(), 2u);
    EXPECT_FALSE(push->isSubscribed());
    Jvm::setNetwork(true);
    const std::string id = push->getUserId();
    EXPECT_NE(id, "");
    EXPECT_EQ(push->getUserId(), id);
    // One question for two calls: once there is an id, it is kept.
    EXPECT_EQ(takeCalls("getUserId").size(), 1u);
    EXPECT_TRUE(push->isSubscribed());
    EXPECT_NE(push->getPushToken(), "");
}

// Points the push service to the local server. The settings have to be in place before a message
// is posted, and the server lives as long as the test.
class PushMessages : public testing::Test {
protected:
    PushMessages() {
        GxThreadExecutor::get();
        GxSettings::set("push_server", server.url());
        GxSettings::set("push_app_id", "app");
        GxSettings::set("push_rest_key", "c2VjcmV0");
    }

    bool post(const std::string& heading) {
        // Empty until the answer comes, which tells a missing answer from a failed one.
        std::optional<bool> result;
        OneSignalService::get()->postNotification("p7", heading, "A \"gift\" 🎁", "spring", "dino://gift",
                                                  [&](bool sent) { result = sent; });
        // The callback must not run inside postNotification; it comes while frames are stepped.
        EXPECT_FALSE(result.has_value());
        EXPECT_TRUE(stepUntil([&] { return result.has_value(); }));
        return result.value_or(false);
    }

    LoopbackServer server;
};

TEST_F(PushMessages, ArriveWithExactlyTheirHeadersAndBody) {
    server.answer("/api/v1/notifications", {200});
    EXPECT_TRUE(post(""));
    EXPECT_TRUE(post("Hello"));

    const std::string start = R"({"app_id":"app","contents":{"en":"A \"gift\" 🎁"},)"
                              R"("data":{"campaignID":"spring","deeplink":"dino://gift"},)"
                              R"("filters":[{"field":"tag","key":"player_id","relation":"=","value":"p7"}],)";
    const std::string end = R"("large_icon":"icon","small_icon":"silhouette_ic"})";
    const std::vector<LoopbackRequest> requests = server.requests();
    ASSERT_EQ(requests.size(), 2u);
    EXPECT_EQ(requests[0].method + " " + requests[0].target, "POST /api/v1/notifications");
    // ElementsAre also fixes the order and rules out further headers. The length counts UTF-8
    // bytes, so the gift emoji adds four.
    EXPECT_THAT(requests[0].headers,
                ElementsAre("Host: " + server.host(), "Content-Type: application/json; charset=utf-8",
                            "Authorization: Basic c2VjcmV0",
                            "Content-Length: " + std::to_string((start + end).size())));
    EXPECT_EQ(requests[0].body, start + end);
    // An empty heading leaves the whole headings entry out; a given one goes between filters and
    // large_icon, in the alphabetical order of the keys.
    EXPECT_EQ(requests[1].body, start + R"("headings":{"en":"Hello"},)" + end);
}

TEST_F(PushMessages, FailuresAreReportedAndTheKeyNeverTravelsUnprotected) {
    const LogCapture log;
    // No answer has been set up, so the server refuses; this is the one request counted below.
    EXPECT_FALSE(post("refused"));
    // None of these may be sent a request. In the second, what looks like the host is mere user
    // information and the true host follows the @; the third has a name in place of the loopback
    // number. Both lead to this very server, so a request let through would raise the count.
    for (const std::string& address : {std::string(), "http://127.0.0.1:1@" + server.host(),
                                       "http://localhost" + server.host().substr(server.host().find(':'))}) {
        GxSettings::set("push_server", address);
        EXPECT_FALSE(post("")) << address;
    }
    EXPECT_EQ(server.requests().size(), 1u);
    EXPECT_EQ(log.count("c2VjcmV0"), 0);
}

} // namespace

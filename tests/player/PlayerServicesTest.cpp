/*
 * Tests what the player object does with purchases, mystery cards, videos, gifts, reminders,
 * friends, mails and analytics, and how text keys are repaired in saved data. A test builds its
 * input with dict() or list(), calls player(), and then reads the effect from the log, from the
 * journal of platform calls kept by Jvm, or from the saved files. play() lets game time pass, so
 * that pending saves get written, and restart() then shows what was really stored; Jvm::advance()
 * moves the clock without playing. Log and journal gather entries until a take function clears
 * them, so the order of the checks matters. The TextReferences tests need no player and compare
 * printed data.
 */
#include "base/GxSettings.h"
#include "campaigns/CampaignManager.h"
#include "events/EventManager.h"
#include "events/OnlineEventWindow.h"
#include "ext/GxForeach.h"
#include "ext/StringUtils.h"
#include "files/GxFileUtils.h"
#include "files/GxPropertyListSerialization.h"
#include "online/GameTypes.h"
#include "platform/PlatformInterface.h"
#include "player/BoughtCash.h"
#include "player/OffersBeingBought.h"
#include "player/PlayerClock.h"
#include "player/TextReferences.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"
#include "support/Jvm.h"
#include "support/PlayerFixture.h"
#include "support/TestProcess.h"

#include <gmock/gmock.h>

#include <map>

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Key;
using testing::Not;

constexpr double kDay = 86400;

/// Data in a short form: `{key: text, list: [{...}, text]}`.
GxObject* parseValue(std::string_view& text) {
    // Cuts count characters off the front of the shared view and returns them without the blanks
    // around them. As the view is passed by reference, nested calls go on where the inner one
    // stopped. The count has to be a found position, so the text must be well formed and closed.
    const auto take = [&](std::size_t count) {
        const std::string taken = StringUtils::trim(text.substr(0, count));
        text.remove_prefix(count);
        return taken;
    };
    // The dropped characters go through take() as well; something else must follow them, or there
    // is no position to cut at.
    const auto skip = [&](const char* characters) { take(text.find_first_not_of(characters)); };
    skip(" \n");
    // Plain text runs up to the next comma or closing bracket, so it may hold blanks, colons and
    // %s but none of those three characters. With nothing before the comma, as in "imageName: ,
    // inner", the value is an empty string.
    if (text[0] != '{' && text[0] != '[')
        return GxString::create(take(text.find_first_of(",}]")));

    // A null dictionary marks a list from here on.
    GxDictionary* dictionary = take(1) == "{" ? GxDictionary::create() : nullptr;
    GxArray* array = GxArray::create();
    // Either closing bracket ends the loop, whichever one opened the value. Separators are skipped
    // after an entry, so a comma before the closing bracket does no harm.
    for (skip(" \n"); text[0] != '}' && text[0] != ']'; skip(", \n")) {
        if (!dictionary) {
            array->addObject(parseValue(text));
            continue;
        }
        // The key ends at the first colon; the take(1) below drops that colon. Blanks after it are
        // skipped by the nested call.
        const std::string key = take(text.find(':'));
        take(1);
        dictionary->setObject(key, parseValue(text));
    }
    take(1);
    // The cast gives both branches a common type, which the conditional operator needs.
    return dictionary ? static_cast<GxObject*>(dictionary) : array;
}

// The text must be a `{...}`; for a list the cast gives null.
RHDict dict(std::string_view text) {
    return dynamic_cast<GxDictionary*>(parseValue(text));
}

// The counterpart for `[...]`; a dictionary gives null here.
RHArray list(std::string_view text) {
    return dynamic_cast<GxArray*>(parseValue(text));
}

class PlayerServices : public PlayerFixture {
protected:
    /// What follows the prefix in the log lines that have it, since the last call.
    std::vector<std::string> takeLogged(const std::string& prefix) {
        std::vector<std::string> rests;
        for (const GxLogLine& line : log.lines()) {
            if (StringUtils::hasPrefix(line.text, prefix))
                rests.push_back(line.text.substr(prefix.size()));
        }
        // This drops lines with other prefixes too, so a test that also counts such lines has to
        // do it before this call.
        log.clear();
        return rests;
    }

    // Works on the journal of platform calls as takeLogged() does on the log, and likewise empties
    // it whole. What is returned keeps the closing bracket of the call, which is why some expected
    // texts end in ")".
    static std::vector<std::string> takeCalls(const std::string& prefix) {
        std::vector<std::string> arguments;
        for (const std::string& call : Jvm::journal()) {
            if (StringUtils::hasPrefix(call, prefix))
                arguments.push_back(call.substr(prefix.size()));
        }
        Jvm::clearJournal();
        return arguments;
    }
};

// ---- Pictures of events

TEST_F(PlayerServices, AnEventsPicturesAreFoundInItsNestedDictionaries) {
    // The names are numbered by the order expected in the log, not by their place in the text. The
    // picture at the top level, the one under consequence and the empty imageName must not be
    // loaded.
    player().preCacheAllImageForevent(dict(R"({gfx: top.png, consequence: [{gfx: reward.png}],
        body: {gfx: body.png, zone: {bgImageName: 2.png, gfx: 1.png}},
        pages: [{gfx: 4.png, bgImageName: 3.png, imageName: , inner: text}]})"));
    EXPECT_THAT(takeLogged("addImageToLoadingQue : BEGIN LOAD "), ElementsAre("1.png", "2.png", "3.png", "4.png"));
}

// ---- Purchases

struct Item : game::ItemData {
    // The prices differ on purpose: 4.99 and 5 let a test tell which of them was counted as spent,
    // and how it was rounded.
    explicit Item(std::string id) : id(std::move(id)) {}
    std::string itemId() const override { return id; }
    double price() const override { return 4.99; }
    std::string ww_originPriceLabel() const override { return "4,99"; }
    std::string description() const override { return {}; }
    std::string name() const override { return {}; }
    std::string imageUrl() const override { return {}; }
    double usdStorePrice() const override { return 5; }
    double usdConvertedPrice() const override { return price(); }
    double localPrice() const override { return price(); }
    std::string currency() const override { return "USD"; }
    std::string id;
};

// Ids are matched exactly, so a capital letter gives nothing, and neither does a pack number that
// is unknown, negative or too large for an int. The file is read right after the delivery, with no
// play() between, because the cash must not wait for the next regular save.
TEST_F(PlayerServices, ACashPackGivesItsQuantityAndIsSavedAtOnce) {
    player().setGeneralXpValue(1);
    const std::pair<const char*, int> cases[] = {{"dinocashpack1", 25}, {"dinocashpack2", 70},
                                                 {"dinoCashPack1", 0},  {"dinocashpack99", 0},
                                                 {"dinocashpack-9", 0}, {"dinocashpack99999999999", 0}};
    for (const auto& [product, cash] : cases) {
        const int before = player().getGeneralCashValue();
        player().provideContent(gxAutorelease(new Item(product)));
        EXPECT_EQ(RHDict(saved("PlayerSaveData.dat")).getInt("generalCashValue"), before + cash) << product;
    }
    play(8);
    restart();
    // Each of the six purchases adds 4.99 cut to 4, which makes 24. Cutting only the sum, 29.94,
    // would give 29. Packs that brought no cash count as well.
    EXPECT_EQ(player().getDollarSpent(), 6 * 4);
    EXPECT_EQ(player().convertProductId("playnetdinoCashPack2"), "dinocashpack2");
}

// Cash and the record of the purchase must reach the disk together. If only the record were
// stored, a game ending in the tutorial would lose the cash; if only the cash were, it could be
// given twice.
TEST_F(PlayerServices, APurchaseDuringATutorialIsSavedWhenTheTutorialIsOver) {
    player().setGeneralXpValue(1);
    // Writes a first save, so that the file holds the 10 cash from before the purchase.
    player().saveAfterExit();
    player().setRunningTutorial(true);
    player().provideContent("dinocashpack1");
    play(8);
    const auto savedCash = [] { return RHDict(saved("PlayerSaveData.dat")).getInt("generalCashValue"); };
    const auto savedPurchases = [] {
        // Compared with an empty dictionary, the file yields the cash of the purchases recorded in
        // it.
        return BoughtCash::bring(DiskDataManager::loadDictionaryOrBackup("boughtCash.dat"), RHDict::create());
    };
    EXPECT_EQ(savedCash(), 10);
    EXPECT_EQ(savedPurchases(), 0); // It will be delivered again, should the game end now.
    player().setRunningTutorial(false);
    play(8);
    EXPECT_EQ(savedCash(), 35);
    EXPECT_EQ(savedPurchases(), 25);
}

TEST_F(PlayerServices, AnOfferIsDeliveredOnceForEachPayment) {
    player().setSpecialOffer("welcomeKitOffer");
    EXPECT_EQ(player().getLocalizedSpecialOfferNameForCard(),
              DiskDataManager::get()->getLocalizedString("title_offer_welcome_kit"));
    player().provideContent("dinospecialoffer7");
    // Counted before takeLogged(), which would clear this line with the others.
    EXPECT_EQ(log.count("CONTENT {cash:50,coins:5000,donuts:40}"), 1);
    EXPECT_THAT(takeLogged("Event action: "), ElementsAre("applyConsequence"));

    // The purchase is begun once but paid three times, so a delivery must not use up what was
    // stored about the offer. The product is written with capitals here and arrives in lower case.
    // The actions of the list run before the single action.
    player().beginSpecialOfferPurchase(
        "kit", dict("{product: dinoSpecialOffer3, actions: [closeEvent], action: applyConsequence}"));
    for (int payment = 0; payment < 3; ++payment) {
        player().provideContent("dinospecialoffer3");
        EXPECT_THAT(takeLogged("Event action: "), ElementsAre("closeEvent", "applyConsequence"));
    }

    // An offer without a list of actions must not inherit closeEvent from the one before it.
    player().beginSpecialOfferPurchase("plain", dict("{product: dinoSpecialOffer4, action: applyConsequence}"));
    player().provideContent("dinospecialoffer4");
    EXPECT_THAT(takeLogged("Event action: "), ElementsAre("applyConsequence"));
}

TEST_F(PlayerServices, AnOfferBeingBoughtOutlivesACrashAndALaterOffer) {
    player().beginSpecialOfferPurchase("kit",
                                       dict("{product: dinoSpecialOffer3, consequence: {ressources: {a: 2.5}}}"));
    // The second offer must be kept beside the first, not in its place. No play() comes before the
    // restart, so nothing here may rely on a save that is due later.
    player().beginSpecialOfferPurchase("other", dict("{product: dinoSpecialOffer4}"));
    restart();
    player().provideContent("dinospecialoffer3");
    EXPECT_EQ(log.count("OFFER_BOUGHT kit"), 1);
    EXPECT_EQ(log.count("CONTENT {a:2.5}"), 1);
}

TEST_F(PlayerServices, ADeliveryErasesTheEventThatMadeTheOfferAndNoOther) {
    EventManager& events = *EventManager::get();
    for (const char* id : {"kitPage", "giftPage"})
        events.addCustomEventToPool(dict("{eventIdentifier: " + std::string(id) + ", name: x}"));
    // The current event is deliberately another one than the event stored with the offer. Erasing
    // whatever is current at delivery would remove giftPage and leave kitPage.
    events.setCurrentOnlineEvent(events.getEventForIdentifier("giftPage"));
    OffersBeingBought::add("dinospecialoffer3", "kit", dict("{product: dinoSpecialOffer3, applyAnim: 1}"), "kitPage");
    player().provideContent("dinospecialoffer3");
    EXPECT_FALSE(events.getEventForIdentifier("kitPage"));
    EXPECT_TRUE(events.getEventForIdentifier("giftPage"));
}

TEST_F(PlayerServices, APackIsAsLargeAsItsCardSaid) {
    const int before = player().getGeneralCashValue();
    // The stored size wins over the usual 70 of this pack, so the player gets the 105 that were
    // promised.
    OffersBeingBought::addPack("dinocashpack2", 105);
    player().provideContent("dinocashpack2");
    EXPECT_EQ(player().getGeneralCashValue(), before + 105);
}

// ---- Mystery cards

class MysteryCards : public PlayerServices {
protected:
    static void setPool(const char* cards) {
        DiskDataManager::get()->getMysteryCardsData().setArray("CardPool", list(cards));
    }

    // Counts the cards held by their position in the card pool. The card stores that position from
    // 1, hence the subtraction. The player's cards are emptied afterwards, so the next count
    // starts from nothing.
    static std::map<int, int> takeCounts() {
        std::map<int, int> counts;
        for (const RHDict card : GxForeach<GxDictionary>(player().getMysteryCardPool()))
            ++counts[card.getInt("cardIndexWithinType") - 1];
        player().initMysteryCardPool();
        return counts;
    }
};

TEST_F(MysteryCards, AreDrawnByWeightAmongThoseMeantForThePlayer) {
    // A missing weight counts as 1, while zero and negative weights and an unmet group keep a card
    // out. That leaves 3 + 1 + 6 = 10, so of 5000 draws about 5000 * 3 / 10 = 1500 fall on the
    // first card and 500 on the third.
    setPool("[{weight: 3}, {weight: 0}, {}, {weight: 50, mustBeGroups: minLevel9}, {weight: -4}, {weight: 6}]");
    player().addPayingMysteryCard(5000);
    EXPECT_EQ(player().getMysteryCardBought(), 5000);
    std::map<int, int> counts = takeCounts();
    EXPECT_THAT(counts, ElementsAre(Key(0), Key(2), Key(5)));
    // The margins are a bit under four standard deviations, about 32 and 21 cards here, so chance
    // alone seldom breaks them.
    EXPECT_NEAR(counts[0], 1500, 120);
    EXPECT_NEAR(counts[2], 500, 80);

    // With nothing to draw, no card may be added, and the draw must still return.
    for (const char* nothingToDraw : {"[]", "[{weight: 0}]", "[{mustBeGroups: minLevel9}]"}) {
        setPool(nothingToDraw);
        player().addMysteryCard(2);
        EXPECT_THAT(takeCounts(), IsEmpty()) << nothingToDraw;
    }
}

TEST_F(MysteryCards, ValidationStaysInThePoolAndAlwaysEnds) {
    setPool("[{}, {}, {mustBeGroups: minLevel9}, {}]");
    // Numbers are positions counted from zero and are held between 1 and the last one, here 3: so
    // 0 and -5 give 1, and 4 and 99 give 3.
    for (const auto& [asked, given] : {std::pair{0, 1}, {-5, 1}, {3, 3}, {4, 3}, {99, 3}})
        EXPECT_EQ(player().checkIfMysteryCardIsOkay(asked), given) << asked;
    // Position 2 is barred by its group, so a neighbour on either side will do.
    EXPECT_THAT(player().checkIfMysteryCardIsOkay(2), testing::AnyOf(1, 3));
    setPool("[{mustBeGroups: minLevel9}, {mustBeGroups: minLevel9}]");
    // No position is allowed here, so the search for another one has to give up and return the
    // number asked for.
    EXPECT_EQ(player().checkIfMysteryCardIsOkay(1), 1);
}

TEST_F(MysteryCards, GivenCardsAreSaved) {
    player().setGeneralXpValue(1);
    for (int round = 0; round < 30; ++round)
        player().addTutorialMysteryCard();
    // Over thirty rounds the card at position 77 comes exactly thirty times, while the other three
    // need to turn up at least once.
    EXPECT_THAT(takeCounts(), ElementsAre(Key(17), Key(23), Key(25), testing::Pair(77, 30)));

    // Null data must add no card ahead of the next one, and a card already revealed must not count
    // as unrevealed. The card with the Value is therefore the first in the pool after the restart
    // and the single one left to reveal.
    player().addMysteryCardByData(RHDict());
    player().addMysteryCardByData(dict("{Value: 8}"));
    player().addMysteryCardByData(dict("{isRevealed: 1}"));
    play(8);
    restart();
    EXPECT_EQ(player().getNumberOfUnrevealedMysteryCard(), 1);
    const RHDict card = RHArray(player().getMysteryCardPool()).getDictionaryExAt(0);
    EXPECT_EQ(card.getInt("cardType"), 2);
    // The data of the card is kept apart from its own fields, so cardType must not show up among
    // these keys.
    EXPECT_THAT(card.getDictionaryEx("cardWithinData").getAllKeys(), ElementsAre("Value"));
}

// ---- Videos, gifts and the new day

TEST_F(PlayerServices, VideosAreCountedFromTheFirstOfAnIntervalAlsoOverARestart) {
    player().setGeneralXpValue(1);
    EXPECT_EQ(player().completeRewardedVideo(), 0);
    EXPECT_EQ(player().getAvailableRewardedVideos(), 2) << "nobody has asked for this one";
    player().watchRewardedVideo("FinishNow", [] {});
    player().completeRewardedVideo();
    play(100);
    int rewards = 0;
    // The callback asks for another video while it is running. The second completion belongs to
    // that new request and must not run this callback again, so rewards stays at 1.
    player().watchRewardedVideo("FinishNow", [&] {
        player().watchRewardedVideo();
        ++rewards;
    });
    player().completeRewardedVideo();
    player().completeRewardedVideo();
    EXPECT_EQ(rewards, 1);

    play(8);
    restart();
    EXPECT_EQ(player().getAvailableRewardedVideos(), 0);
    // The interval lasts 600 seconds from the first counted video: 600 - 100 - 8 = 492. Counting
    // from the later video would leave more.
    EXPECT_EQ(player().getRewardedVideosCooldown(), 492);
    play(492);
    // Both videos come back together when the interval ends, not one after the other.
    EXPECT_EQ(player().getAvailableRewardedVideos(), 2);
}

TEST_F(PlayerServices, TheSecondSessionDrawWaitsForAnActiveAndLoadedInterstitial) {
    // A draw takes place only if the parameters are active and an interstitial is loaded;
    // otherwise the tutorial stays open. A draw that fails closes it too, and without a
    // probability the draw succeeds. The log is not cleared between cases, so the failing one
    // stands last.
    const struct {
        const char *parameters, *network;
        bool isDrawn;
        int failedDraws;
    } cases[] = {{"{active: 1}", "interstitials off", false, 0},
                 {"{active: 0}", "interstitials on", false, 0},
                 {"{active: 1}", "interstitials on", true, 0},
                 {"{active: 1, secondSession: {probability: 100}}", "interstitials on", true, 0},
                 {"{active: 1, secondSession: {probability: 0}}", "interstitials on", true, 1}};
    Jvm::setNetwork(true);
    for (const auto& [parameters, network, isDrawn, failedDraws] : cases) {
        SCOPED_TRACE(parameters);
        Jvm::command(network);
        // A draw in the case before has marked the tutorial as finished, so it has to be opened
        // again.
        player().resetTutorial("secondSession");
        player().setInterstitialParameters(dict(parameters));
        player().waitForSecondSessionInterstitial();
        EXPECT_EQ(player().isTutorialFinished("secondSession"), isDrawn);
        EXPECT_EQ(log.count("PROBABILITY TOO LOW"), failedDraws);
    }
}

// canSendGiftToday() also uses up a gift when it agrees: of seven questions, five are answered
// with yes. The next day has to start the count afresh.
TEST_F(PlayerServices, FiveGiftsADay) {
    for (int day = 0; day < 2; ++day) {
        int sent = 0;
        for (int attempt = 0; attempt < 7; ++attempt)
            sent += player().canSendGiftToday();
        EXPECT_EQ(sent, 5);
        Jvm::advance(kDay);
        EventManager::get()->checkTheHour();
        PlayerClock::get().skipToday(); // As after loading a factory. It withholds gifts to the player only.
    }
}

TEST_F(PlayerServices, ANewDayAndALongAbsenceGoByTheCalendar) {
    // Five days away are only a new day, six are a return. After 366 days the date is the same or
    // one day later in the year, so a comparison that ignores the year would miss the long
    // absence.
    const struct {
        int daysAway;
        bool isNewDay, isComeBack;
    } cases[] = {{0, false, false}, {5, true, false}, {6, true, true}, {30, true, true}, {366, true, true}};
    player().setGeneralPlayerLevel(10);
    player().savePlayerData();
    for (const auto& [daysAway, isNewDay, isComeBack] : cases) {
        SCOPED_TRACE(daysAway);
        player().setLastTimeOfPlay(PlatformInterface::getCurrentTime());
        Jvm::advance(daysAway * kDay);
        player().setNumberOfPlayDays(0);
        player().setCurrentInterstitialDisplay(4);
        player().checkLastTimeYouPlayed();
        // The flag is compared as a number: 1 for a new day, 0 otherwise.
        EXPECT_EQ(player().getNumberOfPlayDays(), isNewDay);
        EXPECT_EQ(player().getCurrentInterstitialDisplay(), isNewDay ? 0 : 4);
        EXPECT_EQ(player().isComeBackToTheGame(), isComeBack);
    }
}

TEST_F(PlayerServices, AClockSetForwardCostsOneDailyGift) {
    player().savePlayerData();
    player().setTimeCheatDetected(true);
    // There is no factory to show the gift in, but only a gift marks the events for saving.
    const auto bringsGift = [] {
        player().setShallSaveEventData(false);
        player().checkLastTimeYouPlayed();
        return player().isShallSaveEventData();
    };
    // The first new day uses up the detected cheat and brings no gift; the second brings one. The
    // withheld day still counts as a day of play, hence the 2 at the end.
    for (const bool isDue : {false, true}) {
        Jvm::advance(kDay);
        EXPECT_EQ(bringsGift(), isDue);
        play(8);
        EXPECT_FALSE(bringsGift()) << "the day has begun already";
    }
    EXPECT_EQ(player().getNumberOfPlayDays(), 2);
}

TEST_F(PlayerServices, ADayThatBeginsDuringPlayCountsAtTheNextReturn) {
    player().setGeneralXpValue(1);
    player().savePlayerData();
    Jvm::advance(kDay);
    // Playing past the change of day must not make the game forget that a new day is still to be
    // counted at the next check.
    play(20); // The clock is read, and the game saved.
    player().checkLastTimeYouPlayed();
    EXPECT_EQ(player().getNumberOfPlayDays(), 1);
    play(8);
    player().checkLastTimeYouPlayed();
    EXPECT_EQ(player().getNumberOfPlayDays(), 1);
}

// ---- Reminders

TEST_F(PlayerServices, RemindersComeAtTheirTimesAndWithTheirTypes) {
    // Turns each call into its delay and its type. The type is taken as the last argument but one,
    // counted from the end because the message may contain commas, and it keeps the blank after
    // its comma. No message may hold an unfilled placeholder or a bare text key.
    const auto takeReminders = [] {
        std::vector<std::string> reminders;
        for (const std::string& call : takeCalls("NotificationsManager.addNotification(")) {
            EXPECT_THAT(call, Not(testing::ContainsRegex("%[si]|notification_")));
            const std::vector<std::string> parts = StringUtils::split(call, ',');
            reminders.push_back(std::to_string(StringUtils::parseInt(call)) + parts[parts.size() - 2]);
        }
        return reminders;
    };
    player().setGeneralDonutValue(25);
    player().makeDonutIsFullNotification();
    // The later reminders follow the first by 5 and 12 hours in both cases: 3600 + 18000 = 21600
    // and 3600 + 43200 = 46800.
    EXPECT_THAT(takeReminders(), ElementsAre("3600 donuts", "21600 donuts", "46800 donuts"));
    player().setGeneralDonutValue(0);
    player().makeDonutIsFullNotification();
    EXPECT_THAT(takeReminders(), ElementsAre("9000 donuts", "27000 donuts", "52200 donuts"));

    for (int level : {20, 21}) {
        player().setGeneralPlayerLevel(level);
        player().makeMissYouNotifications();
        // The condition serves as the number of matches: none at level 20, one at 21. It must
        // stand before takeReminders(), which empties the journal.
        EXPECT_THAT(Jvm::journal(), Contains(HasSubstr("research is 0% done")).Times(level > 20));
        // A number in a type is its delay in hours, as 36 * 3600 = 129600.
        EXPECT_THAT(takeReminders(),
                    ElementsAre("86400 missYou", "129600 missYou36", "172800 missYou48", "259200 missYou",
                                "345600 missYou96", "604800 missYou", "1209600 missYou", "2419200 missYou"));
    }

    player().setGeneralNotificationIsOn(false);
    player().makeDonutIsFullNotification();
    player().makeMissYouNotifications();
    // With notifications off, the old reminders are cancelled and none is added. The short prefix
    // catches any call to this class, so an added one would show up.
    EXPECT_THAT(takeCalls("NotificationsManager."),
                ElementsAre("cancelByType(, donuts, daveruruVidod.mp3)", "cancelByType(, missYou, daveruruVidod.mp3)"));
}

// ---- Friends

TEST_F(PlayerServices, FriendsAreAcceptedEmployedOnceAndToldFromStrangers) {
    // The name contains %s to make sure that it is put into the message as plain text and not
    // taken for a placeholder.
    const RHDict ada = dict("{id: 1, uniqueID: u1, name: Ada %s}");
    player().addFriend(ada);
    EXPECT_EQ(ada.getDouble("timeOfAcceptance"), Jvm::kStartTime + 10);
    EXPECT_THAT(takeCalls("NotificationsManager.addNotification("), ElementsAre(HasSubstr("10.0, true, Ada %s is")));
    // An id that is not pending must change nothing. The right one moves the same object from the
    // pending pool to the friends.
    player().validateFriend("u2");
    EXPECT_TRUE(player().getFriendPool()->isEmpty());
    player().validateFriend("u1");
    EXPECT_TRUE(player().getFriendPool()->containsObject(ada.data()) && player().getPendingFriendPool()->isEmpty());

    player().setGeneralXpValue(1);
    player().addFriendEmployee(ada, "Keeper", "Zoo");
    // The same friend id a second time must not hire him again or replace his first job.
    player().addFriendEmployee(dict("{id: 1}"), "Cook", "Diner");
    EXPECT_FALSE(saved("friendsWorkerPool.dat")); // Ahead of his shop, he could never be hired again.
    play(8);
    // The id 9 belongs to no friend, so the race counts as one with a stranger; the lost one adds
    // nothing.
    player().addRaceIsWin(true, "9", "qv");
    player().addRaceIsWin(false, "9", "qv");
    play(8);
    restart();
    EXPECT_EQ(player().getFriendsWorkerPool()->count(), 1u);
    EXPECT_EQ(RHDict(player().getFriendEmployeeDic("1")).getString("shopName"), "Zoo");
    EXPECT_EQ(player().getRaceWithStrangerWon(), 1);
}

// ---- Mails, rating and analytics

TEST_F(PlayerServices, MailsAreFilledInCompletely) {
    GxSettings::set("support_mail", "help@example.org");
    GameManager::get()->setCurrentUserId("77");
    player().setDollarSpent(11);
    player().setGeneralFuelValue(4);
    player().sendReportMail();
    player().sendReportZaderEvezoDidu();
    player().sendReferalCodeByMail();
    const std::vector<std::string> mails = takeCalls("EmailSender.show(");
    ASSERT_EQ(mails.size(), 3u);
    EXPECT_THAT(mails[0], testing::StartsWith("[help@example.org], [RHSW Problem report], Please tell us"));
    // A percent sign left over would mean a placeholder without its value.
    EXPECT_THAT(mails, testing::Each(Not(HasSubstr("%"))));
    // Exactly two of the three mails must carry each of these values.
    for (const char* value : {"Level: 1", "Cash: 10", "Donuts: 20", "Fuel: 4", "Account: 77", "Game: V.", "Group: C11"})
        EXPECT_THAT(mails, Contains(HasSubstr(value)).Times(2)) << value;

    // Neither sending works at this point, as messages are not yet switched on and mail is
    // switched off next. The journal was emptied by takeCalls(), so any show call found would be a
    // new one.
    player().sendReferalCodeBySMS();
    Jvm::command("mail off");
    player().sendReportMailData();
    EXPECT_THAT(Jvm::journal(), Not(Contains(HasSubstr(".show("))));
    Jvm::command("sms on");
    player().sendReferalCodeBySMS();
    EXPECT_THAT(takeCalls("smsSender.show("), ElementsAre(testing::StartsWith("Come and raise")));
}

TEST_F(PlayerServices, RatingFallsBackToTheWebPage) {
    GxSettings::set("package_name", "rex");
    GxSettings::set("store_app_link", "https://app.example/details");
    player().rateApplication();
    EXPECT_THAT(takeCalls("PlatformInterface.tryOpenUrl("), ElementsAre("https://app.example/details?id=rex)"));
    Jvm::command("browser off");
    player().rateApplication();
    // The configured link is tried first and appears in the journal although it fails; the web
    // address follows as the second attempt.
    EXPECT_THAT(takeCalls("PlatformInterface.tryOpenUrl("),
                ElementsAre(testing::_, testing::EndsWith("/store/apps/details?id=rex)")));
}

TEST_F(PlayerServices, UserPropertiesFollowSpendingDaysAndCampaign) {
    const auto property = [](const char* key) { return RHDict(player().getUserProperties()).getString(key); };
    // The bounds are exclusive: 1000 dollars are still in the group above 100, and 1001 reach the
    // next.
    const std::pair<int, const char*> groups[] = {
        {1, "Non paying"},        {2, "Low paying (>1)"},       {11, "Mid paying (>10)"},
        {51, "Mid paying (>50)"}, {1000, "High paying (>100)"}, {1001, "High paying (>1000)"}};
    for (const auto& [spent, group] : groups) {
        player().setDollarSpent(spent);
        EXPECT_EQ(property("payingGroup"), group);
    }
    Jvm::advance(1.9 * kDay);
    // Only full days count, so 1.9 days give 1.
    EXPECT_EQ(property("daysSinceStarted"), "1");

    CampaignManager::get()->setCurrentStage(3);
    // A stage means nothing without a campaign id, and the final goal, once reached, takes
    // precedence over the stage.
    EXPECT_EQ(property("currentStage"), "noCampaign");
    CampaignManager::get()->setCurrentCampaignId("spring");
    EXPECT_EQ(property("currentStage"), "stage3");
    CampaignManager::get()->setIsFinalGoalAchieved(true);
    EXPECT_EQ(property("currentStage"), "campaignCompleted");
}

// ---- Text keys for saved data

TEST(TextReferences, ListsGetTheKeysOfTheEntriesTheyWereCopiedFrom) {
    // Each case holds the function, the saved data, the entries it was copied from and the result.
    // Keys are added but saved texts stay, as title1 shows with Old. Entries that are not
    // dictionaries are passed over, and one without a source, such as Egg, is unchanged. Of two
    // workers named Bob the last gives the key, while a shop without employeeData does not replace
    // the key of an earlier one. For quests, absent texts become empty strings and surplus
    // conditions of the source are ignored.
    const struct {
        void (*repair)(const RHArray&, const RHArray&);
        const char *stored, *sources, *expected;
    } cases[] = {
        {TextReferences::addToWorkers,
         "[[{WorkerModel: Human, workerModelData: {Name: Bob, title1: Old}}, junk], junk]",
         R"([{WorkerModel: Human, localizedWorkerModel: k1, Name: Bob, localizedName: first, title1: New},
             {Name: Bob, localizedName: last}])",
         R"([[{WorkerModel: Human, workerModelData: {Name: Bob, title1: Old, localizedName: last},
               localizedWorkerModel: k1}, junk], junk])"},
        {TextReferences::addToJobSlots, "[{title: Cook, assignedEmployee: {title: Cook, shopName: Zoo}}]",
         R"([{generalData: {name: Zoo, localizedName: k1}, employeeData: [{title: Cook, localizedTitle: k2}]},
             {generalData: {name: Zoo, localizedName: noJobs}}])",
         R"([{title: Cook, assignedEmployee: {title: Cook, shopName: Zoo, localizedTitle: k2, localizedShopName: k1},
              localizedTitle: k2}])"},
        {TextReferences::addToFriendEmployees, "[{title: Cook, shopName: Zoo}]",
         "[{generalData: {name: Zoo, localizedName: k1}, employeeData: [{title: Cook, localizedTitle: k2}]}]",
         "[{title: Cook, shopName: Zoo, localizedTitle: k2, localizedShopName: k1}]"},
        {TextReferences::addToRelics, "[{itemName: Bone}, {itemName: Egg}]",
         "[{itemName: Bone, localizedItemName: k1, localizedEffectString: k2}]",
         "[{itemName: Bone, localizedItemName: k1, localizedEffectString: k2}, {itemName: Egg}]"},
        {TextReferences::addToQuests, "[{questCondition: [{}]}]",
         "[{localizedInfoText: k1, truckLine: k2, questCondition: [{localizedTextObjective: k3}, {}]}, {infoText: x}]",
         R"([{questCondition: [{localizedTextObjective: k3}], localizedInfoText: k1, localizedLine1String: ,
              localizedLine2String: , localizedTruckLine: k2}])"}};
    for (const auto& [repair, storedText, sources, expected] : cases) {
        const RHArray stored = list(storedText);
        // The second run must change nothing, since the repair may meet data that already has its
        // keys.
        for (int run = 0; run < 2; ++run) {
            repair(stored, list(sources));
            EXPECT_EQ(stored.prettyPrint(), list(expected).prettyPrint());
        }
    }
}

TEST(TextReferences, CollectionEntriesMonstersAndSpotsHaveRulesOfTheirOwn) {
    const RHDict entry = dict(R"({Performance: {engine: Legs},
        Condition: [{textObjective: Sell %s}, {textObjective: %s or %s}, {}]})");
    // The placeholders %s and %@ count as equal, so "Sell %s" finds its key. The text with two
    // placeholders gets none, nor does a condition without text, and localizedFuel is not copied
    // because the entry has no fuel.
    TextReferences::addToCollectionEntry(entry,
                                         dict(R"({Performance: {localizedFuel: k0, engine: Legs, localizedEngine: k1},
        Condition: [{textObjective: Sell %@, localizedTextObjective: k2},
                    {textObjective: %@ or %@, localizedTextObjective: k3}, {localizedTextObjective: k4}]})"));
    EXPECT_EQ(entry.prettyPrint(), dict(R"({Performance: {engine: Legs, localizedEngine: k1},
        Condition: [{textObjective: Sell %s, localizedTextObjective: k2}, {textObjective: %s or %s}, {}]})")
                                       .prettyPrint());

    const RHDict worker = dict("{spriteDic: {body: {imageName: yeti.png}}, workerModelData: {}}");
    // The kind is found by the picture of the body, as the worker has no name to go by. The
    // timeStamp among the kinds is not a dictionary and has to be passed over. The worker is
    // shared with the nested lists, so the repair is visible through it below.
    TextReferences::addToMonsters(GxArray::create({GxArray::create({worker.data()})}), dict(R"({
        yeti: {localizedName: k0, spriteDic: {body: {imageName: yeti.png}}, workerModelData: {localizedName: k1}}, timeStamp: 1,
        ghost: {spriteDic: {body: {imageName: ghost.png}}, workerModelData: {localizedName: k2}}})"));
    EXPECT_EQ(worker.getString("localizedName"), "k0") << "his own, not his kind's";
    EXPECT_EQ(worker.getDictionaryEx("workerModelData").getString("localizedName"), "k1");

    // The first spot has no options and must not stop the repair from reaching the second.
    const RHDict spots = dict("{spot1: {}, spot2: {carOptionData: [{Name: Hat}]}}");
    TextReferences::addToParkingSpots(spots, list("[{Name: Hat, localizedName: k1}]"));
    EXPECT_THAT(spots.prettyPrint(), HasSubstr("k1"));
}

TEST_F(PlayerServices, ARepairOfSavedItemsDoesNotHideTheBackupOfADamagedFile) {
    const std::string data = temporaryFolder() + "data/";
    writeFile(data + "ItemData.plist",
              GxPropertyListSerialization::toXML(dict("{ItemPool: [{itemName: Bone, localizedItemName: k1}]}").data()));
    GxFileUtils::get()->setSearchPaths({data, "en"});
    // The file is cut off in the middle of a tag, while its backup is whole but lacks the key.
    // Taking the damaged file for an empty list and saving that would put a valid empty file in
    // front of the backup, and the items would be lost.
    writeFile(document("itemPool.dat"), "<plist><arr");
    writeFile(document("itemPool.dat_back"), GxPropertyListSerialization::toXML(list("[{itemName: Bone}]").data()));

    player().addLocalizationReferences();
    const RHArray items = DiskDataManager::deserializeArrayFromEncryptedXML(document("itemPool.dat"));
    // Bone together with k1 shows that the backup was read, repaired and written back as the main
    // file.
    EXPECT_EQ(items.getDictionaryExAt(0).getString("localizedItemName"), "k1");
}

} // namespace

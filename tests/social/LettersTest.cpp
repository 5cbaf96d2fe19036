/*
 * Checks what the game accepts from other players: requests in the message list, letters that
 * become event pages, and pictures. A request goes through checkRequest(), which returns null if
 * it is refused. A letter goes through EventLetters::take() into the pool of events, which SetUp()
 * has emptied, so a test finds its first letter at index 0. Lists are laid into the player's
 * folder on the test server and fetched from there. The last test sends thousands of damaged
 * records both ways and then compares what the player owns.
 */
#include "base/GxRandom.h"
#include "base/GxText.h"
#include "base/GxTime.h"
#include "events/EventLetters.h"
#include "events/EventManager.h"
#include "events/OnlineEventWindow.h"
#include "ext/GxForeach.h"
#include "graphics/GxImageCodec.h"
#include "racing/RaceRules.h"
#include "racing/RacingManager.h"
#include "social/RequestCheck.h"
#include "social/SocialFixture.h"
#include "support/Json.h"
#include "ui/GuiInfo.h"

#include <gmock/gmock.h>

#include <optional>

using namespace std::string_literals;
using testing::StartsWith;
using namespace RequestType;

namespace {

class Letters : public Social {
protected:
    static EventManager& events() { return *EventManager::get(); }
    static RHArray pool() { return events().getAllCustomEvent(); }

    void SetUp() override {
        Social::SetUp();
        // Events that are there already would take up places in pool(), which the tests read by
        // index and count.
        events().getAllCustomEvent()->removeAllObjects();
    }

    // The text is stored as it is, so a test can also leave something that is no list at all.
    static void write(const std::string& list) { TestServer::put("saves/" + ownFolder() + "listMessages.plist", list); }

    // Puts an empty list in place first and then writes the real one over the same file.
    static void write(GxArray* list) {
        write("<plist><array/></plist>");
        GxPropertyListSerialization::serializeToXML(list,
                                                    TestServer::pathOf("saves/" + ownFolder() + "listMessages.plist"));
    }

    static void addFriend(const char* id) {
        const RHDict person = RHDict::create();
        person.setString("id", id);
        backend().addFriend(person.data(), "qv");
    }

    /// As they lie in the player's own folder: one of each kind, by the game's own senders.
    static RHArray sendOneOfEach(int shiftsOfRace) {
        // The player is sender and receiver at once, so whatever is sent can be read back from a
        // single folder.
        const std::string me = backend().getCurrentUserId();
        for (const int type : {kGift, kWorkOffer, kWillWork, kReferral})
            social().sendRequestType(type, me);
        const RHDict to = RHDict::create();
        to.setString("id", me);
        // The second job has nothing but its type, so a request without details has to be accepted
        // as well.
        for (const char* job : {"{'RT':'6','l':'1','t':'2','j':'0','shopName':'Kiosk'}", "{'RT':'6'}",
                                "{'RT':'7','l':'1','t':'2','j':'0','shopName':'Kiosk'}"})
            social().sendRequestWithDic(parse(job), GxArray::create({to.data()}));
        backend().sendFriendConfirmationMessage(me);

        // A shift is a pair of texts, the second a time with five decimals: 0.00000, 0.49900,
        // 0.99800. checkRequest() writes times in the same form.
        GxArray* shifts = GxArray::create();
        for (int i = 0; i < shiftsOfRace; ++i)
            shifts->addObject(GxArray::create({GxString::create("1"), GxString::create(gxFormat("%.5f", i * 0.499))}));
        // One plain stake, one of a campaign and one with a leaderboard. The last two hold lists
        // and dictionaries, which gives Forger something to go down into.
        for (const char* race :
             {"{'stakeIndex':'0','c':'1','ch':'20'}",
              "{'stakeIndex':'3','c':'1','ch':'20','campaignID':'rodeo','campaignTitle':'Rodeo','currentStage':'2',"
              "'selectBar':[{'carIndex':'1','priceInFuel':'1'},{'fuelIndex':'1'}]}",
              "{'stakeIndex':'4','c':'1','ch':'20','leaderboard':'weekly','raceData':{'raceTitle':'Cup','selectBar':["
              "{'carIndex':'1'}],'racingLoot':[{'lootItem':'1'}]}}"}) {
            const RHDict challenge = parse(race);
            challenge.setString("PlayerID", me);
            challenge.setString("ChallengerID", me);
            challenge.setString("friendType", "qv");
            // Each race makes three records from the same dictionary: two recorded inputs and a
            // notice. "RT" is set last, so the type of the notice isn't there yet when the inputs
            // are recorded.
            RacingManager::get()->addRecordedInput(shifts, challenge, challenge.hasObject("leaderboard"));
            challenge.setInt("p", 1);
            challenge.setInt("ph", 20);
            RacingManager::get()->addRecordedInput(shifts, challenge, false);
            challenge.setInt("RT", kChallengeNotice);
            social().sendRequestWithDic(challenge, GxArray::create({to.data()}));
        }
        return listIn(ownFolder());
    }
};

/// Turns real records into strange ones.
class Forger {
public:
    explicit Forger(GxArray* originals) : originals_(originals) {}

    // A request has its details as JSON text in "data". They are opened, changed as a dictionary
    // and turned into text again, so the damage sits inside JSON that can still be read. A record
    // without "data" is changed directly.
    RHDict forge() {
        const RHDict record = originals_.getDictionaryExAt(static_cast<int>(gxRandomBelow(originals_.count()))).copy();
        const RHDict payload =
            record.hasObject("data") ? RHDict(GxJSONConverter::getDictionary(record.getString("data"))) : RHDict();
        // The random number is 0 to 3 and the loop includes 0, so there are one to four changes.
        // With a payload, one change in four goes to the record around it.
        for (int changes = static_cast<int>(gxRandomBelow(4)); changes >= 0; --changes)
            changeOne(payload.isNull() || gxRandomBelow(4) == 0 ? record : payload);
        // One time in twenty the payload isn't written back. Otherwise a strange value that
        // changeOne() has set for "data" itself would be overwritten each time.
        if (!payload.isNull() && gxRandomBelow(20) > 0)
            record.setString("data", GxJSONConverter::getJSON(payload)->getText());
        return record;
    }

private:
    /// Goes deeper as often as not.
    void changeOne(const RHDict& record) {
        const std::vector<std::string> keys = record.getAllKeys();
        // An empty dictionary has no key to choose from, and the change is dropped.
        if (keys.empty())
            return;
        const std::string key = keys[gxRandomBelow(keys.size())];
        // Three times in four a dictionary is entered. Otherwise it may be replaced as a whole,
        // with all it holds.
        if (const RHDict inner = record.getObject<GxDictionary>(key); !inner.isNull() && gxRandomBelow(4) > 0)
            return changeOne(inner);
        const RHArray list = record.getObject<GxArray>(key);
        // The + 1 keeps the range above zero for an empty list. The index can then be one past the
        // end, which gives null and leads on to the replacement below.
        if (const RHDict inner = list.getDictionaryAt(static_cast<int>(gxRandomBelow(list.count() + 1)));
            !inner.isNull() && gxRandomBelow(4) > 0)
            return changeOne(inner);
        // Keys that mean something in an event, among them the version, discount and driven
        // actions that a letter has to lose.
        static constexpr const char* kStrangers[] = {
            "eventDrivenActions", "discount",       "notification", "dynamicZone",
            "specialOffer",       "forcePage",      "control",      "version",
            "buttonActions",      "buttonAction",   "sprite",       "timers",
            "forceApply",         "eventIdentifier"};
        const bool isStranger = gxRandomBelow(4) == 0;
        // One change in four sets a key from that table, the others put the strange value under a
        // key that is already there.
        record.data()->setObject(isStranger ? kStrangers[gxRandomBelow(std::size(kStrangers))] : key, strangeValue());
    }

    // Gives numbers at and beyond the usual limits, a path, format signs, names of actions, a very
    // long text and bytes that aren't UTF-8, or else a structure where a text may be expected.
    static GxObject* strangeValue() {
        static const std::string kTexts[] = {"",
                                             "-1",
                                             "1e300",
                                             "nan",
                                             "2147483647",
                                             "99999999999999999999",
                                             "0.5",
                                             "../x",
                                             "&sprite:a.png:99&",
                                             "%s%n%d",
                                             "resetSave",
                                             "payPrice",
                                             "event:self:body",
                                             std::string(70'000, 'x'),
                                             "\xff\xfe"};
        // There are fifteen texts and two more choices. 15 is odd and gives the nested dictionary,
        // 16 gives a list of 3 * 16 = 48 consequences.
        const std::size_t choice = gxRandomBelow(std::size(kTexts) + 2);
        if (choice < std::size(kTexts))
            return GxString::create(kTexts[choice]);
        GxArray* list = GxArray::create();
        for (std::size_t i = 0; i < 3 * choice; ++i)
            list->addObject(parse("{'action':'applyConsequence','consequence':{'ressources':{'cash':-5}}}").data());
        return choice % 2 == 0 ? static_cast<GxObject*>(list) : parse("{'a':{'a':{'a':{}}}}").data();
    }

    RHArray originals_;
};

// Three shapes to forge from: a page with a button that gives something, a letter that applies
// itself, and the game's standard message.
RHArray eventLetters() {
    return GxArray::create(
        {parse("{'name':'message','body':[{'text':'Sorry!','localizedText':'title_standard_message','fontSize':'16',"
               "'line':'1'},{'height':'20','buttonPool':[{'buttonText':'Thanks','buttonImageName':'greenButton.png',"
               "'buttonAction':'applyConsequence','consequence':{'ressources':{'coins':'50','donuts':'2'}}}]}]}")
             .data(),
         parse("{'isAutoApply':'1','lengthInHours':'24','consequence':{'ressources':{'cash':'5'}}}").data(),
         EventManager::get()->getStandardMessageWithBody("Hello")});
}

} // namespace

TEST_F(Letters, WhatTheGameSendsArrives) {
    const RHArray sent = sendOneOfEach(race::kRecordedShifts);
    // Four simple requests, three jobs, one confirmation, and three records for each of the three
    // races: 4 + 3 + 1 + 9.
    EXPECT_EQ(sent.count(), 17);
    for (const RHDict request : GxForeach<GxDictionary>(sent))
        EXPECT_FALSE(checkRequest(request).isNull()) << request.getString("data").substr(0, 200);
}

TEST_F(Letters, APageGivesOnceAndCanDoNothingElse) {
    // Mixes what a letter may have with what it may not, in one letter, to show that it is trimmed
    // and not refused as a whole.
    EventLetters::take(parse(R"({'version':'99','eventIdentifier':'rodeo','startDate':'9999999999.0','forceOpen':'1',
        'lengthInHours':'1e9','eventDrivenActions':[{'action':'payPrice'}],'discount':[{'itemType':'cash'}],
        'body':[{'text':'Hi &PR& &Y5 &CS&','dynamicZone':'event:self:body','disableCloseButton':'1','forcePage':'x'},
                {'imageName':'bannerMail.png'}, {'imageName':'elsewhere.png'},
                {'height':'20','buttonPool':[
            {'buttonText':'Take','buttonActions':['resetSave','applyConsequence'],'priceInCash':'5','finishTutorial':'x',
             'consequence':{'actions':'resetSave','ressources':
                {'coins':'50','cash':'-5','donuts':'999999','fuel':'nan','finishTutorial':'x'}}},
            {'buttonText':'Go','buttonAction':'openURL','link':'https://example.org'},
            {'buttonText':'Bye','buttonAction':'eraseThisEvent'}, {'buttonText':'Fourth'}]}]})"));
    const RHDict letter = pool().getDictionaryAt(0);
    // The letter gets a number of its own in place of the name it asked for, so it can't pass for
    // the event "rodeo".
    EXPECT_EQ(EventManager::identifierOf(letter), "letter 1");
    // The start date it came with lies far in the future, so it must have been replaced on
    // arrival.
    EXPECT_TRUE(events().isStartDatePast(letter));
    for (const char* power : {"version", "forceOpen", "eventDrivenActions", "discount"})
        EXPECT_FALSE(letter.hasObject(power)) << power;
    RHDict body = RHDict::create();
    // Only the body is compared as a whole; the letter's other fields are checked one by one
    // above.
    body.setArray("body", letter.getArray("body"));
    // The word joiners break up &PR& so that it stays plain text, while &Y5 and &CS& are left as
    // they are. The unknown picture and the fourth button are gone, and the link has become a
    // button that closes the page. Of the resources only the 50 coins remain: the others were
    // negative, too many or no number. "forceErase" makes the letter go once it has given.
    EXPECT_EQ(body.prettyPrint(),
              parse("{'body':[{'text':'Hi &\u2060PR&\u2060 &Y5 &CS&'},"
                    "{'imageName':'bannerMail.png'},{'height':'20.000000','buttonPool':["
                    "{'buttonText':'Take','buttonImageName':'greenButton.png',"
                    "'buttonAction':'applyConsequence','consequence':{'ressources':{'coins':'50'}},"
                    "'applyAnim':'1','forceErase':'1'},"
                    "{'buttonText':'Go','buttonImageName':'greenButton.png','buttonAction':'closeEvent'},"
                    "{'buttonText':'Bye','buttonImageName':'greenButton.png',"
                    "'buttonAction':'eraseThisEvent'}]}]}")
                  .prettyPrint());
}

TEST_F(Letters, AllTogetherGiveNoMoreThanTheLargestPackInThirtyDays) {
    // Returns what one letter that applies itself has really added. The calls below build on each
    // other, as the amounts given are remembered.
    const auto cashAfter = [&](const char* amount) {
        const int before = player().getGeneralCashValue();
        EventLetters::take(
            parse("{'isAutoApply':'1','consequence':{'ressources':{'cash':'" + std::string(amount) + "'}}}"));
        return player().getGeneralCashValue() - before;
    };
    // The limit is 2000. 2001 at once is refused, 1500 fits, and 501 more would make 2001 and is
    // refused as a whole, not cut down. 500 then fills the limit exactly.
    EXPECT_EQ(cashAfter("2001"), 0);
    EXPECT_EQ(cashAfter("1500"), 1500);
    EXPECT_EQ(cashAfter("501"), 0);
    EXPECT_EQ(cashAfter("500"), 500);
    // After 31 days the first 2000 no longer count against the limit, so as much can be given
    // again.
    Jvm::advance(31 * kSecondsPerDay);
    EXPECT_EQ(cashAfter("2000"), 2000);
    // The total given isn't reset with the thirty days: 1500 + 500 + 2000.
    EXPECT_EQ(EventLetters::getGiven("cash"), 4000);
}

TEST_F(Letters, ASavedOneLosesWhatItMayNotDo) {
    // Put straight into the pool, past EventLetters::take(), so nothing is removed at first and
    // the discount is in force until the reload.
    events().addCustomEventToPool(parse(R"({'eventIdentifier':'rodeo','eventOrigin':'message',
        'discount':[{'itemType':'cash','itemIndex':'2','discountPercentage':'-300'}],
        'eventDrivenActions':[{'action':'payPrice','eventOrigin':'message'}],
        'body':[{'text':'Hi','disableCloseButton':'1'}]})"));
    EXPECT_EQ(events().getDiscountForItemType("cash", 2), -300);
    reloadFactory();
    EXPECT_EQ(events().getDiscountForItemType("cash", 2), 0);
    const RHDict letter = pool().getDictionaryAt(0);
    // A saved letter is checked on loading much like one that arrives, and it gets a number as
    // well.
    EXPECT_EQ(EventManager::identifierOf(letter), "letter 1");
    EXPECT_FALSE(letter.getArrayEx("body").getDictionaryExAt(0).hasObject("disableCloseButton"));
    EXPECT_FALSE(letter.hasObject("eventDrivenActions"));
}

TEST_F(Letters, NothingThatLiesInTheirPlaceEndsAllMail) {
    // 3 << 20 is 3 MiB. It is used alone and as the rest of a list that never ends.
    const std::string junk(3 << 20, 'x');
    int sent = 0;
    for (const std::string& list :
         {std::string("hello"), std::string("<html>hello</html>"), std::string("\x1f\x8bhello"), junk,
          "<plist><array>" + junk, std::string("<plist><dict/></plist>")}) {
        write(list);
        // The bad file is in place before the request is sent, and the request must still arrive.
        // Its id grows with each round, so no two are the same.
        receive(request(std::to_string(++sent), "ann", R"({"RT": "8", "text": "Hi"})"));
        EXPECT_EQ(social().getNumberOfMailNotification(), 1) << list.substr(0, 20);
    }
}

TEST_F(Letters, WhatIsNoRequestIsRefused) {
    // Puts `extra` beside the payload and not into it, so the record around the payload can be
    // tested too.
    const auto isTaken = [](const std::string& payload, const char* extra = "") {
        const RHDict made = request("1", "eve", payload);
        made.setString("extra", extra);
        return !checkRequest(made).isNull();
    };
    // Shows first that a plain request passes, so the refusals below are due to what was changed.
    EXPECT_TRUE(isTaken(R"({"RT": "8", "text": "Hi"})"));
    // "3030e-1" and "110e-1" are 303 and 11 when read as numbers. Both are refused in their plain
    // form, and another spelling must not get them through.
    for (const char* type : {"303", "3030e-1", "11", "110e-1", "-8", "8.5", "nan", ""})
        EXPECT_FALSE(isTaken(gxFormat(R"({"RT": "%s", "stakeIndex": "2"})", type))) << type;
    // The payload is the one accepted above; the 40,000 characters beside it are the reason for
    // the refusal.
    EXPECT_FALSE(isTaken(R"({"RT": "8", "text": "Hi"})", std::string(40'000, 'x').c_str()));

    const RHDict race = checkRequest(request("1", "eve", R"({"RT": "4", "stakeIndex": "0", "c": "1", "ch": "20",
                                                             "round1": [["1", "2.5 and much more"]]})"));
    const RHArray shift = race.getDictionaryEx("data").getArrayEx("round1").getArrayAt(0);
    // The time is read as a number and written again with five decimals, which drops the words
    // behind it.
    EXPECT_EQ(shift.getStringAt(1)->getText(), "2.50000") << "a refusal would carry the rest back";
}

TEST_F(Letters, ATextStaysOnItsLine) {
    const RHDict made = request("1", "eve", R"({"RT": "6", "shopName": "Caf\u00e9\n\nBank"})");
    // The line break, the sign that reverses the direction of text and the paragraph separator
    // each become a space. U+2030 comes soon after the separator but is an ordinary character and
    // has to stay.
    made.getDictionaryEx("from").setString("name", "Eve\n\u202EknaB\u2029\u2030");
    const RHDict taken = checkRequest(made);
    EXPECT_EQ(taken.getDictionaryEx("from").getString("name"), "Eve  knaB \u2030");
    EXPECT_EQ(taken.getDictionaryEx("data").getString("shopName"), "Caf\u00e9  Bank");
}

TEST_F(Letters, AFloodLeavesTheNewestAndWhatFriendsHaveSent) {
    addFriend("ann");
    // The friend's gift is the oldest entry, where a cut by age alone would take it first.
    GxArray* list = GxArray::create({request("1", "ann", R"({"RT": "2"})").data()});
    for (int i = 0; i < 1500; ++i)
        list->addObject(request(std::to_string(i), "eve", R"({"RT": "8", "text": "spam"})"));
    write(list);
    checkMessages();
    stepFrames(40); // A few come in each frame.
    EXPECT_EQ(social().getNumberOfMailNotification(), 100);
    const RHArray left = listIn(ownFolder());
    // The gift and the newest hundred of the stranger's, 1400 to 1499, so index 100 is the last
    // one.
    EXPECT_EQ(left.count(), 101);
    EXPECT_EQ(social().getNumberOfGiftNotification(), 1);
    EXPECT_EQ(left.getDictionaryExAt(100).getString("id"), "1499");

    // A hundred more with new ids. The limit holds for the mail as a whole and not for each check,
    // so the number stays at 100 and doesn't become 200.
    list = GxArray::create();
    for (int i = 0; i < 100; ++i)
        list->addObject(request("again " + std::to_string(i), "eve", R"({"RT": "8", "text": "spam"})"));
    write(list);
    checkMessages();
    stepFrames(10);
    EXPECT_EQ(social().getNumberOfMailNotification(), 100) << "the others aren't listed any more";
}

TEST_F(Letters, ADayBringsFiveGifts) {
    // `day` only numbers the batches and keeps their ids apart. The clock isn't advanced in the
    // loop, so eight gifts come on one day: four, then one more, while three wait.
    for (int day = 1; day <= 2; ++day) {
        for (int i = 0; i < 4; ++i)
            receive(request(gxFormat("%i%i", day, i), "eve", R"({"RT": "2"})"));
        checkMessages();
        EXPECT_EQ(social().getNumberOfGiftNotification(), day == 1 ? 4 : 5) << "the others wait in the cloud";
    }
    addFriend("ann");
    receive(request("1", "ann", R"({"RT": "2"})"));
    EXPECT_EQ(social().getNumberOfGiftNotification(), 6) << "those of strangers don't take a friend's place";
    Jvm::advance(kSecondsPerDay);
    checkMessages();
    // The five and the friend's one, and now the three that have waited.
    EXPECT_EQ(social().getNumberOfGiftNotification(), 9);
}

TEST_F(Letters, OnlyASmallPlainPictureOfAnotherPlayerIsShown) {
    // A PNG starts with a signature of 8 bytes and a header chunk of 25: length, name, 13 bytes of
    // data and checksum. A chunk put in here stands right behind the header.
    constexpr int kEndOfHeader = 33;
    // The length 0x0b covers "patches" with its zero and the "8 1" behind it: 8 + 3 = 11. The s at
    // the end keeps the zero bytes, at which a plain literal would be cut off.
    const std::string patches = "\0\0\0\x0btEXtpatches\0"
                                "8 1i0\xe5\xdb"s; // A text chunk, with its checksum.
    // A side of 512 is the longest allowed. The third picture is small enough and is refused for
    // its text chunk.
    const struct {
        int side;
        std::string chunk;
        bool isUsed;
    } cases[] = {{512, "", true}, {513, "", false}, {8, patches, false}};
    // The optional tells "no answer yet" from "didn't arrive", so the wait ends on either answer.
    const auto fetch = [] {
        std::optional<bool> answer;
        backend().preloadUserImage("abc", "", [&](bool arrived, const std::string&) { answer = arrived; });
        EXPECT_TRUE(stepUntil([&] { return answer.has_value(); }));
        return answer;
    };
    for (const auto& [side, chunk, isUsed] : cases) {
        const std::string picture = GxImageCodec::encodePng(GxBitmap(side, 1)).insert(kEndOfHeader, chunk);
        // The file itself has to be in order, otherwise a refusal would say nothing about size or
        // chunk.
        ASSERT_TRUE(GxImageCodec::inspect(picture));
        TestServer::put("saves/MBabc/avatarProfileIcon.png", picture);
        EXPECT_EQ(fetch(), isUsed) << side;
        // The player is the same in each round, so a refused picture also ends the use of the one
        // accepted before.
        EXPECT_EQ(backend().isUserPictureLoaded("abc"), isUsed) << side;
        std::filesystem::remove(TestServer::pathOf("saves/MBabc/avatarProfileIcon.png"));
        // With no file on the server the fetch fails, but unlike a refusal this leaves the loaded
        // picture alone.
        EXPECT_EQ(fetch(), false);
        EXPECT_EQ(backend().isUserPictureLoaded("abc"), isUsed) << "the last one stays";
    }
}

TEST_F(Letters, TenThousandForgedOnesDoNoHarm) {
    // Five shifts instead of a whole race keep the records short, which leaves more of the changes
    // to the other fields.
    Forger requests(sendOneOfEach(5));
    Forger letters(eventLetters());
    const int coins = player().getGeneralCoinValue(), cash = player().getGeneralCashValue();
    const int level = GuiInfo::get()->getIsInMenuLevel(); // Sending has left a prompt.
    // 100 rounds of 50 requests and 50 letters make the ten thousand.
    for (int round = 0; round < 100; ++round) {
        for (int i = 0; i < 50; ++i) {
            if (const RHDict request = checkRequest(requests.forge()); !request.isNull())
                social().addRequest(request);
            EventLetters::take(letters.forge());
        }
        // The pool may keep ten letters at most, however many arrive, and what is in it must carry
        // a letter's number and no name of its own.
        ASSERT_LE(pool().count(), 10);
        for (const RHDict event : GxForeach<GxDictionary>(events().getAllCustomEvent()))
            ASSERT_THAT(EventManager::identifierOf(event), StartsWith("letter "));
        // Goes through the letters in turn and opens one as a page in each round. The remainder
        // needs at least one letter in the pool.
        OnlineEventWindow* page =
            OnlineEventWindow::createForData(pool().getDictionaryAt(round % pool().count()), "body", true, "", false);
        player().addPopupWindow(page, 0);
        stepFrames(1);
        page->exitMenu();
        // Runs over a second array, as the loop takes each request out of the pool. Making the
        // text is part of the test: strange names and numbers must get through that too.
        for (const RHDict request : GxForeach<GxDictionary>(GxArray::createWithArray(social().getRequestPool()))) {
            social().getLocalizedStringForRequestDic(request);
            social().getRequestPool()->removeObject(request.data());
        }
        stepFrames(1);
    }
    // The pages have been closed again, so the level must be the one noted before the first round.
    EXPECT_TRUE(GuiInfo::isOnGuiLevel(level));
    EXPECT_GE(player().getGeneralCoinValue(), coins);
    EXPECT_GE(player().getGeneralCashValue(), cash);
    // 2000 is what letters may give within thirty days, and the limit has to hold against forged
    // amounts too.
    EXPECT_LE(player().getGeneralCashValue(), cash + 2000);
    // The strange keys and actions must have left no trace: no ban, no discount, no timer and no
    // opened link.
    EXPECT_FALSE(player().banLeaderboard() || player().banCommunication());
    EXPECT_EQ(RHArray(events().getAllDiscount()).count(), 0);
    EXPECT_EQ(RHDict(events().getAllTimers()).count(), 0);
    EXPECT_EQ(journalCount("openUrl"), 0);
}

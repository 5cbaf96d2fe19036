/*
 * Runs the action strings of online events and checks their effect on the player, the event pool,
 * the account and the save files. The helper run splits a string into actions and hands them to
 * the event manager together with a source dictionary, an optional window and the pressed button.
 * Delayed effects need play to let time pass before they can be checked. The last tests turn to
 * the windows of big events: which consequence follows an outcome, and when a window can be left.
 */
#include "events/EventsFixture.h"

#include "events/EventBigWindow.h"
#include "events/EventOutcomeWindow.h"
#include "events/OnlineEventWindow.h"
#include "ext/GxForeach.h"
#include "ext/StringUtils.h"
#include "platform/PlatformInterface.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"

using testing::ElementsAre;

namespace {

class Actions : public EventsFixture {
protected:
    /// The actions are separated by blanks.
    static void run(const std::string& actions, const RHDict& source, OnlineEventWindow* window = nullptr,
                    GxSprite* pressed = nullptr) {
        // The event acted on is the window's own if there is a window, and otherwise whichever is
        // current at the time of the call.
        GxArray* list = GxArray::create();
        StringUtils::split(actions, ' ', list);
        events().executeActions(list, window ? window->getEventData() : events().getCurrentOnlineEvent(), source,
                                window, pressed);
    }
    // The entries are pasted in as further members of the event, without the outer braces. The
    // event also joins the custom pool, where erasing actions look for it.
    static RHDict add(const std::string& identifier, const std::string& entries = "'body':[]") {
        const RHDict event = data("{'eventIdentifier':'" + identifier + "'," + entries + "}");
        events().addCustomEventToPool(event);
        return event;
    }
    static OnlineEventWindow* open(const RHDict& event) { return OnlineEventWindow::createForBody(event); }
    // Keeps the pool's order, which the ElementsAre checks depend on.
    static std::vector<std::string> pool() {
        std::vector<std::string> identifiers;
        for (GxDictionary* event : GxForeach<GxDictionary>(events().getAllCustomEvent()))
            identifiers.push_back(EventManager::identifierOf(event));
        return identifiers;
    }
};

TEST_F(Actions, APriceIsChargedOnlyForWhatCanBeGiven) {
    const struct {
        const char* what;
        double coins;
        std::uint8_t opacity;
        const char* more;
        bool buys;
    } cases[] = {
        {"enough", 100, 255, "", true},
        {"too poor", 99, 255, "", false},
        {"a faded button", 100, 128, "", false},
        {"a gacha without prizes", 100, 255, ",'gachaDic':{'name':'empty'}", false},
    };
    // A purchase takes exactly 100 coins and gives 7 cash. In the refused cases both balances must
    // stay as they were, so that no price is taken without the goods. The extra text lands inside
    // 'ressources', next to the cash.
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        player().setGeneralCoinValue(c.coins);
        player().setGeneralCashValue(0);
        GxSprite* button = GxSprite::createOrEmpty("greenButton.png");
        button->setOpacity(c.opacity);
        run("payPrice", data(std::string("{'priceInCoins':100,'consequence':{'ressources':{'cash':7") + c.more + "}}}"),
            nullptr, button);
        EXPECT_EQ(coins(), c.buys ? 0 : c.coins);
        EXPECT_EQ(player().getGeneralCashValue(), c.buys ? 7 : 0);
        button->cleanup();
    }
}

TEST_F(Actions, NestedActionsNeedAWindowAndTheirAudience) {
    // The cheat flag is the witness: it is switched on first and goes off only if the nested
    // disableCheat has run. The nested list also names applyConsequence itself, so a run that kept
    // following it would never return.
    const auto nestedRun = [&](const std::string& audience, OnlineEventWindow* window) {
        player().setCheatOn(true);
        run("applyConsequence",
            data("{'consequence':{'actions':'applyConsequence,disableCheat','mustBeGroups':'" + audience + "'}}"),
            window);
        return !player().cheatAreOn();
    };
    OnlineEventWindow* window = open(add("page"));
    EXPECT_FALSE(nestedRun("", nullptr));
    // The audience rule fails for this player, so the nested actions are dropped even though there
    // is a window.
    EXPECT_FALSE(nestedRun("minLevel50", window));
    EXPECT_TRUE(nestedRun("", window));
}

TEST_F(Actions, ErasingHitsTheOwnEventWhicheverIsCurrentByThen) {
    const RHDict page = add("page");
    const RHDict other = add("other");
    run("eraseThisEventWithDelay:2.5", RHDict::create(), open(page));
    // The current event changes while the erasure is pending. At 2 s nothing has happened yet; by
    // 4 s the 2.5 s are over and "page" is gone, not "other".
    events().setCurrentOnlineEvent(other);
    play(2);
    EXPECT_THAT(pool(), ElementsAre("page", "other"));
    play(2);
    EXPECT_THAT(pool(), ElementsAre("other"));

    // The first action removes the event whose list is still being worked through; the second must
    // then do nothing and not take another event with it.
    add("ruled", "'eventDrivenActions':[{'action':'eraseThisEvent'},{'action':'eraseThisEvent'}]");
    events().checkAllEventDrivenAction();
    EXPECT_THAT(pool(), ElementsAre("other"));
}

TEST_F(Actions, TheAccountChangesOnlyToAGivenIdAlsoWhenUnlinkingFails) {
    GameManager::get()->setCurrentUserId("old");
    // Neither the action without an argument nor the one with an empty argument may touch the
    // account.
    run("setQVID setQVID:", RHDict::create());
    play(1);
    EXPECT_EQ(GameManager::get()->getCurrentUserId(), "old");
    // Only the part between the first and second colon is the id, so "def" is ignored.
    run("setQVID:abc:def", RHDict::create());
    play(1);
    EXPECT_EQ(GameManager::get()->getCurrentUserId(), "abc");
    run("resetQVID", RHDict::create());
    play(1);
    EXPECT_EQ(GameManager::get()->getCurrentUserId(), "");
}

TEST_F(Actions, ResettingEndsTheGameAndDeletesOnlyThePlayersFile) {
    const auto exists = [](const char* name) {
        return PlatformInterface::fileExists(DiskDataManager::getEncryptedDocumentPath(name));
    };
    for (const char* name : {"PlayerSaveData.dat", "PlayerSaveData.dat_back", "workerLine.dat"})
        player().saveDictionary(data("{'key':1}"), name);
    // Saving may still be under way in the background; without this wait the files might not be
    // there to be checked.
    DiskDataManager::waitForWrites();
    ASSERT_TRUE(exists("PlayerSaveData.dat") && exists("PlayerSaveData.dat_back"));

    // The statement runs in a child process, which exits with 0. This process lives on with its
    // memory unchanged and sees the effect only on the disk.
    EXPECT_EXIT(run("resetSave", RHDict::create()), testing::ExitedWithCode(0), "");
    EXPECT_FALSE(exists("PlayerSaveData.dat"));
    EXPECT_FALSE(exists("PlayerSaveData.dat_back"));
    EXPECT_TRUE(exists("workerLine.dat"));
}

TEST_F(Actions, OnePendingFriendIsConfirmedAtEachCheck) {
    const double now = PlatformInterface::getCurrentTime();
    // Pool order is later, first, second. The one whose time lies 100 s ahead is passed over and
    // does not hold up those behind it; a time of 0 counts as long past.
    for (const auto& [id, time] : {std::pair{"later", now + 100}, {"first", now - 5}, {"second", 0.0}}) {
        const RHDict person = data(std::string("{'uniqueID':'") + id + "'}");
        person.setDouble("timeOfAcceptance", time);
        player().getPendingFriendPool()->addObject(person.data());
    }
    const auto friends = [] {
        std::vector<std::string> ids;
        for (const RHDict person : GxForeach<GxDictionary>(player().getFriendPool()))
            ids.push_back(person.getString("uniqueID"));
        return ids;
    };
    events().checkPendingInvitation();
    EXPECT_THAT(friends(), ElementsAre("first"));
    // Nothing calls the check here: it comes round again by itself and takes the next friend.
    play(3);
    EXPECT_THAT(friends(), ElementsAre("first", "second"));
}

TEST_F(Actions, AStandardMessageIsACopyThatShowsTheText) {
    const auto textOf = [](const RHDict& message) {
        return message.getArrayEx("body").getDictionaryExAt(1).getLocalizedString("text");
    };
    const RHDict first = events().getStandardMessageWithBody("Hello");
    EXPECT_EQ(textOf(events().getStandardMessageWithBody("Bye")), "Bye");
    // Asked for again after the second message was made: a shared template would now say "Bye" in
    // both.
    EXPECT_EQ(textOf(first), "Hello");
}

TEST_F(Actions, ABigEventsConsequenceFollowsOnlyTheResultOfItsKind) {
    const struct {
        const char* kind;
        int rate;
        bool follows;
    } cases[] = {{"positive", 100, true}, {"positive", 0, false}, {"negative", 100, false},
                 {"negative", -5, true},  {"", 100, false},       {"", 0, false}};
    // A rate of 100 is sure to succeed and one of 0 or below is sure to fail, so chance plays no
    // part. A consequence without a kind follows neither result.
    for (const auto& c : cases) {
        player().setGeneralCoinValue(0);
        EventOutcomeWindow::createForConsequence(
            data(std::string("{'consequenceType':'") + c.kind + "','ressources':{'coins':1}}"),
            data("{'sucessRate':" + std::to_string(c.rate) + "}"))
            ->cleanup();
        EXPECT_EQ(coins(), c.follows ? 1 : 0) << c.kind << ' ' << c.rate;
    }
}

TEST_F(Actions, ABigEventCanBeLeftOnlyWhenNoAnswerCanBePaid) {
    // The answer is read after cleanup, so it has to rest on what was settled when the window was
    // created.
    const auto canLeave = [](int index) {
        EventBigWindow* window = EventBigWindow::create(index);
        window->cleanup();
        return window->canExit();
    };
    player().setGeneralCashValue(0);
    player().setGeneralDonutValue(0);
    const int shipped = RHArray(events().getAllEventPool()).count();
    // Guards the loop below, which would pass without checking anything if the pool were empty.
    EXPECT_GE(shipped, 12);
    for (int index = 0; index < shipped; ++index)
        EXPECT_FALSE(canLeave(index)) << index;

    // The first event has one answer priced in coins and in cash, the second has no answers at
    // all.
    events().setAllEventPool(
        data("{'pool':[{'answerPool':[{'priceInCoins':5,'priceInCash':1}]},{}]}").getArray("pool"));
    EXPECT_TRUE(canLeave(0));
    EXPECT_TRUE(canLeave(1));
    player().setGeneralCoinValue(5);
    // Five coins are enough with no cash at hand, so the two prices are alternatives and need not
    // both be met.
    EXPECT_FALSE(canLeave(0));
}

} // namespace

// What the player object asks of the store, the workers, the shops and the events, and in which order.

#include "base/GxText.h"
#include "events/EventManager.h"
#include "events/OnlineEventWindow.h"
#include "ext/GxForeach.h"
#include "ext/RHArray.h"
#include "factory/MainGameLayer.h"
#include "factory/TreasureChest.h"
#include "files/GxPropertyListSerialization.h"
#include "platform/PlatformInterface.h"
#include "products/Car.h"
#include "products/CarLockManager.h"
#include "quests/QuestManager.h"
#include "quests/TutorialMenu.h"
#include "research/ResearchManager.h"
#include "services/GameManager.h"
#include "shops/CommercialShop.h"
#include "shops/CommercialShopBuilder.h"
#include "storage/DiskDataManager.h"
#include "store/CarShopLayer.h"
#include "store/NeedThisItem.h"
#include "store/ShopCardInterface.h"
#include "store/StoreCategory.h"
#include "support/FindAll.h"
#include "support/Frames.h"
#include "support/GameFixture.h"
#include "support/Json.h"
#include "support/Jvm.h"
#include "workers/Worker.h"
#include "workers/WorkerManager.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Model numbers that createCommercialShop takes and that street() reads back, so a street holding
// one paddock is {0}.
constexpr int kPaddock = 0;
constexpr int kShopWithCashDesk = 1;

class Requests : public GameFixture {
protected:
    // The experience point has to come after startFactory(), which gives the tests their three
    // workers and their first shop to act on.
    Requests() {
        startFactory();
        player().addXp(1); // From then on the game is saved.
    }

    // Values are stored as text even when they are numbers; getInt reads them back, as the album
    // test does with "row".
    static RHDict record(const char* key, const std::string& text) {
        const RHDict result = RHDict::create();
        result.setString(key, text);
        return result;
    }

    // Builds a list in the shape of a save file, one single-key record for each value in the order
    // given: {3, 77, 1} becomes three records.
    static GxArray* recordsWith(const char* key, std::initializer_list<int> values) {
        GxArray* records = GxArray::create();
        for (const int value : values)
            records->addObject(record(key, std::to_string(value)).data());
        return records;
    }

    // Waits for pending writes first, since a save still under way could otherwise land on top of
    // the document the test puts there.
    static void write(const std::string& name, const GxArray* list) {
        DiskDataManager::waitForWrites();
        GxPropertyListSerialization::serializeToXML(list, document(name));
    }

    /// The popups that are open, which it closes.
    static std::string shortages() {
        stepFrames(2);
        std::string all;
        for (NeedThisItem* popup : findAll<NeedThisItem>()) {
            // Texts are joined without a separator, so an exact match in a test also proves that
            // no second popup was open.
            all +=
                gxFormat("%s: %i of type %i", findAll<ShopCardInterface>(popup).size() > 1 ? "two cards" : "one card",
                         popup->getAmount(), static_cast<int>(popup->getNeedType()));
            popup->exitMenu();
        }
        return all;
    }

    // The model numbers in the order of the line, so tests can check which shops came back and
    // where they stand.
    static std::vector<int> street() {
        std::vector<int> models;
        for (const CommercialShop* shop : GxForeach<CommercialShop>(player().getCommercialShopLine()))
            models.push_back(shop->getLocalModelIndex());
        return models;
    }

    /// With one product, which is sold after so many seconds.
    static CommercialShop* buildShopSellingFor(int seconds) {
        // The product has to be stocked before its record can be reached: stockProduct fills the
        // first entry of the occupied spots, and the sale date in it is then overwritten with an
        // absolute time, now plus the seconds asked for. That makes the shop's last sale
        // predictable.
        CommercialShop* shop = CommercialShopBuilder::get()->createCommercialShop(kPaddock, false);
        const std::string spot = shop->stockProduct(1, 0, 10);
        shop->generateStaticSprite(1, 0, spot);
        RHDict(shop->getAllOccupiedParkingSpotDic()->at<GxDictionary>(0))
            .setDouble("carFinalSalingDate", PlatformInterface::getCurrentTime() + seconds);
        return shop;
    }
};

// The popup names what is missing for cash and coins, but the whole price for donuts and fuel. Of
// 10 cash, the 5 still pending can't be spent, so a price of 14 lacks 14 - 5 = 9. A price of 21
// donuts with 20 in hand is still reported as 21.
TEST_F(Requests, AShortageOffersWhatIsMissing) {
    Jvm::command("network on");
    player().setPendingAwardedCash(5);
    player().substractCash(14);
    EXPECT_EQ(shortages(), "one card: 9 of type 6");
    // The player owns 1200 coins, so exactly 1,500,000 are missing. That is the largest shortage
    // with two cards; one coin more leaves a single card.
    player().substractCoins(1200 + 1'500'000);
    EXPECT_EQ(shortages(), "two cards: 1500000 of type 3");
    player().substractCoins(1200 + 1'500'001);
    EXPECT_EQ(shortages(), "one card: 1500001 of type 3");
    player().substractDonuts(21);
    EXPECT_EQ(shortages(), "two cards: 21 of type 1");
    player().substractFuel(11);
    EXPECT_EQ(shortages(), "two cards: 11 of type 7");

    // Without a network the same cash shortage opens no popup at all.
    Jvm::command("network off");
    player().substractCash(14);
    EXPECT_EQ(shortages(), "");
}

// A price made of coins and an event variable is taken whole or not at all. The first payment
// leaves 7.5 - 5 = 2.5 eggs, kept as "2". The second fails for want of eggs and must not touch the
// coins, which stay at 1200 - 100 = 1100.
TEST_F(Requests, AnEventsVariableIsPaidTogetherWithTheRestOfThePrice) {
    const RHDict variables = EventManager::get()->getVariableForEventIdentifier("easter");
    variables.setString("eggs", "7.5");
    // Cleared beforehand so that the last check can only pass if paying marks the event data for
    // saving.
    player().setShallSaveEventData(false);
    const RHDict price =
        parse("{'priceInCoins': 100, 'priceInVariable': 5, 'variableName': 'eggs', 'variableIdentifier': 'easter'}");
    EXPECT_TRUE(player().payPriceForDic(price, 0));
    EXPECT_FALSE(player().payPriceForDic(price, 0));
    EXPECT_EQ(variables.getString("eggs"), "2");
    EXPECT_EQ(player().getGeneralCoinValue(), 1100);
    EXPECT_TRUE(player().isShallSaveEventData());
}

TEST_F(Requests, TheBestPlacedWorkersGoAndTheBusyOnesStay) {
    stepSeconds(5);
    TreasureChest* chest = TreasureChest::create(1, player().getWorldNode(), {300, 60});
    const RHArray pool = player().getWorkerPool();
    ASSERT_EQ(pool.count(), 3);
    const auto worker = [&](int index) { return pool.data()->at<Worker>(index); };
    // Distances differ from pool order on purpose: worker 1 stands nearest, then 2, then 0. A
    // choice by index would send worker 0 first and fail.
    for (const auto& [index, distance] : {std::pair(0, 900), {1, 100}, {2, 500}})
        worker(index)->setPositionX(chest->getPosition().x + distance);
    // A worker counts as going once canGoToCar refuses the chest, and the indices come out in pool
    // order.
    const auto whoGoes = [&] {
        std::vector<int> going;
        for (int index = 0; index < pool.count(); ++index) {
            if (!worker(index)->canGoToCar(chest))
                going.push_back(index);
        }
        return going;
    };

    // The result is the number of workers who really went. A negative request sends nobody, and
    // the last one asks for 8 but gets 1, because workers 1 and 2 are already busy and only worker
    // 0 is left.
    EXPECT_EQ(player().callSomeWorker(-1, chest, 1), 0);
    EXPECT_EQ(player().callSomeWorker(1, chest, 1), 1);
    EXPECT_THAT(whoGoes(), ElementsAre(1));
    EXPECT_EQ(player().callSomeWorker(1, chest, 1), 1);
    EXPECT_THAT(whoGoes(), ElementsAre(1, 2));
    EXPECT_EQ(player().callSomeWorker(8, chest, 1), 1);
}

// The street starts with a paddock although no line was saved. An empty list in the main file
// makes loading turn to the backup, where 77 is no known model and is dropped, so {3, 77, 1}
// returns as {3, 1}.
TEST_F(Requests, TheStreetComesBackWithItsKnownShopsAndIsNeverEmpty) {
    EXPECT_THAT(street(), ElementsAre(kPaddock));
    write("commercialLineToSave.dat", GxArray::create());
    write("commercialLineToSave.dat_back", recordsWith("localModelIndex", {3, 77, 1}));
    // The first round reads the backup and saves the result into the main file. Emptying the
    // backup at the end of the round means the second round can only get its shops from that save.
    for (const char* source : {"the backup", "the file that was saved then"}) {
        player().getCommercialShopLine()->removeAllObjects();
        player().loadCommercialLine();
        EXPECT_THAT(street(), ElementsAre(3, 1)) << source;
        player().saveCommercialLine();
        write("commercialLineToSave.dat_back", GxArray::create());
    }
}

TEST_F(Requests, SavedWorkersAndProductsComeBackInTheirPlaces) {
    // Counts the saved workers row by row, one row for each model, so a worker who returns under
    // the wrong model shows up as a difference.
    const auto savedWorkers = [] {
        std::vector<int> counts;
        for (const GxArray* ofModel : GxForeach<GxArray>(player().getWorkerLine()))
            counts.push_back(static_cast<int>(ofModel->count()));
        return counts;
    };
    WorkerManager::get()->addWorkerByIndex(3, /*reveal*/ false);
    const std::vector<int> before = savedWorkers();
    reloadFactory();
    EXPECT_EQ(savedWorkers(), before);
    EXPECT_EQ(player().getWorkerPool()->count(), 4u);
    EXPECT_EQ(player().getWorkerCreationIndex(), 0);

    const std::size_t products = player().getCarArray()->count();
    // A slot with 0 is empty and 9999 is no known product, so of three slots only the 2 yields a
    // car. It is appended, which puts it at index `products`, the count before loading.
    write("productionLineToSave.dat", recordsWith("carToBuild", {0, 2, 9999}));
    write("productionLineToSave.dat_back", GxArray::create()); // The game's own would be trusted more.
    player().loadProdutionLine();
    ASSERT_EQ(player().getCarArray()->count(), products + 1);
    EXPECT_EQ(player().getCarArray()->at<Car>(products)->getCarToBuild(), 2);
}

// Tells a clock put back, and then put right, from one set forward. In the first two cases the
// stored dates move along with the clock, so the time left stays the same. In the last the waiting
// starts over from the new time and the temporary worker leaves.
TEST_F(Requests, AClockSetForwardBeginsAnewWhatWaitsAndAClockPutBackChangesNothing) {
    WorkerManager& workers = *WorkerManager::get();
    // The worker's data is copied before the length is set, so the entry found under that name
    // stays as it was. The new worker stands at index 3, behind the three the factory starts with,
    // and the data returned is the live record, whose start date the checks read after each change
    // of clock.
    const auto hireForAnHour = [&] {
        const RHDict temporary = RHDict(workers.getWorkerByName("Ugg")).copy();
        temporary.setInt("lengthInHours", 1);
        workers.addWorkerByData(temporary, /*reveal*/ false);
        return RHDict(player().getWorkerPool()->at<Worker>(3)->getWorkerData());
    };
    const auto moveClock = [](double seconds) {
        Jvm::advance(1);
        Jvm::setTime(PlatformInterface::getCurrentTime() + seconds);
        player().checkBootTime(true);
    };
    const RHDict temporary = hireForAnHour();
    player().addChestToSave(TreasureChest::create(1, player().getWorldNode(), {300, 60}));
    const CommercialShop* shop = buildShopSellingFor(9999);
    const RHDict breeding = CarLockManager::get()->getBreedStatus();
    breeding.setDouble("breedingLength", 600);
    ResearchManager::get()->startResearchCategory("CarResearch", 0);
    const RHDict research = ResearchManager::get()->getCurrentResearch();
    const double lastSale = shop->getTimeForLastCarToBeSold();
    const double hired = temporary.getStartDate();

    constexpr double kThreeDays = 3 * 24 * 3600;
    const double researchBegan = research.getDouble("startDate");
    // Going back has to come first: the same three days forward are accepted below only because
    // they undo this step.
    moveClock(-kThreeDays);
    EXPECT_NEAR(research.getDouble("startDate"), researchBegan - kThreeDays, 0.01);
    EXPECT_NEAR(shop->getTimeForLastCarToBeSold(), lastSale - kThreeDays, 0.01);
    EXPECT_NEAR(temporary.getStartDate(), hired - kThreeDays, 0.01);
    EXPECT_EQ(player().getWorkerPool()->count(), 4u);
    EXPECT_EQ(log.count("open Fail"), 0);

    moveClock(kThreeDays); // Nor does putting it right.
    EXPECT_NEAR(research.getDouble("startDate"), researchBegan, 0.01);
    EXPECT_NEAR(temporary.getStartDate(), hired, 0.01);
    EXPECT_EQ(player().getWorkerPool()->count(), 4u);

    moveClock(151);
    const double now = PlatformInterface::getCurrentTime();
    EXPECT_EQ(player().getWorkerPool()->count(), 3u);
    EXPECT_EQ(breeding.getDouble("finishDate"), now + 600);
    EXPECT_EQ(RHDict(ResearchManager::get()->getCurrentResearch()).getDouble("startDate"), now);
    // The sale was due 9999 seconds after the shop was built. Had it merely kept its date, some
    // 9840 seconds would remain, so less than 9000 shows that a new date was set.
    EXPECT_LT(shop->getTimeForLastCarToBeSold(), now + 9000);
}

// Each suspicion adds 15 points, and only above 6000 cash. With a play time of 60,000, 12,000
// products make 5 for each and pass, while 12,001 are too fast. An average of 300 coins passes and
// 299 is too cheap. The row with nothing built scores 0, so the averages must cope with a count of
// zero.
TEST_F(Requests, ProductsBuiltTooFastOrTooCheaplyCountAgainstARichPlayer) {
    const struct {
        int cash, built, coinsPerProduct, score;
    } cases[] = {
        {6000, 20'000, 1, 0},    {6001, 20'000, 1, 30},   {6001, 12'000, 300, 0},
        {6001, 12'001, 400, 15}, {6001, 12'000, 299, 15}, {6001, 0, 0, 0},
    };
    EventManager::get()->setTotalPlayTime(60'000);
    EventManager::get()->setTotalMenuTime(0);
    const RHDict built = player().getCarBuiltData();
    for (const auto& c : cases) {
        // The count is split over two models, 12,001 into 6000 and 6001, so the score must come
        // from their sum.
        built.setDictionary("Car1", record("numberOfCarBuilt", std::to_string(c.built / 2)));
        built.setDictionary("Car2", record("numberOfCarBuilt", std::to_string(c.built - c.built / 2)));
        player().setGeneralCashValue(c.cash);
        player().setTotalCoinEarned(c.built * c.coinsPerProduct);
        EXPECT_EQ(player().checkCheaterProbability(), c.score) << &c - cases;
    }
}

// Old reminders are cancelled on each request, even if no new one follows. Shops pile up from call
// to call: after the one selling in 500 seconds, another selling in 100 must not bring the
// reminder forward. A last sale only 2 seconds away gets none.
TEST_F(Requests, TheSoldOutReminderComesWithTheLastSaleOfAnyShop) {
    const auto remindWithShopSellingFor = [](int seconds) {
        buildShopSellingFor(seconds);
        // Emptied after the shop is built, so the journal holds only the calls that the reminder
        // itself makes.
        Jvm::clearJournal();
        Player::get()->makeAllCarAreSoldNotification();
        return Jvm::journal();
    };
    const auto cancelled = testing::HasSubstr("cancelByType(, allCarAreSold");
    const auto sentFor500Seconds = testing::ContainsRegex("addNotification\\(500.*allCarAreSold");
    CommercialShopBuilder::get()->createCommercialShop(kShopWithCashDesk, false);
    EXPECT_THAT(remindWithShopSellingFor(2), ElementsAre(cancelled));
    for (const int seconds : {500, 100})
        EXPECT_THAT(remindWithShopSellingFor(seconds), ElementsAre(cancelled, sentFor500Seconds)) << seconds;
    // The 600 second shop would move the last sale, but with notifications off the request stops
    // after cancelling.
    player().setGeneralNotificationIsOn(false);
    EXPECT_THAT(remindWithShopSellingFor(600), ElementsAre(cancelled));
}

// Rows are matched by position, not by content. The album's row 0 keeps its 7 although the
// catalogue has 1 there, and the missing positions 1 and 2 are filled, giving 7, 2, 3.
TEST_F(Requests, TheAlbumGainsTheCataloguesNewRowsUpToTheLast) {
    const auto album = [](std::initializer_list<int> rows) {
        const RHDict data = RHDict::create();
        data.setArray("NumberOfCarPerRow", recordsWith("row", rows));
        return data;
    };
    const RHDict saved = album({7});
    CarLockManager::get()->setCollectionData(saved);
    CarLockManager::get()->setAllCarAndCollectionData(album({1, 2, 3}));
    player().checkIfNewCarInCollection();
    const RHArray rows = saved.getArray("NumberOfCarPerRow");
    ASSERT_EQ(rows.count(), 3);
    EXPECT_EQ(rows.getDictionaryExAt(0).getInt("row"), 7);
    EXPECT_EQ(rows.getDictionaryExAt(2).getInt("row"), 3);
}

// The keys are looked up, not spelled from the text: "Healing potion" leads to a key about a green
// potion. The quest is also saved to its file without a key, because both the loaded quest and the
// one on disk must be repaired.
TEST_F(Requests, LoadedItemsRelicsAndQuestsGetTheirTextKeysLikeTheirFiles) {
    const RHDict item = record("itemName", "Energy drink");
    const RHDict relic = record("itemName", "Healing potion");
    const RHDict quest = record("line2String", "School pets");
    WorkerManager::get()->setItemPool(GxArray::create({item.data()}));
    WorkerManager::get()->setRelicPool(GxArray::create({relic.data()}));
    QuestManager::get()->setCurrentQuestLevelData(GxArray::create({quest.data()}));
    const RHDict savedQuests = RHDict::create();
    savedQuests.setArray("currentQuestLevelData", GxArray::create({quest.data()}));
    player().saveDictionary(savedQuests, "QuestSaveData.dat");

    player().addLocalizationReferences();
    EXPECT_EQ(item.getString("localizedItemName"), "lbl_item_energy_drink");
    EXPECT_EQ(relic.getString("localizedEffectString"), "msg_item_green_potion");
    const RHArray inFile = RHDict(player().loadDictionary("QuestSaveData.dat")).getArray("currentQuestLevelData");
    for (const RHDict& repaired : {quest, inFile.getDictionaryExAt(0)})
        EXPECT_EQ(repaired.getString("localizedLine2String"), "lbl_quest_school");
}

// The rounds share one purse, so amounts add up: the coin row gives 100 coins, the donut row 10
// donuts, and the worker row falls back to the 1 cash of the parameters.
TEST_F(Requests, AVideoInTheStoreRewardsWhatItsRowSells) {
    player().setRewardedVideoParameters(parse("{'consequence': {'ressources': {'cash': 1}}}").data());
    const struct {
        StoreCategory category;
        int coins, donuts, cash;
    } cases[] = {{kCoinsCategory, 1300, 20, 10}, {kDonutsCategory, 1300, 30, 10}, {kWorkersCategory, 1300, 30, 11}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.category);
        player().openShopOnCategory(c.category);
        stepSeconds(1);
        const int tab = player().getShopScene()->getSelectedTab();
        player().watchRewardedVideo();
        // The tab in view when the video began decides the reward, so changing tabs before it
        // completes must make no difference. The second completion returns 0 and pays nothing.
        player().getShopScene()->selectTab(1); // He was faster than the video.
        EXPECT_EQ(player().completeRewardedVideo(), tab);
        EXPECT_EQ(player().completeRewardedVideo(), 0); // Reported twice.
        EXPECT_EQ(player().getGeneralCoinValue(), c.coins);
        EXPECT_EQ(player().getGeneralDonutValue(), c.donuts);
        EXPECT_EQ(player().getGeneralCashValue(), c.cash);
        player().getShopScene()->exitMenu();
        stepSeconds(1);
    }
}

// The first request shows the tutorial and no event page; finishing the tutorial then opens the
// page. Without a user id no page opens, even though the tutorial is done.
TEST_F(Requests, TheGrandPrixFollowsItsTutorialAndNeedsAnAccount) {
    // Waits a second for pages to appear, then removes them and returns how many there were, so
    // that each check starts from none.
    const auto closePages = [] {
        stepSeconds(1);
        const std::vector<OnlineEventWindow*> pages = findAll<OnlineEventWindow>();
        for (OnlineEventWindow* page : pages)
            page->removeFromParent();
        return pages.size();
    };
    GameManager::get()->setCurrentUserId("42");
    player().performTutorialActionByName("tutorialGrandPrixIsFinished");
    player().displayGrandPrix();
    EXPECT_EQ(findAll<TutorialMenu>().size(), 1u);
    EXPECT_EQ(closePages(), 0u);
    player().performTutorialActionByName("tutorialGrandPrixIsFinished");
    EXPECT_EQ(closePages(), 1u);

    GameManager::get()->setCurrentUserId("");
    player().displayGrandPrix();
    EXPECT_EQ(closePages(), 0u);
}

} // namespace

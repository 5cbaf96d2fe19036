// What the player object asks of the store, the workers, the shops and the events, and in which order.

#include "base/GxText.h"
#include "dino/DinoCommercialShopBuilder.h"
#include "dino/growth/Dino.h"
#include "events/EventManager.h"
#include "ext/RHArray.h"
#include "factory/MainGameLayer.h"
#include "factory/TreasureChest.h"
#include "files/GxPropertyListSerialization.h"
#include "platform/PlatformInterface.h"
#include "products/CarLockManager.h"
#include "quests/QuestManager.h"
#include "quests/TutorialMenu.h"
#include "research/ResearchManager.h"
#include "services/GameManager.h"
#include "shops/CommercialEmptyLot.h"
#include "shops/CommercialShop.h"
#include "store/CarShopLayer.h"
#include "store/NeedThisItem.h"
#include "support/Frames.h"
#include "support/Jvm.h"
#include "support/PlayerFixture.h"
#include "workers/Worker.h"
#include "workers/WorkerManager.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

std::vector<std::string> requests;
GxWeakRef<GxDictionary> easterVariables;
GxWeakRef<GxArray> loadedItems, loadedRelics, loadedQuests;

/// The requests since the last call.
std::vector<std::string> asked() {
    return std::exchange(requests, {});
}

NeedThisItem* noteShortage(const char* cards, NeedThisItem::Need need, int amount) {
    requests.push_back(gxFormat("%s: %i of type %i", cards, amount, static_cast<int>(need)));
    return nullptr;
}

/// Its tag tells it from the others, and is its speed towards a product. Chests are reached at one speed by all.
void hire(int tag, float x) {
    Worker* worker = gxAutorelease(new Worker());
    worker->setTag(tag);
    worker->setPosition({x, 0});
    Player::get()->getWorkerPool()->addObject(worker);
}

constexpr int kBusyWorker = 9;
constexpr int kCollectableShop = 900;
constexpr int kSecondsPlayed = 60'000;

} // namespace

// In this program these definitions take the place of the library's.
// clang-format off
NeedThisItem* NeedThisItem::create(Need need, int amount, GxCallFunc*) { return noteShortage("one card", need, amount); }
NeedThisItem* NeedThisItem::createTwinPropal(Need need, int amount) { return noteShortage("two cards", need, amount); }

bool Worker::canGoToCar(GxNode*) { return getTag() != kBusyWorker; }
float Worker::calculateSpeedFactorForCar(Car*) const { return getTag(); }
float Worker::calculateSpeedFactorOfMovingToChest() const { return 1; }
float Worker::calculateTimeToReachNode(GxNode*, float speed) const { return getPosition().x / speed; }
void Worker::goToCar(GxNode*, float delay) { requests.push_back(gxFormat("worker %i after %g", getTag(), delay)); }
void WorkerManager::eraseAllTempWorker() { requests.push_back("erase temporary workers"); }
GxArray* WorkerManager::getItemPool() const { return loadedItems; }
GxArray* WorkerManager::getRelicPool() const { return loadedRelics; }
GxArray* QuestManager::getCurrentQuestLevelData() const { return loadedQuests; }

int CarShopLayer::getActiveCategory() const { return getTag(); }
void CarShopLayer::updateShopCard(int category) { requests.push_back(gxFormat("cards of category %i", category)); }
void EventManager::applyConsequence(GxDictionary* given) { requests.push_back(RHDict(given).getString("gift")); }

bool CommercialShop::isGetCommercialShopDictionnary(int model) { return model < 5; }
int CommercialShop::getLocalModelIndex() const { return getTag(); }
bool CommercialShop::isCollectable() const { return getTag() == kCollectableShop; }
double CommercialShop::getTimeForLastCarToBeSold() const { return PlatformInterface::getCurrentTime() + getTag(); }
void CommercialShop::restoreAllCars() { requests.push_back("restore its products"); }
void CommercialShop::resetTimer() { requests.push_back("reset a shop"); }
void TreasureChest::openFail() { requests.push_back("fail a chest"); Player::get()->removeChest(this); }
void CarLockManager::resetBreeding() { requests.push_back("reset breeding"); }
bool ResearchManager::isResearchActive() const { return true; }
void ResearchManager::resetCurrentResearch() { requests.push_back("reset research"); }

int EventManager::getFullTimeSpent() const { return kSecondsPlayed; }
void EventManager::displayCustomEventByName(const std::string& name, GxDictionary*, const std::string&) { requests.push_back(name); }
TutorialMenu* TutorialMenu::create(const std::string&, int, TutorialMenuDelegate*) { return gxAutorelease(new TutorialMenu()); }
void TutorialMenu::exitMenu() { Player::get()->finishTutorial("grandPrix"); }
// clang-format on

GxDictionary* EventManager::getVariableForEventIdentifier(const std::string& identifier) {
    return identifier == "easter" ? easterVariables.data() : GxDictionary::create();
}

CommercialShop* DinoCommercialShopBuilder::createCommercialShop(int model, bool) {
    requests.push_back(gxFormat("shop %i", model));
    CommercialShop* shop = gxAutorelease(new CommercialShop());
    shop->setTag(model);
    Player::get()->getCommercialShopLine()->addObject(shop);
    return shop;
}

Dino* Dino::create(GxNode*, int slot, bool restoring) {
    requests.push_back(gxFormat("%s slot %i", restoring ? "restore" : "fill", slot));
    Dino* dino = gxAutorelease(new Dino());
    Player::get()->getCarArray()->addObject(dino);
    return dino;
}

Worker* MainGameLayer::addWorker(int model, bool) {
    requests.push_back(gxFormat("model %i, entry %i", model, Player::get()->getWorkerCreationIndex()));
    return gxAutorelease(new Worker());
}

namespace {

class Requests : public PlayerFixture {
protected:
    static void write(const std::string& name, const GxArray* list) {
        GxPropertyListSerialization::serializeToXML(list, document(name));
    }

    static GxArray* recordsWith(const char* key, std::initializer_list<int> values) {
        GxArray* records = GxArray::create();
        for (const int value : values)
            records->addObject(record({{key, std::to_string(value)}}).data());
        return records;
    }
};

TEST_F(Requests, AShortageOffersWhatIsMissing) {
    Jvm::command("network on");
    player().setPendingAwardedCash(5);
    player().substractCash(14);
    player().substractCoins(1200 + 1'500'000);
    player().substractCoins(1200 + 1'500'001);
    player().substractDonuts(21);
    player().substractFuel(11);
    EXPECT_THAT(asked(),
                ElementsAre("one card: 9 of type 6", "two cards: 1500000 of type 3", "one card: 1500001 of type 3",
                            "two cards: 21 of type 1", "two cards: 11 of type 7"));

    Jvm::command("network off");
    player().substractCash(14);
    EXPECT_THAT(asked(), IsEmpty());
}

TEST_F(Requests, AnEventsVariableIsPaidTogetherWithTheRestOfThePrice) {
    const RHDict variables = record({{"eggs", "7.5"}});
    easterVariables = variables.data();
    const RHDict price = record({{"priceInCoins", "100"},
                                 {"priceInVariable", "5"},
                                 {"variableName", "eggs"},
                                 {"variableIdentifier", "easter"}});
    EXPECT_TRUE(player().payPriceForDic(price, 0));
    EXPECT_FALSE(player().payPriceForDic(price, 0));
    EXPECT_EQ(variables.getString("eggs"), "2");
    EXPECT_EQ(player().getGeneralCoinValue(), 1100);
    EXPECT_TRUE(player().isShallSaveEventData());
}

TEST_F(Requests, TheBestPlacedWorkersGoAndShareTheDelay) {
    hire(1, 30);
    hire(kBusyWorker, 1);
    hire(2, 30);
    hire(5, 50);
    GxNode* plot = gxAutorelease(new CommercialEmptyLot());
    plot->setPosition({60, 0});

    EXPECT_EQ(player().callSomeWorker(2, gxAutorelease(new Car()), 1), 2);
    EXPECT_THAT(asked(), ElementsAre("worker 5 after 2", "worker 2 after 2"));
    EXPECT_EQ(player().callSomeWorker(1, gxAutorelease(new TreasureChest()), 1), 1);
    EXPECT_THAT(asked(), ElementsAre("worker 1 after 4"));
    EXPECT_EQ(player().callSomeWorker(8, plot, 0.5f), 3);
    EXPECT_THAT(asked(), ElementsAre("worker 5 after 0.5", "worker 1 after 0.5", "worker 2 after 0.5"));
    EXPECT_EQ(player().callSomeWorker(-1, plot, 1), 0);
}

TEST_F(Requests, TheStreetComesBackWithItsKnownShopsAndIsNeverEmpty) {
    player().loadCommercialLine();
    EXPECT_THAT(asked(), ElementsAre("shop 0"));

    player().getCommercialShopLine()->removeAllObjects();
    write("commercialLineToSave.dat_back", recordsWith("localModelIndex", {3, 77, 1}));
    for (const char* source : {"the backup", "the file that was saved then"}) {
        player().loadCommercialLine();
        EXPECT_THAT(asked(), ElementsAre("shop 3", "restore its products", "shop 1", "restore its products")) << source;
        player().saveCommercialLine();
        player().getCommercialShopLine()->removeAllObjects();
        write("commercialLineToSave.dat_back", GxArray::create());
    }
}

TEST_F(Requests, SavedWorkersAndProductsComeBackInTheirPlaces) {
    player().setMainGameLayer(gxAutorelease(new MainGameLayer()));
    write("workerLine.dat", GxArray::create({recordsWith("id", {1, 2}), GxArray::create(), recordsWith("id", {3})}));
    player().loadWorkerLine();
    EXPECT_THAT(asked(), ElementsAre("model 0, entry 0", "model 0, entry 1", "model 2, entry 0"));
    EXPECT_EQ(player().getWorkerCreationIndex(), 0);

    write("productionLineToSave.dat", recordsWith("carToBuild", {0, 2, 9999}));
    player().loadProdutionLine();
    ASSERT_THAT(asked(), ElementsAre("restore slot 1"));
    EXPECT_EQ(player().getCarArray()->at<Car>(0)->getCarToBuild(), 2);
}

TEST_F(Requests, AMovedClockSpoilsWhatRunsOnTime) {
    player().loadCommercialLine();
    TreasureChest* chest = gxAutorelease(new TreasureChest());
    for (TreasureChest* registered : {chest, chest, gxAutorelease(new TreasureChest())})
        player().addChestToSave(registered);
    const auto afterMoving = [](double seconds, bool signalled) {
        asked();
        Jvm::advance(1);
        Jvm::setTime(PlatformInterface::getCurrentTime() + seconds);
        player().checkBootTime(signalled);
        return asked();
    };
    EXPECT_THAT(afterMoving(-299, true), IsEmpty());
    EXPECT_THAT(afterMoving(-300, false), IsEmpty());
    EXPECT_THAT(afterMoving(-300, true), ElementsAre("erase temporary workers", "fail a chest", "fail a chest"));
    EXPECT_THAT(afterMoving(151, false),
                ElementsAre("reset breeding", "erase temporary workers", "reset research", "reset a shop"));
}

TEST_F(Requests, ProductsBuiltTooFastOrTooCheaplyCountAgainstARichPlayer) {
    const struct {
        int cash, built, coinsPerProduct, score;
    } cases[] = {
        {6000, 20'000, 1, 0},    {6001, 20'000, 1, 30},   {6001, 12'000, 300, 0},
        {6001, 12'001, 400, 15}, {6001, 12'000, 299, 15}, {6001, 0, 0, 0},
    };
    const RHDict built = player().getCarBuiltData();
    for (const auto& c : cases) {
        built.setDictionary("Car1", record({{"numberOfCarBuilt", std::to_string(c.built / 2)}}));
        built.setDictionary("Car2", record({{"numberOfCarBuilt", std::to_string(c.built - c.built / 2)}}));
        player().setGeneralCashValue(c.cash);
        player().setTotalCoinEarned(c.built * c.coinsPerProduct);
        EXPECT_EQ(player().checkCheaterProbability(), c.score) << &c - cases;
    }
}

TEST_F(Requests, TheSoldOutReminderComesWithTheLastSaleOfAnyShop) {
    const auto remindWithShopSellingFor = [](int seconds) {
        CommercialShop* shop = gxAutorelease(new CommercialShop());
        shop->setTag(seconds);
        Player::get()->getCommercialShopLine()->addObject(shop);
        Jvm::clearJournal();
        Player::get()->makeAllCarAreSoldNotification();
        return Jvm::journal();
    };
    const auto cancelled = testing::HasSubstr("cancelByType(, allCarAreSold");
    const auto sentFor500Seconds = testing::ContainsRegex("addNotification\\(500.*allCarAreSold");
    EXPECT_THAT(remindWithShopSellingFor(2), IsEmpty());
    for (const int seconds : {500, 100, kCollectableShop})
        EXPECT_THAT(remindWithShopSellingFor(seconds), ElementsAre(cancelled, sentFor500Seconds)) << seconds;
    player().setGeneralNotificationIsOn(false);
    EXPECT_THAT(remindWithShopSellingFor(600), ElementsAre(cancelled));
}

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

TEST_F(Requests, LoadedItemsRelicsAndQuestsGetTheirTextKeysLikeTheirFiles) {
    const RHDict item = record({{"itemName", "Energy drink"}});
    const RHDict relic = record({{"itemName", "Healing potion"}});
    const RHDict quest = record({{"line2String", "School pets"}});
    loadedItems = GxArray::create({item.data()});
    loadedRelics = GxArray::create({relic.data()});
    loadedQuests = GxArray::create({quest.data()});
    const RHDict savedQuests = RHDict::create();
    savedQuests.setArray("currentQuestLevelData", loadedQuests.data());
    player().saveDictionary(savedQuests, "QuestSaveData.dat");

    player().addLocalizationReferences();
    EXPECT_EQ(item.getString("localizedItemName"), "lbl_item_energy_drink");
    EXPECT_EQ(relic.getString("localizedEffectString"), "msg_item_green_potion");
    const RHArray inFile = RHDict(saved("QuestSaveData.dat")).getArray("currentQuestLevelData");
    for (const RHDict& repaired : {quest, inFile.getDictionaryExAt(0)})
        EXPECT_EQ(repaired.getString("localizedLine2String"), "lbl_quest_school");
}

TEST_F(Requests, AVideoInTheStoreRewardsWhatItsRowSells) {
    const RHDict parameters = RHDict::create();
    parameters.setDictionary("consequence", record({{"gift", "a card"}}));
    player().setRewardedVideoParameters(parameters.data());
    const GxPointer<CarShopLayer> store = gxCreate<CarShopLayer>();
    player().setShopScene(store.data());
    const struct {
        int row, coins, donuts;
        std::vector<std::string> requests;
    } cases[] = {{15, 1300, 20, {"cards of category 16"}},
                 {14, 1300, 30, {"cards of category 15"}},
                 {3, 1300, 30, {"a card", "cards of category 4"}}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.row);
        store->setTag(c.row);
        EXPECT_EQ(player().completeRewardedVideo(), c.row);
        EXPECT_EQ(player().getGeneralCoinValue(), c.coins);
        EXPECT_EQ(player().getGeneralDonutValue(), c.donuts);
        EXPECT_EQ(asked(), c.requests);
    }
}

TEST_F(Requests, TheGrandPrixFollowsItsTutorialAndNeedsAnAccount) {
    showScene();
    GameManager::get()->setCurrentUserId("42");
    player().performTutorialActionByName("tutorialGrandPrixIsFinished");
    player().displayGrandPrix();
    EXPECT_THAT(asked(), IsEmpty());
    player().performTutorialActionByName("tutorialGrandPrixIsFinished");
    EXPECT_THAT(asked(), ElementsAre("grandPrix"));

    GameManager::get()->setCurrentUserId("");
    player().displayGrandPrix();
    EXPECT_THAT(asked(), IsEmpty());
}

} // namespace

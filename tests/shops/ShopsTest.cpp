/*
 * Checks the shops of the street through the running game: stocking, selling and pricing products,
 * timed collect cycles, customers, construction and what a save brings back. The fixture starts
 * the factory and finishes four tutorials; the paddock is then at index 0, and build() adds
 * further shops to the street. Tests often act on live data: a change made through spot() or
 * getEmployeeData() goes into the shop itself and shows in the next call. Waiting is done by
 * stepping frames or by advancing the clock.
 */
#include "support/GameFixture.h"

#include "customers/CustomerManager.h"
#include "ext/RHArray.h"
#include "ext/RHDict.h"
#include "factory/MainGameLayer.h"
#include "graphics/GxSprite.h"
#include "platform/PlatformInterface.h"
#include "products/CarLockManager.h"
#include "research/ResearchManager.h"
#include "services/GameManager.h"
#include "shops/CommercialEmptyLot.h"
#include "shops/CommercialShop.h"
#include "shops/CommercialShopBuilder.h"
#include "shops/OptionBox.h"
#include "shops/OptionBoxAccessoriesList.h"
#include "shops/OptionBoxBuilder.h"
#include "storage/DiskDataManager.h"
#include "support/FindAll.h"
#include "support/Frames.h"
#include "support/Jvm.h"

namespace {

// The order counts: a value is passed to the builder as the building's index, and kDome also picks
// an entry of getAllShopPool(). A name put in the middle would shift those after it.
enum Building { kPaddock, kGiftShop, kIceCream, kDealer, kRidingSchool, kToyShop, kWash, kPalace, kDome };
constexpr int kCompy = 1;

class ShopsTest : public GameFixture {
protected:
    ShopsTest() {
        startFactory();
        for (const char* name : {"firstCar", "carIsReadyToSale", "carOptions", "carOptionsDetails"})
            player().finishTutorial(name);
        // The experience test counts this point in: it expects 1 + 66.
        player().addXp(1);
    }

    // Index 0 is there from the start; the first shop a test builds is found at 1.
    static CommercialShop& shopAt(int index) { return *player().getCommercialShopLine()->at<CommercialShop>(index); }
    static CommercialShop& paddock() { return shopAt(0); }

    // Starts the collect cycle as well, so a test can read or finish a cycle right after building.
    static CommercialShop& build(Building building) {
        CommercialShop* shop = CommercialShopBuilder::get()->createCommercialShop(building, false);
        shop->startCollectCycle();
        return *shop;
    }

    // stockProduct() picks the spot and returns its key, such as "spot2", which tells
    // generateStaticSprite() where the product stands. The speed-up test leaves the sprite out to
    // get a product that is still on its way.
    static void stock(CommercialShop& shop) { shop.generateStaticSprite(kCompy, 0, shop.stockProduct(kCompy, 0, 10)); }

    // Gives the shop's own entry and not a copy, so setInt() on the result changes what the shop
    // sells and saves.
    static RHDict spot(const CommercialShop& shop, const char* key) {
        return RHDict(shop.getLocalParkingSpotData()).getDictionary(key);
    }

    // A job takes effect once it has an "assignedEmployee", for which an empty dictionary is
    // enough. With filled = false it stays an open place.
    static void addJob(CommercialShop& shop, const char* kind, int percent, bool filled = true) {
        const RHDict job = RHDict::create();
        job.setString("targetBenefit", kind);
        job.setInt("benefit", percent);
        if (filled)
            job.setDictionary("assignedEmployee", RHDict::create());
        shop.getEmployeeData()->addObject(job.data());
    }

    static void lookAt(const GxNode& building) {
        factory().SetCamX(-building.getPosition().x, 0);
        stepFrames(2);
    }
};

TEST_F(ShopsTest, OnlyParkingsTakeProductsAndTheFirstFreeSpotWins) {
    EXPECT_FALSE(build(kGiftShop).hasFreeParkingSpot());
    // The paddock has four spots, so a fifth product gets an empty key instead of a spot.
    for (int count = 0; count < 4; ++count)
        stock(paddock());
    EXPECT_FALSE(paddock().hasFreeParkingSpot());
    EXPECT_EQ(paddock().stockProduct(kCompy, 0, 0), "");

    // Freed in the order 4, 2. An answer of "spot4" would mean that the order of freeing decides
    // and not the number of the spot.
    paddock().soldCarAtPosition("spot4");
    paddock().soldCarAtPosition("spot2");
    EXPECT_EQ(paddock().stockProduct(kCompy, 0, 0), "spot2");
    EXPECT_EQ(build(kPaddock).getNumberOfOccupiedParkingSpot(), 0u) << "the model's spots were written to";
}

TEST_F(ShopsTest, EmployeesSpeedUpAndRaiseSales) {
    addJob(paddock(), "speed", 10);
    addJob(paddock(), "speed", 15);
    addJob(paddock(), "speed", 20, /*filled*/ false);
    addJob(paddock(), "coins", 50);
    addJob(paddock(), "xp", 10);
    const int usualSeconds = CarLockManager::get()->getCarSalingTimeForCarIndex(kCompy, 10, 0, 0);
    stock(paddock());
    // The two filled speed jobs add up to 25%, which leaves three quarters of the time. Counting
    // the open job of 20% too would leave 55%.
    EXPECT_NEAR(paddock().getTimeForLastCarToBeSold() - PlatformInterface::getCurrentTime(), usualSeconds * 3 / 4, 0.2);

    const int coins = player().getGeneralCoinValue();
    paddock().soldCarAtPosition("spot1");
    // The spot is empty by now, so the second sale must pay nothing.
    paddock().soldCarAtPosition("spot1");
    // One sale of 242 coins with the 50% job makes 363.
    EXPECT_EQ(player().getGeneralCoinValue() - coins, 242 * 3 / 2);
    EXPECT_EQ(player().getGeneralXpValue(), 1 + 66);
}

TEST_F(ShopsTest, FriendsWhoAcceptTheSameJobGetTheFreeOnesFirst) {
    GameManager& backend = *GameManager::get();
    for (const char* kind : {"speed", "coins"})
        addJob(paddock(), kind, 10, /*filled*/ false);
    const RHArray jobs = paddock().getEmployeeData();
    // The two open jobs were added last. Those before them are filled, so that there is no third
    // place to go to.
    const int first = jobs.count() - 2;
    for (int job = 0; job < first; ++job)
        jobs.getDictionaryExAt(job).setDictionary("assignedEmployee", RHDict::create());
    // All three ask for the same job. Ann gets it, Bob is moved on to the next open one, and Eve,
    // who finds none open, takes the place she asked for, which puts Ann out.
    for (const char* id : {"ann", "bob", "eve"}) {
        const RHDict person = RHDict::create();
        person.setString("id", id);
        backend.addFriend(person, backend.getBuildFriendType());
        paddock().hireUserId(id, first, backend.getBuildFriendType());
    }
    const auto employeeAt = [&](int job) {
        return jobs.getDictionaryExAt(job).getDictionaryEx("assignedEmployee").getString("id");
    };
    EXPECT_EQ(employeeAt(first), "eve");
    EXPECT_EQ(employeeAt(first + 1), "bob");
    EXPECT_FALSE(player().isFriendAlreadyEmployee("ann"));
    EXPECT_TRUE(player().isFriendAlreadyEmployee("bob"));
}

TEST_F(ShopsTest, EmployeesAndResearchShapeTheCollectCycle) {
    // Percentages of employees and research are added up first. In the third row 25 + 10 shorten
    // 300 seconds by 35% to 195, and 10 + 5 raise 400 to 460. Experience gets the same 15%, from
    // 40 to 46, and then the xp job on top: 46 * 1.25 = 57.5, cut to 57. In the last row 80 + 40
    // would lead below zero, and the time stops at 0.
    const struct {
        int speed, shorterByResearch, coins, moreByResearch, xp;
        double seconds;
        int money, experience;
    } cases[] = {
        {0, 0, 0, 0, 0, 300, 400, 40},
        {25, 0, 10, 5, 0, 225, 460, 46},
        {25, 10, 10, 5, 25, 195, 460, 57},
        {80, 40, 0, 0, 0, 0, 400, 40},
    };
    for (const auto& given : cases) {
        // The manager keeps these values between rounds, so each round sets both, zeros included.
        ResearchManager::get()->setShopCollectReduceTime(given.shorterByResearch);
        ResearchManager::get()->setShopRevenueBonus(given.moreByResearch);
        CommercialShop& shop = build(kGiftShop);
        addJob(shop, "speed", given.speed);
        addJob(shop, "coins", given.coins);
        addJob(shop, "xp", given.xp);
        // build() has started the cycle before the jobs were there, so the figures have to be
        // worked out again.
        shop.updateCollectBenefit();

        const RHDict cycle = shop.getCollectData();
        EXPECT_NEAR(cycle.getDouble("nextCollectInterval") - cycle.getDouble("startTime"), given.seconds, 0.01);
        EXPECT_EQ(cycle.getInt("collectValue"), given.money);
        EXPECT_EQ(cycle.getInt("xpValue"), given.experience);
    }
}

TEST_F(ShopsTest, CashIsSavedTogetherWithTheEmptyDesk) {
    CommercialShop& dome = build(kDome);
    Jvm::advance(15000);
    dome.updateCollectCycle();
    const int cash = player().getGeneralCashValue();
    dome.collectNow();
    EXPECT_EQ(player().getGeneralCashValue(), cash + 3);
    stepFrames(1);

    const RHDict saved = RHArray(DiskDataManager::loadArrayOrBackup("commercialLineToSave.dat")).getDictionaryAt(1);
    // A saved time in the past would let the same cash be collected once more after a restart.
    EXPECT_GT(saved.getDictionaryEx("collectData").getDouble("nextCollectInterval"),
              PlatformInterface::getCurrentTime());
}

TEST_F(ShopsTest, ASpeedUpFillsAnyDeskOnceAndSkipsWhatIsStillArriving) {
    CommercialShop& school = build(kRidingSchool);
    CommercialShop& gifts = build(kGiftShop);
    stock(paddock());
    // Stocked without a sprite, so this one is still arriving when the rush begins.
    paddock().stockProduct(kCompy, 0, 0);
    for (CommercialShop* shop : {&school, &gifts, &paddock()})
        shop->speedUp();

    // This desk fills before the rush is over, and is emptied.
    gifts.setReadyToCollect();
    gifts.collectNow();
    // Long enough for the rush to end. The gift shop has been emptied by then and must not be
    // filled a second time, which would add an alert.
    stepSeconds(9.1);

    const GxArray* alerts = player().getAlertPool();
    ASSERT_EQ(alerts->count(), 1u);
    EXPECT_EQ(alerts->at<GxDictionary>(0)->objectForKey("sender"), &school);
    // An index of 0 marks an empty spot: the first product was sold, while the arriving one keeps
    // its place.
    EXPECT_EQ(spot(paddock(), "spot1").getInt("carStockedIndex"), 0);
    EXPECT_EQ(spot(paddock(), "spot2").getInt("carStockedIndex"), kCompy);
}

TEST_F(ShopsTest, TheCrowdFollowsTheStock) {
    CommercialShop& dealer = build(kDealer); // 5 spots
    RHDict(dealer.getCustomerLaneDictionnary()).setInt("maxCustomer", 20);
    // The cap is read before the next product is stocked, so the numbers belong to 0 to 4
    // products. An empty dealer still draws one customer, and four products already bring the full
    // 20.
    for (const int cap : {1, 5, 10, 15, 20}) {
        dealer.updateNumberOfMaxCustomer();
        EXPECT_EQ(dealer.getMaxNumberOfCustomer(), cap);
        stock(dealer);
    }
    CustomerManager::get()->setZombieMode(true);
    dealer.updateNumberOfMaxCustomer();
    // Zombie mode may go past the maximum of 20 set above.
    EXPECT_EQ(dealer.getMaxNumberOfCustomer(), 22);
}

TEST_F(ShopsTest, EachProductHasABuyerOfItsOwnAlsoOutOfView) {
    stepFrames(2);
    for (const int number : {1, 2, 3}) {
        stock(paddock());
        paddock().carIsReadyToCollectAtPosition(number);
        // Announcing a product twice must not bring a second customer or alert: six calls make
        // three of each.
        paddock().carIsReadyToCollectAtPosition(number);
    }
    EXPECT_EQ(paddock().getCustomerLine()->count(), 3u);
    EXPECT_EQ(player().getAlertPool()->count(), 3u);

    lookAt(paddock());
    // Counted before the sale, so a sign that is still there when the camera returns would make
    // the number larger.
    const std::size_t children = paddock().getChildCount();
    paddock().soldCarAtPosition("spot2");
    factory().SetCamX(0, 0);
    stepSeconds(1.5);
    lookAt(paddock());
    EXPECT_EQ(paddock().getCustomerLine()->count(), 2u);
    EXPECT_EQ(paddock().getChildCount(), children) << "the sign of the sale came back with the shop";
}

TEST_F(ShopsTest, ASaveWithoutSpotsOrWithOddOnesStillSells) {
    // Three kinds of damage: no spots at all, a spot that is text instead of a dictionary, and one
    // with an unknown product at a wrong place.
    paddock().getLocalParkingSpotData()->removeAllObjects();
    CommercialShop& dealer = build(kDealer);
    dealer.getLocalParkingSpotData()->setText("spot1", "damaged");
    spot(dealer, "spot2").setInt("carStockedIndex", 9999);
    spot(dealer, "spot2").setString("position", "{1,1}");
    // Afterwards the shops are fetched again with shopAt(), as `dealer` refers to a shop from
    // before the reload.
    reloadFactory();

    EXPECT_EQ(paddock().getLocalParkingSpotData()->count(), 4u);
    EXPECT_EQ(shopAt(1).stockProduct(kCompy, 0, 0), "spot1");
    // The place comes from the building's own description, so the saved {1,1} is overruled.
    EXPECT_EQ(spot(shopAt(1), "spot2").getString("position"),
              RHDict(RHDict(shopAt(1).getParkingSpotInfoDictionnary()).getDictionary("spot2")).getString("position"));
    // Product 9999 can't be looked up, yet its spot has to become free. The one still occupied is
    // spot1, stocked just above.
    shopAt(1).soldCarAtPosition("spot2");
    EXPECT_EQ(shopAt(1).getNumberOfOccupiedParkingSpot(), 1u);
}

TEST_F(ShopsTest, ThePriceStaysWithinItsLimits) {
    RHDict(CarLockManager::get()->getCarData(kCompy)).removeKeys({"minSalingTime"});
    stock(paddock());
    const GxPoint up{305, 172}, down{305, 89}, ok{245, 30};
    // A positive priceDiscount stands for a higher price. The second round begins with the 100
    // that the first one has stored, so it has to come down by 150 to reach -50.
    for (const auto& [button, limit] : {std::pair{up, 100}, {down, -50}}) {
        paddock().displayOptionListForParkingSpot("spot1");
        for (int taps = 0; taps < 35; ++taps) {
            stepSeconds(0.1);
            tapAt(button);
        }
        stepSeconds(0.1);
        tapAt(ok);
        stepSeconds(0.4);
        const RHDict sale = spot(paddock(), "spot1");
        EXPECT_EQ(sale.getInt("priceDiscount"), limit);
        EXPECT_NEAR(sale.getDouble("carFinalSalingDate") - sale.getDouble("carStartSalingDate"),
                    CarLockManager::get()->getCarSalingTimeForCarIndex(kCompy, 10, limit, 0), 1);
    }
}

TEST_F(ShopsTest, AVideoSkipsHalfAnHourOfTheWorkThatIsBeingDone) {
    build(kGiftShop);
    CommercialEmptyLot* plot = nullptr;
    for (GxNode* node : player().getFrontRoomNode()->getChildren())
        plot = plot ? plot : dynamic_cast<CommercialEmptyLot*>(node);
    const auto points = [] { return RHDict(player().getPendingConstructionData()).getDouble("currentWorkingPoint"); };
    RHArray(player().getAllShopPool()).getDictionaryExAt(kDome).getDictionaryEx("generalData").setInt("wp", 1000000);
    plot->startConstructionBuilding(kDome);
    // No work has been done yet, so there is no half hour of it to skip.
    plot->skipTime();
    stepSeconds(0.25);
    EXPECT_EQ(points(), 0);

    stepSeconds(30);
    const double before = points();
    stepSeconds(2);
    const double perSecond = (points() - before) / 2;
    // Without this check a site that stands still would pass, as 0 is near 0 * 1800.
    ASSERT_GT(perSecond, 0);
    plot->skipTime();
    stepSeconds(0.25);
    // Half an hour is 1800 seconds. The tolerance also takes in the 2.25 seconds of ordinary work
    // since `before` and the rough measure of the speed.
    EXPECT_NEAR(points() - before, perSecond * 1800, perSecond * 250);
}

TEST_F(ShopsTest, TheBaseShopShowsPicturesAndSellsThem) {
    const int x = player().getLastRoomX();
    CommercialShop& shop = *CommercialShopBuilder().createCommercialShop(kPaddock, false);
    EXPECT_EQ(player().getLastRoomX(), x + (412 - 137) * 2);
    EXPECT_EQ(shop.getBg()->getChildCount(), 4u + 3);

    stock(shop);
    lookAt(shop);
    shop.carIsReadyToCollectAtPosition(1);
    tapAt({120, 100});
    stepSeconds(0.4);
    EXPECT_EQ(shop.getNumberOfOccupiedParkingSpot(), 0u);
    EXPECT_TRUE(player().getAlertPool()->isEmpty());
}

TEST_F(ShopsTest, TheBaseOptionBoxPricesTheProductOfItsSpot) {
    stock(paddock());
    stock(paddock());
    // Both spots are stocked, so a box that didn't keep to its key would change the price of
    // spot1.
    OptionBox* box = OptionBoxBuilder().createOptionBox("spot2", &paddock());
    factory().addPopupWindow(box, 0);
    stepSeconds(0.5);
    box->decreasePrice();
    box->exitMenu();
    EXPECT_EQ(spot(paddock(), "spot1").getInt("priceDiscount"), 0);
    EXPECT_LT(spot(paddock(), "spot2").getInt("priceDiscount"), 0);
}

TEST_F(ShopsTest, WithoutTheCatalogueNoOptionIsSoldForNothing) {
    stock(paddock());
    CarLockManager::get()->setAllCarData(GxDictionary::create());
    // The options stay in the spot when the catalogue is gone. If there were none, the empty
    // result below would prove nothing.
    ASSERT_TRUE(spot(paddock(), "spot1").hasObject("carOptionData"));
    OptionBox* box = OptionBoxBuilder().createOptionBox("spot1", &paddock());
    factory().addPopupWindow(box, 0);
    EXPECT_TRUE(findAll<OptionBoxAccessoriesList>(box).empty());
}

TEST_F(ShopsTest, TheBasePlotTakesTheEndOfTheStreet) {
    const CommercialEmptyLot* plot = CommercialShopBuilder().createCommercialEmptyLot();
    EXPECT_EQ(plot->getParent(), player().getFrontRoomNode());
    EXPECT_GT(plot->getPosition().x, paddock().getPosition().x);
}

} // namespace

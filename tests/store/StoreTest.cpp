/*
 * Exercises the shop from price arithmetic through tabs and card order to payments, the cash
 * shortage popup and the scrolling lists. All tests but the price table run in a started factory
 * with 1000 coins and 10 cash, and the balances they expect are worked out from those two numbers.
 * Cards are either made directly and selected, or found in the running scene once frames have
 * passed.
 */
#include "actions/GxInstantActions.h"
#include "dino/store/DinoShopLayer.h"
#include "events/EventManager.h"
#include "ext/RHArray.h"
#include "graphics/GxSprite.h"
#include "platform/PlatformInterface.h"
#include "products/CarLockManager.h"
#include "scene/GxDirector.h"
#include "scene/GxTouch.h"
#include "store/NeedThisItem.h"
#include "store/ShopCardBuilder.h"
#include "store/ShopCardCar.h"
#include "store/ShopCardCoins.h"
#include "store/ShopCardCommercial.h"
#include "store/ShopCardWorker.h"
#include "store/finishNowLayer.h"
#include "support/FindAll.h"
#include "support/Frames.h"
#include "support/GameFixture.h"
#include "support/Json.h"
#include "ui/HorizontalScrollingList.h"
#include "ui/VerticalScrollingList.h"

#include <algorithm>

namespace {

using Numbers = std::vector<int>;

struct CountingCard : ShopCard {
    bool init() override {
        addFrame();
        return true;
    }
    bool isItemLocked() const override { return locked; }
    // The raised count converts to true, so each selection also reports success.
    bool hasBeenSelected(RHMenuInterface*) override { return ++selections; }

    bool locked = false;
    int selections = 0;
};

struct Owner : RHMenuInterface {
    void exitMenu() override {}
    bool acceptsTouches() override { return isOnTop; }

    bool isOnTop = true;
};

class StoreTest : public GameFixture {
protected:
    StoreTest() {
        startFactory();
        player().setGeneralCoinValue(1000);
        player().setGeneralCashValue(10);
    }

    static CarShopLayer& open(StoreCategory category) {
        player().openShopOnCategory(category);
        stepSeconds(1);
        return *player().getShopScene();
    }

    /// Those of the row that are near the screen.
    static Numbers listedModels() {
        // findAll walks the scene in child order and leaves out cards that are not in it.
        Numbers models;
        for (const ShopCardCar* card : findAll<ShopCardCar>())
            models.push_back(card->getCarIndex());
        return models;
    }
};

TEST(CardPriceTest, DiscountsCutTheirFractions) {
    // 999 less 30 percent is 699.3 and is cut to 699, but 3 less 70 percent is 0.9 and still costs
    // 1. The whole-step numbers fit a reduction that drops fractions of the percentage and of the
    // amount: 1000 at -20.9 loses 200 and leaves 800, and 10 at -25 loses 2 and leaves 8.
    const struct {
        int price;
        float percent;
        int cut, inWholeSteps;
    } cases[] = {
        {999, -30, 699, 700}, {10, -25, 7, 8},   {1000, -20.9f, 791, 800},
        {3, -70, 1, 1},       {100, -150, 0, 0}, {INT_MAX, 100, INT_MAX, INT_MAX},
    };
    for (const auto& [price, percent, cut, inWholeSteps] : cases) {
        EXPECT_EQ(CardPrice::of(price, 0).discounted(percent).coins, cut) << price;
        EXPECT_EQ(CardPrice::of(0, price).discountedInWholeSteps(percent).cash, inWholeSteps) << price;
    }
}

TEST_F(StoreTest, EachCategoryHasItsTab) {
    CarShopLayer& store = open(kCashCategory);
    const struct {
        StoreCategory category;
        int tab;
        const char* name;
    } cases[] = {
        {kAllModelsCategory, 9, "CATEGORY_ALL_CAR"},
        {kNewModelsCategory, 10, "CATEGORY_NEW"},
        {kMysteryCardsCategory, 11, "CATEGORY_MYSTERY_CARD"},
        {kCashCategory, 16, "CATEGORY_CASH"},
    };
    for (const auto& [category, tab, name] : cases) {
        store.setActiveCategory(category);
        EXPECT_EQ(store.getSelectedTab(), tab);
        EXPECT_EQ(store.getShownCategory(), category);
        EXPECT_EQ(DinoShopLayer::getCategoryString(tab), name);
    }
    store.setActiveCategory(kChestsCategory);
    EXPECT_EQ(store.getShownCategory(), kCashCategory) << "the last tab stands for those that this store lacks";
    store.selectTab(3);
    EXPECT_EQ(store.getShownCategory(), kModelKindCategory);
    EXPECT_EQ(DinoShopLayer::getCategoryString(3), "CATEGORY_EXPERIMENTAL");
    EXPECT_EQ(DinoShopLayer::getCategoryString(18), "CATEGORY_CHEST");
    // A tab number has its meaning per shop class: 18 is the chests for DinoShopLayer and 19 for
    // CarShopLayer. A number without a name comes back as its digits.
    EXPECT_EQ(DinoShopLayer::getCategoryString(19), "19");
    EXPECT_EQ(CarShopLayer::getCategoryString(19), "CATEGORY_CHEST");
}

TEST_F(StoreTest, UnlockedModelsComeFirstAndTheNewTabBeginsWithTheLastBuilt) {
    CarLockManager& catalogue = *CarLockManager::get();
    // Unlocked out of order, to show that the row sorts by index: 1, 4, 7. Model 1 is in front
    // without being unlocked here.
    catalogue.unlockCarIndex(7);
    catalogue.unlockCarIndex(4);
    catalogue.addCarToBuildData(7);
    catalogue.setLastCarBuilt(7);

    CarShopLayer& store = open(kAllModelsCategory);
    const Numbers all = listedModels();
    ASSERT_GT(all.size(), 3u);
    EXPECT_EQ(Numbers(all.begin(), all.begin() + 3), Numbers({1, 4, 7}));
    EXPECT_LT(all.size(), catalogue.getTotalNumberOfCar()) << "far cards leave the scene";

    store.setActiveCategory(kNewModelsCategory);
    stepSeconds(1);
    // The last built model moves to the front and the others keep their order.
    EXPECT_EQ(listedModels(), Numbers({7, 1, 4}));
}

TEST_F(StoreTest, ACardChargesThePriceThatItShows) {
    // Takes 20 percent off the first coin offer. Its 5 cash become 4, so 10 cash fall to 6, and
    // its 7 coins raise the balance to 1007.
    EventManager::get()->applyConsequence(
        parse("{'ressources':{'discount':[{'itemType':'coins','itemIndex':0,'discountPercentage':-20}]}}"));
    player().setAllCoinPool(parse("{'pool':[{'PriceInCash':5,'Quantity':7},"
                                  "{'PriceInCoins':300,'PriceInCash':2,'Quantity':1}]}")
                                .getArray("pool"));
    EXPECT_TRUE(ShopCardCoins::create(1)->hasBeenSelected(nullptr));
    EXPECT_EQ(player().getGeneralCashValue(), 6);
    // With both prices given, the coins are charged and the cash stays. This offer isn't
    // discounted: 1007 - 300 + 1 = 708.
    EXPECT_TRUE(ShopCardCoins::create(2)->hasBeenSelected(nullptr));
    EXPECT_EQ(player().getGeneralCashValue(), 6);
    EXPECT_EQ(player().getGeneralCoinValue(), 708);
    EXPECT_EQ(ShopCardCoins::create(3), nullptr);

    // The handle is const, yet the copy reaches the player's own pool, from which the card takes
    // its price. With 0 coins and 4 cash, 6 cash fall to 2.
    const RHDict building = RHArray(player().getAllShopPool()).getDictionaryExAt(1).getDictionary("generalData");
    building.copyAll(parse("{'price':['0'],'priceInCash':4}"));
    EXPECT_TRUE(ShopCardCommercial::create(1)->hasBeenSelected(nullptr));
    EXPECT_EQ(player().getGeneralCashValue(), 2);
}

TEST_F(StoreTest, APickerCardTakesAllOfItsPricesOrNone) {
    // The first three rows fail on one price alone: 11 cash against 10, 1001 coins against 1000,
    // and a variable that the player lacks. The row that takes money has to stay last, because the
    // balances aren't put back between rows.
    const struct {
        const char* prices;
        bool pays;
        int coins, cash;
    } cases[] = {
        {"{'priceInCoins':100,'priceInCash':11}", false, 1000, 10},
        {"{'priceInCoins':1001,'priceInCash':1}", false, 1000, 10},
        {"{'priceInCoins':100,'priceInVariable':1,'variableName':'eggs'}", false, 1000, 10},
        {"{'scale':1}", true, 1000, 10},
        {"{'priceInCoins':100,'priceInCash':3}", true, 900, 7},
    };
    for (const auto& [prices, pays, coins, cash] : cases) {
        ShopCardCar* card = ShopCardBuilder::get()->createShopCardCar(1);
        card->setSelectModeForDic(parse(prices));
        // Besides answering, canPayPrice takes the money, which is why the balances are checked
        // after it.
        EXPECT_EQ(card->canPayPrice(), pays) << prices;
        EXPECT_EQ(player().getGeneralCoinValue(), coins) << prices;
        EXPECT_EQ(player().getGeneralCashValue(), cash) << prices;
        card->cleanup();
    }
}

TEST_F(StoreTest, AWorkerWithoutAPriceIsNotHiredAndAMysteryOneLeadsToTheCards) {
    const std::size_t workers = player().getWorkerPool()->count();
    EXPECT_FALSE(ShopCardWorker::create(parse("{'Name':'Human','Price':[{}]}").data())->hasBeenSelected(nullptr));
    EXPECT_TRUE(ShopCardWorker::create(parse("{'Name':'Human'}").data())->isItemLocked());

    // The 5 coins could be paid, so it is the mystery flag that turns the selection into a visit
    // to the mystery cards. Neither the money nor the number of workers changes.
    const RHDict mystery = parse("{'Name':'Human','isMystery':1,'Price':[{'PriceInCoins':5}]}");
    EXPECT_FALSE(ShopCardWorker::create(mystery.data())->hasBeenSelected(nullptr));
    EXPECT_EQ(player().getShopScene()->getShownCategory(), kMysteryCardsCategory);
    EXPECT_EQ(player().getWorkerPool()->count(), workers);
    EXPECT_EQ(player().getGeneralCoinValue(), 1000);
}

TEST_F(StoreTest, AConfirmedCashShortageOnlyRepeatsThePayment) {
    player().setCheatOn(true); // The shortage popup without a network.
    // Serves as a flag: the callback schedules this node's update, so isScheduled tells whether
    // the callback has run.
    const GxPointer<GxNode> waiting = GxNode::create();
    player().CreateForCar(GxCallFunc::create(waiting, &GxNode::scheduleUpdate), nullptr,
                          PlatformInterface::getCurrentTime() + 1000, 25);
    // The counting card reports success without adding cash, so confirming it just leads to
    // another try at the payment.
    const auto confirmShortage = [] {
        NeedThisItem* popup = findAll<NeedThisItem>().at(0);
        popup->confirmCard(gxCreate<CountingCard>());
        popup->exitMenu();
        stepSeconds(1);
    };
    tapAt({240, 132});
    // Still 10 cash against a price of 25: nothing is taken, and a popup is there again for the
    // second call. With 20 more, 30 - 25 leaves 5.
    confirmShortage();
    EXPECT_FALSE(waiting->isScheduled(&GxNode::update));
    EXPECT_EQ(player().getGeneralCashValue(), 10);

    player().addCash(20);
    confirmShortage();
    EXPECT_TRUE(waiting->isScheduled(&GxNode::update));
    EXPECT_EQ(player().getGeneralCashValue(), 5);
    EXPECT_TRUE(findAll<finishNowLayer>().empty());
    waiting->cleanup();
}

TEST_F(StoreTest, CarouselsStopAtTheirEndsAndSelectWhatIsNotLocked) {
    Owner owner;
    HorizontalScrollingList* row = HorizontalScrollingList::create(&owner);
    VerticalScrollingList* column = VerticalScrollingList::create();
    std::vector<CountingCard*> cards;
    for (int number = 0; number < 8; ++number) {
        row->rowMenuAddItem(cards.emplace_back(gxCreate<CountingCard>()));
        column->addItem(gxCreate<CountingCard>());
    }
    // The position moves two points for each point of the finger, so 30 lead to -60. The next 50
    // would lead on to 40, but the column stops at 0.
    column->onTouchMoved({{0, 0}, {0, 30}, {}});
    EXPECT_EQ(column->getScrollPosition(), -60);
    column->onTouchMoved({{0, 50}, {0, 0}, {}});
    EXPECT_EQ(column->getScrollPosition(), 0);
    column->cleanup();

    row->setPositionY(160);
    showScene(row);
    stepSeconds(0.2);
    EXPECT_EQ(cards[7]->getParent(), nullptr);
    // Three taps, one selection: the first hits the open card, the second goes to the locked one,
    // and the third comes while the owner refuses touches.
    cards[1]->locked = true;
    tapAt({120, 160});
    tapAt({240, 160});
    owner.isOnTop = false;
    tapAt({120, 160});
    EXPECT_EQ(cards[0]->selections, 1);
    EXPECT_EQ(cards[1]->selections, 0);

    row->showCard(cards[7]);
    stepSeconds(0.2);
    EXPECT_NE(cards[7]->getParent(), nullptr);
    EXPECT_EQ(row->getLastVisibleIndex(), 8);
    // Far beyond the end, so the position is held at the limit for eight cards.
    row->scrollTo(-5000);
    EXPECT_EQ(row->getScrollPosition(), -960);
}

} // namespace

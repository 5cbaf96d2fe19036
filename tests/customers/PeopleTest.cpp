/*
 * Follows the people of the game from their looks to their walks, and then the demand and loot
 * around them. The tests work on the singletons of a started factory and let time pass with
 * stepSeconds, or with live where the device's clock counts too. Customers enter through spawn,
 * which returns a weak reference, so that their leaving can be seen as an empty reference. Taps go
 * by world position, so the street tests bring the shop into view first.
 */
#include "customers/Customer.h"
#include "customers/CustomerFindMeBox.h"
#include "customers/CustomerManager.h"
#include "customers/DemandManager.h"
#include "customers/FigureParts.h"

#include "campaigns/CampaignManager.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "ext/GxJSONConverter.h"
#include "ext/RHArray.h"
#include "factory/JumpingIcon.h"
#include "factory/MainGameLayer.h"
#include "factory/TreasureChest.h"
#include "scene/GxDirector.h"
#include "shops/CommercialShop.h"
#include "support/Frames.h"
#include "support/GameFixture.h"
#include "support/Jvm.h"
#include "ui/Toast.h"
#include "workers/WorkerManager.h"

#include <gmock/gmock.h>

namespace {

RHDict json(const std::string& text) {
    return GxJSONConverter::getDictionary(text);
}

class People : public GameFixture {
protected:
    People() { startFactory(); }

    static CustomerManager& people() { return *CustomerManager::get(); }
    static WorkerManager& workers() { return *WorkerManager::get(); }
    static CommercialShop& shop() { return *player().getCommercialShopLine()->at<CommercialShop>(0); }

    // Returns the very entry of the shared lists, so comparing with it tells whether a look refers
    // to that entry and not just to an equal one.
    static GxDictionary* entry(const char* sex, const char* part, int index) {
        return RHDict(people().getSpriteCustomerData()).getDictionaryEx(sex).getArrayEx(part).getDictionaryAt(index);
    }

    /// On the device's clock too.
    static void live(double seconds) {
        // The clock goes first, so that the frames which follow already see the later time.
        Jvm::advance(seconds);
        stepSeconds(seconds);
    }

    static void lookAtShop() {
        // Moving the camera by the negative position brings the shop to the left edge of the view
        // at once.
        factory().moveCameraTo({-shop().getPosition().x, 0}, 0);
        stepSeconds(1);
    }

    // The shop's line holds the customer; the reference doesn't keep him alive. It empties itself
    // once he is gone, which tests and loops rely on.
    static GxWeakRef<Customer> spawn(int model) {
        Customer* customer = Customer::createWithModel(model, &shop(), 0);
        shop().getCustomerLine()->addObject(customer);
        return customer;
    }

    // Aims 15 above his origin, at where he stands at this moment.
    static void tap(const Customer* customer) { tapAt(customer->convertToWorldSpace({0, 15})); }
};

// Looks and figures

TEST_F(People, ALookTravelsAsIndexesAndArrivesWithDefaultsForWhatWasNotSent) {
    // Only indexes are sent. The head of the look below is 2 and goes as h, the body 3 goes as b
    // and the hair 5 as r.
    const std::string sent = R"({"s":"m","h":"2","l":"1","r":"5","e":"1","b":"3","z":"1","RT":"1"})";
    const RHDict look = RHDict::create();
    look.setString("sex", "male");
    for (const auto& [part, index] :
         {std::pair{"head", 2}, {"body", 3}, {"eyes", 1}, {"hair", 5}, {"legs", 1}, {"shoes", 1}})
        look.setDictionary(part, json("{\"partSelected\":\"" + std::to_string(index) + "\"}"));
    EXPECT_EQ(people().getSpecialStringForCustomerDic(look)->getText(), sent);

    // The beard wasn't sent and falls back to the first entry, while the front item stays away
    // altogether. The one index for the legs also gives the right leg.
    const RHDict arrived = people().getFullCustomerDictionaryFromShortDic(json(sent));
    EXPECT_EQ(arrived.getObject("hair"), entry("male", "hair", 5));
    EXPECT_EQ(arrived.getObject("beard"), entry("male", "beard", 0));
    EXPECT_EQ(arrived.getObject("rightLegs"), entry("male", "legs", 1));
    EXPECT_FALSE(arrived.hasObject("frontItem"));

    // Indexes of -1 and 999 lie outside the lists, so those parts are left out. Without a sex the
    // look is female.
    const RHDict absurd = people().getFullCustomerDictionaryFromShortDic(json(R"({"h":"-1","r":"999","f":"4"})"));
    EXPECT_EQ(absurd.getString("sex"), "female");
    EXPECT_FALSE(absurd.hasObject("head") || absurd.hasObject("hair"));
    EXPECT_EQ(absurd.getObject("frontItem"), entry("female", "frontItem", 4));
}

TEST_F(People, ZombiesAndWorkersLeaveTheSharedPartListsAlone) {
    EXPECT_EQ(RHDict(people().generateRandomZombie()).getDictionaryEx("head").getString("frameName"), "zombieHead.png");
    const RHDict worker = workers().getWorkerDicForCharacterIndex(1);
    EXPECT_EQ(worker.getDictionaryEx("body").getString("frameName"), "workerHumanBody.png");
    EXPECT_FALSE(worker.hasObject("frontItem"));

    // Taken after a zombie and a worker have been made. Had either written its picture into a
    // shared entry, the name would turn up here, and ordinary customers would wear it.
    const std::string lists = GxJSONConverter::getJSON(people().getSpriteCustomerData())->getText();
    EXPECT_THAT(lists, testing::Not(testing::ContainsRegex("zombieHead|workerHumanBody")));
}

TEST_F(People, AFigureFollowsItsBoxes) {
    // The race is one that has no pictures, so the helmet checked below has to be the human one.
    // The sizes come as text and may differ from the usual ones; this one ends up at half scale.
    const GxSprite* large = workers().generateWorkerSpriteForDic(
        json(R"({"sex":"male","race":"Unheard","renderBox":"{64,112}","legRenderBox":"{16,16}"})"));
    EXPECT_EQ(large->getContentSize(), GxSize(64, 80));
    EXPECT_EQ(large->getScale(), 0.5f);
    EXPECT_EQ(large->getChildByTag(FigurePart::kLeftLeg)->getPosition(), GxPoint(30, 6));
    EXPECT_EQ(large->getChildByTag(FigurePart::kLeftArm)->getPosition(), GxPoint(22, 18));
    EXPECT_EQ(static_cast<GxSprite*>(large->getChildByTag(FigurePart::kHelmet))->getPictureName(),
              "workerHumanHelmet.png");

    // A width of zero, a negative one and a huge one each give no figure at all, so callers must
    // be ready for null.
    for (const char* box : {"{0,56}", "{-3,-3}", "{100000,56}"})
        EXPECT_EQ(workers().generateWorkerSpriteForDic(json(std::string("{\"renderBox\":\"") + box + "\"}")), nullptr)
            << box;
}

TEST_F(People, AHelmetThatIsNotDownloadedYetIsACloud) {
    // The helmet is named but not there yet. The data counts as incomplete, but the figure is
    // still made, with a cloud in the helmet's place.
    const RHDict worker = json(R"({"spriteDic":{"race":"Human","onlineHelmet":"partyHat.png"}})");
    EXPECT_FALSE(workers().isAllDataAvailable(worker));
    const GxNode* helmet = workers().getWorkerSpriteForWorkerData(worker, false)->getChildByTag(FigurePart::kHelmet);
    EXPECT_EQ(static_cast<const GxSprite*>(helmet)->getPictureName(), "walkingCloud.png");
    EXPECT_TRUE(workers().isAllDataAvailable(workers().getWorkerByMonsterName("yeti")));
}

TEST_F(People, NamesFindMonstersThenCharactersThenTheFallback) {
    // Neither capitals nor spaces matter, so this finds Flurry, whose model is the Yeti.
    EXPECT_EQ(RHDict(workers().getWorkerByName(" FLUR ry ")).getString("WorkerModel"), "Yeti");
    EXPECT_EQ(workers().searchMonsterNameForWorkerName("orbit"), "spaceWorkerZombie");
    // This search knows given names and not models, so a model's name finds nothing.
    // getWorkerByName accepts both, as the next line shows.
    EXPECT_EQ(workers().searchMonsterNameForWorkerName("yeti"), "");
    EXPECT_EQ(RHDict(workers().getWorkerByName("yeti")).getString("name"), "Flurry");
    const RHDict knight = workers().getWorkerByName("sirbolt");
    // No monster bears this name, so the character does, and he keeps the name as it was asked
    // for.
    EXPECT_EQ(knight.getInt("characterIndex"), 8);
    EXPECT_EQ(knight.getString("name"), "sirbolt");
    // An unknown name still gives a worker, the Goblin, and leaves one line in the log.
    EXPECT_EQ(RHDict(workers().getWorkerByName("nobody")).getString("WorkerModel"), "Goblin");
    EXPECT_EQ(log.count("nobody is not a valid monster name"), 1);
}

// The street

TEST_F(People, TheWantedCustomerPaysOnce) {
    // One pronoun of each kind changes. The opening word, the second his and himself stay as they
    // are.
    EXPECT_EQ(CustomerFindMeBox::makeFemale("he said he lost his hat, his coat, himself"),
              "he said she lost her hat, his coat, himself");
    lookAtShop();
    const int cash = player().getGeneralCashValue();
    const int donuts = player().getGeneralDonutValue();
    // One customer pays in cash and the next in donuts, so each balance must rise by exactly 1.
    for (const bool paysCash : {true, false}) {
        const GxWeakRef<Customer> wanted = spawn(Customer::kOrdinary);
        stepSeconds(3);
        tap(wanted); // Nobody wants him yet.
        wanted->setAsFindMeCustomer(paysCash);
        // Kept from before the first tap, as he may be gone by the second. That second tap on the
        // same spot must not pay again.
        const GxPoint place = wanted->convertToWorldSpace({0, 15});
        tapAt(place);
        tapAt(place);
        stepFrames(1);
        EXPECT_FALSE(wanted);
    }
    EXPECT_EQ(player().getGeneralCashValue(), cash + 1);
    EXPECT_EQ(player().getGeneralDonutValue(), donuts + 1);
}

TEST_F(People, AShotZombieIsGoneAfterThreeSecondsAndTheOthersLeaveWithTheMode) {
    lookAtShop();
    const GxWeakRef<Customer> shot = spawn(Customer::kZombie);
    stepSeconds(1);
    tap(shot);
    stepSeconds(0.2);
    // The calls that follow go through this reference, so the test stops here if the tap missed.
    ASSERT_TRUE(shot->isDead());
    shot->setActivity(Customer::kVisit); // Nothing revives it.
    shot->buyCar(&shop());
    // Makes 2.9 seconds since the shot with the 0.2 above, so he still lies there. Another 0.3
    // takes it past three seconds.
    stepSeconds(2.7);
    EXPECT_TRUE(shot);
    stepSeconds(0.3);
    EXPECT_FALSE(shot);

    // Never shot, he has to leave by himself within 30 seconds.
    const GxWeakRef<Customer> spared = spawn(Customer::kZombie);
    stepSeconds(30);
    EXPECT_FALSE(spared);
}

TEST_F(People, ABuyerStaysWithHisDinosaur) {
    lookAtShop();
    const GxWeakRef<Customer> buyer = spawn(Customer::kOrdinary);
    buyer->setActivity(Customer::kStroll);
    // A plain node is enough as a product, since only its position matters here.
    GxNode* product = GxNode::create();
    product->setPosition(shop().getPosition() + GxPoint{200, 80});
    player().getFrontRoomNode()->addChild(product);
    buyer->buyCar(product);
    // For a minute everyone in the line is told to talk every 6 seconds. The buyer has to ignore
    // it and end up 10 below his dinosaur.
    for (int round = 0; round < 10; ++round) {
        for (Customer* anyone : GxForeach<Customer>(shop().getCustomerLine()))
            anyone->setActivity(Customer::kTalk);
        stepSeconds(6);
    }
    EXPECT_EQ(buyer->getPosition(), product->getPosition() + GxPoint(0, -10));
}

TEST_F(People, VisitorsWalkRoundADinosaurWithoutLeavingTheGround) {
    lookAtShop();
    for (const char* spot : {"{60,24}", "{114,47}"}) {
        const GxWeakRef<Customer> visitor = spawn(Customer::kOrdinary);
        visitor->setPosition(shop().getPosition() + GxPoint(100, 40));
        const RHDict dinosaur = RHDict::create();
        dinosaur.setString("position", spot);
        // The spot is given in the shop's own coordinates, while the visitor's position has to be
        // reduced by that of the shop before the two can be compared.
        visitor->lookAtParkingSpot(dinosaur);
        // The starting values lie beyond what is expected, so the first measured place replaces
        // them.
        float left = 1000, top = 0;
        // Up to 8 seconds in steps of a tenth. The visitor is asked for each time because he may
        // leave before they are over.
        for (int step = 0; step < 80 && visitor; ++step) {
            const GxPoint place = visitor->getPosition() - shop().getPosition();
            left = std::min(left, place.x);
            top = std::max(top, place.y);
            stepSeconds(0.1);
        }
        EXPECT_GT(left, 20) << spot; // The factory's meadow hides who goes further.
        // Passing 60 shows that he went round behind the dinosaur; staying under 110 keeps him on
        // the ground.
        EXPECT_GT(top, 60) << spot;
        EXPECT_LT(top, 110) << spot;
    }
}

TEST_F(People, CustomersComeAndGoAndLeaveNothingBehind) {
    lookAtShop();
    std::vector<GxWeakRef<Customer>> seen;
    // 400 seconds in all, sampled every 4, which is long enough for customers to be replaced.
    for (int round = 0; round < 100; ++round) {
        stepSeconds(4);
        for (Customer* customer : GxForeach<Customer>(shop().getCustomerLine())) {
            // A customer who has left compares as null, so a new one is counted even if he gets
            // the same place in memory.
            if (std::find(seen.begin(), seen.end(), customer) == seen.end())
                seen.push_back(customer);
        }
    }
    // An empty reference turns into a null pointer, so only those still in the street are counted.
    const auto alive = std::count_if(seen.begin(), seen.end(), [](const Customer* customer) { return customer; });
    // More than half of those seen must have left again.
    EXPECT_GT(seen.size(), 2u * alive);
    EXPECT_LE(alive, shop().getMaxNumberOfCustomer() + 3);
}

// Demand

TEST_F(People, DemandLastsItsTimeAlsoOverARestart) {
    player().addXp(1);
    DemandManager& demand = *DemandManager::get();
    // The model used below belongs to both targets, so while both last it gets 7 - 3 = 4, and
    // after 5 seconds 7.
    const std::string specific = R"("specificDemand":[{"demandChange":7,"vehicleTarget":3,"demandChangeDuration":20},
                                                      {"demandChange":-3,"vehicleTarget":7,"demandChangeDuration":5}])";
    constexpr int kModelOfBothCategories = 5;
    // Specific changes without a general one are dropped as a whole, so nothing has changed yet.
    demand.applyConsequenceOnDemand(json("{" + specific + "}"));
    EXPECT_EQ(demand.getDemandForCarIndex(kModelOfBothCategories), 0);

    demand.applyConsequenceOnDemand(
        json(R"({"generalDemand":{"demandChange":10,"demandChangeDuration":20},)" + specific + "}"));
    demand.modifyGeneralDemandValue(-4, 5);
    // The general demand doesn't jump. It is still 0 here and reaches 10 - 4 = 6 about three
    // seconds later.
    EXPECT_EQ(demand.getCurrentDemand(), 0);
    EXPECT_EQ(demand.getDemandForCarIndex(kModelOfBothCategories), 4);
    live(3.1);
    EXPECT_EQ(demand.getCurrentDemand(), 6);

    reloadFactory();
    // 9.1 seconds have passed in all. The changes of 5 seconds are over and those of 20 still run,
    // which leaves 10 in general and 7 for the model.
    live(6);
    // Asked for again, because the reference from before belongs to the time before the reload.
    EXPECT_EQ(DemandManager::get()->getCurrentDemand(), 10);
    EXPECT_EQ(DemandManager::get()->getDemandForCarIndex(kModelOfBothCategories), 7);
    // After 24.1 seconds the long changes must be over too, and nothing may stay in the list.
    live(15);
    EXPECT_TRUE(DemandManager::get()->getDemandModificator()->isEmpty());
}

// Loot

TEST_F(People, LootIsDrawnByWeightAmongTheEntriesThatFit) {
    const RHArray table =
        json(R"({"loots":[{"probability":100,"carIndex":"2,4"}, {"probability":100,"mustBeGroups":"minLevel99"},
                                            {"probability":30}, {"probability":30}]})")
            .getArray("loots");
    // The key is null for draws that gave nothing.
    std::map<GxObject*, int> draws;
    for (int draw = 0; draw < 2000; ++draw)
        ++draws[CampaignManager::get()->getRandomLootFromArray(table)];
    // Two entries and nothing at all. The first entry needs a car and the second a level the
    // player lacks, so 30 and 30 remain of 100. That makes about 600 draws for each and 800 empty
    // ones.
    EXPECT_EQ(draws.size(), 3u);
    EXPECT_NEAR(draws[table.getObjectAt(2)], 600, 80);
    EXPECT_NEAR(draws[nullptr], 800, 80);
    // For car 4 the first entry fits, and its 100 leaves no room for the others.
    EXPECT_EQ(CampaignManager::get()->getRandomLootFromArray(table, 4), table.getObjectAt(0));
}

TEST_F(People, LootBecomesIconsOrAChest) {
    const auto drop = [](const std::string& loot) {
        return EventManager::get()->makeLootAppear(json(loot), {50, 20}, nullptr);
    };
    // Loot without a known item gives null, which callers have to expect.
    EXPECT_EQ(drop("{}"), nullptr);
    EXPECT_EQ(drop(R"({"lootItem":13})"), nullptr);
    EXPECT_TRUE(dynamic_cast<TreasureChest*>(drop(R"({"lootItem":10,"payLoad":{"chestData":{"wp":5}}})")));

    const double coins = player().getGeneralCoinValue();
    // The consequence takes the place of the plain reward: 70 coins are paid and not 5. The
    // picture doesn't exist, so the icon shows the general symbol.
    auto* named = dynamic_cast<JumpingIcon*>(
        drop(R"({"lootItem":1,"rewardValue":5,"consequence":{"ressources":{"coins":70}},"gfx":"absent.png"})"));
    EXPECT_EQ(player().getAllJumpIconPool()->count(), 2u);
    EXPECT_EQ(named->getSprite()->getPictureName(), "itemSymbol.png");
    named->collectNow();
    // A second collection must not pay again.
    named->collectNow();
    EXPECT_EQ(player().getGeneralCoinValue(), coins + 70);
}

TEST_F(People, AnIconOutsideTheFactoryFloorCanBeCollected) {
    const double coins = player().getGeneralCoinValue();
    // Hangs on the factory itself and not on its floor, where taps might otherwise not reach it.
    const JumpingIcon* icon = JumpingIcon::create(&factory(), {240, 200}, JumpingIcon::kCoins, 9);
    // Gives the icon time to finish its jump, so that the tap meets it where it lies.
    stepSeconds(1.1);
    tapAt(icon->convertToWorldSpace({0, 0}));
    EXPECT_EQ(player().getGeneralCoinValue(), coins + 9);
}

TEST_F(People, AQuickTapCollectsOneIconAmongOthers) {
    const double coins = player().getGeneralCoinValue();
    JumpingIcon::create(player().getRavo(), {0, 40}, JumpingIcon::kCoins, 1);
    // The two icons are worth 1 and 9, so the sum tells which was taken and that the other one was
    // left.
    const JumpingIcon* icon = JumpingIcon::create(player().getRavo(), {90, 40}, JumpingIcon::kCoins, 9);
    stepSeconds(1.1);
    tapAt(icon->convertToWorldSpace({0, 0}));
    EXPECT_EQ(player().getGeneralCoinValue(), coins + 9);
}

TEST_F(People, AToastStaysItsTimeAndShrinksAway) {
    const GxScene* scene = GxDirector::get()->getRunningScene();
    const std::size_t children = scene->getChildCount();
    Toast::create("Soon!", 1, 12)->show();
    // Asked to stay for 1 second, it needs some more to come and go: it is still there after 1.7
    // and gone after 1.9.
    stepSeconds(1.7);
    EXPECT_EQ(scene->getChildCount(), children + 1);
    stepSeconds(0.2);
    EXPECT_EQ(scene->getChildCount(), children);
}

TEST_F(People, AChestEndsOnce) {
    // Whatever ends a chest first counts. Here it is opened and the later calls must do nothing;
    // the next chest fails first and can't be opened afterwards.
    TreasureChest* opened = TreasureChest::create(1, player().getRavo(), {50, -10});
    opened->speedUp();
    opened->speedUp();
    opened->openFail();
    TreasureChest* failed = TreasureChest::create(1, player().getRavo(), {50, -10});
    failed->openFail();
    failed->speedUp();
    // Restored from saved data: it began at 1 and lasted 9 seconds, so its time ran out long ago.
    TreasureChest::create(json(R"({"chestData":{"startDate":1,"lengthInSeconds":9,"nbOfItems":3}})"),
                          player().getRavo(), {50, -10});
    stepSeconds(4.1);
    EXPECT_EQ(player().getAllJumpIconPool()->count(), 6u);
    EXPECT_EQ(log.count("open Fail"), 2);
    // A chest that has ended must not be saved, or it would come back after a restart.
    EXPECT_TRUE(player().getAllChestToSave()->isEmpty());
}

} // namespace

/*
 * Turns the data of a consequence into changes in the game. applyConsequence first passes it to
 * demand, quality, brand image and PelloController, then grants what lies under "ressources"
 * through grantResources, which calls one small helper for each kind of reward. The helpers read
 * their own keys and do nothing when these are absent, so one dictionary can combine rewards
 * freely. Saving and the event-driven actions come last, after the grants have changed the state.
 */
#include "events/EventManager.h"

#include "base/GxNumbers.h"
#include "base/GxRandom.h"
#include "battle/Battle.h"
#include "brand/BrandManager.h"
#include "brand/ReputationManager.h"
#include "campaigns/CampaignManager.h"
#include "customers/DemandManager.h"
#include "events/OnlineEventWindow.h"
#include "events/PelloController.h"
#include "events/Rewards.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "ext/StringUtils.h"
#include "factory/TreasureChest.h"
#include "gacha/Gacha.h"
#include "gacha/GachaManager.h"
#include "gacha/GachaResult.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "research/ResearchManager.h"
#include "services/CashReport.h"
#include "services/GameManager.h"
#include "ui/EventPrompt.h"
#include "workers/WorkerManager.h"

#include <algorithm>

namespace {

constexpr float kHoursOfDiscount = 1;
constexpr GxPoint kChestPosition{200, -10};

/// The number at that place of a text such as "3:250"; 0 when there is none.
int numberAt(const std::string& text, std::size_t place) {
    const std::vector<std::string> pieces = StringUtils::split(text, ':');
    return place < pieces.size() ? StringUtils::parseInt(pieces[place]) : 0;
}

// An empty text gives an empty list without being split, which lets callers test for "nothing
// given" with empty().
std::vector<int> numbersOf(const std::string& list) {
    std::vector<int> numbers;
    if (!list.empty())
        StringUtils::splitToIntegers(list, ',', numbers);
    return numbers;
}

// ---- Gacha and battle

void addGachaTries(const RHDict& resources) {
    // Adds tries to machines the GachaManager already knows. An unknown name is logged and
    // skipped, and the remaining entries still count.
    for (const RHDict loot : GxForeach<GxDictionary>(resources.getArray("gachaLoot"))) {
        const std::string name = loot.getString("gachaName");
        Gacha* machine = GachaManager::get()->getGachaForName(name);
        if (!machine)
            gxLog("No gacha with name '%s'", name.c_str());
        else if (loot.hasObject("components"))
            machine->addTry(loot.getArray("components"));
        else
            machine->addTry();
    }
}

void startBattle(const RHDict& battle) {
    // An empty dictionary stands for no battle, as it does for the gacha, the worker and the
    // chest.
    if (battle.count() > 0)
        Rewards::pushScene(Battle::scene(battle));
}

// Builds a machine from the definition itself instead of looking one up by name. The prize is
// drawn before anything is recorded, so a machine without a prize leaves no use, no logged
// purchase and no result scene.
void drawOnGacha(const RHDict& definition) {
    if (definition.count() == 0)
        return;
    Gacha* machine = Gacha::create(definition);
    GxDictionary* prize = machine ? machine->drawPrize() : nullptr;
    if (!prize)
        return gxLogError("The gacha '%s' has no prize for this player", definition.getString("name").c_str());
    GachaManager::get()->setGachaUse(machine->getName());
    GameManager::get()->logGameEvent("GACHA_BOUGHT", {{"GACHA", machine->getName()}});
    Rewards::pushScene(GachaResult::scene(machine, prize));
}

// ---- Mystery cards

RHDict drawByWeight(const RHArray& cards) {
    const auto weightAt = [&](int index) { return cards.getDictionaryExAt(index).getInt("weight", 1); };
    // Wider than the weights, so that their sum doesn't overflow an int.
    long long total = 0;
    for (int index = 0; index < cards.count(); ++index)
        total += weightAt(index);
    // A total of zero or less gives -1, which keeps the loop from picking a card.
    long long rest = total > 0 ? static_cast<long long>(gxRandomBelow(total)) : -1;
    for (int index = 0; index < cards.count(); ++index) {
        if (rest >= 0 && rest < weightAt(index))
            return cards.getDictionaryAt(index);
        rest -= weightAt(index);
    }
    GX_ASSERT(false, "Error!");
    // Reached when no weight could decide: each card then has the same chance.
    return cards.getDictionaryAt(static_cast<int>(gxRandomBelow(cards.count())));
}

// The guaranteed cards come first, each once. The others are drawn anew for each item, so the same
// card can come more than once.
void addCardsByData(const RHDict& loot) {
    for (const RHDict card : GxForeach<GxDictionary>(loot.getArray("guaranteedLoot")))
        Player::get()->addMysteryCardByData(card);
    const RHArray cards = loot.getArray("cardLoot");
    if (cards.count() > 0)
        Rewards::repeat(loot.getInt("nbOfItems"), [&] { Player::get()->addMysteryCardByData(drawByWeight(cards)); });
}

// An index listed twice has twice the chance: from "4,4,9" the 4 comes in two draws of three.
void addCardsByIndex(const RHDict& loot) {
    const std::vector<int> pool = numbersOf(loot.getString("pool"));
    if (!pool.empty())
        Rewards::repeat(loot.getInt("amount"),
                        [&] { Player::get()->addMysteryCardByIndex(pool[gxRandomBelow(pool.size())]); });
}

// ---- Wishes

void doubleCash() {
    Player& player = *Player::get();
    player.addCash(player.getGeneralCashValue());
    reportCashGain(player.getGeneralCashValue(), "wish doubleCash");
}

// Raises the limit by adding a technology made on the spot, in the same form
// addRelicsAndTechnologies passes on from the data. The trigger value is the new limit as a whole,
// not the increase: with 5 extra donuts already, the wish "upgradeDonutsBar:3" sets 8.
void upgradeDonutsBar(int extraDonuts) {
    const RHDict technology = RHDict::create();
    technology.setInt("triggerValue", gxSaturatedSum(ResearchManager::get()->getExtraDonutsLimit(), extraDonuts));
    technology.setString("researchTrigger", "maxExtraDonuts");
    const RHDict research = RHDict::create();
    research.setArray("searchConsequence", GxArray::create({technology.data()}));
    research.setString("title", GxLocalize("msg_event_increase_donuts"));
    ResearchManager::get()->addResearchToTechTree(research);

    Player& player = *Player::get();
    // Fills the bar up to its maximum. A player who holds more, say 20 of 15, gets 0 and loses
    // nothing.
    player.addFreeDonuts(std::max(gxSaturatedDifference(player.getMaxDonut(), player.getGeneralDonutValue()), 0));
}

void grantWish(const std::string& wish) {
    // One wish is compared whole, the other by its prefix, because a number follows it after a
    // colon.
    if (wish == "doubleCash")
        doubleCash();
    else if (StringUtils::hasPrefix(wish, "upgradeDonutsBar"))
        upgradeDonutsBar(numberAt(wish, 1));
}

// ---- The event's own state

void changeVariables(const RHDict& resources) {
    if (!resources.hasObject("changeVariable"))
        return;
    // The open window takes the change only if the data names no event. A named event is changed
    // through the manager, even when a window is open.
    OnlineEventWindow* window = Player::get()->getCurrentOnlineEventWindow();
    if (window && !resources.hasObject("changeVariableIdentifier"))
        window->applyChangeVariable(resources);
    else
        EventManager::get()->applyChangeVariableForEventIdentifier(resources.getString("changeVariableIdentifier"),
                                                                   resources);
}

void startDiscounts(GxArray* discounts) {
    if (discounts->isEmpty())
        return;
    // The dictionary is only a converter: the online time goes in as the start date and comes out
    // as the text addDiscountDic takes.
    const RHDict now = RHDict::create();
    now.setStartDate(GameManager::get()->getOnlineTime());
    EventManager::get()->addDiscountDic(discounts, now.getString("startDate"), kHoursOfDiscount);
}

// Carries out the commands in list order. Each entry counts as one command, the first found in the
// order start, pause, stop, resume; a second key in the same entry is ignored.
void commandTimers(GxArray* commands) {
    EventManager& events = *EventManager::get();
    for (const RHDict command : GxForeach<GxDictionary>(commands)) {
        if (command.hasObject("start")) {
            events.startTimer(command.getString("start"), command);
        } else if (command.hasObject("pause")) {
            events.pauseTimer(command.getString("pause"));
        } else if (command.hasObject("stop")) {
            // A stop is a pause followed by removal, so the timer can't be continued by a later
            // "resume".
            events.pauseTimer(command.getString("stop"));
            events.removeTimer(command.getString("stop"));
        } else if (command.hasObject("resume")) {
            events.resumeTimer(command.getString("resume"));
        }
    }
}

void announce(GxArray* notifications, const std::string& owner) {
    if (!notifications->isEmpty())
        EventManager::get()->scheduleNotification(notifications, /*startDate*/ "", owner);
}

// ---- Things in the factory

void addRelicsAndTechnologies(const RHDict& resources) {
    // The relics are read one by one, but the technology takes the whole resources dictionary,
    // since "searchConsequence" lies directly in it.
    for (const RHDict relic : GxForeach<GxDictionary>(resources.getArray("relicPool")))
        WorkerManager::get()->addRelicToRelicPool(relic);
    if (!resources.getArray("searchConsequence")->isEmpty())
        ResearchManager::get()->addResearchToTechTree(resources);
}

// Needs the world node as the chest's parent. Without one the chest isn't placed and the view
// doesn't move.
void placeChest(const RHDict& chest) {
    GxNode* world = Player::get()->getWorldNode();
    if (chest.count() == 0 || !world)
        return;
    TreasureChest::create(chest, world, kChestPosition);
    Rewards::showFactoryAt(Rewards::kFactoryFloorX);
}

void advanceCampaign(const RHDict& resources) {
    CampaignManager& campaigns = *CampaignManager::get();
    // "2:150" forces stage 2 with 150 points. This comes before the racing points, so these are
    // added after the stage was set and not overwritten by it.
    if (const std::string stage = resources.getString("setStageAndPoints"); !stage.empty())
        campaigns.forceStage(numberAt(stage, 0), numberAt(stage, 1));
    const int points = resources.getInt("eventRacingPoints");
    // Racing points need a running campaign; with no campaign id they are dropped.
    if (points != 0 && !campaigns.getCurrentCampaignId().empty())
        campaigns.incrementRacingObjectiveForCampaignId(campaigns.getCurrentCampaignId(), 0, points);
}

// "booster" and "skill" are numbers of random ones to add. The pools name particular ones, either
// by index or by a full description in the entry itself.
void addItemsAndSkills(const RHDict& resources) {
    WorkerManager& workers = *WorkerManager::get();
    Rewards::repeat(resources.getInt("booster"), [&] { workers.addRandomItem(); });
    Rewards::repeat(resources.getInt("skill"), [&] { workers.addRandomSkill(); });
    for (const RHDict item : GxForeach<GxDictionary>(resources.getArray("itemPool"))) {
        if (item.hasObject("itemByIndex"))
            workers.addItemByIndex(item.getInt("itemByIndex"));
        else
            workers.addItemToItemPool(item);
    }
    for (const RHDict skill : GxForeach<GxDictionary>(resources.getArray("skillPool"))) {
        if (skill.hasObject("skillByIndex"))
            workers.addSkillByIndex(skill.getInt("skillByIndex"));
        else
            workers.addSkillToSkillPool(skill);
    }
}

void unlockModels(const RHDict& resources) {
    // The plural key wins if both are present. Either may hold one number or several, such as
    // "12,15".
    const char* key = resources.hasObject("carsToUnlock") ? "carsToUnlock" : "carToUnlock";
    for (const int model : numbersOf(resources.getString(key))) {
        CarLockManager::get()->unlockCarIndex(model);
        CarLockManager::announceUnlocked(model);
    }
}

// ---- Currencies

void addDollarsSpent(int dollars) {
    Player& player = *Player::get();
    // Leaves before the save flag is set, so a reward without dollars causes no save of the player
    // data.
    if (dollars == 0)
        return;
    player.setDollarSpent(gxSaturatedSum(player.getDollarSpent(), dollars));
    player.setShallSavePlayerData(true);
}

// Zero is skipped for each currency, but a negative number passes the test and is handed on as it
// is.
void addCurrencies(const RHDict& resources) {
    Player& player = *Player::get();
    if (const int coins = resources.getInt("coins"))
        player.addCoins(coins);
    if (const int cash = resources.getInt("cash")) {
        reportCashGain(cash, "applyConsequence");
        player.addCash(cash);
    }
    if (const int donuts = resources.getInt("donuts"))
        player.addPayingDonuts(donuts);
    if (const int fuel = resources.getInt("fuel"))
        player.addPayingFuel(fuel);
    if (const int xp = resources.getInt("xp"))
        player.addXp(xp);
}

/// The order is part of the format: a wish doubles the cash from before the "cash" beside it.
void grantResources(const RHDict& resources, const std::string& notificationOwner) {
    Player& player = *Player::get();
    EventManager& events = *EventManager::get();
    addGachaTries(resources);
    addRelicsAndTechnologies(resources);
    startBattle(resources.getDictionary("battleDic"));
    drawOnGacha(resources.getDictionary("gachaDic"));
    changeVariables(resources);
    addCardsByData(resources.getDictionary("mysteryCardByData"));
    if (const std::string tutorial = resources.getString("finishTutorial"); !tutorial.empty())
        player.finishTutorial(tutorial);
    if (const RHDict worker = resources.getDictionary("worker"); worker.count() > 0)
        WorkerManager::get()->addWorkerByData(worker, /*reveal*/ true);
    grantWish(resources.getString("wish"));
    startDiscounts(resources.getArray("discount"));
    commandTimers(resources.getArray("timers"));
    announce(resources.getArray("notification"), notificationOwner);
    placeChest(resources.getDictionary("chest"));
    // The sum stops at the int limits and then at 0: 3 shots with a change of -5 leave 0, not -2.
    events.setLifeTimeZombieShot(
        std::max(gxSaturatedSum(events.getLifeTimeZombieShot(), resources.getInt("zombieShot")), 0));
    advanceCampaign(resources);
    if (const std::string part = resources.getString("incrementCollectedPart"); !part.empty())
        CarLockManager::get()->incrementCollectedPart(numberAt(part, 0), numberAt(part, 1));
    addItemsAndSkills(resources);
    addDollarsSpent(resources.getInt("dollarSpent"));
    unlockModels(resources);
    // Has to stay behind grantWish. With 100 cash, a doubling wish and "cash" 50 make 250; the
    // other way round they would make 300.
    addCurrencies(resources);
    if (const int cards = resources.getInt("mysteryCard"))
        player.addMysteryCard(Rewards::withinReason(cards));
    addCardsByIndex(resources.getDictionary("mysteryCardByIndex"));
    ReputationManager::get()->increaseReputation(resources.getInt("reputation"));
}

} // namespace

void EventManager::applyConsequence(GxDictionary* dictionary) {
    const RHDict consequence = dictionary; // Kept alive: a script may erase the event that holds it.
    if (consequence.isNull())
        return;
    DemandManager::get()->applyConsequenceOnDemand(consequence);
    Player::get()->applyConsequenceOnQuality(consequence);
    BrandManager::get()->applyConsequenceOnImage(consequence);
    PelloController::get()->applyConsequence(consequence, getCurrentEventIdentifier());
    if (consequence.hasObject("eventToReport"))
        GameManager::get()->logGameEvent(consequence.getString("eventToReport"));
    // The spelling of this key belongs to the data format. Without it there is nothing to grant,
    // so the event data isn't marked for saving and no actions are checked.
    if (!consequence.hasObject("ressources"))
        return;
    grantResources(consequence.getDictionary("ressources"), consequence.getString("notifIdentifier"));
    Player::get()->setShallSaveEventData(true);
    // Comes after the grants, so the event-driven actions are checked against the changed state.
    checkAllEventDrivenAction();
}

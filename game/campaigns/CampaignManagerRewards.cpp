/*
 * Turns a reward dictionary into layout elements, and an event that holds a campaign into a
 * message for the custom event pool. Both reward forms begin with Goods, which reads the
 * "ressources" of a consequence, so the row of icons and the line of text keep one order. Their
 * results are plain dictionaries of pictures, offsets and texts. The message is built on a copy of
 * the event: it gets the objective of one stage as text, and the stage itself goes into the
 * buttons that start the campaign.
 */
#include "campaigns/CampaignManager.h"

#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "brand/BrandManager.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "ext/StringUtils.h"
#include "player/Player.h"
#include "quests/Quest.h"

namespace {

// A shorter row is padded up to this width. A longer one is not cut.
constexpr std::size_t kSlotsOfRow = 7;
constexpr std::size_t kLettersOfLine = 30;

/// A reward that is counted. Without a text it only shows as an icon.
struct Amount {
    int count;
    const char* icon;
    const char* text;
};

/// What a consequence gives, in the order of showing.
struct Goods {
    // Keys that name no reward here are ignored, so a new kind of reward must be added to this
    // constructor before either form can show it.
    explicit Goods(const RHDict& consequence) {
        const RHDict given = consequence.getDictionary("ressources");
        // Cards can come as a plain number or as an amount inside their own dictionary. Both are
        // added up: 2 of the one and 3 of the other show as a single entry of 5.
        const int cards =
            gxSaturatedSum(given.getInt("mysteryCard"), given.getDictionaryEx("mysteryCardByIndex").getInt("amount"));
        const Amount all[] = {
            {given.getInt("cash"), "JumpingCash2.png", "msg_campaign_reward_cash"},
            {given.getInt("donuts"), "JumpingDonuts2.png", "msg_campaign_reward_donuts"},
            {given.getInt("coins"), "JumpingCoin2.png", "msg_campaign_reward_coins"},
            {cards, "jumpingMysteryCard.png", "msg_campaign_reward_mystery_cards"},
            {given.getDictionaryEx("mysteryCardByData").getInt("nbOfItems"), "jumpingMysteryCardGold.png", nullptr},
            {given.getInt("fuel"), "fuelSymbol.png", "msg_campaign_reward_fuel"},
        };
        // Zero counts are dropped here, so the code that shows the goods need not test for them.
        // The order of the table above is the order on the screen.
        for (const Amount& amount : all) {
            if (amount.count != 0)
                amounts.push_back(amount);
        }
        worker = given.getDictionary("worker");
        model = given.getInt("carToUnlock");
        for (const RHDict relic : GxForeach<GxDictionary>(given.getArray("relicPool")))
            relicPictures.push_back(relic.getString("itemSprite"));
    }

    std::vector<Amount> amounts;
    RHDict worker;
    int model = 0;
    std::vector<std::string> relicPictures;
};

// Thousands and millions are cut, not rounded: 999 gives "x999", 1500 gives "x1k" and 2,500,000
// gives "x2M".
std::string shortAmount(int amount) {
    if (amount < 1000)
        return gxFormat("x%d", amount);
    return amount < 1'000'000 ? gxFormat("x%dk", amount / 1000) : gxFormat("x%dM", amount / 1'000'000);
}

// The kind is the key under which the picture's name is stored, such as "imageName" or
// "carSprite", so one helper serves all sorts of icons.
RHDict makeIcon(const char* kind, const std::string& picture, GxPoint offset, double scale) {
    const RHDict icon = RHDict::create();
    icon.setPoint("buttonOffset", offset);
    icon.setDouble("buttonScale", scale);
    icon.setString(kind, picture);
    return icon;
}

/// Makes the stage a quest that can stand alone, given by the player's own character.
void describeAsQuest(const RHDict& stage, const RHDict& message) {
    // The stage is changed in place, so it must be a real dictionary. The texts are taken from the
    // campaign inside the message.
    const RHDict campaign = message.getDictionary(Campaign::kLoad);
    for (const char* key : {Campaign::kTitle, "line1String", "line2String"})
        stage.setString(key, campaign.getString(Campaign::kTitle));
    stage.setString(Campaign::kId, campaign.getString(Campaign::kId));
    stage.setString("truckLine", BrandManager::get()->getBrandName());
    stage.setDictionary("characterDic", Player::get()->getPlayerAvatarDic());
    for (const char* key : {"infoText", "questIcon"})
        stage.setString(key, campaign.getString(key));
    stage.setBool(Quest::kIsCampaignQuest, true);
    // These two are read from the message itself, because the event around the campaign carries
    // its dates.
    for (const char* key : {"startDate", Campaign::kLength})
        stage.setString(key, message.getString(key));
}

} // namespace

// Amounts come first, then the worker, the car and the relics. A worker counts as given when its
// dictionary has entries, a car when its index isn't 0.
GxDictionary* CampaignManager::makeShortEventDicForConsequence(const RHDict& consequence) {
    const Goods goods(consequence);
    const GxPoint place{0, 130};
    std::vector<RHDict> icons;
    for (const Amount& amount : goods.amounts)
        icons.emplace_back(makeShortRewardIcon(amount.count, amount.icon, place));
    if (goods.worker.count() > 0)
        icons.emplace_back(makeShortRewardIconForWorker(goods.worker.getString("name"), place));
    if (goods.model != 0)
        icons.emplace_back(makeShortRewardIconForCar(goods.model, place));
    for (const std::string& picture : goods.relicPictures)
        icons.emplace_back(makeShortRewardIcon(1, picture, place));

    // Empty slots on both sides keep the icons in the middle.
    const std::size_t emptySlots = icons.size() < kSlotsOfRow ? (kSlotsOfRow - icons.size() + 1) / 2 : 0;
    icons.insert(icons.begin(), emptySlots, RHDict::create());
    icons.insert(icons.end(), emptySlots, RHDict::create());
    GxArray* slots = GxArray::create();
    for (const RHDict& icon : icons)
        slots->addObject(icon);

    const RHDict row = RHDict::create();
    row.setString("bgColor", "57,10,41,255");
    row.setInt("height", 0);
    row.setArray("buttonPool", slots);
    return row;
}

// The amount is a text of its own in the icon's "textPool", so it is placed relative to the icon
// and not to the row.
GxDictionary* CampaignManager::makeShortRewardIcon(int amount, const std::string& picture, GxPoint point) {
    const RHDict text = RHDict::create();
    text.setString("fontSize", "12");
    text.setString("textString", shortAmount(amount));
    text.setPoint("textOffset", {0, -10});
    text.setString("textColor", "255,255,255,255");
    text.setString("shadowColor", "0,0,0,255");
    text.setString("alignment", "center");

    const RHDict icon = makeIcon("imageName", picture, point, 1.7);
    icon.setArray("textPool", GxArray::create({text.data()}));
    return icon;
}

GxDictionary* CampaignManager::makeShortRewardIconForWorker(const std::string& name, GxPoint point) {
    // The picture is moved by 5 from the common place, so 130 becomes 135. Cars get the same shift
    // but a smaller scale.
    return makeIcon("workerSprite", name, point + GxPoint{0, 5}, 1.7);
}

GxDictionary* CampaignManager::makeShortRewardIconForCar(int carIndex, GxPoint point) {
    return makeIcon("carSprite", std::to_string(carIndex), point + GxPoint{0, 5}, 1.2);
}

// Amounts without a text are left out here, so the gold cards appear only in the row of icons.
GxDictionary* CampaignManager::makeEventDicForConsequence(const RHDict& consequence) {
    const Goods goods(consequence);
    std::string text;
    for (const Amount& amount : goods.amounts) {
        if (amount.text)
            text += gxFormatText(GxLocalize(amount.text), amount.count);
    }
    // Taken before any picture is added. From here on the markup of a picture makes the text
    // longer, but only its estimated width on the screen is added to the letters.
    std::size_t letters = text.size();
    const auto addPicture = [&](const std::string& code, std::size_t width) {
        text += " + &" + code;
        letters += width;
    };
    if (goods.worker.count() > 0)
        addPicture("workerSprite:" + goods.worker.getString("name"), 3);
    if (goods.model != 0)
        addPicture("carSprite:" + std::to_string(goods.model), 5);
    for (const std::string& picture : goods.relicPictures)
        addPicture("sprite:" + picture + ":0.25", 3);

    const RHDict element = RHDict::create();
    element.setString("text", text);
    element.setString("alignment", "center");
    element.setInt("fontSize", 12);
    // A text of 24 letters with a worker (3) and a car (5) counts as 32, which is more than 30 and
    // so takes two lines. Exactly 30 still fits on one.
    element.setInt("line", letters > kLettersOfLine ? 2 : 1);
    return element;
}

void CampaignManager::buildMessageToAddInCustomEventPool(const RHDict& event, int stage) const {
    const RHDict message = event.copy();
    const RHDict campaign = message.getDictionary(Campaign::kLoad);
    const std::string id = campaign.getString(Campaign::kId);
    const Quest quest = findStage(campaign, stage);
    // A stage that doesn't exist is replaced by an empty quest, because describeAsQuest and the
    // buttons below need a dictionary to write to and to hold.
    const Quest content = quest.isNull() ? Quest(RHDict::create()) : quest;
    const std::string objective = getLocalizedCampaignObjectiveStringForDic(content.getObjective(0));
    message.setInt("stage", stage);
    message.removeKeys({"isCampaign"});

    for (const RHDict element : GxForeach<GxDictionary>(message.getArray("body"))) {
        // An element that is marked as an objective holds a pattern, and the objective's text is
        // put in as its one argument.
        if (element.hasObject("isObjective"))
            element.setString("text", StringUtils::format1arg(element.getString("text"), objective));
        for (const RHDict button : GxForeach<GxDictionary>(element.getArray("buttonPool"))) {
            if (button.getString("buttonAction") != "startCampaign")
                continue;
            // Done only when a button needs it. With several such buttons the same values are
            // written again, which changes nothing.
            describeAsQuest(content, message);
            button.setDictionary("campaignContent", content);
            button.setString(Campaign::kId, id);
        }
    }

    const RHDict offers = EventManager::get()->getCustomOfferData();
    // The message is stored under the campaign's id, the same name that is handed to the event
    // manager, so a message with that id already in the offers is replaced.
    offers.setDictionary(id, message);
    EventManager::get()->addCustomEventByName(id, offers, /*stampStartDate*/ false);
}

/*
 * Turns the current quest's data into words and pictures. An objective carries a localized
 * sentence with a "%s", and valueText makes what belongs there from the objective's type, its
 * target and the live state of the player, the events or the races. The goal's text joins the two
 * into one string, while the objective's label lays the value over a gap in the sentence, to give
 * it a colour of its own. Nothing here changes a quest.
 */
#include "quests/QuestManager.h"

#include "base/GxText.h"
#include "events/EventManager.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "ext/GxSpriteExt.h"
#include "ext/RHArray.h"
#include "ext/StringUtils.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "products/PartRenderer.h"
#include "quests/Quest.h"
#include "racing/RacingManager.h"
#include "research/ResearchManager.h"
#include "ui/Layout.h"
#include "ui/Palette.h"

#include <cmath>
#include <map>

namespace {

constexpr float kFontSize = 8;

// A symbol that isn't listed leaves the amount in the label's own colour.
const std::map<std::string, GxColor3B> kColorsBySymbol = {
    {"cashSymbol.png", kBrightGreen}, {"reputationSymbol.png", {127, 0, 255}}, {"coinSymbol.png", kBrightGold},
    {"xpSymbol.png", {0, 192, 255}},  {"donutSymbol.png", kBrightPink},
};

std::string modelName(const QuestObjective& objective) {
    return CarLockManager::get()->getLocalizedCarNameForIndex(objective.getObjectIndex())->getText();
}

// The stake is the position of its entry in the "reward" array.
std::string raceStake(int stake) {
    const RHDict reward =
        RHDict(RacingManager::get()->getAllDragRacingData()).getArrayEx("reward").getDictionaryAt(stake);
    return gxFormat("%d %s ", reward.getInt("priceInCash"), GxLocalize("msg_cash").c_str());
}

// The objective names both the event and the variable in it, so the count is the event's and not
// the objective's own progress.
int eventVariable(const QuestObjective& objective) {
    const RHDict variables =
        EventManager::get()->getVariableForEventIdentifier(objective.getString("changeVariableIdentifier"));
    return variables.getInt(objective.getString("variableName"));
}

/// What stands in the objective's sentence in place of its "%s".
std::string valueText(const QuestObjective& objective) {
    const Player* player = Player::get();
    const int target = objective.getTarget();
    // Not capped: a count of 12 with a target of 10 shows as "12/10".
    const auto outOfTarget = [target](int count) { return gxFormat("%d/%d", count, target); };
    // Capped for display only: a count of 12 with a target of 10 shows as "10/10".
    const auto upToTarget = [&](int count) { return outOfTarget(std::min(count, target)); };

    switch (objective.getType()) {
    case OBJECTIVE_TYPE::ProductsOfModel:
        return std::to_string(target) + " × " + modelName(objective);
    case OBJECTIVE_TYPE::PlayerLevel:
        return GxLocalize("msg_quest_level") + " " + std::to_string(target);
    case OBJECTIVE_TYPE::Model:
        return modelName(objective) + " ";
    case OBJECTIVE_TYPE::Research:
        return ResearchManager::get()
                   ->getLocalizedTechNameForTrigger(objective.getString("researchTrigger"))
                   ->getText() +
               " ";
    case OBJECTIVE_TYPE::ShopBuilding:
        return ResearchManager::get()->getLocalizedBuildingNameNumber(objective.getObjectIndex())->getText() + " ";
    case OBJECTIVE_TYPE::MysteryCard:
        return GxLocalize("msg_quest_mystery_card");
    case OBJECTIVE_TYPE::RaceStake1:
        return raceStake(1);
    case OBJECTIVE_TYPE::RaceStake2:
        return raceStake(2);
    case OBJECTIVE_TYPE::DragRace:
        return GxLocalize("msg_quest_drag_race");
    case OBJECTIVE_TYPE::Shops:
        return outOfTarget(RHArray(player->getCommercialShopLine()).count()) + " " + GxLocalize("msg_shops");
    case OBJECTIVE_TYPE::Zombies:
        return outOfTarget(EventManager::get()->getLifeTimeZombieShot()) + " " + GxLocalize("msg_zombies");
    case OBJECTIVE_TYPE::Referrals:
        // The "s" goes by the target, not by the count: "1/5" gets it too.
        return outOfTarget(player->getNumberOfReferee()) + " " + GxLocalize("msg_referral") + (target >= 2 ? "s" : "");
    case OBJECTIVE_TYPE::SpecialEvent:
        return GxLocalize("msg_quest_special_event");
    // The type's number is also the part's number for the renderer, so the values of these types
    // can't be changed on one side alone.
    case OBJECTIVE_TYPE::AmberParts:
    case OBJECTIVE_TYPE::BoneParts:
    case OBJECTIVE_TYPE::DnaParts:
    case OBJECTIVE_TYPE::EggParts:
        return upToTarget(objective.getProgress()) + " " +
               PartRenderer::get()->getPartName(static_cast<int>(objective.getType()));
    case OBJECTIVE_TYPE::OnlineVictories:
        return upToTarget(player->getRaceWithStrangerWon()) + " " + GxLocalize("msg_quest_online_victories");
    case OBJECTIVE_TYPE::EventVariable:
        return upToTarget(eventVariable(objective));
    // Other types have no value, and the label then leaves no gap in the sentence.
    default:
        return {};
    }
}

// Measures with a label made just for that. Its font size must be the one the sentence is drawn
// in, or the value lands beside its gap.
float widthOf(const std::string& text) {
    return GxLabelTTFUtil::create(text, kFontSize)->getContentSize().width;
}

} // namespace

std::string QuestManager::getLocalizedCurrentQuestName() const {
    return currentQuest().getName();
}

// A finished objective is passed over. When none is open, or the quest has none, the quest's name
// stands in.
std::string QuestManager::getLocalizedCurrentGoal() const {
    for (const QuestObjective& objective : currentQuest().getObjectives()) {
        if (!objective.isComplete())
            return gxFormatText(objective.getLocalizedString("textObjective"), valueText(objective));
    }
    return getLocalizedCurrentQuestName();
}

GxSprite* QuestManager::getCurrentQuestIcon() const {
    if (const std::string icon = currentQuest().getString("questIcon"); !icon.empty())
        return GxSprite::createOrEmpty(icon);
    GxSprite* nothing = GxSprite::createOrEmpty("whiteSquare.png");
    nothing->setOpacity(0);
    return nothing;
}

// The sentence is drawn with blanks for its "%s", and the value is a second label placed over
// them. With "1/3" the gap is 2 * 3 - 1 = 5 blanks, and it begins where the words before the "%"
// end. An empty value gets no blanks, because 0 - 1 would wrap round to a huge unsigned length.
HDLabelTTF* QuestManager::getStringForObjectiveDic(const RHDict& objective) const {
    const std::string sentence = objective.getLocalizedString("textObjective");
    const std::string value = valueText(objective);
    // Two blanks leave room for one letter of the value.
    std::string text = StringUtils::format1arg(sentence, std::string(value.empty() ? 0 : 2 * value.size() - 1, ' '));
    // The gap only roughly fits the value, so a full stop behind it would stand apart.
    if (StringUtils::hasSuffix(text, "."))
        text.pop_back();

    HDLabelTTF* label = GxLabelTTFUtil::create(text, kFontSize);
    // Without a "%", `find` gives npos and the whole sentence is measured, so the value comes
    // after it.
    addLabel(label, value, kFontSize, {widthOf(sentence.substr(0, sentence.find('%'))), 0})
        .anchor(0, 0)
        .color({127, 0, 255});
    return label;
}

HDLabelTTF* QuestManager::getLabelForObjectiveAmountForQuestIndex(int index) const {
    const QuestObjective objective = currentQuest().getObjective(index);
    if (objective.isNull())
        return nullptr;
    HDLabelTTF* label =
        GxLabelTTFUtil::create(gxFormatText("%'i/%'i", objective.getProgress(), objective.getTarget()), kFontSize);
    // Green begins at the target itself. Progress past the target isn't capped in the text.
    label->setColor(objective.getProgress() >= objective.getTarget() ? kBrightGreen : GxColor3B{128, 128, 128});
    return label;
}

GxSprite* QuestManager::makeRewardSpriteAndLabel(const std::string& symbolFile, int amount) const {
    GxSprite* symbol = GxSprite::createOrEmpty(symbolFile);
    symbol->setScale(0.5f);
    HDLabelTTF* label = GxLabelTTFUtil::create(Player::get()->getLocalizedBigValueStringString(amount), kFontSize);
    label->setAnchorPoint({0, 0.5f});
    // A tenth of the symbol's width past its right edge and halfway up, in whole units: a symbol
    // of 45 by 41 puts the label at 49, 20.
    label->setPosition(
        {std::floor(symbol->getContentSize().width * 1.1f), std::floor(symbol->getContentSize().height / 2)});
    if (const auto color = kColorsBySymbol.find(symbolFile); color != kColorsBySymbol.end())
        label->setColor(color->second);
    GxSpriteExt::makeShadowSprite(label);
    symbol->addChild(label);
    return symbol;
}

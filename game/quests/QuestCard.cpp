/*
 * Draws one entry of the quest list and opens the quest's window when it is tapped. init() stores
 * the index, draws the card, then the rewards, and calls setVisualState() last, because that step
 * mutes sprites which the two before it must already have made. The quest itself is not kept: it
 * is looked up by the manager's current level and the stored index, once for drawing and again for
 * the window on a tap.
 */
#include "quests/QuestCard.h"

#include "audio/GxAudio.h"
#include "brand/ReputationManager.h"
#include "ext/GxLocalize.h"
#include "player/Player.h"
#include "quests/Quest.h"
#include "quests/QuestDetailsBox.h"
#include "quests/QuestManager.h"
#include "ui/Layout.h"
#include "ui/Palette.h"

#include <cmath>

namespace {

constexpr std::uint8_t kDimmedOpacity = 100;
constexpr std::uint8_t kDoneOpacity = 200;

const struct {
    const char* resource;
    const char* symbol;
    GxColor3B color;
} kRewards[] = {
    {"cash", "cashSymbol.png", kBrightGreen},   {"reputation", "reputationSymbol.png", {255, 127, 0}},
    {"coins", "coinSymbol.png", kBrightGold},   {"xp", "xpSymbol.png", {80, 192, 255}},
    {"donuts", "donutSymbol.png", kBrightPink},
};

} // namespace

QuestCard* QuestCard::create(int index) {
    return gxCreate<QuestCard>(index);
}

bool QuestCard::init(int index) {
    questIndex_ = index;
    const Quest quest = QuestManager::get()->getQuestData(QuestManager::get()->getCurQuestLevel(), index);
    drawCard(quest);
    drawReward(quest);
    setVisualState();
    return true;
}

void QuestCard::drawCard(const Quest& quest) {
    // The other parts of the card are children of this sprite and inherit its scale of 2, so the
    // title's 0.25 appears as 0.5 on the card.
    background_ = addSprite(this, "questCardSprite.png", {0, 0}).scale(2);
    titleLabel_ =
        addLabel(background_, quest.getTitle(), 16, ofParent(0.21f, 0.78f)).anchor(0, 0.5f).scale(0.25f).shadow();
    subtitleLabel_ = addLabel(background_, quest.getName(), 16, ofParent(0.21f, 0.54f))
                         .anchor(0, 0.5f)
                         .scale(0.34f)
                         .shrinkToWidth(78)
                         .color({136, 232, 255})
                         .shadow();
    greenButton_ = addSprite(background_, "greenButton.png", ofParent(0.85f, 0.55f)).scale(0.35f, 0.5f);
    viewLabel_ = addLabel(background_, GxLocalize("btn_quest_card_view"), 10, greenButton_->getPosition())
                     .scale(0.5f)
                     .shadow()
                     .z(5);
    if (const std::string icon = quest.getString("questIcon"); !icon.empty())
        icon_ = addSprite(background_, icon, ofParent(0.1f, 0.5f)).z(2);
}

void QuestCard::drawReward(const Quest& quest) {
    // The symbols are drawn at half size with the amount as their child, so both widths count half
    // in the step to the next reward. A symbol 20 wide with a label 30 wide moves left by 25 + 4 =
    // 29.
    float left = background_->getContentSize().width * 0.22f + 4;
    for (const auto& reward : kRewards) {
        const int amount = quest.getReward(reward.resource);
        // A reward the quest doesn't give takes up no room, so the others close up.
        if (amount == 0)
            continue;
        GxSprite* symbol = addSprite(background_, reward.symbol, {std::floor(left), 7}).scale(0.5f);
        const GxSize size = symbol->getContentSize();
        const GxNode* label = addLabel(symbol, ReputationManager::returnAmericanString(std::to_string(amount)), 8,
                                       {std::floor(size.width * 1.1f), std::floor(size.height / 2)})
                                  .anchor(0, 0.5f)
                                  .color(reward.color);
        left += (size.width + label->getContentSize().width) / 2 + 4;
        rewardSprites_.push_back(symbol);
    }
}

void QuestCard::setVisualState() {
    const QuestManager* quests = QuestManager::get();
    // Both blocks run for a finished quest while another is active. The texts and icon then end at
    // the second opacity, 200, while the background and reward symbols stay at 100.
    if (quests->questIsActive() && quests->getCurQuestIndex() != questIndex_) {
        close(kDimmedOpacity);
        background_->setOpacity(kDimmedOpacity);
        for (GxSprite* symbol : rewardSprites_)
            symbol->setOpacity(kDimmedOpacity);
    }
    if (quests->checkIfQuestIsComplete(questIndex_)) {
        close(kDoneOpacity);
        background_->setColor({130, 190, 150});
        addLabel(background_, GxLocalize("btn_quest_card_done"), 10, greenButton_->getPosition())
            .scale(0.5f)
            .color(kBrightGold)
            .shadow()
            .z(5);
    }
}

void QuestCard::close(std::uint8_t textOpacity) {
    isClickable_ = false;
    // The button is shrunk rather than removed, because the "done" label still takes its position
    // from it.
    greenButton_->setScale(0);
    discard(viewLabel_);
    // icon_ is null for a quest without a "questIcon", hence the check in the loop.
    for (GxNode* node : {icon_, titleLabel_, subtitleLabel_}) {
        if (node)
            node->setOpacity(textOpacity);
    }
}

void QuestCard::hasBeenSelected() {
    if (!isClickable_)
        return;
    GxAudio::get()->playEffect("click.mp3");
    Player::get()->addPopupWindowDelayed(QuestDetailsBox::create(QuestManager::get()->getCurQuestLevel(), questIndex_),
                                         0);
}

int QuestCard::getTextureWidth() const {
    return static_cast<int>(background_->getBoundingBox().size.width);
}

int QuestCard::getTextureHeight() const {
    return static_cast<int>(background_->getBoundingBox().size.height) - 2;
}

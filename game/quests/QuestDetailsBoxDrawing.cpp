/*
 * Draws the quest window from quest_. makeCard() clears the old targets, creates the frame and
 * then calls one method per section, and these place their parts relative to the frame. Drawing
 * also registers rows and buttons in taps_, so the picture and its touch targets have to be
 * rebuilt together. What appears depends on whether a quest is running, whether it is a friend
 * request and whether giverLook_ is null.
 */
#include "quests/QuestDetailsBox.h"

#include "actions/GxActions.h"
#include "addons/DeviceInfo.h"
#include "audio/GxAudio.h"
#include "customers/CloseUp.h"
#include "customers/CustomerManager.h"
#include "ext/GxLocalize.h"
#include "graphics/GxLayerGradient.h"
#include "player/Player.h"
#include "quests/QuestManager.h"
#include "ui/Palette.h"
#include "ui/Plate.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr GxColor3B kPurple{124, 85, 214};
constexpr GxColor3B kIce{187, 245, 255};

constexpr float kRewardSpacing = 27.5f;
constexpr float kWidestCaption = 82;

constexpr std::pair<const char*, const char*> kSymbolsByReward[] = {
    {"cash", "cashSymbol.png"},  {"reputation", "reputationSymbol.png"}, {"xp", "xpSymbol.png"},
    {"coins", "coinSymbol.png"}, {"donuts", "donutSymbol.png"},
};

// The height y counts from the frame's bottom edge and the left margin is 6% of its width: in a
// frame 200 wide, y = 95 puts the text at {12, 95}.
void addHeading(GxNode* frame, const std::string& text, float y, GxColor3B color) {
    addLabel(frame, text, 12, ofParent(0.06f, 0) + GxPoint{0, y}).anchor(0, 0.5f).scale(0.5f).color(color).shadow();
}

Placed<GxSprite> addChoice(GxNode* frame, const std::string& picture, const std::string& caption, float captionScale,
                           Place place) {
    // The caption is a child of the halved button, so a captionScale of 0.8 appears as 0.4 in the
    // frame.
    const Placed<GxSprite> button = addSprite(frame, picture, place).scale(0.5f);
    addLabel(button, caption, 16, centered()).scale(captionScale).shrinkToWidth(kWidestCaption);
    return button;
}

void faceLeft(GxSprite* figure) {
    figure->setFlipX(true);
    // Flipping a sprite doesn't flip its children, so each leg is mirrored by itself and then
    // shifted to sit under the turned body. A figure without one of these legs is left as it is.
    for (const auto& [legTag, shift] : {std::pair{1, 2}, {2, -9}}) {
        if (auto* leg = dynamic_cast<GxSprite*>(figure->getChildByTag(legTag))) {
            leg->setFlipX(true);
            leg->setPositionX(leg->getPosition().x + shift);
        }
    }
}

} // namespace

void QuestDetailsBox::makeCard() {
    // On a redraw the earlier rows and buttons are already removed, so their entries must go
    // before new ones are added.
    taps_.clear();
    rows_.clear();
    addChild(GxSpriteExt::createDarkBackground(), -1);
    frame_ = addSprite(this, "dialogBox2.png", {screenSize().width / 2, std::floor(screenSize().height / 2)})
                 .scale(DeviceInfo::isTabletDevice() ? 1.75f : 2)
                 .softShadow();
    drawTitles();
    drawDescription();
    addHeading(frame_, GxLocalize("lbl_quest_details_objectives"),
               std::floor(frame_->getContentSize().height * 0.48f - 1), kIce);
    int index = 0;
    // The index follows the order of the objectives, and the progress queries and rows_ use the
    // same numbering.
    for (const QuestObjective& objective : quest_.getObjectives())
        makeObjectiveBox(objective, index++);
    drawRewards();
    drawButtons();
    drawGiver();
    // This also plays on a redraw, since refreshTexture() comes through here.
    if (const std::string sound = quest_.getString("sound"); !sound.empty())
        GxAudio::get()->playEffect(sound);
}

void QuestDetailsBox::drawTitles() {
    const GxSize box = frame_->getContentSize();
    GxSprite* strip =
        addPlate(frame_, {box.width - 8, box.height * 0.12f}, kPurple, ofParent(0.5f, 0.8f) + GxPoint{0, 6.5f})
            .anchor(0.5f, 0);
    addLabel(strip, quest_.getTitle(), 16, ofParent(0.04f, 0.5f))
        .anchor(0, 0.5f)
        .scale(0.5f)
        .color(kBrightGold)
        .shadow();
    // The x is a position in the strip, which is 8 narrower than the frame, so the icon's place is
    // 24 from the strip's right end.
    if (const std::string icon = quest_.getString("questIcon"); !icon.empty())
        addSprite(strip, icon, {box.width - 32, 8}).shadow();
    addHeading(frame_, quest_.getName(), std::floor(box.height * 0.75f + 5), kIce);
}

void QuestDetailsBox::drawDescription() {
    const GxSize box = frame_->getContentSize();
    GxSprite* bubble = addSprite(frame_, "questBubble.png", ofParent(0.5f, 0.55f) + GxPoint{0, 6}).scale(0.5f);
    // The bubble is shown at half size, so the text area is almost doubled to make up for it: a
    // frame 200 wide gives 200 * 0.95 * 1.8 = 342, which appears as 171.
    GxNode* words = GxSpriteExt::makeColoredLabel(
        quest_.getLocalizedString("infoText"), {box.width * 0.95f * 1.8f, box.height * 0.25f * 1.95f},
        GxTextAlignment::Left, 10 * Player::get()->getFontSizeMultiplier("Description"), {24, 96, 150},
        /*shadow*/ false, GxSpriteExt::kWordShadowColor, /*typewriter*/ true);
    addAt(bubble, words, ofParent(0.5f, 0.65f) + GxPoint{0, 1});
}

void QuestDetailsBox::makeObjectiveBox(const QuestObjective& objective, int index) {
    const QuestManager* quests = QuestManager::get();
    // Rows are 9 high and 10 apart, which leaves a gap of 1. The third row, index 2, lies 20 below
    // the first.
    GxSprite* row = addPlate(frame_, {frame_->getContentSize().width * 0.9f, 9}, kGxWhite,
                             ofParent(0.5f, 0.39f) + GxPoint{0, -10 * index})
                        .z(1);
    GxNode* text = addAt(row, quests->getStringForObjectiveDic(objective), {3, 4.5f})
                       .anchor(0, 0.5f)
                       .scale(0.5f)
                       .color({51, 48, 68});
    // A row's place in rows_ must equal its objective's index, because onTouchBegan() counts along
    // with it.
    rows_.push_back(row);
    if (objective.hasObjectIndex()) { // Else there is no model to offer.
        // The model is copied into the action, which runs long after this reference to the
        // objective is gone. The condition is asked at the time of the tap, not while drawing.
        taps_.add(row, [this, model = objective.getObjectIndex()] { validateObjSprite(model); })
            .when([this, index] { return isRowPressable(index); })
            .withoutPress() // A plate's picture is drawn in parts.
            .sound("click.mp3");
    }
    // Amounts and completion below are read from the running quest by index, so the row stays
    // plain when none is running or when the quest brought its own giver.
    if (!quests->questIsActive() || !giverLook_.isNull())
        return;

    addAt(row, quests->getLabelForObjectiveAmountForQuestIndex(index), ofParent(1, 0) + GxPoint{-2, 2})
        .anchor(1, 0)
        .scale(0.5f);
    Player::get()->makeButtonScaleToAttract(row);
    row->setColor({255, 240, 170});
    // This must follow the yellow tint, which it replaces with grey for a finished objective.
    if (quests->checkIfObjectiveIsCompleteForObjective(index)) {
        row->setColor({100, 100, 100});
        row->setOpacity(200);
        text->setColor({200, 200, 200});
    }
}

void QuestDetailsBox::drawRewards() {
    const GxSize box = frame_->getContentSize();
    addHeading(frame_, GxLocalize("lbl_quest_details_rewards"), box.height * 0.2f, kBrightGold);
    GxSprite* row = addPlate(frame_, {box.width * 0.9f, 10}, {22, 41, 74}, ofParent(0.5f, 0.115f));
    // Only rewards that are given use a slot. In a frame 200 wide they stand at 20, 47.5, 75 and
    // so on, and the note for friends takes the next free slot.
    GxPoint slot{box.width * 0.1f, 5};
    for (const auto& [resource, symbol] : kSymbolsByReward) {
        if (const int amount = quest_.getReward(resource)) {
            addAt(row, QuestManager::get()->makeRewardSpriteAndLabel(symbol, amount), slot);
            slot.x += kRewardSpacing;
        }
    }
    if (isFriendRequest_)
        addLabel(row, GxLocalize("lbl_quest_details_split_between_friends"), 8, slot).anchor(0, 0.5f).scale(0.5f);
}

void QuestDetailsBox::drawButtons() {
    const bool isRunning = QuestManager::get()->questIsActive();
    const float captionScale = isRunning || isFriendRequest_ ? 0.8f : 0.9f;
    const auto mainButton = [&](const std::string& caption) {
        return addChoice(frame_, "greenButton.png", caption, captionScale, ofParent(0.7f, -0.05f));
    };
    const auto secondButton = [&](const std::string& caption, GxColor3B color) {
        return addChoice(frame_, "whiteButton.png", caption, captionScale, ofParent(0.3f, -0.05f)).color(color);
    };
    constexpr GxColor3B kRed{255, 90, 95};

    // A running quest is tested first here and for the second button, so Continue and Abandon win
    // even over a friend request.
    if (isRunning)
        taps_.add(mainButton(GxLocalize("btn_quest_details_continue")), &QuestDetailsBox::closeWithList)
            .sound("click.mp3");
    else
        taps_.add(mainButton(GxLocalize("btn_quest_details_accept")), &QuestDetailsBox::validateAccept)
            .sound("click.mp3");

    // Abandon has no sound of its own here because validateAbandon() plays the click.
    if (isRunning)
        taps_.add(secondButton(GxLocalize("btn_quest_details_abandon"), kRed), &QuestDetailsBox::validateAbandon);
    else if (isFriendRequest_)
        taps_.add(secondButton(GxLocalize("btn_quest_details_dismiss"), kRed), &QuestDetailsBox::validateDismiss);
    else
        taps_.add(secondButton(GxLocalize("btn_quest_details_close"), {0, 192, 255}), &QuestDetailsBox::eraseObject)
            .sound("click.mp3");

    if (Player::get()->cheatAreOn()) {
        taps_
            .add(addChoice(frame_, "greenButton.png", "Finish", 1, ofParent(0.7f, 0.2f)),
                 [this] { QuestManager::get()->acceptAndSuccessQuest(questIndex_); })
            .withoutPress()
            .rank(-1);
    }
}

void QuestDetailsBox::drawGiver() {
    CustomerManager* people = CustomerManager::get();
    // A table quest names its character by number, which is turned into the same kind of
    // dictionary that a handed quest carries, so one path draws both.
    const RHDict look = giverLook_.isNull()
                            ? RHDict(people->generateDictionaryForCharacterIndex(quest_.getInt("character1")))
                            : RHDict(giverLook_);
    GxSprite* giver = people->generateCustomerFrame(inCloseUp(look));
    // The window remains usable without a figure.
    if (!giver)
        return;
    faceLeft(giver);
    GxSprite* shadow = GxSpriteExt::makeShadowSprite(giver);
    shadow->setPosition({-2, 1});
    shadow->setOpacity(50);
    // The shadow gets the same mirroring as the giver, or the two outlines would not match.
    shadow->setFlipX(true);
    shadow->setFlipY(giver->isFlipY());

    const bool isTablet = DeviceInfo::isTabletDevice();
    // Beside the window where there is room, or else smaller and a little in front of it.
    const float room = (screenSize().width / frame_->getScaleX() - frame_->getContentSize().width) / 2;
    // The room is in the frame's own units. With a screen 960 wide, a frame scale of 2 and a frame
    // width of 400, it is (480 - 400) / 2 = 40. Then 40 / 15 is about 2.67, and a phone's limit of
    // 2.5 applies.
    const float size = std::min(isTablet ? 3 : 2.5f, room / 15);
    // With those numbers the offset is the smaller of 25 and 20, so the giver stands 20 beyond the
    // frame's right edge.
    const Place stand = ofParent(1, isTablet ? 0.4f : 0.5f) + GxPoint{std::min(10 * size, room - 20), 0};
    // The second jump undoes the first one's shift of 4, so the giver doesn't drift. A round takes
    // 5 seconds, and 20 rounds end after 100.
    GxAction* hops = GxSequence::create({GxJumpBy::create(0.5f, {4, 0}, 10, 2), GxDelay::create(2),
                                         GxJumpBy::create(0.5f, {-4, 0}, 10, 2), GxDelay::create(2)});
    // The giver starts at scale 0 and so stays invisible until the delay is over, then takes full
    // size at once and slides to its stand.
    addAt(frame_, giver, ofParent(1, 0.5f) + GxPoint{60, 0}).scale(0).z(100);
    giver->runAction(GxSequence::create({GxDelay::create(0.15f), GxScaleTo::create(0, size),
                                         GxMoveTo::create(0.2f, stand.within(*frame_)), GxRepeat::create(hops, 20)}));
}

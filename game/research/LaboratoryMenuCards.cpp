/*
 * Fills the hub's row with cards and paints them from the current state of the game. drawButton()
 * picks the laboratory's or the missions' set; for each card makeCardWithUpperTitle() makes the
 * titled sprite and stores its tap function in cards_, then a draw function adds picture, bar,
 * badge and action text. The cards are placed last, when their number is known. All of this runs
 * again at each refresh, so the draw functions keep nothing between calls, and their animations
 * start over with the new sprites.
 */
#include "research/LaboratoryMenu.h"

#include "actions/GxActions.h"
#include "base/GxText.h"
#include "base/GxTime.h"
#include "campaigns/CampaignManager.h"
#include "collection/BreedingWindow.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "ext/StringUtils.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "quests/QuestManager.h"
#include "quests/QuestMenu.h"
#include "research/CraftingProgressMenu.h"
#include "research/ResearchManager.h"
#include "services/GameManager.h"
#include "ui/EventPrompt.h"
#include "ui/Palette.h"
#include "workers/WorkerManager.h"

#include <cmath>

namespace {

// Tags the title, so that showAsLocked() and drawLiveEvent() can find it among the card's
// children.
constexpr int kTitleTag = 14;
constexpr int kProgressBarTag = 15;
constexpr GxColor3B kYellow{255, 236, 150};
constexpr GxColor3B kGreen{160, 240, 120};

constexpr GxColor3B kLightBlue{177, 222, 243};
constexpr GxColor3B kGrey{200, 200, 200};
constexpr std::uint8_t kLockedOpacity = 110;
// Distance between the middles of neighbouring cards, in the row's own units. drawButton() places
// by it and keepInRow() limits the drag by it, so both must use the same value.
constexpr float kCardPitch = 94;
constexpr int kCardsOnScreen = 5;

Player& player() {
    return *Player::get();
}

// What all cards are made of

GxPoint picturePlace(const GxSprite* card) {
    const auto [width, height] = card->getContentSize();
    // Rounding down first gives cards of odd and even width the same half-unit place: widths of 90
    // and 91 both lead to 42.5.
    return {std::floor(width / 2 - 2) - 0.5f, height / 2 + 4.5f};
}

GxPoint iconPlace(const GxSprite* card) {
    return picturePlace(card) - GxPoint(0.5f, 1);
}

// The line at the card's foot. A long translation is shrunk to leave 12 units free on either side,
// and the label is returned for further styling.
Placed<HDLabelTTF> addAction(GxSprite* card, const std::string& text, GxColor3B color) {
    return addLabel(card, text, 8, ofParent(0.5f, 0.15f) + GxPoint{-2, 0})
        .color(color)
        .shrinkToWidth(card->getContentSize().width - 24)
        .shadow();
}

void addBadge(GxSprite* card, int count, bool animate) {
    if (count != 0)
        Placed(player().makeNotificationSpriteForSprite(card, count, animate)).scale(1);
}

/// The bar of what runs, with the offer to finish it; without a bar, the invitation and a badge.
void addProcess(GxSprite* card, GxSprite* bar, const std::string& invitation, int badge) {
    // The bar is null when nothing runs, so addAt() and the calls chained to it must accept a null
    // sprite. The same null then selects the badge and the invitation.
    addAt(card, bar, ofParent(0.5f, 0) + GxPoint{-2, -22}).scale(1.35f).z(1).tag(kProgressBarTag);
    addBadge(card, bar ? 0 : badge, true);
    addAction(card, bar ? GxLocalize("btn_finish_now") : invitation, kGreen);
}

// The title is looked up by its tag, so the card must come from makeCardWithUpperTitle(). Callers
// add the action text afterwards, which keeps it out of the fading.
void showAsLocked(GxSprite* card, GxSprite* picture) {
    card->setColor({100, 100, 100});
    card->getChildByTag(kTitleTag)->setOpacity(kLockedOpacity);
    picture->setOpacity(30);
}

void greyOut(GxSprite* card, const std::string& whatComesFirst) {
    card->setColor({100, 100, 100});
    GxSpriteExt::tintSpritesOf(card, {100, 100, 100});
    // Added after the tinting, so that the hint keeps its own grey.
    addAction(card, whatComesFirst, kGrey);
}

void markAsNew(GxSprite* card) {
    // Lifts the card out of the row. drawButton() later sets just the x position, so the lift
    // lasts.
    card->setPositionY(4);
    player().makeIsNewLabelForSprite(card, "bottom", 1);
}

// A single pulse of two seconds, for a sprite that starts at opacity 0. It isn't repeated here:
// the refresh brings a new sprite with a new pulse after the same two seconds, which makes it look
// continuous.
GxAction* createGlow(std::uint8_t opacity) {
    return GxSequence::create({GxFadeTo::create(1, opacity), GxFadeTo::create(1, 0)});
}

// The laboratory's cards

void drawBreeding(GxSprite* card) {
    const bool isWorthAVisit = BreedingWindow::isWorthAVisit();
    // Completion is tested first, so that a finished collection isn't described as having no pair
    // to breed.
    const char* invitation = BreedingWindow::isEveryPairBred() ? "lbl_laboratory_complete"
                             : isWorthAVisit                   ? "btn_breed_now"
                                                               : "lbl_laboratory_no_pair";
    addSprite(card, "laboratoryBreedingCard.png", picturePlace(card));
    // The bool serves as the badge's count: 1 when a visit is worthwhile, 0 for no badge.
    addProcess(card, CarLockManager::get()->getLoadingBarForCurrentBreeding(), GxLocalize(invitation), isWorthAVisit);
    if (!player().isTutorialFinished("breeding") && isWorthAVisit)
        markAsNew(card);
}

void drawResearch(GxSprite* card) {
    const ResearchManager& research = *ResearchManager::get();
    addSprite(card, "laboratoryResearchCard.png", picturePlace(card));
    // The same condition as in displayResearchMenu(), so a greyed card and a tap without effect go
    // together.
    if (!player().isTutorialFinished("breeding"))
        return greyOut(card, GxLocalize("lbl_laboratory_breed_first"));
    const bool isAllDone = research.getNumberOfTotalCompleteResearch() >= research.getNumberOfTotalResearch();
    addProcess(card, research.getLoadingBarForCurrentResearch(),
               GxLocalize(isAllDone ? "lbl_laboratory_complete" : "btn_laboratory_search_now"),
               research.getNotificationNumberForResearchMenu());
    if (!player().isTutorialFinished("research"))
        markAsNew(card);
}

void drawItems(GxSprite* card) {
    const WorkerManager& workers = *WorkerManager::get();
    // The stock is the sum over items, relics and skills: 3, 0 and 2 show as 5.
    int stock = 0;
    for (GxArray* pool : {workers.getItemPool(), workers.getRelicPool(), workers.getSkillPool()})
        stock += WorkerManager::getQuantityOfItemInPool(pool);
    addSprite(card, "laboratoryItem.png", picturePlace(card));
    HDLabelTTF* stockLabel =
        addLabel(card, gxFormatText(GxLocalize("lbl_laboratory_in_stock"), stock), 8, ofParent(0.5f, 0.75f))
            .color(kLightBlue)
            .z(10);
    // The stock label is already on the card here, so a locked card shows its number too.
    if (!LaboratoryMenu::categoryIsAvailable(LaboratoryMenu::kItems))
        return greyOut(card, GxLocalize("lbl_laboratory_research_first"));
    const Placed<HDLabelTTF> action = addAction(card, GxLocalize("lbl_laboratory_get_more"), kGreen);
    if (stock == 0)
        GxSpriteExt::makeSpriteBlink(stockLabel, kBrightRed, kLightBlue, 3, 0.1f);
    action.run(GxRepeatForever::create(
        GxSequence::create({GxTintTo::create(0.3f, {200, 255, 200}), GxTintTo::create(0.3f, kGreen)})));
}

// The sheet's name appears twice in each frame name; number 3 ends in "SpriteSheet3". The sheet is
// loaded in buildBackground().
std::string craftingFrame(int number) {
    return gxFormat("laboratoryCraftingCardSpriteSheet_laboratoryCraftingCardSpriteSheet%d", number);
}

GxAction* createCraftingLoop() {
    // Ten frames of rest and fourteen of movement make 24, at 0.08 seconds each 1.92 seconds. That
    // is just under the refresh interval, so the card is replaced while the picture rests on frame
    // 1, where the new loop begins.
    std::vector<std::string> frames(10, craftingFrame(1));
    for (const int number : {2, 3, 4, 5, 6, 6, 6, 6, 5, 4, 3, 2, 1, 1})
        frames.push_back(craftingFrame(number));
    return GxRepeatForever::create(GxAnimate::create(GxAnimation::createWithNames(frames, 0.08f)));
}

void drawCraftingLock(GxSprite* card, GxSprite* picture) {
    const int score = WorkerManager::get()->computeWfForWorkerPool();
    const int needed = player().getWfNeededToUnlockCraftingFeature();
    showAsLocked(card, picture);
    // Whole thousands, rounded down: 12500 shows as 12k. The exact figures stand below the bar.
    addColoredText(picture, gxFormatText(GxLocalize("lbl_labo_unlock_crafting"), gxFormat("%dk", needed / 1000)), 6,
                   ofParent(0.5f, 0.7f), picture->getContentSize().width, {kGrey});
    // The cast keeps the fraction: 5000 of 12500 gives 0.4, where whole numbers would give 0.
    addShareBar(picture, static_cast<float>(score) / needed, ofParent(0.5f, 0.35f)).scale(1.1f);
    addLabel(picture, gxFormatText("%'i/%'i", score, needed), 8, ofParent(0.5f, 0.18f)).color(kGrey);
    addAction(card, GxLocalize("msg_locked"), kBrightRed);
}

void drawCrafting(GxSprite* card) {
    WorkerCraftingManager& crafting = *WorkerCraftingManager::get();
    GxSprite* picture = addSprite(card, craftingFrame(1), picturePlace(card));
    if (!LaboratoryMenu::categoryIsAvailable(LaboratoryMenu::kCrafting))
        return drawCraftingLock(card, picture);
    // Null when no crafting runs. Then no bar is made, addProcess() shows the invitation instead,
    // and the picture stands still.
    const Recipe* running = crafting.getCurrentCraftingRecipe();
    addProcess(card, running ? player().createProgressBar(running->getStartDate(), running->getDuration()) : nullptr,
               GxLocalize("btn_craft_now"), crafting.getNumberOfNotificationForCarftingMenu());
    if (running)
        picture->runAction(createCraftingLoop());
}

// The missions' cards

std::vector<RHDict> eventsWith(const char* key) {
    // Collects the events that have the key, in the pool's order, and stays empty if there are
    // none. An event with both keys that addMissionCards() asks for gets a card of each kind.
    std::vector<RHDict> events;
    for (const RHDict event : GxForeach<GxDictionary>(EventManager::get()->getAllCustomEvent())) {
        if (event.hasObject(key))
            events.push_back(event);
    }
    return events;
}

void drawQuestProgress(GxSprite* card) {
    const std::string progress = CampaignManager::get()->getCurrentProgressString();
    const auto amounts = StringUtils::split(progress, '/');
    // "30/120" gives a total of 120 and a share of 0.25. A text without exactly two parts gives a
    // total of 0; the bar then stays empty, with neither a division by zero nor a look at
    // amounts[0].
    const double total = amounts.size() == 2 ? StringUtils::parseDouble(amounts[1]) : 0;
    GxSprite* bar = player().getProgressBarWitdh(card->getContentSize().width - 16, 14, {14, 57, 79, 255},
                                                 {229, 255, 0, 255}, {20, 255, 0, 255}, {0, -1});
    addAt(card, bar, ofParent(0.5f, 0.15f) + GxPoint{-2.5f, -1});
    addLabel(bar, progress, 8, centered()).z(10).shadow();
    player().updateBarPercentage(bar, total > 0 ? StringUtils::parseDouble(amounts[0]) / total : 0, 0);
}

// Shows one of three states: no quest active, with the number of unfinished ones; the quest of a
// campaign active, with the epic quest dimmed as paused; or an epic quest active, with a glow and
// its progress.
void drawQuests(GxSprite* card) {
    QuestManager& quests = *QuestManager::get();
    GxSprite* icon = addSprite(card, "epicQuest.png", iconPlace(card));
    if (!quests.questIsActive()) {
        const int unfinished = quests.getNumberOfUnfinishedQuest();
        addBadge(card, unfinished, false);
        addAction(card, GxLocalize(unfinished > 0 ? "lbl_laboratory_start_now" : "lbl_laboratory_complete"), kGreen);
    } else if (RHDict(quests.getCurrentQuestData()).hasObject("isCampaignQuest")) {
        showAsLocked(card, icon);
        addAction(card, GxLocalize("lbl_laboratory_paused"), kGxWhite).opacity(kLockedOpacity);
    } else {
        addSprite(card, "epicQuestOn.png", iconPlace(card)).opacity(0).run(createGlow(255));
        drawQuestProgress(card);
    }
}

// While a campaign is active, a prompt about pausing it takes the place of the quest menu.
void openQuests() {
    if (CampaignManager::get()->isCampaignActive())
        player().addPopupWindow(EventPrompt::createForMustPauseCampaign(), 0);
    else
        player().addPopupWindowDelayed(QuestMenu::create(), 0);
}

std::string describeTimeLeft(const RHDict& event) {
    const double start = event.getStartDate();
    // The length comes in hours and is counted in seconds: 48 hours are 172800. From the very
    // second of the end on, dots replace the time left.
    const double length = event.getDouble("lengthInHours") * kSecondsPerHour;
    if (GameManager::get()->getOnlineTime() >= start + length)
        return "...";
    return player().getLocalizedStringForStartDateWithOnlineDate(start, length, "", true);
}

// Needs at least one campaign, because the time left is read from the first; addMissionCards()
// makes sure of that. The icon comes from the last campaign that names one.
void drawLiveEvent(GxSprite* card, const std::vector<RHDict>& campaigns) {
    GxSpriteExt::makeSpriteBlink(card->getChildByTag(kTitleTag), kYellow, kGxWhite, 20, 0.5f);
    std::string ownIcon;
    for (const RHDict& campaign : campaigns) {
        if (campaign.hasObject("questMenuIcon"))
            ownIcon = campaign.getString("questMenuIcon");
    }
    // Called once for the icon and, while a campaign is loaded, a second time for a brighter copy
    // that pulses on top of it. An event's own icon is drawn at half size, the default one at full
    // size.
    const auto addIcon = [&] {
        return addAt(card, player().getOnlineSprite(ownIcon.empty() ? "specialEventCardIcon.png" : ownIcon),
                     iconPlace(card))
            .scale(ownIcon.empty() ? 1 : 0.5f);
    };
    addIcon();
    // Without a current campaign the card is advertised by a label and an arrow, which swings half
    // a card's width to the left of the card's edge.
    if (CampaignManager::get()->getCurrentCampaignDic()) {
        addIcon().opacity(0).run(createGlow(128))->setBlendFunc(kGxBlendAdditive);
    } else {
        player().makeIsNewLabelForSprite(card, "top", 1);
        addSprite(card, "greenArrow.png", ofParent(-0.5f, 0.5f))
            .scale(2)
            .rotation(-90)
            .flipX()
            .run(GxRepeatForever::create(createNudge({2, 0}, 0.5f)));
    }
    addAction(card, describeTimeLeft(campaigns.front()), kGreen);
}

void drawAdventure(GxSprite* card) {
    GxSprite* icon = addSprite(card, "dungeonCardIcon.png", iconPlace(card));
    const int level = player().getGeneralPlayerLevel();
    const int needed = player().getMinDungeonLevel();
    if (level >= needed) {
        addAction(card, GxLocalize("lbl_laboratory_battle_now"), kGreen);
        return;
    }
    const float width = icon->getContentSize().width;
    showAsLocked(card, icon);
    addColoredText(icon, GxLocalize("lbl_laboratory_reach"), 8, ofParent(0.5f, 0.8f), width, {kGrey});
    addColoredText(icon, gxFormat("&B%s &B%i", GxLocalize("msg_level").c_str(), needed), 8, centered(), width);
    // The level is below the needed one here, so the share stays under 1: level 12 of 20 fills
    // 0.6.
    addShareBar(icon, static_cast<float>(level) / needed, ofParent(0.5f, 0.2f)).scale(1.1f);
    addAction(card, GxLocalize("msg_locked"), kBrightRed);
}

/// Two titles bring a look of their own, by their keys in the text table.
void drawSpecialEvent(GxSprite* card, const RHDict& event) {
    // This is the key and not the translated text, so the comparisons below hold in every
    // language.
    const std::string title = event.getLocalizedReference("questMenuTitle");
    if (title == "title_laboratory_adventure")
        drawAdventure(card);
    if (title == "title_laboratory_racing")
        addSprite(card, "dungeonCardIcon.png", iconPlace(card));
    // Added after the special looks and at the same place, so the event's own icon lies over the
    // dungeon icon.
    addAt(card, player().getOnlineSprite(event.getString("questMenuIcon")), iconPlace(card)).scale(0.5f);
    if (const std::string text = event.getLocalizedString("questMenuBottomString"); !text.empty())
        addAction(card, text, kGreen);
}

/// Looked up anew: the pool may have changed since the card was made.
void openSpecialEvent(const std::string& identifier) {
    const RHArray events = EventManager::get()->getAllCustomEvent();
    for (int index = 0; index < events.count(); ++index) {
        // The first event with the identifier is shown. If it has left the pool meanwhile, the tap
        // has no effect.
        if (events.getDictionaryExAt(index).getString("eventIdentifier") == identifier)
            return EventManager::get()->displayOnlineEventAtIndex(index);
    }
}

} // namespace

void LaboratoryMenu::drawButton() {
    isLaboratory_ ? addLaboratoryCards() : addMissionCards();

    // Around the middle, where the laboratory's test tube takes the first place.
    const int first = isLaboratory_ ? 1 : 0;
    const int count = static_cast<int>(cards_.size());
    // Four laboratory cards with the tube's place make 5, so middle is 2 and the cards stand at
    // -94, 0, 94 and 188. Seven mission cards count as 5 too: they run from -188 to 376, and the
    // last two are reached by dragging.
    const float middle = (std::min(first + count, kCardsOnScreen) - 1) / 2.0f;
    for (int place = 0; place < count; ++place)
        Placed<GxSprite>(cards_[place].sprite).z(place)->setPositionX(kCardPitch * (first + place - middle));
}

// Seven mission cards are 2 more than fit, so at a row scale of 0.5 the row may go 2 * 94 * 0.5 =
// 94 to the left of its start. With five places or fewer both limits are equal and the row can't
// move.
float LaboratoryMenu::keepInRow(float x) const {
    const int places = static_cast<int>(cards_.size()) + (isLaboratory_ ? 1 : 0);
    const float start = backgroundSprite_->getContentSize().width / 2;
    return std::clamp(x, start - std::max(places - kCardsOnScreen, 0) * kCardPitch * cardRow_->getScale(), start);
}

// The order of the calls is the order in the row, as drawButton() places cards by their index in
// cards_. A card that is later drawn as locked stays in that list, so taps still reach its
// function.
GxSprite* LaboratoryMenu::makeCardWithUpperTitle(const std::string& title, std::function<void()> open) {
    GxSprite* card = addSprite(cardRow_, isLaboratory_ ? "laboratoryCard.png" : "questEmptyCard.png", {0, 0});
    addLabel(card, title, 16, ofParent(0.5f, 0.9f) + GxPoint{-2, 0.5f})
        .color(isLaboratory_ ? kGxWhite : kYellow)
        .scale(0.5f)
        .shrinkToWidth(card->getContentSize().width - 14)
        .tag(kTitleTag)
        .shadow();
    cards_.push_back({card, std::move(open)});
    return card;
}

void LaboratoryMenu::addLaboratoryCards() {
    drawBreeding(makeCardWithUpperTitle(GxLocalize("title_laboratory_breeding"), [this] { displayBreedingMenu(); }));
    drawResearch(makeCardWithUpperTitle(GxLocalize("title_laboratory_research"), [this] { displayResearchMenu(); }));
    drawItems(makeCardWithUpperTitle(GxLocalize("title_laboratory_items"), [this] { displayItemsMenu(); }));
    if (WorkerCraftingManager::get()->isWorkerCraftingEnabled()) {
        drawCrafting(makeCardWithUpperTitle(GxLocalize("title_laboratory_crafting"), [] {
            // Asked at the moment of the tap, not when the card was drawn.
            if (categoryIsAvailable(kCrafting))
                CraftingProgressMenu::open();
        }));
    }
}

void LaboratoryMenu::addMissionCards() {
    if (const std::vector<RHDict> campaigns = eventsWith("campaignLoad"); !campaigns.empty()) {
        drawLiveEvent(makeCardWithUpperTitle(GxLocalize("title_laboratory_live_event"),
                                             [] { CampaignManager::get()->displayCampaignMainWindow(); }),
                      campaigns);
    }
    // Special events need a current user; the live event and the quests are shown without one.
    if (GameManager::get()->getCurrentUser()) {
        for (const RHDict& event : eventsWith("questMenuTitle")) {
            // The identifier is copied, because the function outlives the list of events it came
            // from.
            const auto open = [identifier = event.getString("eventIdentifier")] { openSpecialEvent(identifier); };
            drawSpecialEvent(makeCardWithUpperTitle(event.getLocalizedString("questMenuTitle"), open), event);
        }
    }
    drawQuests(makeCardWithUpperTitle(GxLocalize("title_quest_epic_quest"), openQuests));
}

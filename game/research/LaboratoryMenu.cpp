/*
 * Builds one of two hub screens, the laboratory or the missions, and handles its life and touches.
 * init() settles isLaboratory_ early, since music, scenery, tip and cards depend on it, then
 * buildBackground() nests the nodes: worldNode_ holds the background, which holds cardRow_, which
 * drawButton() fills along with cards_. A timer calls refresh(), which drops the cards and has
 * them drawn again. A tap on a card sets clickPending_, which holds refresh() back until the press
 * has ended and the card's own function opens what comes next.
 */
#include "research/LaboratoryMenu.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxLog.h"
#include "base/GxRandom.h"
#include "base/GxString.h"
#include "brand/BrandManager.h"
#include "campaigns/CampaignManager.h"
#include "collection/BreedingWindow.h"
#include "events/EventManager.h"
#include "ext/GxAfter.h"
#include "ext/GxCallLambda.h"
#include "ext/GxLocalize.h"
#include "graphics/GxProgressTimer.h"
#include "platform/AdsService.h"
#include "player/Player.h"
#include "quests/QuestManager.h"
#include "quests/TutorialMenu.h"
#include "research/ResearchManager.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"
#include "ui/Flourishes.h"
#include "ui/Palette.h"
#include "ui/ScrollingList.h"

namespace {

// In seconds. What the cards show can lag behind the game by this much, and their glow and
// crafting animations last about one such round.
constexpr float kSecondsBetweenRefreshes = 2;
constexpr float kTipWidth = 336;
constexpr int kInterstitialPackage = 1;

// The title is a key for GxLocalize(), while tips is the stem of a tip category, which tipsOf()
// may extend.
struct Look {
    const char *screenName, *music, *background, *title, *tips;
    GxColor3B titleColor, tipColor;
};
constexpr Look kLaboratoryLook{"LABORATORY_MENU",
                               "399335_MysteryLevel.mp3",
                               "laboratoryBackground.png",
                               "title_laboratory",
                               "labWarning",
                               {170, 245, 200},
                               {205, 240, 225}};
constexpr Look kMissionsLook{
    "QUEST_MENU", "428172_RetroTheme.mp3", "questMenuBackground.png", "title_laboratory_missions", "missions",
    kBrightGold,  {255, 246, 220}};

const Look& lookOf(bool isLaboratory) {
    return isLaboratory ? kLaboratoryLook : kMissionsLook;
}

/// What the hub's tip is about. When all is done there, it points to what goes on.
std::string tipsOf(bool isLaboratory) {
    const QuestManager& quests = *QuestManager::get();
    const ResearchManager& research = *ResearchManager::get();
    // The laboratory is done only with both breeding and research complete: 40 of 40 researches
    // with one pair unbred still gives "labWarning", not "labWarningDone".
    const bool isDone = isLaboratory
                            ? BreedingWindow::isEveryPairBred() &&
                                  research.getNumberOfTotalCompleteResearch() >= research.getNumberOfTotalResearch()
                            : quests.getNumberOfUnfinishedQuest() == 0;
    return lookOf(isLaboratory).tips + std::string(isDone ? "Done" : "");
}

/// In the order of the research list's tabs.
constexpr const char* kResearchTabs[] = {ResearchManager::kCarResearch, ResearchManager::kFactoryResearch,
                                         ResearchManager::kShopResearch};

} // namespace

GxScene* LaboratoryMenu::scene(const std::string& mode) {
    return sceneAround(create(mode));
}

LaboratoryMenu* LaboratoryMenu::create(const std::string& mode) {
    return gxCreate<LaboratoryMenu>(mode);
}

bool LaboratoryMenu::init(const std::string& mode) {
    if (!LaboratoryScreen::init())
        return false;
    Player& player = *Player::get();
    // Any mode but "quest" means the laboratory, even a misspelt one.
    isLaboratory_ = mode != "quest";
    GameManager::get()->logNavigationEvent(lookOf(isLaboratory_).screenName);
    GxAudio::get()->playMusic(lookOf(isLaboratory_).music);
    player.setBackgroundMusicVolume(0.6f);
    // Just the missions screen registers itself here. exitMenu() sets the player's pointer back to
    // null, so that it doesn't outlast the screen.
    if (!isLaboratory_) {
        QuestManager::get()->setActiveQuestBackgroundMenu(this);
        player.setQuestMenu(this);
    }
    buildBackground();
    drawHud(10);
    if (isLaboratory_ && !player.isTutorialFinished("lab"))
        addChild(TutorialMenu::create("lab", 0, this), 200);
    // buildBackground() has drawn the cards already, so the first refresh can wait a full
    // interval.
    schedule(&LaboratoryMenu::refresh, kSecondsBetweenRefreshes);
    return true;
}

void LaboratoryMenu::exitMenu() {
    // A screen without a parent isn't on show: a repeated call stops here and brings no second
    // interstitial.
    if (!getParent())
        return;
    Player::get()->setQuestMenu(nullptr);
    LaboratoryScreen::exitMenu();
    if (AdsService::get()->isShowInterstitialPackage(kInterstitialPackage))
        AdsService::get()->showInterstitial("LaboratoryMenu");
}

// The laboratory's tutorial gets this menu as its delegate, but no action is carried out: the name
// is just logged.
void LaboratoryMenu::performTutorialActionByName(const std::string& action) {
    gxLog("LaboratoryMenu::performTutorialActionByName() does not support any action. Passed: %s", action.c_str());
}

// The scenery, drawn at half size

void LaboratoryMenu::buildBackground() {
    // The frames have to be loaded before drawButton() runs, because the crafting card takes its
    // pictures from the second sheet by frame name.
    DiskDataManager::addSpriteFramesWithEncryptedFile("marketingMenu_default.plist");
    DiskDataManager::addSpriteFramesWithEncryptedFile("laboratoryCraftingCardSpriteSheet.plist");
    const Look& look = lookOf(isLaboratory_);
    // worldNode_ is scaled by 2, so a quarter of the screen in its units is the screen's middle,
    // and 2 * middle is the whole visible area.
    const GxPoint middle = ofScreen(0.25f, 0.25f);
    worldNode_ = addAt(this, GxNode::create(), {0, 0}).scale(2);
    backgroundSprite_ = addSprite(worldNode_, look.background, middle).z(-1);
    const auto [width, height] = backgroundSprite_->getContentSize();
    // The larger ratio lets the background cover the screen without an empty edge. On a screen of
    // 1000 by 750 the visible area is 500 by 375; a picture of 640 by 320 has the ratios 0.78 and
    // 1.17, takes 1.17 and becomes 750 wide, of which 500 show.
    const float scale = std::max(2 * middle.x / width, 2 * middle.y / height);
    backgroundSprite_->setScale(scale);
    addCloseButton(2);
    addLabel(worldNode_, GxLocalize(look.title), 16, middle + GxPoint(0, 0.265f * height * scale))
        .color(look.titleColor)
        .scale(0.62f)
        .shadow();

    const float shownShare = 2 * middle.x / (width * scale); // A tablet cuts the background's sides off.
    // In that example shownShare is 500 / 750, about 0.67, and the row gets a scale of 0.33, so
    // that the cards shrink with the visible part of the background.
    cardRow_ = addAt(backgroundSprite_, GxNode::create(), ofParent(0.25f, 0.52f)).scale(0.5f * shownShare).z(2);
    drawButton();
    // The row glides to width / 2, the place that keepInRow() takes as its start. The two must
    // agree, or the first drag would make the row jump.
    cardRow_->runAction(GxEase::exponentialOut(GxMoveTo::create(0.5f, {width / 2, 0.52f * height})));

    addTip(height * scale);
    if (isLaboratory_)
        addTestTube();
    else if (CampaignManager::get()->isCampaignStarted() && !CampaignManager::get()->isCampaignPaused())
        drawEventProgress();
}

// Takes the drawn height, scale included, because sign and text hang on worldNode_ and not on the
// scaled background.
void LaboratoryMenu::addTip(float backgroundHeight) {
    const Look& look = lookOf(isLaboratory_);
    const GxPoint place = ofScreen(0.05f, 0.25f) - GxPoint(0, 0.32f * backgroundHeight);
    GxSprite* sign = isLaboratory_ ? addSprite(worldNode_, "labWarning.png", place).scale(0.5f)
                                   : addSprite(worldNode_, "workerSword.png", place).scale(1.5f).shadow();
    // The text is laid out kTipWidth wide and drawn at half size: 168 units here, which worldNode_
    // doubles to 336 on the screen.
    addColoredText(worldNode_, Player::get()->getLocalizedTipsStringForCategory(tipsOf(isLaboratory_))->getText(), 10,
                   place + GxPoint(0.3f * (sign->getContentSize().width + kTipWidth), 0), kTipWidth,
                   {look.tipColor, true, GxTextAlignment::Left})
        .scale(0.5f);
    taps_
        .add(sign,
             [] {
                 EventManager::get()->addCustomEventByName("welcomeKitOffer",
                                                           EventManager::get()->getCustomOfferData());
             })
        .when([] { return Player::get()->cheatAreOn(); })
        .withoutPress();
}

void LaboratoryMenu::addTestTube() {
    GxAction* shake = GxSequence::create({GxRotateTo::create(0.1f, -4), GxRotateTo::create(0.1f, 4)});
    // One round takes 5.9 seconds: four shakes of 0.2, 0.1 back to the resting angle of -10, the
    // new colour, then a pause of 5.
    GxAction* experiment =
        GxSequence::create({GxRepeat::create(shake, 4), GxRotateTo::create(0.1f, -10),
                            GxCallLambda::create([this] { fillTubeWithRandomColor(); }), GxDelay::create(5)});
    tubeSprite_ = addSprite(worldNode_, "labTube.png", ofScreen(0.075f, 0.275f))
                      .rotation(-10)
                      .opacity(200)
                      .z(1)
                      .run(GxRepeatForever::create(experiment));
    tubeFilling_ = fillTube(tubeSprite_);
    tubeFilling_->setOpacity(200);
}

void LaboratoryMenu::fillTubeWithRandomColor() {
    // Paints are numbered from 1: with 8 colours, the random 0 to 7 becomes 1 to 8.
    const int paint = 1 + static_cast<int>(gxRandomBelow(BrandManager::get()->getCountPaintColors()));
    tubeFilling_->setColor(BrandManager::get()->getPaintColor(paint));
    boil(tubeFilling_);
    // The smoke comes later but in the same paint, so paint is captured by value; the local
    // variable is gone by then.
    gxAfter(this, 0.2f, [this, paint] {
        makeSmokeColor(tubeSprite_, paint);
        tubeSprite_->runAction(createNudge({-2, 0}, 0.1f));
    });
}

void LaboratoryMenu::drawEventProgress() {
    Player& player = *Player::get();
    const CampaignManager& campaigns = *CampaignManager::get();
    const int stages = static_cast<int>(RHDict(campaigns.getCurrentCampaignDic()).getArray("campaignStage")->count());
    // The number of stages is a divisor below.
    if (stages == 0)
        return;
    // The final goal counts as one more stage, as the bool adds 0 or 1. With 4 stages and 2 done
    // the bar stands at 0.5.
    const int stagesDone = campaigns.getCurrentStage() + campaigns.isFinalGoalAchieved();
    constexpr GxColor4B pink{255, 0, 128, 255};
    const float width = screenSize().width / backgroundSprite_->getScale();
    GxSprite* bar = addAt(backgroundSprite_,
                          player.getProgressBarWitdh(0.8f * width, 16, {255, 255, 255, 255}, pink, pink, {0, -1}),
                          ofParent(0.5f, 0) + GxPoint(0, 50))
                        .scale(0.25f);
    player.updateBarPercentage(bar, static_cast<float>(stagesDone) / stages, 0);
    addEdgedLabel(bar, GxLocalize("title_laboratory_live_event_progress"), 16, {-20, 32})
        .anchor(0, 0)
        .color({255, 137, 44});
    // One marker more than there are stages: 4 stages give circles at 0, 0.25, 0.5 and 0.75 and
    // the trophy at 1. With 2 done, the first two are pink.
    for (int stage = 0; stage <= stages; ++stage) {
        const Place place = ofParent(static_cast<float>(stage) / stages, 0.5f);
        const Placed<GxSprite> marker = stage < stages ? addSprite(bar, "dungeonProgressCircle.png", place)
                                                       : addSprite(bar, "gcTrophy.png", place).scale(3);
        marker.z(100).color(stage < stagesDone ? GxColor3B{pink.r, pink.g, pink.b} : kGxWhite);
    }
}

// Makes the cards anew but keeps cardRow_ itself, so the row stays where the player has dragged
// it. cards_ must be emptied along with the sprites, since drawButton() appends to it and places
// the cards by its size.
void LaboratoryMenu::refresh() {
    if (clickPending_)
        return;
    cardRow_->removeAllChildren();
    cards_.clear();
    drawButton();
}

// Touches

bool LaboratoryMenu::onTouchBegan(const GxTouch& touch) {
    if (!acceptsTouches())
        return false;
    for (const Card& card : cards_) {
        if (GxSpriteExt::doStandardCheck(card.sprite, touch))
            card.sprite->setScale(1.05f);
    }
    // Touches that hit no card are claimed too, because a drag that moves the row may begin
    // anywhere.
    return true;
}

void LaboratoryMenu::onTouchMoved(const GxTouch& touch) {
    // Halved because worldNode_ doubles what lies in it: at a background scale of 1, a finger's
    // way of 40 moves the row by 20 units, which are 40 on the screen.
    if (acceptsTouches())
        cardRow_->setPositionX(keepInRow(cardRow_->getPosition().x + touch.getDelta().x / 2));
}

void LaboratoryMenu::onTouchEnded(const GxTouch& touch) {
    // Every card is reset, wherever the finger is lifted, as it may have left the card it
    // enlarged.
    for (const Card& card : cards_)
        card.sprite->setScale(1);
    // A tap that taps_ has taken isn't offered to the cards as well.
    if (!taps_.tap(touch))
        tapCards(touch);
}

void LaboratoryMenu::tapCards(const GxTouch& touch) {
    for (const Card& card : cards_) {
        if (!GxSpriteExt::doStandardCheck(card.sprite, touch))
            continue;
        clickPending_ = true;
        GxAudio::get()->playEffect("click.mp3");
        // The function is copied into the callback, which may outlive this reference into cards_.
        // The flag is cleared before open(), so that refreshing goes on whatever opens.
        GxSpriteExt::pressButton(card.sprite, [this, open = card.open] {
            clickPending_ = false;
            open();
        });
    }
}

// Where the laboratory's cards lead

bool LaboratoryMenu::categoryIsAvailable(int category) {
    // Breeding and research always pass here; research has its own condition in
    // displayResearchMenu(). Crafting stays available once its tutorial is finished, whatever
    // isCraftingAvailable() says.
    const Player& player = *Player::get();
    if (category == kCrafting)
        return player.isCraftingAvailable() || player.isTutorialFinished("crafting");
    return category != kItems || player.isTutorialFinished("research");
}

void LaboratoryMenu::displayBreedingMenu() {
    if (BreedingWindow* window = BreedingWindow::create())
        addChild(window, 15);
}

void LaboratoryMenu::displayResearchMenu() {
    // The research card can be tapped while it is greyed out, so the condition is checked here
    // again.
    if (!Player::get()->isTutorialFinished("breeding"))
        return;
    const ResearchManager& research = *ResearchManager::get();
    ScrollingList* list = ScrollingList::create("Research", 1, this);
    // Opens the list at the tab of the running research. If none runs, no tab is switched and the
    // list stays as it was created.
    for (int tab = 0; tab < static_cast<int>(std::size(kResearchTabs)); ++tab) {
        if (research.isResearchActive() && research.getCurrentResearchCategory() == kResearchTabs[tab])
            list->switchCategoryTo(tab);
    }
    Player::get()->addPopupWindow(list, 0);
}

void LaboratoryMenu::displayItemsMenu() {
    if (categoryIsAvailable(kItems))
        Player::get()->addPopupWindow(ScrollingList::create("Items", 0, this), 0);
}

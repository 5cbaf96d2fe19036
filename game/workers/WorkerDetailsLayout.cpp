/*
 * Builds the worker details window: a dark band over the screen, a dialog box with portrait,
 * texts, level and item slots, and the buttons around it. makeWindow sets the order, because later
 * steps hang their sprites on dialogBox_ and infoBox_ and read shownLevel_ and canFuse_, which
 * updateLabelValue fills. A worker whose data copy has a startDate gets a countdown and a buy
 * button, another one gets the item and feed buttons. Parts that change are discarded and built
 * anew. Button fields are tested before later use, since a window has just some of the buttons.
 */
#include "workers/WorkerDetails.h"

#include "actions/GxActions.h"
#include "base/GxText.h"
#include "base/GxTime.h"
#include "events/EventManager.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "player/Player.h"
#include "research/ResearchManager.h"
#include "research/WorkerCraftingManager.h"
#include "ui/Palette.h"
#include "ui/Plate.h"
#include "workers/CategoryPanel.h"
#include "workers/Celebrations.h"
#include "workers/WorkerManager.h"
#include "workers/WorkerRules.h"

#include <algorithm>

namespace {

// Compared with std::string::size, so it counts bytes: a name of three characters at three bytes
// each has 9 and already takes the small font.
constexpr std::size_t kBytesOfAShortName = 8;
// At level 20 the feed button still pulses, at 21 it stands still. Greying it out is a separate
// step in updateItem with its own limit, kLastLevelThatIsFed.
constexpr int kLastLevelThatAsksForFood = 20;

// Shared by the item icons and the plates behind them, so both rows start at the same point.
Place firstItemSlot() {
    return ofParent(0.7f, 0.65f) + GxPoint(0, 2);
}

// Zero has a phrase of its own, 1 takes the singular word and any other count the plural. The
// c_str() pointer holds because the temporary string lives until gxFormat has returned.
std::string describeItems(int count) {
    return count == 0 ? GxLocalize("lbl_worker_details_no_items")
                      : gxFormat("%d %s", count, GxLocalize(count == 1 ? "msg_item" : "msg_items").c_str());
}

// One round waits 1.5 seconds and then beats twice at 0.2 seconds, 1.9 in all. The scales are
// absolute, so the argument must be the button's resting scale, to which each beat returns.
GxAction* makeFeedPulse(float scale) {
    GxAction* beat = GxSequence::create({GxScaleTo::create(0.1f, scale + 0.1f), GxScaleTo::create(0.1f, scale)});
    return GxRepeatForever::create(GxSequence::create({GxDelay::create(1.5f), GxRepeat::create(beat, 2)}));
}

// Adds up both pools, as the single item button stands for items and skills alike.
int countItemsAndSkills() {
    const WorkerManager* workers = WorkerManager::get();
    return WorkerManager::getQuantityOfItemInPool(workers->getItemPool()) +
           WorkerManager::getQuantityOfItemInPool(workers->getSkillPool());
}

} // namespace

void WorkerDetails::makeWindow() {
    // The negative z keeps the band behind dialogBox_, which has the same parent.
    addBand(this, screenSize(), kGxBlack, ofScreen(0.5f, 0.5f)).opacity(180).z(-1);
    // Children inherit this scale of 2, so a label scaled by 0.5 ends up at its own font size.
    dialogBox_ = addSprite(this, "dialogBox1.png", ofScreen(0.5f, 0.5f))
                     .scale(2)
                     .shadow()
                     .color(worker_->getIsRest() ? kRestingColor : kGxWhite);
    // Has to run before updateLabelValue, which writes to levelLabel_ and hangs the XP bars on
    // levelBar_.
    drawHead();
    const GxSize size = dialogBox_->getContentSize();
    // getContentSize leaves out the scale, so these shares are in the box's own units: 88% of its
    // width and 23.5% of its height.
    infoBox_ = addPlate(dialogBox_, {0.88f * size.width, 0.235f * size.height}, kFieldColor, ofParent(0.06f, 0.355f))
                   .anchor(0, 0);
    updateInfoBox();

    if (workerDataCopy_.hasObject("startDate")) {
        gxLog("schedule drawTimer");
        schedule(&WorkerDetails::drawTimer, 1);
        // Shows the countdown without waiting for the first tick. It comes after schedule because
        // drawTimer unschedules itself once the time is up; in the other order the tick would be
        // started again.
        drawTimer();
        drawBuyButton();
    } else {
        drawItemAndFeedButton();
    }
    // Comes after the item and feed buttons, whose colours and count it sets through updateItem,
    // and before the lines below, which need shownLevel_ and canFuse_.
    updateLabelValue(false);
    if (feedButton_ && shownLevel_ > kLastLevelThatAsksForFood)
        feedButton_->stopAllActions();

    // A window offers evolving or upgrading, not both, and either method may decide to draw
    // nothing.
    isRookie() ? drawEvolveButton() : drawUpgradeButton();
    drawCraftingButton();
    drawCategoryPanels();
}

void WorkerDetails::drawHead() {
    drawPortrait();
    const std::string name = workerData_.getLocalizedString("name");
    addLabel(dialogBox_, name, name.size() > kBytesOfAShortName ? 10 : 16, ofParent(0.38f, 0.88f) + GxPoint(0, 4))
        .anchor(0, 0.5f)
        .scale(0.5f)
        .shrinkToWidth(0.5f * dialogBox_->getContentSize().width)
        .z(2)
        .shadow();

    const HDLabelTTF* caption = addLabel(dialogBox_, GxLocalize("msg_level"), 8, ofParent(0.7f, 0.78f) + GxPoint(0, 2))
                                    .anchor(0, 0)
                                    .scale(0.5f)
                                    .color(kOrange)
                                    .shadow();
    // Placed by the caption's bounding box, which includes its scale, so the number follows the
    // word however long the translation is. The "1" is replaced when updateLabelValue runs.
    levelLabel_ =
        addLabel(dialogBox_, "1", 16, caption->getPosition() + GxPoint(caption->getBoundingBox().size.width + 2, -1))
            .anchor(0, 0)
            .scale(0.5f)
            .shadow();
    levelBar_ = addSprite(dialogBox_, "workerLevelBar.png", ofParent(0.6f, 0.725f) + GxPoint(0, 4)).z(2);

    if (workerData_.hasObject("rarity")) {
        addAt(dialogBox_, WorkerCraftingManager::get()->getLabelForRarity(workerData_.getInt("rarity")),
              ofParent(0.3f, 0.78f) + GxPoint(0, 2))
            .anchor(0, 0)
            .scale(0.5f)
            .shadow();
    }
    // The test uses the raw string, not the localized one, so it gives the same result in whatever
    // language the game runs.
    const std::string model = workerData_.getString("WorkerModel") == "Red"
                                  ? GxLocalize("lbl_worker_data_engineer")
                                  : workerData_.getLocalizedString("WorkerModel");
    modelLabel_ = addLabel(dialogBox_, model, 8, ofParent(0.09f, 0.61f))
                      .anchor(0, 0)
                      .scale(0.5f)
                      .z(1)
                      .color({60, 220, 255})
                      .shadow();
}

// Without a spriteDic the present portrait is left alone. Otherwise the old sprite goes first, so
// that repeated calls don't pile up portraits.
void WorkerDetails::drawPortrait() {
    if (!workerData_.hasDictionary("spriteDic"))
        return;
    discard(workerSprite_);
    workerSprite_ =
        addAt(dialogBox_, WorkerManager::get()->generateWorkerSpriteForDic(workerData_.getDictionary("spriteDic")),
              ofParent(0.15f, 0.7f))
            .anchor(0.5f, 0)
            .z(2);
}

// Replaces a portrait that is already there; a window without one stays as it is.
void WorkerDetails::refreshTexture() {
    if (workerSprite_)
        drawPortrait();
}

// With brainWash acquired the face is content even at zero stamina. updateLabelValue calls this on
// each refresh, hence the discard.
void WorkerDetails::drawSmiley() {
    const bool isContent = worker_->getStamina() > 0 || ResearchManager::get()->isTechnologyAcquired("brainWash", 1);
    discard(smileyIcon_);
    smileyIcon_ =
        addSprite(dialogBox_, isContent ? "smiley.png" : "smiley_sad.png", ofParent(0.32f, 0.88f) + GxPoint(0, 4))
            .scale(0.5f);
}

// Clears the plate first, so it can be called again without writing one text over another.
void WorkerDetails::updateInfoBox() {
    infoBox_->removeAllChildren();
    // The width limit applies before scaling: 1.8 box widths at a scale of 0.5 fill 90% of the
    // plate.
    addColoredText(infoBox_, workerData_.getDictionaryEx("workerModelData").getLocalizedString("infoText"),
                   10 * Player::get()->getFontSizeMultiplier("Description"), centered(),
                   1.8f * infoBox_->getContentSize().width, {kGxWhite, true, GxTextAlignment::Left})
        .scale(0.5f);
}

void WorkerDetails::drawCategoryPanels() {
    const RHDict model = workerData_.getDictionary("workerModelData");
    const int strongCount = model.getArrayEx("strong").count();
    const GxPoint gap(screenSize().width == 480 ? 2 : 10, 0);
    // Room between the dialog box and the right screen edge, in box units. The box is centered and
    // drawn at twice its size, so half the screen is a quarter of its width here: with a screen of
    // 480 and a box of 160 it is 120 - 80 - 2 - 2 = 36.
    const float room = screenSize().width / 4 - dialogBox_->getContentSize().width / 2 - gap.x - 2;
    // A kind for which create returns null adds nothing. The anchor hangs a panel from its top
    // edge, so top tells where it begins, as a share of the box height.
    const auto addPanel = [&](CategoryPanel::Kind kind, float top) {
        if (CategoryPanel* panel = CategoryPanel::create(model, kind))
            categoryPanels_.emplace_back(
                addAt(dialogBox_, panel, ofParent(1, top) + gap).anchor(0, 1).shrinkToWidth(room).get());
    };
    addPanel(CategoryPanel::kStrong, 1);
    // With nothing strong the weak panel moves up to the top. One to four strong entries push it
    // down to 0.4, five or more to 0.3.
    addPanel(CategoryPanel::kWeak, strongCount == 0 ? 1 : strongCount < 5 ? 0.4f : 0.3f);
}

// A temporary worker

bool WorkerDetails::isTimeUp() const {
    // A permanent worker has no time limit, so the event lookup is skipped for it.
    return worker_->isTempWorker() && EventManager::get()->getSecondLeftForDic(workerData_, false) <= 0;
}

// Runs once a second while time is left. Exactly zero seconds counts as expired.
void WorkerDetails::drawTimer() {
    std::string text = GxLocalize("lbl_worker_details_expired_buy_worker");
    if (EventManager::get()->getSecondLeftForDic(workerDataCopy_, false) > 0) {
        const std::string left = Player::get()->getLocalizedStringForStartDate(
            workerData_.getStartDate(), workerData_.getDouble("lengthInHours") * kSecondsPerHour);
        text = gxFormat("%s &O%s", GxLocalize("msg_expire_in").c_str(), left.c_str());
    } else {
        // The expired text won't change any more, so the tick ends itself. The evolve offer goes
        // too, and drawEvolveButton won't bring it back while isTimeUp holds.
        unschedule(&WorkerDetails::drawTimer);
        discard(evolveButton_);
    }
    discard(countdown_);
    countdown_ = addColoredText(dialogBox_, text, 12, ofParent(0.5f, 0) + GxPoint(0, -14),
                                3.5f * dialogBox_->getContentSize().width, {kBrightGold})
                     .scale(0.5f)
                     .z(10);
}

void WorkerDetails::drawBuyButton() {
    buyButton_ = addSprite(dialogBox_, "greenButton.png", ofParent(0.5f, 0)).scale(kButtonScale).attract();
    taps_.add(buyButton_, &WorkerDetails::payToHire).withoutPress();
    const RHDict price = getHiringPrice();
    // A cash price other than zero wins over coins: cash 0 and coins 500 show 500 with the coin
    // symbol. With neither price the button carries no amount.
    const bool inCash = price.getInt("PriceInCash") != 0;
    if (!inCash && !price.hasObject("PriceInCoins"))
        return;
    const int amount = price.getInt(inCash ? "PriceInCash" : "PriceInCoins");
    HDLabelTTF* label = addLabel(buyButton_, std::to_string(amount), 12, centered() + GxPoint(8, 0)).z(2).shadow();
    // Hung on the label by its right edge, so it stays just left of the number however many digits
    // that has.
    addSprite(label, inCash ? "cashSymbol.png" : "coinSymbol.png", {-2, 0}).anchor(1, 0);
}

// Food and items

void WorkerDetails::drawItemAndFeedButton() {
    itemButton_ = addSprite(dialogBox_, "orangeButton.png", ofParent(0.25f, 0)).scale(kButtonScale);
    addSprite(itemButton_, "redPotion.png", ofParent(0.17f, 0.52f)).scale(0.5f);
    // The blank is filled in by updateItem at the end of this method.
    itemCountLabel_ = addLabel(itemButton_, " ", 10, ofParent(0.57f, 0.52f)).shadow();
    addItemTap(itemButton_);

    // The pulse gets the same scale as the button, otherwise the first beat would leave it at
    // another size.
    feedButton_ = addSprite(dialogBox_, "greenButton.png", ofParent(0.75f, 0))
                      .scale(kButtonScale)
                      .run(makeFeedPulse(kButtonScale));
    addSprite(feedButton_, "donutSymbol.png", ofParent(0.19f, 0.52f));
    addLabel(feedButton_, GxLocalize("btn_worker_details_feed"), 12, ofParent(0.59f, 0.52f)).shadow();
    // The condition is a lambda, so canBeFed answers for the moment it is asked, not for the
    // moment the button is drawn.
    taps_.add(feedButton_, &WorkerDetails::feed).reach(1.3f).withoutPress().when([this] { return canBeFed(); });
    if (!Player::get()->isTutorialFinished("workerDetails"))
        addSmallStars(feedButton_);
    updateItem(false);
}

// The colour of itemButton_ serves as its state: updateItem paints it white when an item can be
// used. The big button and the blinking slot both ask for that colour, so tinting the button for
// another reason would switch off both.
void WorkerDetails::addItemTap(GxSprite* button) {
    taps_.add(button, &WorkerDetails::validateItemButton).sound("click.mp3").when([this] {
        return itemButton_ && itemButton_->getColor() == kGxWhite;
    });
}

void WorkerDetails::updateItem(bool refresh) {
    if (itemTutorialPending_)
        performTutorialActionByName("tutorialIsFinished");
    if (itemButton_) {
        const bool usable = hasFreeItemSlot(worker_) && Player::get()->isTutorialFinished("workerDetails");
        itemButton_->setColor(usable ? kGxWhite : kGreyedOut);
        itemCountLabel_->setColor(itemButton_->getColor());
        const int count = countItemsAndSkills();
        // A count of 99 keeps the larger font; from 100 on the smaller one makes room for the
        // third digit.
        itemCountLabel_->setFontSize(count < 100 ? 10 : 8);
        GxSpriteExt::updateShadowedLabelText(itemCountLabel_, describeItems(count));
    }
    // The pulse may be halted in mid-swell, so the scale is set back by hand.
    if (feedButton_ && shownLevel_ > kLastLevelThatIsFed) {
        feedButton_->stopAllActions();
        Placed(feedButton_.data()).scale(kButtonScale).color(kGreyedOut);
        GxSpriteExt::tintSpritesOf(feedButton_, kGreyedOut);
    }
    if (refresh)
        drawItemSlots();
}

// Rebuilds icons and plates together. The icons have z 11 and so lie above the plates at z 4.
void WorkerDetails::drawItemSlots() {
    GxArray* effects = worker_->getWorkerModificator();
    discard(itemIconsNode_);
    itemIconsNode_ =
        addAt(dialogBox_, WorkerManager::getAllItemSpriteInArray(effects), firstItemSlot()).scale(0.25f).z(11);

    discard(itemSlots_);
    itemSlots_ = addAt(dialogBox_, GxNode::create(), firstItemSlot()).z(4);
    for (std::size_t index = 0; index < kItemSlots; ++index) {
        // A plate of 16 scaled by 0.65 is 10.4 wide, so steps of 12 leave gaps of 1.6.
        const auto slot = addPlate(itemSlots_, {16, 16}, kFieldColor, {12 * index, 0}, 4).scale(0.65f).opacity(200);
        // The effects fill the slots from the left, so their count is the index of the first free
        // one: with two effects the third plate blinks. When the slots are full, none does.
        if (index != effects->count())
            continue;
        constexpr GxColor3B kGreen{96, 200, 80};
        GxSpriteExt::makeSpriteBlink(slot.color(kGreen).attract(), kGxWhite, kGreen, 20, 0.3f);
        if (!Player::get()->isRunningTutorial())
            Player::get()->makeRotatingStarsForSprite(slot);
        addItemTap(slot);
    }
}

// The other buttons

void WorkerDetails::drawEvolveButton() {
    Player* player = Player::get();
    // A level-up calls this again, so the first test prevents a second button over the first.
    if (evolveButton_ || !isRookie() || isTimeUp() || !player->isTutorialFinished("workerDetails"))
        return;
    // Starts beyond the left screen edge and slides in over half a second.
    evolveButton_ = addSprite(this, "EvolveButton.png", ofScreen(-0.28f, 0.72f))
                        .shadow()
                        .run(GxEase::out(GxMoveTo::create(0.5f, ofScreen(0.12f, 0.72f)), 1));
    taps_.add(evolveButton_, &WorkerDetails::payToEvolve).withoutPress();
    const auto addLine = [this](const std::string& text, float fontSize, GxColor3B color, float y) {
        addLabel(evolveButton_, text, fontSize, ofParent(0.5f, y))
            .shrinkToWidth(evolveButton_->getContentSize().width - 12)
            .color(color)
            .shadow();
    };
    addLine(GxLocalize("lbl_worker_details_evolve"), 14, kGxWhite, 0.82f);
    addLine(GxLocalize("lbl_worker_details_into"), 8, {255, 236, 150}, 0.66f);
    addLine(GxLocalize("lbl_worker_details_engineer"), 14, {170, 240, 130}, 0.5f);
    addAt(evolveButton_, player->getLabelForRessources("cash", evolvePrice_), ofParent(0.63f, 0.22f))
        .scale(2)
        .color(kGxWhite);
    player->makeIsNewLabelForSprite(evolveButton_, "top", 1);
    // The cast drops any fraction of the discount. evolvePrice_ is the amount shown above,
    // evolveFullPrice_ goes to the discount display.
    if (evolveDiscount_ != 0) {
        player->makeDiscountCircleForSprite(evolveButton_, static_cast<int>(evolveDiscount_), "right");
        player->makeLimitedTimeOfferText(evolveButton_);
        player->makeDiscountedPriceForSprite(evolveButton_, evolveFullPrice_, "cash");
    }
}

// Built anew rather than recoloured, because canFuse_ decides about the tap as well as the look: a
// greyed button gets no tap at all.
void WorkerDetails::drawUpgradeButton() {
    discard(upgradeButton_);
    if (Player::get()->getCraftingMenu())
        return;
    upgradeButton_ = addSprite(this, "upgradeWorkersButton.png", ofScreen(0.12f, 0.68f));
    if (!canFuse_) {
        Placed(upgradeButton_.data()).color(kGreyedOut).opacity(200);
        return;
    }
    taps_.add(upgradeButton_, &WorkerDetails::validateUpgradeButton);
    if (!Player::get()->isTutorialFinished("fuseWorker"))
        addTutorialStars(upgradeButton_, centered(), 2);
}

// The recipe search runs only when the other conditions hold. The sprite is kept in no field, so
// hideButton leaves it on screen.
void WorkerDetails::drawCraftingButton() {
    if (!worker_->getBattleScene() && Player::get()->isTutorialFinished("workerCrafting") && canOpenCraftingMenu() &&
        WorkerCraftingManager::get()->searchRecipeForComponentData(workerData_)) {
        taps_
            .add(addSprite(this, "craftWorkersButton.png", ofScreen(0.12f, 0.32f)),
                 &WorkerDetails::validateCraftingButton)
            .asCloseButton();
    }
}

// Can be called repeatedly; a button that exists is kept.
void WorkerDetails::displayCloseButton() {
    if (closeButton_)
        return;
    closeButton_ = addSprite(dialogBox_, "closeButton.png", ofParent(1, 1) + GxPoint(-8, -8)).scale(kButtonScale);
    taps_.add(closeButton_, &WorkerDetails::exitMenu).asCloseButton().when([this] { return canExit(); });
}

void WorkerDetails::hideButton() {
    // The list holds pointers to the fields, so discard works on the fields themselves and not on
    // copies.
    for (GxWeakRef<GxSprite>* button : {&feedButton_, &itemButton_, &buyButton_, &evolveButton_, &upgradeButton_})
        discard(*button);
    discard(itemSlots_);
}

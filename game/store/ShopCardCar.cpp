/*
 * Builds the face of a product model's card. init first settles which catalogue entry to show,
 * whether it is locked and what it costs, because the drawing steps after it read locked_ and
 * price_. An open card then gets its name, price and perhaps a "new" label, while a locked one
 * gets a dark frame, a silhouette and a progress bar. A marker for a running quest or campaign can
 * go on either.
 */
#include "store/ShopCardCar.h"

#include "actions/GxActions.h"
#include "base/GxNumbers.h"
#include "brand/ReputationManager.h"
#include "campaigns/CampaignManager.h"
#include "events/EventManager.h"
#include "ext/GxLocalize.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "products/CarRenderer.h"
#include "quests/QuestManager.h"
#include "ui/Palette.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kFirstModel = 1;
// Prices from this amount on are written in short form; 9,999,999 is still written out in full.
constexpr int kShortenedFrom = 10'000'000;

/// A beginner who can't pay for his first product gets one card that asks for a single coin.
bool takeOneCoinOffer(int carIndex, int price) {
    constexpr const char* kOffer = "oneCarForOneCoins";
    Player& player = *Player::get();
    if (carIndex != kFirstModel || player.getGeneralCoinValue() >= price || player.isTutorialFinished("firstCar") ||
        player.isTutorialFinished(kOffer))
        return false;
    // Drawing the card uses up the offer, whether or not the player buys, so the next card shows
    // the listed price.
    player.finishTutorial(kOffer);
    return true;
}

bool isWantedByQuest(int model) {
    const QuestManager& quests = *QuestManager::get();
    return quests.questIsActive() && quests.checkIfIsQuestItemForConditionType(OBJECTIVE_TYPE::ProductsOfModel, model);
}

} // namespace

ShopCardCar* ShopCardCar::create(int carIndex) {
    return gxCreate<ShopCardCar>(carIndex);
}

bool ShopCardCar::init(int carIndex) {
    CarLockManager& catalogue = *CarLockManager::get();
    const RHDict models = catalogue.getAllCarData();
    // Number 999, if the catalogue lacks it, is drawn and tagged as model 1, while carIndex_ keeps
    // 999.
    const int entryIndex = models.hasObject(RHDict::getCarKey(carIndex)) ? carIndex : kFirstModel;
    const RHDict entry = models.getCarDictionary(entryIndex);
    carIndex_ = carIndex;
    // A model that has been built at least once stays open, even if the catalogue still calls it
    // locked.
    locked_ = catalogue.isCarIndexLocked(entryIndex) && catalogue.getNumberOfCarBuilt(entryIndex) == 0;
    readPrice(entry, entryIndex);
    setTag(entryIndex);

    addFrame();
    GxSpriteExt::makeShadowSprite(cardSprite_)->setPosition({3, -3});
    addBuyButton({std::floor(size_.width / 2), std::floor(0.17f * size_.height - 1)}, 50);
    initCarIcon(cardSprite_, entryIndex, entry.getInt("menuColorIndex"));
    addFigures();
    if (locked_) {
        addLockedFace(entryIndex);
    } else {
        addName(entry.getLocalizedString("Name"));
        addPrice();
        if (catalogue.getNumberOfCarBuilt(carIndex) == 0)
            Player::get()->makeIsNewLabelForSprite(cardSprite_, "top", 1);
    }
    if (isWantedByQuest(entryIndex))
        addQuestMarker();
    turnIn(-45);
    return true;
}

void ShopCardCar::readPrice(const RHDict& entry, int entryIndex) {
    const int listed = entry.getInt("PriceCoins");
    // The single coin of the offer replaces the listed price before the event's discount is
    // applied.
    price_ = CardPrice::of(takeOneCoinOffer(carIndex_, listed) ? 1 : listed, 0)
                 .discountedInWholeSteps(EventManager::get()->getDiscountForItemType("car", entryIndex));
}

void ShopCardCar::initCarIcon(GxSprite* frame, int carIndex, int colorIndex) {
    carIcon_ = CarRenderer::get()->renderAvatarOfCar(frame, carIndex, colorIndex, false, false);
    // The renderer may give no picture. The card then goes without an icon, and addLockedFace
    // checks for that as well.
    if (!carIcon_)
        return;
    carIcon_->setPosition(size_.center() - GxPoint{0, 10});
    carIcon_->setScale(getScaleFactor());
}

void ShopCardCar::addName(const std::string& name) {
    const auto [first, second] = splitName(name);
    addNameLines(first, second, 9);
}

/// The work that the model takes, and how it performs. A locked card only tells the second.
void ShopCardCar::addFigures() {
    const CarLockManager& catalogue = *CarLockManager::get();
    const auto add = [this](HDLabelTTF* label, float rise) {
        // On a frame of 108 by 150 the labels end at x 80. On an open card they stand at heights
        // 113 and 97; a locked card has just the second figure, at 112. The right anchor keeps
        // numbers of different length flush.
        const GxPoint place(std::floor(0.8f * size_.width - 6), std::floor(0.75f * size_.height + rise));
        addAt(cardSprite_, label, place).scale(1).anchor(1, 0.5f).z(10);
    };
    if (!locked_)
        add(catalogue.getWpLabel(carIndex_), 1);
    add(catalogue.getPerformanceLabel(carIndex_), locked_ ? 0 : -15);
}

void ShopCardCar::addPrice() {
    const int coins = price_.coins;
    HDLabelTTF* label = writeOnBuyButton(
        coins >= kShortenedFrom ? Player::get()->getLocalizedBigValueStringString(static_cast<float>(coins))->getText()
                                : ReputationManager::returnAmericanString(std::to_string(coins)));
    addSprite(label, "coinSymbol.png", {0, 0}).anchor(1.2f, 0).z(-1);
    addDiscountMarks("right");
    strikeOutOldPrice(label);
}

HDLabelTTF* ShopCardCar::writeOnBuyButton(const std::string& text) {
    // Emptying the button first lets a picker replace the price with its own caption. Whatever
    // hung on the old label, such as the coin or the struck-out price, goes with it.
    buyButton_->removeAllChildren();
    GxSpriteExt::makeShadowSprite(buyButton_)->setOpacity(150);
    return addLabel(buyButton_, text, 10, ofParent(0.55f, 0.5f)).scale(0.5f).z(500).shadow();
}

void ShopCardCar::addLockedFace(int entryIndex) {
    const float innerWidth = size_.width - 16;
    cardSprite_->setColor(kLockedCardColor);
    // The button turns invisible but stays in place, so code that uses buyButton_ still finds a
    // node.
    buyButton_->setOpacity(0);
    buyButton_->removeAllChildren();
    addLabel(cardSprite_, GxLocalize("msg_locked"), 16, ofParent(0.5f, 0.86f) + GxPoint{0, 2})
        .shrinkToWidth(innerWidth)
        .color(kTitleColor)
        .opacity(200);
    if (carIcon_) {
        carIcon_->setColor(kGxBlack);
        carIcon_->setOpacity(80);
        addLabel(carIcon_, "?", 24, ofParent(0.55f, 0.45f));
    }

    const float progress = CarLockManager::get()->getCurrentCompletitionPercentage(entryIndex);
    GxSprite* track =
        addSprite(cardSprite_, "loadBarBack.png", ofParent(0.5f, 0.13f)).scale(2).shrinkToWidth(innerWidth);
    GxSprite* fill = addSprite(track, "loadBar.png", {0, 0}).anchor(0, 0);
    const GxSize full = fill->getContentSize();
    // Crops the picture instead of stretching it. With a bar 80 wide, a progress of 25 shows 20
    // points and one of 130 is held at 100, the full 80. Anchored at its left end, the bar fills
    // towards the right.
    fill->setTextureRect({0, 0, full.width * std::clamp(gxSaturatedInt(progress), 0, 100) / 100, full.height});
    addLabel(track, GxLocalize("msg_progress"), 8, ofParent(0, 1) + GxPoint{2, 0})
        .scale(0.5f)
        .anchor(0, 0)
        .color({200, 239, 254})
        .shadow();
}

void ShopCardCar::addQuestMarker() {
    CampaignManager& campaigns = *CampaignManager::get();
    // A paused campaign does not count, and the marker then speaks of a quest.
    const bool isForCampaign = campaigns.isCampaignStarted() && !campaigns.isCampaignPaused();
    GxAction* blink = GxSequence::create({GxTintTo::create(0.5f, kBrightGreen), GxTintTo::create(0.5f, kGxWhite)});
    addLabel(cardSprite_, GxLocalize(isForCampaign ? "msg_event_upper" : "msg_quest_upper"), 8, ofParent(0.5f, -0.1f))
        .run(GxRepeatForever::create(blink));
}

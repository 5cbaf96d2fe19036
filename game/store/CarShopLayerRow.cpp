/*
 * Fills the shop's row with cards from cardQueue_, one descriptor per update(), scrolls the row
 * under the finger and turns touches into selections. What needs no finger event runs from
 * update(): loading, clamping the scroll position, refreshing the collect-all button and watching
 * for a long press. A touch goes from onTouchBegan, which notes the pressed card and the time,
 * through onTouchMoved, which lets go of the card once the touch is a drag, to onTouchEnded, which
 * selects nothing if a long press has already opened the details. Positions are set through
 * scrollTo, so that lastCard_ follows them.
 */
#include "store/CarShopLayer.h"

#include "audio/GxAudio.h"
#include "collection/CarDetailsBox.h"
#include "collection/DetailBoxBuilder.h"
#include "events/EventManager.h"
#include "ext/RHArray.h"
#include "gacha/GachaManager.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "scene/GxTouchDispatcher.h"
#include "store/CardRow.h"
#include "store/ShopCardBuilder.h"
#include "store/ShopCardCar.h"
#include "store/ShopCardCash.h"
#include "store/ShopCardChest.h"
#include "store/ShopCardCoins.h"
#include "store/ShopCardCommercial.h"
#include "store/ShopCardDonuts.h"
#include "store/ShopCardFuel.h"
#include "store/ShopCardGacha.h"
#include "store/ShopCardMystery.h"
#include "store/ShopCardUpgrades.h"
#include "store/ShopCardWorker.h"
#include "ui/CategorySelectionBox.h"
#include "ui/Layout.h"
#include "ui/Rest.h"

#include <algorithm>

namespace {

// Stands for a descriptor without "cardIndexWithinType".
constexpr int kNoIndex = -1;
/// After the player's own cards and the two offers.
constexpr int kRecruitCardOffset = 2;
constexpr double kLongPressSeconds = 1.3;
constexpr int kDetailBoxZ = 200;

// The row moves faster than the finger, and faster still along the bottom of the screen.
constexpr float kLeftmostDragX = 150;
// Measured upwards from the lower edge.
constexpr float kFastLaneTop = 100;
constexpr float kScrollSpeed = 2;
constexpr float kFastScrollSpeed = 5;

ShopCardInterface* createMysteryCard(const RHDict& descriptor, int place) {
    ShopCardMystery* card = ShopCardMystery::createForRecord(descriptor);
    if (!card)
        return nullptr;
    card->setIndexInsideMysteryCardPool(place);
    card->checkIsRevealed();
    // Places count from 0, so with five cards in the pool the recruit card is the one at place 7,
    // after five pool cards and two offers.
    if (place == RHArray(Player::get()->getMysteryCardPool()).count() + kRecruitCardOffset)
        card->setAsRecruitNewPlayer();
    return card;
}

ShopCardInterface* createGachaCard(const RHDict& data) {
    const std::string name = data.getString("gachaName");
    ShopCardGacha* card = ShopCardGacha::create(GachaManager::get()->getGachaForName(name));
    // The null still goes back to loadNextCard, which skips the descriptor.
    if (!card)
        gxLog("Unable to load gacha card : %s", name.c_str());
    return card;
}

template <class Card>
ShopCardInterface* createLogged(const char* kind, int index) {
    // The two lines bracket the creation, so a START without its END in the log points to a card
    // whose creation didn't return.
    gxLog("START LOAD %s CARD %i", kind, index);
    Card* card = Card::create(index);
    gxLog("END LOAD %s CARD %i", kind, index);
    return card;
}

/// Null when the descriptor makes none.
ShopCardInterface* createCard(const RHDict& descriptor, int place) {
    // The fallback matters to worker cards: without an index they are built from their own data
    // instead. The other kinds that take an index get -1 as it is.
    const int index = descriptor.getInt("cardIndexWithinType", kNoIndex);
    switch (descriptor.getInt("cardType")) {
    case kModelCard:
        return ShopCardBuilder::get()->createShopCardCar(index);
    case kMysteryCard:
        return createMysteryCard(descriptor, place);
    case kWorkerCard:
        return index != kNoIndex ? ShopCardWorker::create(index)
                                 : ShopCardWorker::create(descriptor.getDictionary("cardWithinData"));
    case kDonutsCard:
        return ShopCardDonuts::create(index);
    case kCoinsCard:
        return ShopCardCoins::create(index);
    case kCashCard:
        return ShopCardCash::create(index);
    case kBuildingCard:
        return createLogged<ShopCardCommercial>("SHOP", index);
    case kUpgradeCard:
        return createLogged<ShopCardUpgrades>("ShopCardUpgrades", index);
    case kFuelCard:
        gxLog("START TO LOAD SHOP CARD FUEL");
        return ShopCardFuel::create(index);
    case kChestCard:
        gxLog("START TO LOAD SHOP CARD CHEST");
        return ShopCardChest::create(index);
    case kGachaCard:
        return createGachaCard(descriptor.getDictionary("cardWithinData"));
    default:
        return nullptr;
    }
}

} // namespace

void CarShopLayer::update(float) {
    loadNextCard();
    scrollTo(keepInRow(getScrollPosition())); // It may have lost cards.
    if (collectAllButton_)
        updateCollectAllButton();
    checkLongPress();
}

// One card per call spreads the cost of building a long row over many updates.
void CarShopLayer::loadNextCard() {
    if (nextCardIndex_ >= static_cast<int>(cardQueue_.size()))
        return;
    // Moves on before the card is made, so that a descriptor that makes none is skipped and not
    // tried again at each update.
    const int place = nextCardIndex_++;
    const RHDict descriptor = cardQueue_[place];
    ShopCardInterface* card = createCard(descriptor, place);
    if (!card)
        return;
    const int type = descriptor.getInt("cardType");
    // Gacha cards go by the mystery tag, so updateShopCard treats them like mystery cards.
    card->setTag(type == kGachaCard ? kMysteryCard : type);
    rowNode_->add(card, ShopCardInterface::kPitch * ShopCardInterface::getScaleFactor());
}

// While cards are still loading the whole queue counts, so the player can scroll ahead; afterwards
// only the cards that were really made count. On a screen 480 wide, with a pitch of 100 and ten
// cards, x can go down to 240 - 1055 = -815. The upper limit is applied last, so a row too short
// to scroll stays at kScrollStartX.
float CarShopLayer::keepInRow(float x) const {
    const int queued = static_cast<int>(cardQueue_.size());
    const int cards = nextCardIndex_ < queued ? queued : rowNode_->getCardCount();
    const float pitch = ShopCardInterface::kPitch * ShopCardInterface::getScaleFactor();
    const float showsLast = screenSize().width / 2 - (cards + 0.55f) * pitch;
    return std::min(std::max(x, showsLast), kScrollStartX);
}

float CarShopLayer::getScrollPosition() const {
    return scrollNode_->getPosition().x;
}

void CarShopLayer::scrollTo(float x) {
    scrollNode_->setPositionX(x);
    updateCardIndexOnScreen();
}

void CarShopLayer::updateCardIndexOnScreen() {
    lastCard_ = rowNode_->findLastCardOnScreen();
}

void CarShopLayer::updateShopCard(int) {
    for (ShopCardInterface* card : rowNode_->getCards()) {
        const bool isConcerned = card->getTag() == kCoinsCard || card->getTag() == kMysteryCard;
        // A selection may empty the row. The loop runs over a copy, and cards that have lost their
        // parent are passed over.
        if (isConcerned && card->getParent() && !card->isItemLocked())
            card->hasBeenSelected(this);
    }
}

void CarShopLayer::showNewPrices() {
    // These tabs have no price in the game's money, or cards in motion.
    if (getShownCategory() == kCashCategory || getShownCategory() == kMysteryCardsCategory)
        return;
    // Read before the reload and put back after it, so that the player stays at the same place.
    // The next update() clamps it should the row have become shorter.
    const float position = getScrollPosition();
    callLoadNewCategory();
    scrollTo(position);
    letRest(rowNode_); // The finger may be on a card that was cheaper.
}

void CarShopLayer::collectAllMysteryCard() {
    EventManager::get()->collectAllMysteryCard();
    discard(collectAllButton_);
    callLoadNewCategory();
}

// Touches

bool CarShopLayer::onTouchBegan(const GxTouch& touch) {
    // A touch that belongs to the category box is refused before it can highlight a card or
    // restart the press time.
    if (!acceptsTouches() || categoryBox_->doesTakeTouch(touch))
        return false;
    wasLongPress_ = false;
    pressedCard_ = rowNode_->highlightCardAt(touch);
    pressTime_ = PlatformInterface::getCurrentTime();
    return true;
}

void CarShopLayer::onTouchMoved(const GxTouch& touch) {
    if (!acceptsTouches())
        return;
    // Without a pressed card checkLongPress does nothing, so scrolling slowly can't open the
    // details.
    if (GxTouchDispatcher::get()->isDrag())
        letGoOfCard();
    if (touch.location.x <= kLeftmostDragX)
        return;
    // A finger that moves 10 points scrolls the row by 20, or by 50 at a height of 100 or less.
    const float speed = touch.location.y > kFastLaneTop ? kScrollSpeed : kFastScrollSpeed;
    scrollTo(keepInRow(getScrollPosition() + speed * touch.getDelta().x));
}

/// A model's card that is held still opens its details.
void CarShopLayer::checkLongPress() {
    // The cast gives null both for no card and for a card of another kind.
    const auto* card = dynamic_cast<ShopCardCar*>(pressedCard_.data());
    if (!card || !card->getParent() || !acceptsTouches())
        return;
    // A press that began at 10.0 opens the box at the first update from 11.3 on, unless the car is
    // locked.
    if (PlatformInterface::getCurrentTime() - pressTime_ < kLongPressSeconds ||
        CarLockManager::get()->isCarIndexLocked(card->getCarIndex()))
        return;
    // Forgets the pressed card before the box opens, or the next update() would open another. The
    // flag below makes onTouchEnded ignore the release of the same finger.
    letGoOfCard();
    wasLongPress_ = true;
    addChild(DetailBoxBuilder::get()->createCarDetailBox(card->getCarIndex()), kDetailBoxZ);
}

void CarShopLayer::letGoOfCard() {
    pressedCard_ = nullptr;
    rowNode_->clearHighlight();
}

void CarShopLayer::onTouchEnded(const GxTouch& touch) {
    // Comes before the checks, so that the highlight goes even when the touch is otherwise
    // ignored.
    letGoOfCard();
    if (!acceptsTouches() || wasLongPress_)
        return;
    if (GxSpriteExt::doStandardCheck(collectAllButton_, touch) && !isResting(collectAllButton_))
        GxSpriteExt::validateButton(collectAllButton_, this, &CarShopLayer::collectAllMysteryCard);
    tapButtons(touch);
    tapCards(touch);
}

void CarShopLayer::tapButtons(const GxTouch& touch) {
    // With no videos left the button shows a countdown, and a tap on it does nothing.
    if (GxSpriteExt::doStandardCheck(rewardedButton_, touch) && Player::get()->getAvailableRewardedVideos() > 0) {
        GxAudio::get()->playEffect("click.mp3", /*loop*/ false, /*pitch*/ 1, /*pan*/ 0.5f, /*gain*/ 0.5f);
        GxSpriteExt::pressButton(rewardedButton_, [] { Player::get()->watchRewardedVideo(); });
    }
}

/// A locked card is selected too, so that it can tell why it is locked.
void CarShopLayer::tapCards(const GxTouch& touch) {
    // showNewPrices lets the row rest, so that a tap meant for the old price doesn't buy at the
    // new one.
    if (isResting(rowNode_))
        return;
    for (ShopCardInterface* card : rowNode_->getCards()) {
        if (!card->getParent() || !GxSpriteExt::doStandardCheck(card->getCardSprite(), touch))
            continue;
        // A locked card needn't be in reach and doesn't end the search; an unlocked one must be,
        // and does.
        if (card->isItemLocked()) {
            card->hasBeenSelected(this);
        } else if (rowNode_->isInReach(card)) {
            // Stored before the selection, which may empty the row.
            if (card->getTag() == kModelCard)
                Player::get()->setLastShopX(getScrollPosition());
            card->hasBeenSelected(this);
            return;
        }
    }
}

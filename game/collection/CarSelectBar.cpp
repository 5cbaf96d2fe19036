/*
 * Shows a strip of cards and hands the tapped model to the race or breeding window given to
 * setSender. init turns both kinds of list into one queue of dictionaries; loadNextCard takes from
 * its front, and addCard gives each card the next place and a tap action. validateCard sets
 * hasChosen_, which blocks further taps and tells exitMenu not to leave the race. setSender moves
 * the close button for a race, so the button must exist by then.
 */
#include "collection/CarSelectBar.h"

#include "actions/GxActions.h"
#include "collection/BreedingWindow.h"
#include "factory/LayerBuilder.h"
#include "player/Player.h"
#include "racing/DragRacing.h"
#include "store/ShopCardBuilder.h"
#include "store/ShopCardCar.h"
#include "store/ShopCardCash.h"
#include "store/ShopCardDonuts.h"
#include "store/ShopCardFuel.h"
#include "store/ShopCardMystery.h"
#include "ui/Layout.h"
#include "ui/RHCloseButton.h"

#include <algorithm>

namespace {

constexpr int kTouchPriority = -100;
constexpr float kStripHeight = 160;
/// The others follow, one a frame.
constexpr int kCardsAtOnce = 5;
constexpr int kLockedWindowTag = 512;

bool isModel(const RHDict& entry) {
    return entry.hasObject("carIndex");
}

} // namespace

CarSelectBar* CarSelectBar::create(GxArray* modelIndices, const std::string&, GxCallFunc* onExit) {
    return gxCreate<CarSelectBar>(modelIndices, onExit, /*forTournament*/ false);
}

CarSelectBar* CarSelectBar::createForRaceTournament(GxArray* entries, const std::string&, GxCallFunc* onExit) {
    return gxCreate<CarSelectBar>(entries, onExit, /*forTournament*/ true);
}

CarSelectBar::CarSelectBar() : PopupWindow(kTouchPriority) {}
CarSelectBar::~CarSelectBar() = default;

bool CarSelectBar::init(GxArray* list, GxCallFunc* onExit, bool forTournament) {
    onExit_ = onExit;
    isTournament_ = forTournament;
    const RHArray entries = list;
    for (int i = 0; i < entries.count(); ++i) {
        entries_.emplace_back(forTournament ? entries.getDictionaryAt(i) : RHDict::create());
        if (!forTournament)
            entries_.back().setInt("carIndex", entries.getIntAt(i));
    }
    // The partition is stable, so models and store cards each keep the order of the given list.
    std::stable_partition(entries_.begin(), entries_.end(), isModel);

    strip_ = addBand(this, {screenSize().width, kStripHeight}, kStripColor, ofScreen(0.5f, 0.5f)).opacity(220).z(10);
    scrollNode_ = addAt(strip_, GxNode::create(), {0, 0});
    schedule(&CarSelectBar::loadNextCard);
    for (int i = 0; i < kCardsAtOnce; ++i)
        loadNextCard();
    // A short list is already complete here and can be centred. With four entries, the fifth call
    // above has also stopped the schedule.
    if (entries_.empty())
        scrollTo(0);
    if (forTournament)
        displayCloseButton();
    return true;
}

void CarSelectBar::loadNextCard() {
    if (entries_.empty())
        return unschedule(&CarSelectBar::loadNextCard);
    const RHDict entry = entries_.front();
    // Taken out before the card is made, so an entry that yields no card is dropped instead of
    // holding up the queue.
    entries_.pop_front();
    if (!isModel(entry))
        return addStoreCards(entry);
    if (ShopCardCar* card = ShopCardBuilder::get()->createShopCardCar(entry.getInt("carIndex"))) {
        isTournament_ ? card->setSelectModeForDic(entry) : card->setSelectMode();
        addCard(card, [this, card] { validateCard(card); });
    }
}

void CarSelectBar::addStoreCards(const RHDict& entry) {
    const auto offer = [&](const char* key, auto create) {
        // An entry may hold several of these keys; each one can give a card of its own.
        if (ShopCardInterface* card = entry.hasObject(key) ? create(entry.getInt(key)) : nullptr)
            addCard(card, [this, card] { card->hasBeenSelected(this); });
    };
    offer("donutsIndex", ShopCardDonuts::create);
    offer("mysteryCardIndex", [](int index) { return ShopCardBuilder::get()->createShopCardMystery(index); });
    offer("cashCardIndex", ShopCardCash::create);
    offer("fuelIndex", ShopCardFuel::create);
}

void CarSelectBar::scrollTo(float x) {
    const std::vector<GxPointer<GxNode>> cards = scrollNode_->getChildren();
    if (cards.empty())
        return;
    // The position at which the last card is as far from the right edge as the first is from the
    // left. Cards at 57 to 1002 on a 480 screen give -579, so x stays between -579 and 0. Cards at
    // 57 to 267 give 156, and half of it, 78, centres them.
    const float showsLast = screenSize().width - cards.front()->getPosition().x - cards.back()->getPosition().x;
    scrollNode_->setPositionX(showsLast >= 0 ? showsLast / 2 : std::clamp(x, showsLast, 0.0f));
}

void CarSelectBar::addCard(ShopCardInterface* card, TapTargets::Action action) {
    // Cards 100 wide stand at 57, 162 and 267, which leaves 5 between neighbours.
    addAt(scrollNode_, card, {card->getTextureWidth() * (0.57f + 1.05f * nextSlot_++), kStripHeight / 2});
    taps_.add(card->getCardSprite(), std::move(action)).withoutPress();
}

void CarSelectBar::setSender(GxObject* sender) {
    sender_ = sender;
    if (closeButton_ && dynamic_cast<DragRacing*>(sender)) {
        closeButton_->setScale(2);
        closeButton_->setPosition({screenSize().width - 24, kStripHeight + 56});
    }
}

void CarSelectBar::setBlackBgOpacity(float opacity) {
    // The clamp comes before the cast, as a float outside a byte's range has no defined
    // conversion.
    strip_->setOpacity(static_cast<std::uint8_t>(std::clamp(opacity, 0.0f, 255.0f)));
}

void CarSelectBar::displayCloseButton() {
    closeButton_ = addAt(strip_, RHCloseButton::create(this, kTouchPriority), ofParent(1, 1) + GxPoint(-16, 24));
    if (closeButton_)
        closeButton_->setTouchPredicate([this](const GxTouch&) { return acceptsTouches() && !hasChosen_; });
}

void CarSelectBar::onTouchMoved(const GxTouch& touch) {
    scrollTo(scrollNode_->getPosition().x + touch.getDelta().x);
}

void CarSelectBar::onTouchEnded(const GxTouch& touch) {
    if (!hasChosen_)
        taps_.tap(touch);
}

void CarSelectBar::validateCard(ShopCardCar* card) {
    const int model = card->getCarIndex();
    if (card->isLocked()) {
        // The tag tells whether the window is already open, so repeated taps don't stack a second
        // one.
        if (!getChildByTag(kLockedWindowTag))
            addChild(LayerBuilder::get()->createCarIsLocked(model), 100, kLockedWindowTag);
        return;
    }
    if (isTournament_ && !card->canPayPrice())
        return;
    // Set before the bar closes, as exitMenu leaves the race when nothing is chosen.
    hasChosen_ = true;
    if (auto* race = dynamic_cast<DragRacing*>(sender_.data()))
        race->selectPlayerCar(model);
    if (auto* breeding = dynamic_cast<BreedingWindow*>(sender_.data())) {
        locker_.unlock();
        breeding->assignCarIndex(model);
    }
    GxSpriteExt::pressButton(card->getCardSprite(), [this] { exitMenu(); });
}

void CarSelectBar::exitMenu() {
    if (!getParent())
        return;
    // The calls below may drop the last other reference, and sender_ and hasChosen_ are still read
    // after PopupWindow::exitMenu.
    const GxPointer<CarSelectBar> keptAlive = this;
    if (auto* breeding = dynamic_cast<BreedingWindow*>(sender_.data()))
        breeding->cancelCarSelection();
    if (onExit_)
        onExit_->update(1);
    PopupWindow::exitMenu();
    if (auto* race = dynamic_cast<DragRacing*>(sender_.data()); race && !hasChosen_)
        race->exitMenu();
}

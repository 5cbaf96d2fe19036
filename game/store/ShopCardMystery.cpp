/*
 * Builds mystery cards for the store and the shortage popup and carries a tap on one through to
 * its result. A card is either an offer, with cardCount_ above 0, or one of the player's own,
 * whose record_ is a dictionary in the player's pool. hasBeenSelected chooses the step from that
 * state: an offer is paid for, a face-down card flips, a revealed one is collected. A pool card
 * needs its position set before checkIsRevealed, which reads the record. The tap also stores the
 * menu in menu_, so that refreshMenu or collect can reload or leave the screen afterwards.
 */
#include "store/ShopCardMystery.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "events/EventManager.h"
#include "ext/GxAfter.h"
#include "ext/GxCallLambda.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "ext/GxParticleEffects.h"
#include "ext/RHArray.h"
#include "factory/JumpingText.h"
#include "graphics/GxSpriteFrameCache.h"
#include "player/MarkTags.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"
#include "store/CarShopLayer.h"
#include "store/NeedThisItem.h"
#include "store/ShopCardBuilder.h"
#include "ui/GUILevelLocker.h"
#include "ui/Rest.h"

#include <algorithm>
#include <map>

namespace {

using Kind = MysteryReward::Kind;
using Need = NeedThisItem::Need;

constexpr int kPriceOfOne = 5;
// Six single cards would cost 30, so this offer takes off 5.
constexpr int kPriceOfSix = 25;
/// One card is free each time the number of bought ones passes a multiple of this.
constexpr int kExtraCardPeriod = 30;
constexpr float kJackpotGrowth = 1.05f;
constexpr int kLargestJackpot = 100'000;

constexpr const char* kPlainBack = "mysteryCard";
constexpr int kBackFrames = 4;
// With four frames the back repeats every 0.4 seconds.
constexpr float kSecondsPerBackFrame = 0.1f;
constexpr float kSecondsOfFlip = 3;
constexpr GxColor3B kExtraCardColor{255, 192, 0};

// The value is the "ModelType" a card's definition must have to serve the need. A need without an
// entry here is never helped by a card, so createForNeed goes on to a face-down one.
const std::map<Need, std::string> kKindsForNeeds = {
    {Need::Donuts, "freeDonut"},    {Need::Worker, "freeWorker"}, {Need::Coins, "freeCoin"}, {Need::Model, "freeCar"},
    {Need::Parking, "freeParking"}, {Need::Cash, "freeCash"},     {Need::Fuel, "freeFuel"},
};

RHArray pool() {
    return Player::get()->getMysteryCardPool();
}

/// -1 when no record fits.
template <class Test>
int findInPool(Test fits) {
    for (int position = 0; position < pool().count(); ++position) {
        if (fits(pool().getDictionaryExAt(position)))
            return position;
    }
    return -1;
}

// The end() test has to come first, because a need outside the map has no text to compare with. A
// record without an index of its own doesn't count, even when it embeds a definition, and neither
// does a card that is still face down.
bool helpsWith(Need need, const RHDict& record) {
    const auto wanted = kKindsForNeeds.find(need);
    return wanted != kKindsForNeeds.end() && record.hasObject(MysteryReward::kIndexKey) &&
           record.getBool(MysteryReward::kRevealedKey) &&
           MysteryReward::ofRecord(record).definition.getString("ModelType") == wanted->second;
}

// Stays between 0 and 29: after 67 bought cards it is 7. Both the progress label and the check for
// the free card rest on it.
int boughtSinceExtraCard() {
    return Player::get()->getMysteryCardBought() % kExtraCardPeriod;
}

// An empty text means that there is no plain gain to show; showGainAbove tests for that.
struct Gain {
    std::string text;
    const char* icon = "";
};

// Kinds that aren't listed, such as Consequence or Car, yield an empty text. The amount is
// formatted ahead of the switch because five kinds share it.
Gain gainOf(const MysteryReward& reward) {
    const std::string amount = gxFormatText("+%'i", reward.value);
    switch (reward.kind) {
    case Kind::Coins:
        return {amount, "coinSymbol.png"};
    case Kind::Cash:
        return {amount, "cashSymbol.png"};
    case Kind::Xp:
        return {amount, "xpSymbol.png"};
    case Kind::Donuts:
        return {amount, "donutSymbol.png"};
    case Kind::Fuel:
        return {amount, "fuelSymbol.png"};
    case Kind::Part:
        return {gxFormat("+ 1 %s", GxLocalize("msg_part").c_str())};
    case Kind::Items:
        return {gxFormat("+%i %s", reward.value, GxLocalize(reward.value == 1 ? "msg_item" : "msg_items").c_str())};
    case Kind::Skill:
        return {GxLocalize("msg_shop_mystery_skill")};
    default:
        return {};
    }
}

// For these kinds collect() leaves the menu altogether, whereas for others it reloads the screen
// the card was on.
bool happensInFactory(Kind kind) {
    return kind == Kind::Car || kind == Kind::GoldenShower || kind == Kind::Zombies;
}

} // namespace

// ---- Making one

ShopCardMystery* ShopCardMystery::create(int index) {
    return gxCreate<ShopCardMystery>(index);
}

ShopCardMystery* ShopCardMystery::create(GxDictionary* definition) {
    return gxCreate<ShopCardMystery>(definition);
}

ShopCardMystery* ShopCardMystery::createForRecord(const RHDict& record) {
    ShopCardBuilder& builder = *ShopCardBuilder::get();
    // The index wins if a record holds both; the embedded definition is used only without one.
    if (record.hasObject(MysteryReward::kIndexKey))
        return builder.createShopCardMystery(record.getInt(MysteryReward::kIndexKey));
    return record.hasDictionary("cardWithinData")
               ? builder.createShopCardMystery(record.getDictionary("cardWithinData"))
               : nullptr;
}

// Both searches run over the whole pool before either result is used, so a helpful card at
// position 4 beats a face-down one at position 0. With neither, the position is -1, and the
// one-card offer depends on the pool answering that with an entry that has no keys, for which
// createForRecord returns null.
ShopCardMystery* ShopCardMystery::createForNeed(int needType) {
    const int helpful = findInPool([&](const RHDict& record) { return helpsWith(Need(needType), record); });
    // Face down here means that the key is absent, not that its value is 0.
    const int faceDown =
        findInPool([](const RHDict& record) { return !record.hasObject(MysteryReward::kRevealedKey); });
    const int position = helpful >= 0 ? helpful : faceDown;
    ShopCardMystery* card = createForRecord(pool().getDictionaryExAt(position));
    if (!card)
        return ShopCardBuilder::get()->createShopCardMystery(kOneCardOffer);
    // The badge with the number of unrevealed cards belongs only to a face-down card, not to a
    // helpful one or the offer.
    if (helpful < 0 && faceDown >= 0)
        Player::get()->makeNotificationSpriteForSprite(card->cardSprite_,
                                                       Player::get()->getNumberOfUnrevealedMysteryCard(), false);
    // The order matters: this call binds record_, and checkIsRevealed reads it to choose between
    // face and back.
    card->setIndexInsideMysteryCardPool(position);
    card->checkIsRevealed();
    return card;
}

// An index above 0 gets only the back and the sparkles here. Its cardData_ stays null until the
// reveal, so the back is the plain one. The back has to come before offer(), whose labels hang on
// cardSprite_ and are fitted to size_.
bool ShopCardMystery::init(int index) {
    mysteryCardIndex_ = index;
    addBack(2 * getScaleFactor());
    addSparkles();
    if (index == kOneCardOffer)
        offer(1, kPriceOfOne);
    else if (index == kSixCardOffer)
        offer(6, kPriceOfSix);
    return true;
}

bool ShopCardMystery::init(GxDictionary* definition) {
    // Any index above 0 would do to make checkIsRevealed treat this as a card and not an offer.
    // The definition itself comes from cardData_, which the reveal leaves alone when it is already
    // set.
    mysteryCardIndex_ = 1;
    // Must precede addBack, which takes the name of the frames from this definition.
    cardData_ = definition;
    addBack(2);
    addAt(this, GxParticleSparkles::create(), {0, 0}).scale(4).z(10);
    return true;
}

// The position is only right at the time of the call: once an earlier record is removed, position
// 3 has become 2. Later steps therefore go by record_, which still names the same dictionary.
void ShopCardMystery::setIndexInsideMysteryCardPool(int position) {
    indexInsideMysteryCardPool_ = position;
    record_ = pool().getDictionaryAt(position);
}

void ShopCardMystery::checkIsRevealed() {
    // The two offers have the indices 0 and -1, and no record to consult.
    if (mysteryCardIndex_ <= 0)
        return;
    if (record_.getInt(MysteryReward::kRevealedKey) != 0)
        changeTextureToRevealTexture();
    else
        cardSprite_->setColor(cardData_.getColor3B("color", kGxWhite));
}

// ---- The back

void ShopCardMystery::addBack(float scale) {
    // The sheet has to be loaded before getBackFrameName looks for frames in the cache.
    DiskDataManager::addSpriteFramesWithEncryptedFile("mysteryCardAnimation.plist");
    setFrame(GxSprite::createOrEmpty(getBackFrameName(1)), scale, 1, 15);
    turnIn();
    schedule(&ShopCardMystery::updateAnim, kSecondsPerBackFrame);
}

/// A back that isn't shipped gives way to the plain one.
std::string ShopCardMystery::getBackFrameName(int number) const {
    // With "gfx" set to "abc", number 2 asks for "abc2.png" and falls back to "mysteryCard2.png".
    // The choice is made for each frame anew, so a set that lacks one frame shows the plain back
    // just for that one.
    const std::string own = gxFormat("%s%i.png", cardData_.getString("gfx").c_str(), number);
    return cardData_.hasObject("gfx") && GxSpriteFrameCache::get()->spriteFrameByName(own)
               ? own
               : gxFormat("%s%i.png", kPlainBack, number);
}

void ShopCardMystery::updateAnim() {
    // Runs 1, 2, 3, 4 and then 1 again. The field starts at 0, so the first tick shows frame 1.
    animationFrame_ = animationFrame_ % kBackFrames + 1;
    // If even the plain frame is absent, the picture stays as it was until the next tick.
    if (GxSpriteFrame* frame = GxSpriteFrameCache::get()->spriteFrameByName(getBackFrameName(animationFrame_)))
        cardSprite_->setDisplayFrame(frame);
}

void ShopCardMystery::stopAnim() {
    unschedule(&ShopCardMystery::updateAnim);
}

// ---- Taps

void ShopCardMystery::displayConfirmationButtonWithSender(GxNode* sender, GxMethod<GxObject*> selector) {
    cardSprite_->removeChildByTag(MarkTags::kBadge);
    // A card without a buy button has nothing to confirm, so the tap acts at once, with the menu
    // the card already holds.
    if (buyButton_)
        ShopCard::displayConfirmationButtonWithSender(sender, selector);
    else
        hasBeenSelected(menu_);
}

bool ShopCardMystery::hasBeenSelected(RHMenuInterface* menu) {
    // Only offers are held back while the store rests; the player's own cards still answer.
    if (cardCount_ > 0 && isResting(dynamic_cast<CarShopLayer*>(menu)))
        return false; // It has slid to where a card was collected.
    menu_ = menu;
    // Has to be tested before the count, because the recruit card is made from an offer and still
    // has cardCount_ above 0. In the other order a tap on it would charge the player.
    if (isRecruitNewPlayer_)
        GameManager::get()->displayReferalCode();
    else if (cardCount_ > 0)
        buy();
    else if (isRevealed_)
        collect();
    else if (!revealStarted_)
        flip();
    return false;
}

void ShopCardMystery::refreshMenu(bool keepScrollPosition) {
    // Reloading the store or leaving the popup can drop the last other reference to this card
    // while the method is still running.
    const GxPointer<ShopCardMystery> self = this;
    // Clearing menu_ makes a second call do nothing until another tap sets it again; both casts
    // below then give null.
    RHMenuInterface* menu = std::exchange(menu_, nullptr);
    if (auto* store = dynamic_cast<CarShopLayer*>(menu)) {
        // Read before the reload and put back after it, so that collecting a card far down the
        // list doesn't throw the player back to the start.
        const float position = store->getScrollPosition();
        store->callLoadNewCategory();
        if (keepScrollPosition)
            store->scrollTo(position);
        letRest(store);
    } else if (auto* popup = dynamic_cast<NeedThisItem*>(menu)) {
        // The card leaves the popup, and the popup forgets it, before displayFirstCard looks for
        // the next one to show.
        removeFromParent();
        popup->setCardToDisplay(nullptr);
        popup->displayFirstCard();
    }
}

// ---- An offer

void ShopCardMystery::offer(int cardCount, int priceInCash) {
    // A count above 0 is what marks the card as an offer from here on. Count and price must both
    // be set before the button and labels are drawn from them.
    cardCount_ = cardCount;
    price_ = CardPrice::of(0, priceInCash);
    displayBuyNowButton();
}

Placed<HDLabelTTF> ShopCardMystery::addSmallLabel(const std::string& text, float fontSize, Place place) {
    return addLabel(cardSprite_, text, fontSize, place).scale(0.5f).shrinkToWidth(size_.width);
}

void ShopCardMystery::displayBuyNowButton() {
    addBuyButton(ofParent(0.5f, 0.17f) + GxPoint{0, -2}, 10, 1);
    addPriceLabel(gxFormatText("%'i", price_.cash), price_.symbol());

    const std::string progress =
        gxFormatText(GxLocalize("lbl_shop_mystery_extra_card"), boughtSinceExtraCard(), kExtraCardPeriod);
    // Both labels are kept in fields because setAsRecruitNewPlayer removes this one and replaces
    // the title.
    extraCardLabel_ = addSmallLabel(progress, 10, ofParent(0.5f, 0) + GxPoint{0, -5}).color(kExtraCardColor);
    Player::get()->makeStrobeAction(extraCardLabel_, kGxWhite, kExtraCardColor);
    const std::string cards = cardCount_ < 2 ? GxLocalize("msg_card") : GxLocalize("msg_cards");
    titleLabel_ = addSmallLabel(gxFormat("+%d %s", cardCount_, cards.c_str()), 8, ofParent(0.5f, 0.85f) + GxPoint{0, 2})
                      .z(5)
                      .shadow();
}

void ShopCardMystery::setAsRecruitNewPlayer() {
    // Only offers have a title label, so other cards are left as they are. A second call changes
    // nothing.
    if (!titleLabel_ || isRecruitNewPlayer_)
        return;
    isRecruitNewPlayer_ = true;
    buyButton_->removeAllChildren();
    addLabel(buyButton_, GxLocalize("lbl_shop_mystery_free_cards"), 8, centered())
        .scale(0.5f)
        .shrinkToWidth(buyButton_->getContentSize().width - 4)
        .shadow();

    // The position must be read while the label still exists: titleLabel_ is a weak reference and
    // doesn't keep it alive after its removal.
    const GxPoint title = titleLabel_->getPosition();
    titleLabel_->removeFromParent();
    titleLabel_ = addSmallLabel(GxLocalize("title_scrolling_recruite_friends"), 8, title).z(5).shadow();
    extraCardLabel_->removeFromParent();
}

/// The cards come with the payment; only the screen waits for the press.
void ShopCardMystery::buy() {
    // If the payment isn't made, the card stays as it is and can be tapped again.
    if (!price_.buy("buy mystery", gxFormat("Mystery:%d", mysteryCardIndex_), [this] { buyNewMysteryCard(); }))
        return;
    press(buyButton_);
    // The wait belongs to this card and lasts as long as the press, since the reload would
    // otherwise cut the animation short.
    gxAfter(this, GxSpriteExt::kPressSeconds, [this] { refreshMenu(/*keepScrollPosition*/ false); });
}

void ShopCardMystery::buyNewMysteryCard() {
    playPurchaseSound();
    GameManager::get()->logGameEvent(gxFormat("BUY_MYSTERYCARD%i", cardCount_));
    Player& player = *Player::get();
    // The jackpot grows by 5 percent for each purchase, whether of one card or six: 1000 becomes
    // 1050. From 99,000 it would reach 103,950 and is held at 100,000.
    const int jackpot = gxSaturatedInt(static_cast<float>(player.getJackpotValue()) * kJackpotGrowth);
    player.setJackpotValue(std::min(jackpot, kLargestJackpot));
    // Must be taken before the new cards are added, as the comparison below needs the old
    // remainder.
    const int before = boughtSinceExtraCard();
    player.addPayingMysteryCard(cardCount_);
    // A remainder that hasn't grown shows that a multiple of 30 was reached. From 28, six more
    // cards give 34 and a remainder of 4, so one card is added; from 10 they give 16, and none is.
    // This finds at most one multiple, which is enough while an offer has no more than 30 cards.
    if (boughtSinceExtraCard() <= before)
        player.addMysteryCard(1);
}

// ---- One of the player's cards

void ShopCardMystery::flip() {
    // Set at once, not at the reveal, so that further taps during the flight don't start a second
    // flip.
    revealStarted_ = true;
    // On the player, so that the level comes back whatever becomes of the card.
    gxAfter(Player::get(), kSecondsOfFlip, [hold = std::make_shared<GUILevelLocker>(true)] { hold->unlock(); });
    // Lifts the card over its neighbours while it flies.
    setZOrder(50);
    toss([this] { changeTextureToRevealTexture(); });
    gxAfter(this, kSecondsOfFlight, &ShopCardMystery::stopAnim);
}

void ShopCardMystery::collect() {
    // Keeps the card alive past removeFromParent, since refreshMenu is still called on it.
    const GxPointer<ShopCardMystery> self = this;
    // The same card can be shown twice: in the store, and in a popup above it.
    if (pool().containsObject(record_.data())) {
        // Removing the record before granting is what makes the reward come once: a second copy of
        // the card no longer finds it and skips this block. That copy still leaves the screen
        // below.
        pool().removeObject(record_.data());
        Player::get()->setShallSavePlayerData(true);
        // Has to happen while the card still has a parent, because the text is added there.
        showGainAbove();
        reward_.grant();
        GxAudio::get()->playEffect("powerUp.mp3");
    }
    if (!happensInFactory(reward_.kind)) {
        removeFromParent();
        refreshMenu(/*keepScrollPosition*/ true);
    } else if (RHMenuInterface* menu = std::exchange(menu_, nullptr)) {
        menu->exitMenu();
    }
}

void ShopCardMystery::showGainAbove() {
    // The text goes to the parent and not to the card, so it can go on rising after the card has
    // been removed.
    if (!getParent())
        return;
    const GxPoint point = getPosition() + GxPoint{0, 50};
    if (const Gain gain = gainOf(reward_); !gain.text.empty())
        getParent()->addChild(JumpingText::createWithText(gain.text, gain.icon, point));
    else if (reward_.kind == Kind::Consequence)
        addAt(getParent(),
              EventManager::get()->getAllLabelForRessourcesConsequence(reward_.definition.getDictionary("consequence")),
              point);
}

/*
 * Draws a card for a worker and carries out the hiring. setData() turns the model table or the
 * caller's own data into flags, a price step and a discounted price, and the drawing methods and
 * the tap handler then go by these. A tap on a mystery worker leads to another category, one on
 * the friends' card opens a list, and any other pays and hires. The menu of the last tap is
 * remembered, so that a purchase can be tried again and the menu closed after hiring.
 */
#include "store/ShopCardWorker.h"

#include "base/GxText.h"
#include "brand/ReputationManager.h"
#include "customers/CustomerManager.h"
#include "events/EventManager.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "ext/StringUtils.h"
#include "player/Player.h"
#include "research/WorkerCraftingManager.h"
#include "services/CashReport.h"
#include "services/GameManager.h"
#include "store/CarShopLayer.h"
#include "store/NeedThisItem.h"
#include "ui/EventPrompt.h"
#include "ui/Palette.h"
#include "ui/ScrollingList.h"
#include "workers/WorkerManager.h"
#include "workers/WorkerPortrait.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kModelOfOffers = 1;
constexpr int kFriendsToHire = 2;

// The parts of a worker's picture
constexpr int kLeftArmTag = 11;
constexpr int kRightArmTag = 12;

// A character index comes first, then a look stored in the data. With neither, a random look for
// the race is taken, so the picture need not be the same each time.
GxSprite* drawWorker(const RHDict& data) {
    WorkerManager& workers = *WorkerManager::get();
    if (!data.getString("characterIndex").empty())
        return workers.getWorkerSpriteForCharacterIndex(data.getInt("characterIndex"));
    return workers.generateWorkerSpriteForDic(data.hasDictionary("spriteDic")
                                                  ? data.getDictionary("spriteDic")
                                                  : workers.getARandomWorkerDicForRace(data.getString("Name")));
}

// Accepts null, so callers need not check whether a part exists.
void darken(GxNode* part, std::uint8_t opacity) {
    if (!part)
        return;
    part->setColor(kGxBlack);
    part->setOpacity(opacity);
}

} // namespace

ShopCardWorker* ShopCardWorker::create(int modelIndex, GxDictionary* data) {
    return gxCreate<ShopCardWorker>(modelIndex, data);
}

ShopCardWorker* ShopCardWorker::create(GxDictionary* data) {
    return create(kModelOfOffers, data);
}

bool ShopCardWorker::init(int modelIndex, GxDictionary* data) {
    index_ = modelIndex;
    cardData_ = data;
    // Kept as a flag because setData() fills cardData_ from the model table, after which the two
    // cases could no longer be told apart.
    hasOwnData_ = data != nullptr;
    // Comes before the drawing, which reads the flags, the price and the number of steps set here.
    setData();

    addFrame("shopCardWorker.png");
    addTitle();
    addWorker();
    addPrice();
    addFootnotes();
    turnIn();
    return true;
}

void ShopCardWorker::cleanup() {
    // The list holds this card as its sender and can outlive it, so it must be told to forget the
    // card. The member is emptied before that call.
    if (ScrollingList* list = std::exchange(friendsList_, nullptr))
        list->setSenderAs(nullptr);
    ShopCard::cleanup();
}

void ShopCardWorker::setData() {
    const WorkerManager& workers = *WorkerManager::get();
    if (!hasOwnData_) {
        const RHArray models = RHDict(workers.getAllWorkerData()).getArray("WorkerModel");
        // With 5 models, both -1 and 5 become 4. The corrected index also serves for the owned
        // count, the discount and the hiring below.
        if (index_ < 0 || index_ >= models.count())
            index_ = models.count() - 1;
        cardData_ = models.getDictionaryExAt(index_);
    }
    isMystery_ = cardData_.getInt("isMystery") != 0;
    isFriendsCard_ = cardData_.getInt("Facebook") != 0;

    const RHArray steps = cardData_.getArray("Price");
    numberOfPriceSteps_ = steps.count();
    // Counting stops at the last step: with 5 steps, an owner of 2 pays step 2 and an owner of 7
    // pays step 4, counted from 0.
    ownedOfModel_ = std::min(workers.getNumberOfWorkerSameCategory(index_), numberOfPriceSteps_ - 1);
    price_ = CardPrice::read(steps.getDictionaryExAt(ownedOfModel_))
                 .discounted(EventManager::get()->getDiscountForItemType("worker", index_));
}

// The face

/// Untranslated; empty for a worker without a name of his own.
std::string ShopCardWorker::readName() const {
    if (cardData_.getString("characterIndex").empty() && !cardData_.hasObject("name"))
        return "";
    const RHDict look = cardData_.getDictionary("spriteDic");
    // A name stored with the look wins over the one known for the character index.
    return look.hasObject("name")
               ? look.getString("name")
               : CustomerManager::get()->getNameForCharacterIndex(cardData_.getInt("characterIndex"));
}

void ShopCardWorker::addTitle() {
    // The friends' card stands for no particular worker, so it gets a logo and a fixed line and
    // skips the name and the value label.
    if (isFriendsCard_) {
        addSprite(cardSprite_, "facebookCardLogo.png", ofParent(0.5f, 0.9f) + GxPoint{-0.5f, -1.5f}).scale(0.5f).z(1);
        const Place place = ofParent(0.5f, 0.75f) + GxPoint{0, 1};
        addLabel(cardSprite_, GxLocalize("lbl_shop_worker_friends"), 10, place).z(10).shadow();
        return;
    }
    const auto [first, second] = readWorkerNameLines(cardData_);
    addNameLines(first, second);

    // Rounded down to whole points: a card 102 wide puts the label at 75, not 75.6.
    const GxPoint place(std::floor(0.8f * size_.width - 6), std::floor(0.75f * size_.height));
    addAt(cardSprite_, WorkerManager::getWfLabelForValue(computeWfOfDescription(cardData_)), place).scale(1).z(10);
}

void ShopCardWorker::addWorker() {
    GxSprite* worker = drawWorker(cardData_);
    if (!worker)
        return;
    // The returned node is kept because a mystery worker's hammer has to be darkened as well.
    GxNode* hammer = standOnCard(cardSprite_, worker);
    if (!isMystery_)
        return;

    darken(worker, 80);
    darken(hammer, 80);
    // The loop reaches direct children only. Both arms get opacity 0 and vanish, while the other
    // parts stay as faint black shapes, so the pose gives nothing away.
    for (GxNode* part : worker->getChildren())
        darken(part, part->getTag() == kLeftArmTag || part->getTag() == kRightArmTag ? 0 : 40);
    const TextLook look{kGxWhite, true, GxTextAlignment::Center, {0, 0, 0, 255}};
    addColoredText(cardSprite_, "?", 32, centered(), size_.width, look).z(100);
}

void ShopCardWorker::addPrice() {
    addBuyButton({std::floor(size_.width / 2), std::floor(0.17f * size_.height - 1)}, 100);
    buyButton_->getChildByTag(GxSpriteExt::kShadowTag)->setOpacity(150);

    // A word goes through titleFontSize(), while a number keeps size 10. Mystery is tested first
    // below, so a mystery worker without a price still shows the text for winning, not the one for
    // free.
    const bool isWord = isMystery_ || price_.isFree();
    const std::string text = isMystery_ ? GxLocalize("lbl_shop_worker_win_now")
                             : isWord   ? GxLocalize("lbl_shop_worker_free")
                                        : ReputationManager::returnAmericanString(std::to_string(price_.shown()));
    const GxSize box(2 * buyButton_->getContentSize().width, 0);
    HDLabelTTF* label = GxLabelTTFUtil::create(text, box, GxTextAlignment::Center, isWord ? titleFontSize(10) : 10);
    putOnBuyButton(label, isFriendsCard_ ? 0.5f : isMystery_ ? 0.52f : 0.6f);
    if (isFriendsCard_)
        GxSpriteExt::makeSpriteBlink(label, kBrightGold, kGxWhite, 20, 0.2f);
    else if (!isMystery_)
        addSprite(label, price_.symbol(), {0, 0}).anchor(0, 0.1f).z(1);
    addDiscountMarks("right");
    strikeOutOldPrice(label);
}

/// How many the player has, and how rare they are. When both are told, they stand side by side.
void ShopCardWorker::addFootnotes() {
    if (price_.discount != 0)
        return; // The limited offer is told there.
    const std::string race = cardData_.getString("Name");
    const bool hasCounter = numberOfPriceSteps_ > 1;
    // These two races get no rarity label; the null also decides the layout below.
    HDLabelTTF* rarity = race != "Human" && race != "Red"
                             ? WorkerCraftingManager::get()->getLabelForRarity(cardData_.getInt("rarity"))
                             : nullptr;
    // With both, the counter moves to 0.17 and the rarity to 0.65 of the width; one alone is
    // centered.
    const bool hasBoth = hasCounter && rarity;
    addAt(cardSprite_, rarity, ofParent(hasBoth ? 0.65f : 0.5f, 0) + GxPoint{0, -15}).shadow();
    if (hasCounter) {
        // The first number is the capped one, so with 5 steps the text never goes beyond 4/5,
        // however many are owned.
        const std::string owned = gxFormat("%i/%i", ownedOfModel_, numberOfPriceSteps_);
        addLabel(cardSprite_, owned, 10, ofParent(hasBoth ? 0.17f : 0.5f, 0) + GxPoint{0, -15})
            .color({255, 246, 220})
            .shadow();
    }
}

// Hiring

bool ShopCardWorker::hasBeenSelected(RHMenuInterface* menu) {
    // A card hires once; after that, further taps and late retries end here.
    if (isValidated_)
        return false;
    // Kept for reselectAfterNeedThis(), which repeats the tap without a menu of its own, and for
    // hire(), which may close it.
    menu_ = menu;
    if (isMystery_) {
        showMysteryCards();
        return false;
    }
    const bool paid = pay();
    if (paid) {
        GameManager::get()->logGameEvent("WORKER_BOUGHT", {{"WORKER_MODEL", readName()}});
        if (isFriendsCard_)
            playPurchaseSound();
        else
            hire();
    }
    // The list opens whether or not anything was paid, so a friends' card without a price works
    // too. The result still tells only about the payment.
    if (isFriendsCard_)
        showFriends();
    return paid;
}

// Each currency is charged only if its price is not zero, so a price of 5 cash and 0 coins never
// asks for coins. With both at zero the result is false. The coin payment is given a way to repeat
// the tap.
bool ShopCardWorker::pay() {
    Player& player = *Player::get();
    const bool paidCash = price_.cash != 0 && payCash(price_.cash, "buy worker", "Worker:" + std::to_string(index_));
    // Worked out before the two results are joined, so that a successful cash payment does not
    // skip the coins.
    const bool paidCoins =
        price_.coins != 0 && player.substractCoins(price_.coins, this, &ShopCardWorker::reselectAfterNeedThis);
    return paidCash || paidCoins;
}

// An offer's worker is added from the card's own data, a model's by its index. Only the store and
// the popup for a missing item are closed afterwards; other menus stay open, and a menu that is
// gone matches neither cast.
void ShopCardWorker::hire() {
    if (hasOwnData_)
        WorkerManager::get()->addWorkerByData(cardData_, true);
    else
        WorkerManager::get()->addWorkerByIndex(index_, true);
    // Set before saving and closing, so that nothing these calls set off can hire a second time
    // through this card.
    isValidated_ = true;
    Player::get()->saveAllData(false);
    if (dynamic_cast<CarShopLayer*>(menu_.data()) || dynamic_cast<NeedThisItem*>(menu_.data()))
        menu_->exitMenu();
}

// Without a user id there is no list to show, and the prompt about the connection takes its place.
// The list gets this card as its sender, a link that cleanup() cuts.
void ShopCardWorker::showFriends() {
    if (GameManager::get()->getCurrentUserId().empty()) {
        Player::get()->addPopupWindow(EventPrompt::createForNoInternet(), 1);
        return;
    }
    friendsList_ = ScrollingList::create("Friends", kFriendsToHire, this);
    Player::get()->addPopupWindow(friendsList_, 0);
}

// Inside the store it is enough to change the tab; from elsewhere the store has to be opened
// first.
void ShopCardWorker::showMysteryCards() {
    if (auto* store = dynamic_cast<CarShopLayer*>(menu_.data()))
        store->setActiveCategory(kMysteryCardsCategory);
    else
        Player::get()->openShopOnCategory(kMysteryCardsCategory);
}

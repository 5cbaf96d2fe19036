/*
 * Presents one building from the shop pool and begins its construction once it is paid for. init
 * copies the pool entry into fields, works out the price from them and then builds the visible
 * parts on the card's frame, so its steps depend on their order. A tap passes through several
 * refusals, some explained in a bubble, before the price is charged. Construction starts in the
 * callback given to buy, and isBought_ then bars a second sale by the same card.
 */
#include "store/ShopCardCommercial.h"

#include "actions/GxActions.h"
#include "base/GxNumbers.h"
#include "base/GxRandom.h"
#include "base/GxText.h"
#include "brand/ReputationManager.h"
#include "customers/CustomerManager.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "factory/MainGameLayer.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "shops/CommercialShop.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr int kBuildingOfTutorial = 2;
constexpr int kShortenedFrom = 1'000'000;
constexpr float kSecondsUntilMenuCloses = 0.2f;
constexpr GxSize kPictureSize{170, 140};

int countBuilt(int buildingIndex) {
    int built = 0;
    // The comparison adds 1 for a shop of this kind and 0 for another.
    for (const CommercialShop* shop : GxForeach<CommercialShop>(Player::get()->getCommercialShopLine()))
        built += shop->getLocalModelIndex() == buildingIndex;
    return built;
}

std::string describePrice(int price) {
    constexpr int kUnitTag = 2;
    if (price == 0)
        return GxLocalize("lbl_shop_worker_price_free");
    // 999999 is still written out in full; 1000000 takes the shortened form below, whose unit sits
    // in a child label of the number and has to be appended to it.
    if (price < kShortenedFrom)
        return ReputationManager::returnAmericanString(std::to_string(price));
    const HDLabelTTF* number = Player::get()->getBigValueString(static_cast<float>(price));
    const auto* unit = dynamic_cast<HDLabelTTF*>(number->getChildByTag(kUnitTag));
    return number->getString() + (unit ? unit->getString() : "");
}

/// Up to three customers stroll to and fro before the building.
void addWalkers(GxSprite* picture) {
    constexpr int kMostWalkers = 3;
    constexpr int kCachedCustomers = 8;
    constexpr float kPointsPerSecond = 10;
    // With a random fraction from 0 to 1 the height lies between 25 and 65, so walkers don't share
    // one line.
    const auto onPavement = [](float x) { return GxPoint(x, 45 + 20 * (2 * gxRandomFraction() - 1)); };

    // The bound is exclusive, hence the + 1: the count runs from 0 to 3.
    const int count = static_cast<int>(gxRandomBelow(kMostWalkers + 1));
    for (int index = 0; index < count; ++index) {
        GxSprite* walker =
            CustomerManager::get()->getCachedCustomerSprite(static_cast<int>(gxRandomBelow(kCachedCustomers)));
        if (!walker)
            return;
        // Walkers start at x 15, 40 and 65, so that they don't overlap at first.
        const GxPoint start = onPavement(25 * index + 15);
        const GxPoint turn = onPavement(kPictureSize.width);
        // The way out is timed by distance: from x 15 to 170 at one height is 155 points, or 15.5
        // seconds. The way back takes 6 seconds whatever its length. Both targets are absolute and
        // chosen once, so each later round starts from x 10 and repeats the same path.
        GxAction* stroll = GxSequence::create(
            {GxMoveTo::create((turn - start).length() / kPointsPerSecond, turn), GxMoveTo::create(6, onPavement(10))});
        addAt(picture, walker, start).run(GxRepeatForever::create(stroll));
    }
}

} // namespace

ShopCardCommercial* ShopCardCommercial::create(int buildingIndex) {
    return gxCreate<ShopCardCommercial>(buildingIndex);
}

bool ShopCardCommercial::init(int buildingIndex) {
    const RHDict entry = RHArray(Player::get()->getAllShopPool()).getDictionaryExAt(buildingIndex);
    if (entry.isNull())
        return false;
    index_ = buildingIndex;
    generalData_ = entry.getDictionary("generalData");
    parkingSpotInfo_ = entry.getDictionary("parkingSpotInfo");
    // Needs index_ and generalData_ from above. The number of buildings is counted now, so a card
    // that stays open keeps its price.
    readPrice();

    addFrame();
    addTitle();
    addKindLine();
    addPicture();
    addPrice();
    addSelectionHint();
    turnIn();
    return true;
}

/// Each building of a kind costs more than the one before, up to the last step.
void ShopCardCommercial::readPrice() {
    const RHArray steps = generalData_.getArray("price");
    // With three steps, the first building costs step 0, the third step 2, and a fifth still step
    // 2, because min(4, 2) is 2.
    const double coins = steps.getStringAt(std::min(countBuilt(index_), steps.count() - 1))->doubleValue();
    // A signed percentage: -20 turns 1000 coins into 1000 + 1000 * -20 / 100 = 800. Below -100 the
    // coins stop at 0.
    const float discount = EventManager::get()->getDiscountForItemType("coins", index_);
    // What lasts from discounted() is the price in cash, as the coins are set again below.
    price_ = CardPrice::of(gxSaturatedInt(coins), generalData_.getInt("priceInCash")).discounted(discount);
    // In double precision: buildings can cost more than a float counts exactly.
    price_.coins = std::max(gxSaturatedInt(coins + coins * discount / 100), 0);
}

void ShopCardCommercial::addTitle() {
    const auto [first, second] = splitName(generalData_.getLocalizedString("name"));
    addNameLines(first, second, titleFontSize(10));
}

void ShopCardCommercial::addKindLine() {
    const std::string type = generalData_.getString("type");
    // Buildings of other types get no line here.
    if (type != "parking" && type != "shop")
        return;
    const bool earnsCash = generalData_.getString("collectType") == "cash";
    // A shop tells which currency it collects, a parking how many spots it has.
    const std::string text = type == "shop"
                                 ? GxLocalize(earnsCash ? "lbl_shop_worker_get_cash" : "lbl_shop_worker_get_coins")
                                 : gxFormatText("%i &G%s", parkingSpotInfo_.count(), GxLocalize("msg_spots"));
    addColoredText(cardSprite_, text, titleFontSize(8), {size_.width / 2, std::floor(0.76f * size_.height - 1)},
                   0.9f * size_.width)
        .z(1);
}

void ShopCardCommercial::addPicture() {
    // The file can hold more than this building: a part of 170 by 140 is cut out at imageOffset.
    const GxRect part(generalData_.getPoint("imageOffset"), kPictureSize);
    // Walkers are children of the picture, so the scale of 0.5 shrinks them and their path with
    // it. Their coordinates therefore refer to the full 170 by 140, which shows as 85 by 70.
    addWalkers(
        addAt(cardSprite_, GxSprite::createOrEmpty(generalData_.getString("gfxFile"), part), centered()).scale(0.5f));
}

void ShopCardCommercial::addPrice() {
    addBuyButton(ofParent(0.5f, 0.15f));
    addDiscountMarks("right");
    strikeOutOldPrice(
        addPriceLabel(describePrice(price_.shown()), price_.isFree() ? "coinSymbol.png" : price_.symbol()));
}

void ShopCardCommercial::addSelectionHint() {
    const MainGameLayer* factory = Player::get()->getMainGameLayer();
    // Shown for building 2 alone, and just while the factory waits for the player to choose a
    // shop.
    if (index_ != kBuildingOfTutorial || !factory || !factory->isWaitingShopToBeSelected())
        return;
    // The label may be missing; the arrow is added all the same.
    if (HDLabelTTF* hint = Player::get()->makeIsNewLabelForSprite(cardSprite_, "bottom", 1)) {
        GxSpriteExt::updateShadowedLabelText(hint, GxLocalize("lbl_shop_worker_select_this"));
        hint->setPositionY(hint->getPosition().y - 10);
    }
    addPointingArrow(cardSprite_, ofParent(0.5f, 1.15f)).scale(2);
}

bool ShopCardCommercial::isItemLocked() const {
    return RHDict(Player::get()->getPendingConstructionData()).getInt("isBuilding") != 0;
}

bool ShopCardCommercial::hasBeenSelected(RHMenuInterface* menu) {
    MainGameLayer* factory = Player::get()->getMainGameLayer();
    // The card stays tappable until the menu closes, so a bought one must refuse here.
    if (isBought_ || !factory)
        return false;
    // Both explained refusals come before buy, so they cost nothing. If both apply, the player
    // reads about the car first.
    if (!Player::get()->isTutorialFinished("carIsReadyToSale")) {
        explain(GxLocalize("msg_shop_worker_build_car_first"));
        return false;
    }
    if (isItemLocked()) {
        explain(GxLocalize("msg_shop_worker_finish_building_first"));
        return false;
    }
    // The callback captures the local factory by reference, so it must run before this method
    // returns.
    if (!price_.buy("buy building", gxFormat("Building:%d", index_), [&] { factory->buildNewBuilding(index_); }))
        return false;

    isBought_ = true;
    GameManager::get()->logGameEvent("BUILDING_BOUGHT", {{"buildingType", std::to_string(index_)}});
    playPurchaseSound();
    closeLater(menu, kSecondsUntilMenuCloses);
    return true;
}

/// The bubble stays clear of the currency bars and of the tabs, and the card comes before its neighbours.
void ShopCardCommercial::explain(const std::string& text) {
    // Even without a bubble the card is still raised among its neighbours below.
    if (GxSprite* bubble = CustomerManager::get()->getBubbleContentForText(text, cardSprite_)) {
        bubble->setScale(1.5f);
        bubble->setPositionX(bubble->getPosition().x + 8);
        bubble->setZOrder(Player::get()->getTopZ(cardSprite_) + 1);
    }
    if (getParent())
        setZOrder(Player::get()->getTopZ(getParent()) + 1);
}

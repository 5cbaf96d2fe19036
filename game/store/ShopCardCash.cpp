/*
 * Sells a pack of cash for real money through the platform's store. The card first waits for the
 * store's price, looking again at short intervals, and refuses taps until it has come. A tap then
 * notes what is being bought, marks the transaction as pending and queues the payment. The outcome
 * arrives later through transactionIsConfirmed, transactionIsDelayed or cancelTransaction, each of
 * which ends the pending state. The screen may be gone by then, so these check isRunning before
 * they show anything.
 */
#include "store/ShopCardCash.h"

#include "audio/GxAudio.h"
#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "campaigns/CampaignManager.h"
#include "events/EventManager.h"
#include "events/Rewards.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "ext/GxParticleEffects.h"
#include "ext/RHArray.h"
#include "ext/StringUtils.h"
#include "online/GameTypes.h"
#include "platform/PlatformInterface.h"
#include "player/OffersBeingBought.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "services/PurchaseSpinner.h"
#include "ui/EventPrompt.h"
#include "ui/RHMenuInterface.h"

#include <algorithm>

namespace {

constexpr int kSpecialOfferPack = 1;
constexpr int kBestValuePack = 7;
constexpr int kBestValueTag = 15;
constexpr int kLimitedTimeTag = 16;
// Counts bytes, not characters: "1 234,56 €" has 10 characters but 12 bytes in UTF-8, and so gets
// the smaller font.
constexpr std::size_t kLongPriceBytes = 11;
constexpr int kMostNotesShown = 7500;
constexpr float kSecondsBetweenLooksAtTheStore = 0.2f;
constexpr int kSecondsPerQuarterHour = 900;

void describeCampaign(const RHDict& properties) {
    CampaignManager& campaigns = *CampaignManager::get();
    if (campaigns.getCurrentCampaignId().empty())
        return;
    properties.setString("CURRENTSTAGE", campaigns.isFinalGoalAchieved()
                                             ? "campaignCompleted"
                                             : gxFormat("stage%i", campaigns.getCurrentStage()));
    const std::vector<std::string> progress = StringUtils::split(campaigns.getCurrentProgressString(), '/');
    // Progress that is not of the form "20/40" is left out, and the stage is still reported.
    if (progress.size() != 2)
        return;
    const double goal = StringUtils::parseDouble(progress[1]);
    // "20/40" gives 5 tenths. A goal of 0 counts as no progress, which avoids dividing by zero.
    const int tenths = goal == 0 ? 0 : gxSaturatedInt(10 * StringUtils::parseDouble(progress[0]) / goal);
    properties.setString("STAGEPROGRESS", gxFormat("progress%i", tenths));
}

} // namespace

ShopCardCash* ShopCardCash::create(int packNumber) {
    return gxCreate<ShopCardCash>(packNumber);
}

bool ShopCardCash::init(int packNumber) {
    if (!setData(packNumber))
        return false;
    drawFace();
    // Scheduled before the first look, because that look may already find the price and unschedule
    // itself. The other way round, the timer would go on running after the price was shown.
    schedule(&ShopCardCash::waitAppstoreAnswer, kSecondsBetweenLooksAtTheStore);
    waitAppstoreAnswer();
    return true;
}

bool ShopCardCash::setData(int packNumber) {
    const Player& player = *Player::get();
    const RHDict cashData = player.getCashFileData();
    if (!readPack(cashData.getArrayEx("CashPool"), packNumber))
        return false;
    if (packIndex_ == kSpecialOfferPack) {
        // The first pack takes its product from the current special offer; later packs name their
        // own.
        specialOffer_ = player.getSpecialOffer();
        offerData_ = cashData.getDictionaryEx("SpecialOffer").getDictionary(specialOffer_);
        productId_ = player.convertProductId(offerData_.getString("product"));
    } else if (packIndex_ > kSpecialOfferPack) {
        productId_ = player.convertProductId(packData_.getString("product"));
    }
    gxLog("productstring %s", productId_.c_str());

    discount_ = std::max(0, gxSaturatedInt(getDiscount("cash"))); // Here it is a bonus, never a loss.
    // A pack of 500 with a discount of 20 becomes 600, and 55 with 10 becomes 60, as the half is
    // dropped. Multiplying as double keeps large packs from overflowing. The title is made
    // afterwards, so it names the raised quantity.
    quantity_ = gxSaturatedSum(quantity_, std::trunc(static_cast<double>(quantity_) * discount_ / 100));
    title_ = gxFormatText(packData_.getLocalizedString("Name"), quantity_);
    return true;
}

void ShopCardCash::drawFace() {
    Player& player = *Player::get();
    // An offer's own picture goes before the pack's. Packs other than the first have no offer data
    // and use their own.
    const std::string offerPicture = offerData_.getString("Gfx");
    GxSprite* picture = player.getOnlineSprite(offerPicture.empty() ? packData_.getString("Gfx") : offerPicture);
    addFace(0.8f, 0, picture);
    picture->setPositionY(0.25f * size_.height + static_cast<float>(packData_.getDouble("offSet")));
    if (packIndex_ == kBestValuePack)
        player.makeBestValueLabel(cardSprite_);

    addBuyButton(ofParent(0.5f, 0.15f));
    if (GxNode* waiting = player.displayLoadingOnTopOfSprite(buyButton_, GxLocalize("msg_waiting"), kGxWhite, 0.5f))
        waiting->setPositionX(waiting->getPosition().x - 5);
    if (discount_ != 0) {
        player.makeDiscountCircleForSprite(cardSprite_, discount_, "left");
        player.makeLimitedTimeOfferText(cardSprite_);
    }
}

void ShopCardCash::waitAppstoreAnswer() {
    const GameManager& service = *GameManager::get();
    const game::ItemData* item = service.getItemDataFromItemId(productId_);
    // Not an error: the timer simply looks again in 0.2 seconds.
    if (!item || !service.isTransactionAvailable())
        return;
    PurchaseSpinner::removeFrom(buyButton_);
    displayPriceLabel(item->ww_originPriceLabel());
    unschedule(&ShopCardCash::waitAppstoreAnswer);
    isWaitingStoreAnswer_ = false;
}

void ShopCardCash::displayPriceLabel(const std::string& price) {
    // Centred, since no currency symbol hangs to the left of this label.
    putOnBuyButton(GxLabelTTFUtil::create(price, price.size() < kLongPriceBytes ? 10 : 8), /*across*/ 0.5f);
}

// The purchase

bool ShopCardCash::hasBeenSelected(RHMenuInterface* menu) {
    menu_ = menu;
    if (isWaitingStoreAnswer_)
        PurchaseSpinner::say(cardSprite_, "msg_shop_cash_waiting_server");
    if (isWaitingStoreAnswer_ || isTransactionPending_ || isResting(this))
        return false;
    if (!PlatformInterface::isConnectedToNet()) {
        Player::get()->addPopupWindow(EventPrompt::createForNoInternet(), 0);
        return false;
    }
    // Set before the payment is queued, since an answer clears it; set afterwards, it could
    // outlast an answer that came at once and block the card.
    isTransactionPending_ = true;
    waitingTransactionConfirmed();
    // What was bought is noted before the payment starts, with the bonus already in quantity_.
    if (!specialOffer_.empty())
        Player::get()->beginSpecialOfferPurchase(specialOffer_, offerData_);
    else
        OffersBeingBought::addPack(productId_, quantity_);
    GameManager::get()->queuePaymentsForObject(productId_);
    return false;
}

void ShopCardCash::waitingTransactionConfirmed() {
    playPurchaseSound();
    GameManager::get()->setActiveShopCardPurchase(this);
    PurchaseSpinner::addTo(cardSprite_);
    for (const int tag : {kBestValueTag, kLimitedTimeTag}) {
        // The marks exist on some cards only, so each is looked up by its tag and may be missing.
        if (GxNode* mark = cardSprite_->getChildByTag(tag))
            mark->removeFromParent();
    }
}

void ShopCardCash::transactionIsConfirmed() {
    GxAudio::get()->playEffect("retroSelectSound.mp3");
    // The report and the reward do not depend on the screen; only the celebration needs the card
    // to be shown.
    reportPurchase();
    Rewards::deliver("amazingProgress",
                     RHDict(EventManager::get()->getCustomOfferData()).getDictionary("amazingProgress"));
    GxAudio::get()->playEffect("victoryFXA.mp3");
    if (isRunning()) // Its host may have gone meanwhile.
        celebrate();
    PurchaseSpinner::removeFrom(cardSprite_);
    isTransactionPending_ = false;
    rest();
}

void ShopCardCash::reportPurchase() const {
    GameManager& analytics = *GameManager::get();
    // Reported numbers start at 0, so the special offer is pack 0 and the best value pack is 6.
    analytics.logGameEvent(gxFormat("CASH_PACK_%i_BOUGHT", packIndex_ - 1));
    analytics.logGameEvent("CASH_PACK_BOUGHT", {{"pack", std::to_string(packIndex_ - 1)}});

    const EventManager& events = *EventManager::get();
    const RHDict moment = RHDict::create();
    // Whole quarters of an hour: 2699 seconds of play and menus give 2, and 2700 give 3.
    moment.setInt("GAME_QUARTER",
                  gxSaturatedSum(events.getTotalPlayTime(), events.getTotalMenuTime()) / kSecondsPerQuarterHour);
    moment.setString("DollarSpent", gxFormat("totalSpent%i", Player::get()->getDollarSpent()));
    describeCampaign(moment);
    analytics.logGameEvent("TRANSACTION_TIME", moment);
}

void ShopCardCash::celebrate() {
    Player::get()->makeRayOfLight2ForSprite(cardSprite_);
    if (quantity_ > 0) {
        floatQuantity("cashSymbol.png");
        // Large packs are capped at 7500 here to limit the effect; the quantity bought stays as it
        // is.
        addChild(GxParticleCash::create(std::min(quantity_, kMostNotesShown)), 1);
    }
    if (isNeedThisItemCard_)
        closeLater(menu_, kSecondsUntilPopupCloses);
}

void ShopCardCash::transactionIsDelayed() {
    endTransaction("msg_shop_cash_transaction_delayed");
}

void ShopCardCash::cancelTransaction() {
    gxLog("CARD TRANSACTION CANCELED");
    endTransaction("msg_shop_cash_transaction_cancelled");
}

// Unlike a confirmed purchase, this does not put the card to rest, so the player can try again at
// once.
void ShopCardCash::endTransaction(const char* textKey) {
    if (isRunning())
        PurchaseSpinner::say(cardSprite_, textKey);
    PurchaseSpinner::removeFrom(cardSprite_);
    isTransactionPending_ = false;
}

/*
 * Runs a building's cash desk as a repeating cycle kept in collectData_. startCollectCycle()
 * stamps the start, updateCollectBenefit() derives the end and the amounts from it, and
 * updateCollectCycle() compares that end with the clock. Once it has passed, setReadyToCollect()
 * puts up the panel and the alert; collectNow() then pays out and begins the next cycle.
 * cashDeskFull_ separates the two phases, so a full desk isn't announced twice and an unfilled one
 * isn't paid.
 */
#include "shops/CommercialShop.h"

#include "audio/GxAudio.h"
#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "ext/GxLocalize.h"
#include "ext/GxParticleEffects.h"
#include "ext/RHDict.h"
#include "factory/JumpingText.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "research/ResearchManager.h"
#include "services/CashReport.h"
#include "shops/CommercialShopInfoBar.h"
#include "ui/Layout.h"

#include <algorithm>

namespace {

constexpr int kMoneyPerXp = 10;
constexpr int kMostFlyingCoins = 800;

// Whatever isn't exactly "cash" is treated as coins.
bool paysCash(const RHDict& cycle) {
    return cycle.getString("collectType") == "cash";
}

const char* currencyPicture(const RHDict& cycle) {
    return paysCash(cycle) ? "cashSymbol.png" : "coinSymbol.png";
}

void showPayment(GxNode* shop, const RHDict& cycle, GxPoint place) {
    const int amount = cycle.getInt("collectValue");
    GxAudio::get()->playEffect("cashregister.mp3", false, 1, 0.5f, 0.5f);
    // Only the effect is capped, not the text: takings of 1,200 pass 800 to the particles but
    // still read "+1,200".
    addAt(shop, GxParticleCoins::create(std::clamp(amount, 0, kMostFlyingCoins)), place + GxPoint(0, -30)).scale(0.7f);
    shop->addChild(JumpingText::createWithText(gxFormatText("+%'i", amount), currencyPicture(cycle), place));
    shop->addChild(JumpingText::createWithText(gxFormatText("+%'i", cycle.getInt("xpValue")), "xpSymbol.png",
                                               place + GxPoint(0, -16)));
}

void pay(const RHDict& cycle) {
    Player* player = Player::get();
    const int amount = cycle.getInt("collectValue");
    player->addXp(cycle.getInt("xpValue"));
    if (!paysCash(cycle)) {
        player->addCoins(amount);
        return;
    }
    player->addCash(amount);
    reportCashGain(amount, "shop collect");
}

} // namespace

bool CommercialShop::isCollectable() const {
    return RHDict(getGeneralDataDicitonnary()).hasObject("collectTime");
}

int CommercialShop::getCashInDesk() const {
    return paysCash(collectData_) ? RHDict(collectData_).getInt("collectValue") : 0;
}

void CommercialShop::startCollectCycle() {
    const RHDict cycle = collectData_;
    cycle.setDouble("startTime", PlatformInterface::getCurrentTime());
    // The default must come before the copy, so that a type given by the model replaces it.
    cycle.setString("collectType", "coins");
    cycle.copyKeysFromDict({"collectType"}, getGeneralDataDicitonnary());
    updateCollectBenefit();
}

// The base values come from the model on each call, not from collectData_, so a repeated call
// doesn't stack the bonuses. startTime is left alone: a changed bonus moves the end of the period
// that is already running.
void CommercialShop::updateCollectBenefit() {
    const RHDict general = getGeneralDataDicitonnary();
    const ResearchManager* research = ResearchManager::get();
    // The reductions add up: 20 from employees and 5 from research leave 75 percent, so 3,600
    // seconds become 2,700. Beyond 100 in total, the max below holds the time at 0.
    const double timePercent = 100.0 - getCurrentBenefit("speed") - research->getShopCollectReduceTime();
    const double seconds = std::max(0.0, general.getDouble("collectTime") * timePercent / 100);
    const double moneyPercent = 100.0 + getCurrentBenefit("coins") + research->getShopRevenueBonus();
    const int money = gxSaturatedInt(general.getInt("collectValue") * moneyPercent / 100);

    const RHDict cycle = collectData_;
    cycle.setDouble("collectTime", seconds);
    // A moment on the clock, not a length: a start at 1,000 plus 2,700 seconds gives 3,700.
    cycle.setDouble("nextCollectInterval", cycle.getDouble("startTime") + seconds);
    cycle.setInt("collectValue", money);
    // The integer division comes first and drops the remainder: money of 259 gives 25, which a 20
    // percent bonus raises to 30. Money below 10 gives no XP.
    cycle.setInt("xpValue", gxSaturatedInt(money / kMoneyPerXp * (100.0 + getCurrentBenefit("xp")) / 100));
    Player::get()->setShallSavePlayerData(true);
}

void CommercialShop::updateCollectCycle() {
    if (RHDict(collectData_).getDouble("nextCollectInterval") < PlatformInterface::getCurrentTime())
        setReadyToCollect();
}

void CommercialShop::setReadyToCollect() {
    // The end stays in the past until the desk is emptied, so updateCollectCycle() can get here
    // repeatedly.
    if (cashDeskFull_)
        return;
    cashDeskFull_ = true;
    cashDeskOwed_ = false;
    // The collect panel goes up at the info bar's position.
    infoBar_->hideBg();
    addAlertForShop();
    addCollectPanel();
}

void CommercialShop::addAlertForShop() {
    addAlert(this, 0);
}

void CommercialShop::addCollectPanel() {
    const RHDict cycle = collectData_;
    GxSprite* panel = addSprite(this, "shopInfoBg.png", getInfoBarPosition()).scale(0.5f).shadow();
    addLabel(panel, GxLocalize("lbl_commercial_shop_cash_desk_full"), 8, ofParent(0.5f, 0.75f)).shadow();
    GxNode* amount = addLabel(panel, gxFormatText("+%'i", cycle.getInt("collectValue")), 16, ofParent(0.1f, 0.3f))
                         .anchor(0, 0.5f)
                         .color({255, 208, 16})
                         .shrinkToWidth(58)
                         .shadow();
    addSprite(amount, currencyPicture(cycle), ofParent(1, 0.5f) + GxPoint(8, 0));
    addButton(panel, "greenButton.png", GxLocalize("btn_commercial_shop_collect"), 16, ofParent(0.7f, 0.3f)).attract();
    collectPanel_ = panel;
}

void CommercialShop::collectNow() {
    if (!cashDeskFull_)
        return;
    // A copy, because startCollectCycle() overwrites collectData_ in place before pay() reads the
    // finished amounts.
    const RHDict finished = GxDictionary::createWithDictionary(collectData_);
    showPayment(this, finished,
                getInfoBarPosition() + GxPoint(0, -36)); // The numbers rise; the HUD must not hide them.
    cashDeskFull_ = false;
    killObject(collectPanel_);
    removeAlert(this);
    mustNotBeClicked_ = true;
    startCollectCycle();
    pay(finished);
}

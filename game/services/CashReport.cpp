/*
 * Sends cash movements to analytics as game events; payCash also takes the money from the player
 * first, and reports only a charge that succeeded.
 */
#include "services/CashReport.h"

#include "ext/RHDict.h"
#include "player/Player.h"
#include "services/GameManager.h"

void reportCashGain(int amount, const std::string& cause) {
    // The amount goes as text here, because this overload takes string pairs; CASH_SPENT carries
    // an integer.
    GameManager::get()->logGameEvent("CASH_GAIN", {{"CAUSE", cause}, {"value", std::to_string(amount)}});
}

void reportCashSpent(int amount, const std::string& use, const std::string& item) {
    const RHDict properties = RHDict::create();
    properties.setString("USE", use);
    if (!item.empty())
        properties.setString("ITEM", item);
    properties.setInt("value", amount);
    GameManager::get()->logGameEvent("CASH_SPENT", properties);
}

bool payCash(int amount, const std::string& use, const std::string& item) {
    if (!Player::get()->substractCash(amount))
        return false;
    reportCashSpent(amount, use, item);
    return true;
}

#include "services/CashReport.h"

#include "ext/RHDict.h"
#include "player/Player.h"
#include "services/GameManager.h"

void reportCashSpent(int amount, const std::string& use) {
    const RHDict properties = RHDict::create();
    properties.setString("USE", use);
    properties.setInt("value", amount);
    GameManager::get()->logGameEvent("CASH_SPENT", properties);
}

bool payCash(int amount, const std::string& use) {
    if (!Player::get()->substractCash(amount))
        return false;
    reportCashSpent(amount, use);
    return true;
}

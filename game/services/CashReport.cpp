#include "services/CashReport.h"

#include "player/Player.h"
#include "store/CardPrice.h"

bool payCash(int amount, const std::string& use) {
    if (!Player::get()->substractCash(amount))
        return false;
    reportCashSpent(use, {}, amount);
    return true;
}

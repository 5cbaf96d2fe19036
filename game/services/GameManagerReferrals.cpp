#include "services/GameManager.h"

#include "online/GameTypes.h"
#include "player/Player.h"

namespace {

/// The backend fills every code up to one length with this letter.
constexpr char kCodePadding = 'a';
constexpr int kRefereeCards = 1;
constexpr int kRefereeDonuts = 20;
constexpr int kRefereeCoins = 1000;

} // namespace

std::string GameManager::getReferalCodeString() const {
    const std::string code = currentUser_ ? currentUser_->referalCode() : std::string();
    const size_t last = code.find_last_not_of(kCodePadding);
    return last == std::string::npos ? code : code.substr(0, last + 1);
}

void GameManager::deliverGiftToReferee() {
    logGameEvent("NewRefereeReceiveGift");
    Player* player = Player::get();
    player->addMysteryCard(kRefereeCards);
    player->addPayingDonuts(kRefereeDonuts);
    player->addCoins(kRefereeCoins);
}

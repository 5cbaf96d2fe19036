/*
 * Plans local notifications for full donuts, for players who stay away and for shops that have
 * sold out. Each of the three planning methods cancels the pending notifications of its own type
 * before planning new ones, so repeated calls replace a plan instead of piling up. None plans
 * anything while general notifications are off. The texts are put together at planning time, so
 * names, counts and percentages in them are those of that moment and not of the moment of display.
 */
#include "player/Player.h"

#include "addons/GxLocalNotification.h"
#include "base/GxNumbers.h"
#include "base/GxRandom.h"
#include "base/GxText.h"
#include "base/GxTime.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "platform/PlatformInterface.h"
#include "player/PromisedGifts.h"
#include "products/CarLockManager.h"
#include "research/ResearchManager.h"
#include "services/GameManager.h"
#include "shops/CommercialShop.h"

#include <algorithm>

namespace {

constexpr float kDonutDelayWithCheats = 20;
constexpr double kShortestSoldOutDelay = 2;
constexpr int kLastNewUserLevel = 20;

constexpr const char* kDonuts = "donuts";
constexpr const char* kMissYou = "missYou";
constexpr const char* kSoldOut = "allCarAreSold";

void cancel(const char* type) {
    GxLocalNotification::cancelAllWithType(type, "daveruruVidod.mp3");
}

void send(double delay, const std::string& text, const char* type) {
    GxLocalNotification::createAndSend(delay, text, GxLocalNotification::Action::Open, "", type);
}

void remind(double days, const std::string& text) {
    GxLocalNotification::createAndSendMissedYou(days * kSecondsPerDay, text, kMissYou);
}

/// These have types of their own, by which the game knows what to give when one is opened.
void remindWithGift(double days, const std::string& text, const char* type) {
    // Cancelling kMissYou doesn't reach these types, so each is cleared here, just before it is
    // planned again.
    cancel(type);
    GxLocalNotification::createAndSendMissedYou(days * kSecondsPerDay, text, type);
}

int countModelsNeverBuilt() {
    return CarLockManager::get()->getTotalNumberOfCar() - CarLockManager::get()->getTotalDifferentCarBuit();
}

bool isAnySlotOccupied(const RHArray& productionLine) {
    for (int slot = 0; slot < productionLine.count(); ++slot) {
        // The string_view makes this a comparison of text; two plain C strings would be compared
        // by address.
        if (productionLine.getStringAt(slot)->getCString() == std::string_view("occupied"))
            return true;
    }
    return false;
}

std::string donutsFullText(const Player& player) {
    if (isAnySlotOccupied(player.getProductionLine())) {
        CarLockManager* catalogue = CarLockManager::get();
        const std::string model = catalogue->getLocalizedCarNameForIndex(catalogue->getLastCarBuilt())->getCString();
        // Without a name for the last built model, the general text below is used, so no message
        // appears with a gap in it.
        if (!model.empty())
            return gxFormatText(GxLocalize("notification_donut_is_full_with_car"), model);
    }
    return GxLocalize("notification_donut_is_full");
}

std::string idleFactoryText() {
    return GxLocalize("notification_donut_is_full_5h");
}

std::string nextSpeciesText() {
    const int left = countModelsNeverBuilt();
    // With 40 models and 37 different ones built, the text says 3. Once nothing is left to build,
    // the idle text takes over.
    return left > 0 ? gxFormatText(GxLocalize("notification_donut_is_full_12h"), left) : idleFactoryText();
}

std::string freeCashText(bool isLateUser) {
    if (!isLateUser)
        return GxLocalize("notification_miss_you_free_cash_new_user");
    if (countModelsNeverBuilt() == 0)
        return idleFactoryText();
    return gxFormatText(GxLocalize("notification_miss_you_free_cash_late_user"),
                        CarLockManager::get()->getTotalDifferentCarBuit(), countModelsNeverBuilt());
}

std::string raceChallengeText() {
    const RHArray friends = GameManager::get()->getAllGamePlayingFriends();
    std::string name;
    // Entry 0 of the list is passed over: with 4 entries the draw gives 0 to 2, so index 1 to 3. A
    // list of one or none leaves the name empty and leads to the text without friends, as does a
    // friend who has no name.
    if (friends.count() > 1)
        name = friends.getDictionaryExAt(1 + static_cast<int>(gxRandomBelow(friends.count() - 1))).getString("name");
    if (name.empty())
        return GxLocalize("notification_miss_you_race_challenge_no_friends");
    return gxFormatText(GxLocalize("notification_miss_you_race_challenge_friends"), name);
}

std::string newFeaturesText(bool isLateUser) {
    if (!isLateUser)
        return GxLocalize("notification_miss_you_new_features_new_user");
    const auto total = static_cast<float>(ResearchManager::get()->getNumberOfTotalResearch());
    // The check of total avoids a division by zero; without any research the share counts as 0.
    // With 30 of 120 done it is 0.25, shown as 25.
    const float share = total > 0 ? ResearchManager::get()->getNumberOfTotalCompleteResearch() / total : 0;
    if (share >= 1)
        return idleFactoryText();
    return gxFormatText(GxLocalize("notification_miss_you_new_features_late_user"), gxSaturatedInt(share * 100));
}

} // namespace

void Player::makeDonutIsFullNotification() {
    // Comes before the check of the setting, so a call made after notifications were turned off
    // still clears the pending ones.
    cancel(kDonuts);
    if (!generalNotificationIsOn())
        return;
    const float untilFull = (static_cast<float>(getMaxDonut()) - generalDonutValue_) * getSecondsForFreeDonuts();
    // A maximum of 10 with 7.5 held at 600 seconds each gives 1500 seconds, which is raised to one
    // hour. Donuts that are already full, or above the maximum, also end up at one hour.
    const double delay = cheatAreOn() ? kDonutDelayWithCheats : std::max<double>(untilFull, kSecondsPerHour);
    send(delay, donutsFullText(*this), kDonuts);
    // Both later reminders count from the first one: if that comes after 1 hour, they follow after
    // 6 and 13 hours.
    send(delay + 5 * kSecondsPerHour, idleFactoryText(), kDonuts);
    send(delay + 12 * kSecondsPerHour, nextSpeciesText(), kDonuts);
}

void Player::makeMissYouNotifications() {
    cancel(kMissYou);
    if (!generalNotificationIsOn())
        return;
    // Level 20 still gets the texts for new users; level 21 is the first to get the others.
    const bool isLateUser = generalPlayerLevel_ > kLastNewUserLevel;
    remind(1, GxLocalize("notification_miss_you_daily_gift"));
    remindWithGift(1.5, freeCashText(isLateUser), "missYou36");
    remindWithGift(PromisedGifts::kDaysUntilCard, GxLocalize("notification_miss_you_mystery_card"),
                   PromisedGifts::kCardReminder);
    remind(3, raceChallengeText());
    remindWithGift(PromisedGifts::kDaysUntilCash, GxLocalize("notification_miss_you_free_cash"),
                   PromisedGifts::kCashReminder);
    remind(7, newFeaturesText(isLateUser));
    remind(14, GxLocalize("notification_miss_you_become_greater"));
    remind(28, GxLocalize("notification_miss_you_last_chance"));
}

void Player::makeAllCarAreSoldNotification() {
    // Stays 0 if no shop has a sale pending. The delay is then the negated current time, and
    // nothing is planned.
    double lastSale = 0;
    for (const CommercialShop* shop : GxForeach<CommercialShop>(getCommercialShopLine())) {
        // Collectable shops are left out, and the latest time of the others wins, since the
        // message is about the last car to go.
        if (!shop->isCollectable())
            lastSale = std::max(lastSale, shop->getTimeForLastCarToBeSold());
    }
    // Done even if nothing is planned below, so an earlier plan doesn't outlive the sales it was
    // made for.
    cancel(kSoldOut);
    const double delay = lastSale - PlatformInterface::getCurrentTime();
    if (delay > kShortestSoldOutDelay && generalNotificationIsOn())
        send(delay, GxLocalize("notification_all_car_are_sold"), kSoldOut);
}

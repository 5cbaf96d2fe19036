#pragma once

#include <string>

/// Gifts that are owed to the player until he has taken them, also over a restart.
namespace PromisedGifts {

constexpr const char* kCardReminder = "missYou48";
constexpr const char* kCashReminder = "missYou96";
constexpr int kDaysUntilCard = 2;
constexpr int kDaysUntilCash = 4;

void promise(const std::string& name);
/// Until the tutorial of that name is finished, which taking the gift does.
bool isPromised(const std::string& name);
/// What the reminders offer is owed to who was away for so long, not to who only set the clock.
void promiseThoseOfReminders();

} // namespace PromisedGifts

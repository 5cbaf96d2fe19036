#pragma once

#include <string>

// Analytics learns where cash comes from and what it goes into.

void reportCashGain(int amount, const std::string& cause);
/// An empty item is left out.
void reportCashSpent(int amount, const std::string& use, const std::string& item = {});
/// Charges the player and reports it. False when he is short; he is then offered the rest.
bool payCash(int amount, const std::string& use, const std::string& item = {});

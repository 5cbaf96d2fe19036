#pragma once

#include <string>

/// Tells the analytics what cash was spent on.
void reportCashSpent(int amount, const std::string& use);
/// Charges the player and reports it. False when he is short; he is then offered the rest.
bool payCash(int amount, const std::string& use);

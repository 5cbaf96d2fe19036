#pragma once

#include <string>

/// Charges the player and reports it. False when he is short; he is then offered the rest.
bool payCash(int amount, const std::string& use);

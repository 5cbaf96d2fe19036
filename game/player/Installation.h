#pragma once

#include <string>

/// Drawn when the game on this device first asks for it. A new installation gets another, unlike the device's own id.
std::string getInstallationId();

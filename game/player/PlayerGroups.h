#pragma once

#include <string>

/// Whether there is such a criterion for an audience, such as "minLevel7". The player belongs to no other.
bool isPlayerGroup(const std::string& criterion);

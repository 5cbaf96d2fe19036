#pragma once

#include "ext/RHDict.h"

/// A new record with what a request of its type may hold (docs/online.md), and its "data" as a dictionary. Null for
/// what no game sends: anybody can write into a player's message folder.
RHDict checkRequest(const RHDict& received);

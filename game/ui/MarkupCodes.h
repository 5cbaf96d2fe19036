#pragma once

// The game's codes for coloured texts are the table in MarkupCodes.cpp.

#include <string>

/// Puts the special offer's price, or a waiting text while it isn't known, in place of the first "&SOPRICE&".
std::string fillSpecialOfferPrice(std::string text);

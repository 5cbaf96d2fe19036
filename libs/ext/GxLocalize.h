#pragma once

#include <string>
#include <string_view>

/// The player's text for a key of the text table; the key itself when the table lacks it.
std::string GxLocalize(std::string_view key);
/// The key under which a record keeps the translatable twin of a value: "name" gives "localizedName".
std::string GxLocalizedKey(std::string_view key);

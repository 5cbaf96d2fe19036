#pragma once

#include <string>
#include <string_view>

// A name from data or from the network becomes a file name, a storage key or an address only through these.

/// Not empty, not ".", valid UTF-8, and without separators, ".." and control characters.
bool gxIsPlainName(std::string_view name);
/// Plain names joined by "/".
bool gxIsPlainPath(std::string_view path);
/// Encodes every byte but letters, digits, "-._~" and those in `keep`.
std::string gxPercentEncode(std::string_view text, std::string_view keep = {});

/// What another player wrote, with blanks for all that would break the line, or turn it round, and lie across what
/// stands beside it.
std::string gxToOneLine(std::string text);

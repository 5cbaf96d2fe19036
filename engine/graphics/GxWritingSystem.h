#pragma once

#include <string_view>

/// What a UTF-8 text is written in, as far as setting it into lines depends on that.
struct GxWritingSystem {
    bool hasLeftToRightLetters = false;
    bool hasRightToLeftLetters = false;
    bool hasDigits = false;
    /// Chinese, Japanese and Thai put no blanks between their words.
    bool goesWithoutBlanks = false;

    static GxWritingSystem of(std::string_view text);
};

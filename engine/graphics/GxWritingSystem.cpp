/*
 * Tries every byte of a text as the start of a character, and sorts the letters it finds by
 * script. The flags are only ever switched on, so the order of the characters doesn't matter, and
 * an empty text leaves them all false.
 */
#include "graphics/GxWritingSystem.h"

#include <glib.h>

namespace {

void addLetter(GxWritingSystem& system, GUnicodeScript script) {
    switch (script) {
    case G_UNICODE_SCRIPT_ARABIC:
    case G_UNICODE_SCRIPT_HEBREW:
        system.hasRightToLeftLetters = true;
        break;
    case G_UNICODE_SCRIPT_HAN:
    case G_UNICODE_SCRIPT_HIRAGANA:
    case G_UNICODE_SCRIPT_KATAKANA:
    case G_UNICODE_SCRIPT_THAI:
        system.goesWithoutBlanks = true;
        system.hasLeftToRightLetters = true;
        break;
    case G_UNICODE_SCRIPT_COMMON: // Letters that several scripts share.
        break;
    default:
        system.hasLeftToRightLetters = true;
    }
}

} // namespace

GxWritingSystem GxWritingSystem::of(std::string_view text) {
    GxWritingSystem system;
    for (std::size_t at = 0; at < text.size(); ++at) {
        // Fails in the middle of a character, and on what isn't UTF-8.
        const gunichar character = g_utf8_get_char_validated(&text[at], text.size() - at);
        // The failure values -1 and -2 turn into numbers far above 0x10FFFF as a `gunichar`, so
        // they are skipped here.
        if (!g_unichar_validate(character))
            continue;
        // Digits and punctuation set no direction: "12:30" sets `hasDigits` alone.
        if (g_unichar_isalpha(character))
            addLetter(system, g_unichar_get_script(character));
        system.hasDigits |= g_unichar_isdigit(character);
    }
    return system;
}

#include "ext/ColoredLabelWord.h"

#include "ext/StringUtils.h"

namespace {

bool holds(const std::string& piece, const ColoredLabelCode& code) {
    return code.place == ColoredLabelCode::Place::Start ? StringUtils::hasPrefix(piece, code.text)
                                                        : piece.find(code.text) != std::string::npos;
}

void cutLeadingCodes(ColoredLabelWord& word) {
    std::size_t length = word.codeLength;
    if (!word.hasLeadingCodes || length > word.text.size())
        return;
    // A code that stands later in its word can make the cut fall inside a character.
    while (length < word.text.size() && (word.text[length] & 0xC0) == 0x80)
        ++length;
    word.text.erase(0, length);
}

} // namespace

ColoredLabelMarkup& ColoredLabelMarkup::get() {
    static ColoredLabelMarkup markup;
    return markup;
}

std::string escapeColoredLabelCodes(const std::string& text) {
    constexpr const char* kInvisibleWordJoiner = "\u2060";
    std::string escaped;
    for (const char byte : text) {
        escaped += byte;
        if (byte == '&')
            escaped += kInvisibleWordJoiner;
    }
    return escaped;
}

ColoredLabelWord readColoredLabelWord(const std::string& piece, GxColor3B baseColor) {
    ColoredLabelWord word;
    word.text = piece.empty() ? " " : piece;
    word.color = baseColor;
    if (piece.find('&') == std::string::npos)
        return word;

    // Codes are looked for in the piece, never in a value: a brand name can't bring codes of its own.
    for (const ColoredLabelCode& code : ColoredLabelMarkup::get().codes) {
        if (holds(piece, code))
            code.apply(word, piece);
    }
    cutLeadingCodes(word);
    return word;
}

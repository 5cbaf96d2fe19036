#pragma once

#include "base/GxGeometry.h"

#include <functional>
#include <string>
#include <vector>

class GxSprite;

/// One word of a coloured text, with its codes read. A code begins with "&" and acts on its own word only:
/// "&Y100 &CS&" is a yellow 100 and a coin.
struct ColoredLabelWord {
    std::string text;
    GxColor3B color;
    /// Added to the label's font size.
    int sizeStep = 0;
    /// A picture file that is drawn instead of the text.
    std::string icon;
    /// An autoreleased sprite that is drawn instead of icon and text.
    GxSprite* picture = nullptr;
    float pictureScale = 1;
    bool pulse = false;
    int codeLength = 0;
    bool hasLeadingCodes = false;
    bool lineBreak = false;
};

struct ColoredLabelCode {
    enum class Place { Anywhere, Start };

    std::string_view text;
    Place place;
    std::function<void(ColoredLabelWord&, const std::string& piece)> apply;
};

/// What the codes mean. The game fills this in.
struct ColoredLabelMarkup {
    static ColoredLabelMarkup& get();

    /// Applied in this order.
    std::vector<ColoredLabelCode> codes;
    /// Sees a whole text before it is cut into words.
    std::string (*prepareText)(std::string) = [](std::string text) { return text; };
};

/// For a text that somebody typed, such as a friend's name: it looks the same, but no "&" of it begins a code.
std::string escapeColoredLabelCodes(const std::string& text);
ColoredLabelWord readColoredLabelWord(const std::string& piece, GxColor3B baseColor);

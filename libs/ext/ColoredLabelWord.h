#pragma once

#include "base/GxGeometry.h"

#include <string>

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

/// Puts the special offer's price, or a waiting text while it isn't known, in place of the first "&SOPRICE&".
std::string fillSpecialOfferPrice(std::string text);
/// For a text that somebody typed, such as a friend's name: it looks the same, but no "&" of it begins a code.
std::string escapeColoredLabelCodes(const std::string& text);
ColoredLabelWord readColoredLabelWord(const std::string& piece, GxColor3B baseColor);

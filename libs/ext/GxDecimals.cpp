/*
 * Prints the number with a '.', then swaps that for the localized sign; zero decimals leave
 * nothing to swap.
 */
#include "ext/GxDecimals.h"

#include "base/GxText.h"
#include "ext/GxLocalize.h"

std::string gxDecimalText(double value, int decimals) {
    std::string text = gxFormat("%.*f", decimals, value);
    const std::size_t point = text.find('.');
    return point == std::string::npos ? text : text.replace(point, 1, GxLocalize("lbl_decimal_point"));
}

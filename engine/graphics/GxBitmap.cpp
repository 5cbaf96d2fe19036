/*
 * Makes blocks of pixels within the size limits and converts them in place. Colours can be
 * multiplied by their alpha and divided by it again, rows turned upside down, and red and blue
 * exchanged. The conversions keep the size and do nothing to an empty bitmap.
 */
#include "graphics/GxBitmap.h"

#include "graphics/GxQuad.h"

#include <algorithm>
#include <cstring>

GxBitmap::GxBitmap(int width, int height, float density) {
    if (!isAllowedSize(width, height))
        return;
    this->width = width;
    this->height = height;
    this->density = density;
    pixels.resize(std::size_t(width) * height);
}

// In doubles the product can't overflow, and a NaN fails the comparisons. 8192 x 4096 just passes.
bool GxBitmap::isAllowedSize(double width, double height) {
    return width >= 1 && height >= 1 && width <= kMaxSide && height <= kMaxSide && width * height <= kMaxPixels;
}

void GxBitmap::premultiply() {
    // Most pixels are opaque or clear, and so are their neighbours.
    constexpr GxColor4B kOpaquePair[] = {{0, 0, 0, 255}, {0, 0, 0, 255}};
    std::uint64_t opaque = 0, both = 0;
    static_assert(sizeof both == sizeof kOpaquePair);
    std::memcpy(&opaque, kOpaquePair, sizeof opaque);
    GxColor4B* pixel = pixels.data();
    GxColor4B* const end = pixel + pixels.size();
    for (; end - pixel >= 2; pixel += 2) {
        std::memcpy(&both, pixel, sizeof both);
        // Skips two pixels of four zero bytes each, or two with alpha 255 whatever their colours.
        // A mixed pair is converted.
        if (both == 0 || (both & opaque) == opaque)
            continue;
        pixel[0] = gxPremultiplied(pixel[0].rgb(), pixel[0].a);
        pixel[1] = gxPremultiplied(pixel[1].rgb(), pixel[1].a);
    }
    if (pixel != end)
        *pixel = gxPremultiplied(pixel->rgb(), pixel->a);
}

void GxBitmap::unpremultiply() {
    for (GxColor4B& pixel : pixels) {
        const unsigned alpha = pixel.a;
        // Zero can't be divided by, and 255 changes nothing. Otherwise half the alpha rounds to
        // nearest: 64 at alpha 128 gives (16320 + 64) / 128 = 128.
        if (alpha == 0 || alpha == 255)
            continue;
        // Additive drawing can leave a part above its alpha.
        for (std::uint8_t* part : {&pixel.r, &pixel.g, &pixel.b})
            *part = std::min(255u, (*part * 255 + alpha / 2) / alpha);
    }
}

void GxBitmap::flipVertically() {
    for (int top = 0, bottom = height - 1; top < bottom; ++top, --bottom)
        std::swap_ranges(&at(0, top), &at(0, top) + width, &at(0, bottom));
}

void GxBitmap::swapRedAndBlue() {
    for (GxColor4B& pixel : pixels)
        std::swap(pixel.r, pixel.b);
}

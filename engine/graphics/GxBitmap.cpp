#include "graphics/GxBitmap.h"

#include "graphics/GxQuad.h"

#include <algorithm>

GxBitmap::GxBitmap(int width, int height, float density) {
    if (!isAllowedSize(width, height))
        return;
    this->width = width;
    this->height = height;
    this->density = density;
    pixels.resize(std::size_t(width) * height);
}

bool GxBitmap::isAllowedSize(double width, double height) {
    return width >= 1 && height >= 1 && width <= kMaxSide && height <= kMaxSide && width * height <= kMaxPixels;
}

void GxBitmap::premultiply() {
    for (GxColor4B& pixel : pixels)
        if (pixel.a != 255)
            pixel = gxPremultiplied(pixel.rgb(), pixel.a);
}

void GxBitmap::unpremultiply() {
    for (GxColor4B& pixel : pixels) {
        const unsigned alpha = pixel.a;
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

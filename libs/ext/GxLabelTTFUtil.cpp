/*
 * Gathers the many ways to ask for a label into calls of LabelsCache. Shorter overloads add
 * defaults and pass on to longer ones, until the longest createUpscaled calls the cache; the
 * GxLabelOptions overload calls it directly. For example, createWithSize16 goes through create
 * with 16, then createUpscaled with upscale 1, then with a zero box and left alignment, and last
 * with top alignment. The GxString overloads join this path once their pointer is tested.
 */
#include "ext/GxLabelTTFUtil.h"

#include "base/GxString.h"
#include "ext/LabelsCache.h"

namespace GxLabelTTFUtil {

const char* getDefaultFont() {
    return kGxDefaultFont;
}

const char* getFontAmigaForeverPro() {
    return "AmigaForeverPro3.ttf";
}

const char* getKoreanFont() {
    return "UntitledTTF.ttf";
}

HDLabelTTF* create(const GxLabelOptions& options) {
    // This is the one path that passes a font name. The options wrap their numbers and alignments
    // in GxLabelOption, hence the value members.
    return LabelsCache::get()->create(options.text, options.size, options.fontName, options.fontSize.value,
                                      options.hAlignment.value, options.vAlignment.value, options.upscale.value);
}

HDLabelTTF* create(const std::string& text, float fontSize) {
    return createUpscaled(text, fontSize, 1);
}

HDLabelTTF* create(const std::string& text, GxSize box, GxTextAlignment alignment, float fontSize) {
    return createUpscaled(text, box, alignment, fontSize, 1);
}

HDLabelTTF* create(const std::string& text, GxSize box, GxTextAlignment alignment,
                   GxVerticalTextAlignment verticalAlignment, float fontSize) {
    return createUpscaled(text, box, alignment, verticalAlignment, fontSize, 1);
}

HDLabelTTF* createWithSize8(const std::string& text) {
    return create(text, 8);
}

HDLabelTTF* createWithSize16(const std::string& text) {
    return create(text, 16);
}

HDLabelTTF* createWithSize24(const std::string& text) {
    return create(text, 24);
}

HDLabelTTF* createWithSize32(const std::string& text) {
    return create(text, 32);
}

HDLabelTTF* createUpscaled(const std::string& text, float fontSize, float upscale) {
    // The empty braces give a zero box, so the label takes the size of its text instead of
    // wrapping.
    return createUpscaled(text, {}, GxTextAlignment::Left, fontSize, upscale);
}

HDLabelTTF* createUpscaled(const std::string& text, GxSize box, GxTextAlignment alignment, float fontSize,
                           float upscale) {
    return createUpscaled(text, box, alignment, GxVerticalTextAlignment::Top, fontSize, upscale);
}

HDLabelTTF* createUpscaled(const std::string& text, GxSize box, GxTextAlignment alignment,
                           GxVerticalTextAlignment verticalAlignment, float fontSize, float upscale) {
    return LabelsCache::get()->create(text, box, fontSize, alignment, verticalAlignment, upscale);
}

HDLabelTTF* create(const GxString* text, float fontSize) {
    return createUpscaled(text, fontSize, 1);
}

HDLabelTTF* create(const GxString* text, GxSize box, GxTextAlignment alignment, float fontSize) {
    return createUpscaled(text, box, alignment, fontSize, 1);
}

HDLabelTTF* createUpscaled(const GxString* text, float fontSize, float upscale) {
    // The pointer isn't tested here: the overload below does that for the other GxString calls
    // too.
    return createUpscaled(text, {}, GxTextAlignment::Left, fontSize, upscale);
}

HDLabelTTF* createUpscaled(const GxString* text, GxSize box, GxTextAlignment alignment, float fontSize, float upscale) {
    GX_ASSERT(text, "Passed null GxString to GxLabelTTFUtil");
    // A null result goes on to the caller, who has to test for it before using the label.
    return text ? createUpscaled(text->getText(), box, alignment, fontSize, upscale) : nullptr;
}

} // namespace GxLabelTTFUtil

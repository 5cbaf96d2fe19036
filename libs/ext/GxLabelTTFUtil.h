#pragma once

#include "ext/GxLabelOptions.h"
#include "ext/HDLabelTTF.h"

class GxString;

/// Makes the game's text labels: autoreleased, in the default font, left and top aligned unless told otherwise.
/// They come out 1.2 times the asked font size. Null when the font size isn't positive.
namespace GxLabelTTFUtil {

const char* getDefaultFont();
const char* getFontAmigaForeverPro();
const char* getKoreanFont();

HDLabelTTF* create(const GxLabelOptions& options);
HDLabelTTF* create(const std::string& text, float fontSize);
HDLabelTTF* create(const std::string& text, GxSize box, GxTextAlignment alignment, float fontSize);
HDLabelTTF* create(const std::string& text, GxSize box, GxTextAlignment alignment,
                   GxVerticalTextAlignment verticalAlignment, float fontSize);

HDLabelTTF* createWithSize8(const std::string& text);
HDLabelTTF* createWithSize16(const std::string& text);
HDLabelTTF* createWithSize24(const std::string& text);
HDLabelTTF* createWithSize32(const std::string& text);

HDLabelTTF* createUpscaled(const std::string& text, float fontSize, float upscale);
HDLabelTTF* createUpscaled(const std::string& text, GxSize box, GxTextAlignment alignment, float fontSize,
                           float upscale);
HDLabelTTF* createUpscaled(const std::string& text, GxSize box, GxTextAlignment alignment,
                           GxVerticalTextAlignment verticalAlignment, float fontSize, float upscale);

// A null string is reported and gives no label.
HDLabelTTF* create(const GxString* text, float fontSize);
HDLabelTTF* create(const GxString* text, GxSize box, GxTextAlignment alignment, float fontSize);
HDLabelTTF* createUpscaled(const GxString* text, float fontSize, float upscale);
HDLabelTTF* createUpscaled(const GxString* text, GxSize box, GxTextAlignment alignment, float fontSize, float upscale);

} // namespace GxLabelTTFUtil

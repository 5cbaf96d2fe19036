/*
 * Shows a text with letters cut from one font picture. `loadFont` parses a description of glyphs
 * and kernings and keeps it for later labels. `init` needs both the font and its texture before
 * `setString` can run; `setString` works out the letters' places and the content size, and `draw`
 * turns them into quads.
 */
#include "graphics/GxLabelBMFont.h"

#include "base/GxText.h"
#include "files/GxFileUtils.h"
#include "graphics/GxRenderer.h"
#include "graphics/GxTextureCache.h"

#include <glib.h>

#include <map>
#include <sstream>

struct GxBitmapFont {
    struct Glyph {
        GxRect rect;
        GxPoint offset; // From the pen at the top of the line, y down.
        float advance = 0;
    };

    std::string picture;
    float lineHeight = 0;
    std::map<char32_t, Glyph> glyphs;
    std::map<std::pair<char32_t, char32_t>, float> kernings;
};

namespace {

/// The value in `key=value` or `key="value"`.
std::string textOf(const std::string& line, const std::string& key) {
    // The space and the equals sign keep the key `x` from being found in `xoffset` or `max`.
    std::size_t start = line.find(" " + key + "=");
    if (start == std::string::npos)
        return {};
    start += key.size() + 2;
    const bool quoted = line[start] == '"';
    start += quoted;
    // Without an end mark the count is huge, and `substr` stops at the end of the line.
    return line.substr(start, line.find_first_of(quoted ? "\"" : " \r", start) - start);
}

GxBitmapFont parseFont(const std::string& content, const std::string& file) {
    GxBitmapFont font;
    std::istringstream lines(content);
    for (std::string line; std::getline(lines, line);) {
        auto number = [&line](const char* key) { return gxToInt(textOf(line, key).c_str()); };
        const std::string kind = line.substr(0, line.find(' '));
        if (kind == "common")
            font.lineHeight = number("lineHeight");
        else if (kind == "page" && number("id") == 0)
            font.picture = GxFileUtils::fullPathFromRelativeFile(textOf(line, "file"), file);
        else if (kind == "char")
            font.glyphs[number("id")] = {{number("x"), number("y"), number("width"), number("height")},
                                         {number("xoffset"), number("yoffset")},
                                         float(number("xadvance"))};
        else if (kind == "kerning")
            font.kernings[{number("first"), number("second")}] = number("amount");
    }
    return font;
}

const GxBitmapFont* loadFont(const std::string& file) {
    static std::map<std::string, GxBitmapFont> fonts;
    if (const auto found = fonts.find(file); found != fonts.end())
        return &found->second;
    GxBitmapFont font = parseFont(GxFileUtils::get()->readFile(file).value_or(""), file);
    if (font.picture.empty() || font.glyphs.empty()) {
        gxLogOnce("The font %s is missing or broken", file.c_str());
        return nullptr;
    }
    // Entries of a map stay where they are when others are added, so labels can keep this pointer.
    // A failed font isn't stored, so the next label tries its file again.
    return &(fonts[file] = std::move(font));
}

} // namespace

GxLabelBMFont* GxLabelBMFont::create(const std::string& text, const std::string& fontFile) {
    return gxCreate<GxLabelBMFont>(text, fontFile);
}

bool GxLabelBMFont::init(const std::string& text, const std::string& fontFile) {
    font_ = loadFont(fontFile);
    texture_ = font_ ? GxTextureCache::get()->addImage(font_->picture) : nullptr;
    if (!texture_)
        return false;
    setAnchorPoint({0.5f, 0.5f});
    setString(text);
    return true;
}

void GxLabelBMFont::setString(const std::string& text) {
    text_ = text;
    letters_.clear();
    GxPoint pen;
    float width = 0;
    char32_t previous = 0;
    for (const char* at = text_.c_str(); *at; at = g_utf8_find_next_char(at, nullptr)) {
        // An invalid sequence gives -1 or -2 in place of a character, and draws nothing unless the
        // font lists a glyph under that number.
        const char32_t character = g_utf8_get_char_validated(at, -1);
        // Comes before the letter is placed: after an A with an advance of 20, a kerning of -2
        // puts the V at 18.
        if (const auto kerning = font_->kernings.find({previous, character}); kerning != font_->kernings.end())
            pen.x += kerning->second;
        previous = character;

        if (character == '\n') {
            pen = {0, pen.y + font_->lineHeight};
        } else if (const auto glyph = font_->glyphs.find(character); glyph != font_->glyphs.end()) {
            letters_.push_back({pen + glyph->second.offset, glyph->second.rect});
            pen.x += glyph->second.advance;
            width = std::max(width, pen.x);
        }
    }
    // Two lines of 30 leave the pen at 30, so the height is 60. A closing line break adds an empty
    // line.
    setContentSize({width, text_.empty() ? 0 : pen.y + font_->lineHeight});
}

void GxLabelBMFont::draw(const GxTransform& nodeToTarget) {
    GxRenderer* renderer = GxRenderer::get();
    if (!renderer->isDrawing())
        return;
    const GxColor4B color = gxPremultiplied(getColor(), getOpacity());
    for (const auto& [corner, rect] : letters_) {
        // The layout counts down from the top, the node up from its lower edge: with a height of
        // 60, a letter 20 high at 35 gets 60 - 35 - 20 = 5.
        const GxRect area({corner.x, getContentSize().height - corner.y - rect.size.height}, rect.size);
        renderer->drawQuad(gxMakeQuad(nodeToTarget, area, texture_->toTexCoords(rect), color), texture_);
    }
}

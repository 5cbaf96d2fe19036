/*
 * Turns a font name and a text into a Pango description that lists the font files needed to draw
 * the text. Each file is opened at its first use, registered in a private Fontconfig configuration
 * under a made-up family name, and remembered. The named font, or else the default, comes first;
 * fallback files follow while characters are still lacking. Since Pango finds the fonts by those
 * family names, a description only works with this library's font map.
 */
#include "graphics/GxFontLibrary.h"

#include "files/GxFileUtils.h"
#include "graphics/GxTextRasterizer.h"

#include <pango/pangocairo.h>
#include <pango/pangofc-fontmap.h>

#include <algorithm>
#include <filesystem>

namespace {

constexpr const char* kFallbackFolder = "fonts";

bool namesFontFile(const std::filesystem::path& name) {
    const auto extension = name.extension();
    return extension == ".ttf" || extension == ".otf" || extension == ".ttc";
}

// Smallest file first, so that large fonts are opened only when the smaller ones lack a character.
// A folder that doesn't exist gives an empty list.
std::vector<std::string> listFallbackFiles() {
    std::vector<std::pair<std::uintmax_t, std::string>> found;
    std::error_code ignored;
    const std::string folder = GxFileUtils::get()->getResourceRoot() + kFallbackFolder;
    for (const auto& entry : std::filesystem::directory_iterator(folder, ignored))
        if (namesFontFile(entry.path()))
            found.emplace_back(entry.file_size(ignored), std::filesystem::absolute(entry.path(), ignored));
    std::sort(found.begin(), found.end());

    std::vector<std::string> files;
    for (const auto& [size, path] : found)
        files.push_back(path);
    return files;
}

// Leaves out spaces and control characters, so that they don't call for a fallback font. The text
// must be valid UTF-8, because GLib's stepping doesn't check it.
std::u32string visibleCharacters(const std::string& text) {
    std::u32string characters;
    for (const char* at = text.c_str(); *at; at = g_utf8_next_char(at))
        if (const gunichar character = g_utf8_get_char(at); g_unichar_isgraph(character))
            characters += character;
    return characters;
}

/// Unhinted, so that a text's width is proportional to its size.
PangoContext* createContext(PangoFontMap* fontMap) {
    PangoContext* context = pango_font_map_create_context(fontMap);
    pango_context_set_language(context, pango_language_from_string("en"));
    pango_context_set_round_glyph_positions(context, false);
    cairo_font_options_t* options = cairo_font_options_create();
    cairo_font_options_set_antialias(options, CAIRO_ANTIALIAS_GRAY);
    cairo_font_options_set_hint_style(options, CAIRO_HINT_STYLE_NONE);
    cairo_font_options_set_hint_metrics(options, CAIRO_HINT_METRICS_OFF);
    pango_cairo_context_set_font_options(context, options);
    // Pango has made its own copy.
    cairo_font_options_destroy(options);
    return context;
}

} // namespace

// False for a font that failed to open. The character set belongs to the pattern and must not be
// freed here.
bool GxFontLibrary::Font::has(char32_t character) const {
    FcCharSet* characters = nullptr;
    return pattern && FcPatternGetCharSet(pattern, FC_CHARSET, 0, &characters) == FcResultMatch &&
           FcCharSetHasChar(characters, character);
}

bool GxFontLibrary::Font::hasAll(const std::u32string& characters) const {
    return std::all_of(characters.begin(), characters.end(), [this](char32_t character) { return has(character); });
}

bool GxFontLibrary::Font::isColored() const {
    FcBool colored = false;
    FcPatternGetBool(pattern, FC_COLOR, 0, &colored);
    return colored;
}

GxFontLibrary* GxFontLibrary::get() {
    static auto* library = new GxFontLibrary;
    return library;
}

GxFontLibrary::GxFontLibrary() : config_(FcConfigCreate()), fallbackFiles_(listFallbackFiles()) {
    // As the current configuration it also keeps Pango from loading the machine's.
    FcConfigSetCurrent(config_);
    fontMap_ = pango_cairo_font_map_new_for_font_type(CAIRO_FONT_TYPE_FT);
    pango_fc_font_map_set_config(PANGO_FC_FONT_MAP(fontMap_), config_);
    context_ = createContext(fontMap_);
}

const GxFontLibrary::Font& GxFontLibrary::open(const std::string& file) {
    // A file that fails keeps its entry too, so it isn't looked for again.
    const auto [entry, isNew] = fonts_.try_emplace(file);
    Font& font = entry->second;
    if (!isNew)
        return font;

    const std::string path = GxFileUtils::get()->fullPathForFilename(file);
    int faces = 0;
    if (!path.empty())
        font.pattern = FcFreeTypeQuery(reinterpret_cast<const FcChar8*>(path.c_str()), 0, nullptr, &faces);
    if (!font.pattern) {
        gxLogOnce("The font %s is missing or broken", file.c_str());
        return font;
    }
    // The new entry is already counted: the first file becomes "font1", and a failed one leaves a
    // gap. Files that share a real family name stay apart this way.
    font.family = "font" + std::to_string(fonts_.size());
    // Adding a value appends it, so the file's own family names have to go first.
    FcPatternDel(font.pattern, FC_FAMILY);
    FcPatternAddString(font.pattern, FC_FAMILY, reinterpret_cast<const FcChar8*>(font.family.c_str()));
    FcPatternDel(font.pattern, FC_PIXEL_SIZE); // Emoji come in one size, and would keep it.
    // The set takes over this very pattern, so it must not be destroyed through the font. The set
    // exists because making the configuration current builds it.
    FcFontSetAdd(FcConfigGetFonts(config_, FcSetSystem), font.pattern);
    // Without this, Pango would go on using what it cached before the font was added.
    pango_fc_font_map_config_changed(PANGO_FC_FONT_MAP(fontMap_));
    return font;
}

const GxFontLibrary::Font& GxFontLibrary::openNamed(const std::string& fontName) {
    if (namesFontFile(fontName))
        if (const Font& font = open(fontName); font.pattern)
            return font;
    return open(kGxDefaultFont);
}

std::vector<const GxFontLibrary::Font*> GxFontLibrary::fontsFor(const std::string& fontName,
                                                                const std::u32string& characters) {
    // Holds pointers into fonts_ while more files are opened, so that container must not move its
    // elements.
    std::vector<const Font*> fonts;
    std::u32string lacking = characters;
    auto consider = [&](const Font& font) {
        // Takes out what this font can draw. The first usable font is kept even if that is
        // nothing, a later one only if it helps: with "я" lacking, a fallback without it is passed
        // over.
        const auto rest = std::remove_if(lacking.begin(), lacking.end(), [&](char32_t c) { return font.has(c); });
        if (font.pattern && (fonts.empty() || rest != lacking.end()))
            fonts.push_back(&font);
        lacking.erase(rest, lacking.end());
    };
    consider(openNamed(fontName));
    for (auto file = fallbackFiles_.begin(); file != fallbackFiles_.end() && !lacking.empty(); ++file)
        consider(open(*file));

    // One font for the whole text looks better than two inside a word, as with Vietnamese accents.
    if (fonts.size() > 1 && fonts.back()->hasAll(characters) && !fonts.back()->isColored())
        return {fonts.back()};
    // A coloured font stays behind the others even if it has all characters, so that digits beside
    // an emoji still come from the named font.
    return fonts;
}

// The caller owns the result and sets the size. Null if no font could be opened.
PangoFontDescription* GxFontLibrary::describe(const std::string& fontName, const std::string& text) {
    const std::vector<const Font*> fonts = fontsFor(fontName, visibleCharacters(text));
    if (fonts.empty())
        return nullptr;
    // Such as "font1,font3". Pango tries the families in this order for each character.
    std::string families;
    for (const Font* font : fonts)
        families += (families.empty() ? "" : ",") + font->family;
    PangoFontDescription* description = pango_font_description_new();
    pango_font_description_set_family(description, families.c_str());
    return description;
}

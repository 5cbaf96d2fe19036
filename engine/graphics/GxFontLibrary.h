#pragma once

#include <string>
#include <unordered_map>
#include <vector>

typedef struct _FcConfig FcConfig;
typedef struct _FcPattern FcPattern;
typedef struct _PangoContext PangoContext;
typedef struct _PangoFontDescription PangoFontDescription;
typedef struct _PangoFontMap PangoFontMap;

/// The default font with a dark edge round its letters, which stays dark whatever colour the label is given.
inline constexpr const char* kGxEdgedFont = "edged";

/// The font files among the resources, and no others. A file is opened when a text first needs it, so that a start
/// in English doesn't pay for the large Asian fonts. Each goes by a family name of our own, whatever it calls itself.
class GxFontLibrary {
public:
    static GxFontLibrary* get();

    PangoContext* getContext() const { return context_; }
    /// The named font, then the fallbacks that the valid UTF-8 text needs. The caller frees it. Null without any font.
    PangoFontDescription* describe(const std::string& fontName, const std::string& text);

private:
    struct Font {
        std::string family;
        FcPattern* pattern = nullptr; // Null for a file that is missing or broken.

        bool has(char32_t character) const;
        bool hasAll(const std::u32string& characters) const;
        bool isColored() const;
    };

    GxFontLibrary();
    const Font& open(const std::string& file);
    const Font& openNamed(const std::string& fontName);
    std::vector<const Font*> fontsFor(const std::string& fontName, const std::u32string& characters);

    FcConfig* config_ = nullptr;
    PangoFontMap* fontMap_ = nullptr;
    PangoContext* context_ = nullptr;
    std::unordered_map<std::string, Font> fonts_;
    std::vector<std::string> fallbackFiles_; // The smallest first.
};

/*
 * Lays out text with Pango and draws it with Cairo into the bitmaps behind textures. Creating and
 * measuring go through sourceFor, which remembers texts by all that shapes them. Measuring settles
 * the picture's size, its descent and the final font size; the pixels are drawn when makePixels is
 * called, from a second Layout built of the stored text and style. Breaking into lines alone
 * doesn't use that memory and lays the text out each time. The memory is shared without a lock, so
 * calls must not overlap on several threads.
 */
#include "graphics/GxTextRasterizer.h"

#include "base/GxText.h"
#include "graphics/GxBitmap.h"
#include "graphics/GxFontLibrary.h"
#include "graphics/GxPictureSources.h"

#include <pango/pangocairo.h>

#include <cmath>

namespace {

constexpr std::size_t kMaxTextBytes = 4096; // The time for wrapping a long word grows with the square of its length.
constexpr float kMaxFontSize = 2048;
constexpr float kMaxLineHeight = 1.6f;  // Of the font size. The Arabic font asks for more than twice it.
constexpr float kSmallestShrink = 0.6f; // Beyond this a text that is too tall is cut off.
constexpr float kShrinkStep = 0.95f;
constexpr std::size_t kRememberedTexts = 256;
constexpr int kMaxRememberedPixels = 8192;
constexpr float kEdgeWidth = 0.11f; // Of the font size.
constexpr int kMaxZoom = 8;
constexpr int kMaxZoomedSide = 2048;

// Makes a deleter type out of a C library's free function, so that an Owned object is released on
// every way out of its scope.
template <class T, auto Free>
struct Freeing {
    void operator()(T* object) const { Free(object); }
};
template <class T, auto Free>
using Owned = std::unique_ptr<T, Freeing<T, Free>>;

float toPixels(int pangoUnits) {
    return float(pangoUnits) / PANGO_SCALE;
}

/// How much of the spare room lies before the text. Both kinds of alignment count 0, 1, 2.
template <class Alignment>
float shareBefore(Alignment alignment) {
    return static_cast<int>(alignment) * 0.5f;
}

// Asked before Pango gets the numbers, since they are multiplied by PANGO_SCALE and turned into
// int. NaN fails both comparisons. The box's height isn't checked here; measure catches it through
// the picture's size.
bool isSane(const GxTextStyle& style) {
    return style.fontSize <= kMaxFontSize && style.box.width <= GxBitmap::kMaxSide;
}

/// A text broken into lines.
class Layout {
public:
    Layout(const std::string& text, const GxTextStyle& style) : style_(style) {
        // The text is cut before it is repaired, so the limit also bounds this work. The result
        // ends in a null byte, hence the length -1 below.
        const Owned<char, g_free> valid(g_utf8_make_valid(text.data(), gxCutText(text, kMaxTextBytes).size()));
        font_.reset(GxFontLibrary::get()->describe(style.fontName, valid.get()));
        // Without a font there is no layout either, so hasFont must be asked before other methods
        // are called.
        if (!font_)
            return;
        layout_.reset(pango_layout_new(GxFontLibrary::get()->getContext()));
        pango_layout_set_text(layout_.get(), valid.get(), -1);
        if (style.box.width > 0)
            wrapAt(style.box.width);
        setFontSize(style.fontSize);
    }

    /// Returns the font size at which the lines fit the box's height.
    float shrinkToBox() {
        // Each step lays the text out again. At most nine are taken: 0.95 to the ninth is 0.63,
        // and a tenth would give 0.599, below the limit. So a size of 20 ends at about 12.6 at the
        // least. The layout stays at the returned size, which the measurements that follow rely
        // on.
        float size = style_.fontSize;
        while (style_.box.height > 0 && getInkHeight() > style_.box.height &&
               size * kShrinkStep >= style_.fontSize * kSmallestShrink)
            setFontSize(size *= kShrinkStep);
        return size;
    }

    bool hasFont() const { return font_ != nullptr; }

    GxSize getPictureSize() const {
        const PangoRectangle lines = getExtents().lines;
        const float edges = 2 * getEdge();
        // A side given by the box is taken as it is; the edge is added just to a free side. With
        // an edge of 3, a free width of 50.2 becomes 57. A text without any width still gets a
        // picture.
        return {std::ceil(style_.box.width > 0 ? style_.box.width : std::max(1.0f, toPixels(lines.width)) + edges),
                std::ceil(style_.box.height > 0 ? style_.box.height : toPixels(lines.height) + edges)};
    }

    float getDescent() const {
        const Owned<PangoLayoutIter, pango_layout_iter_free> line(pango_layout_get_iter(layout_.get()));
        while (!pango_layout_iter_at_last_line(line.get()))
            pango_layout_iter_next_line(line.get());
        // Counted from the bottom of a picture just as high as the lines, whatever the box says.
        // If the lines are 23.4 high, the last baseline is at 18 and the top is 0, the descent is
        // 24 - 18 = 6.
        const float baseline = toPixels(pango_layout_iter_get_baseline(line.get()));
        const float height = std::ceil(toPixels(getExtents().lines.height));
        return height - std::round(getTop(height) + baseline);
    }

    std::vector<std::string> breakIntoLines(float indent) {
        // Replaces the wrapping set by wrapAt: here a word that is too long stays whole and sticks
        // out.
        pango_layout_set_wrap(layout_.get(), PANGO_WRAP_WORD);
        pango_layout_set_indent(layout_.get(), indent * PANGO_SCALE);
        PangoRectangle first;
        pango_layout_line_get_extents(pango_layout_get_line_readonly(layout_.get(), 0), nullptr, &first);
        // The first line gets at least one word, even if it doesn't fit beside the indent. In a
        // box of 100, an indent of 70 and a word of 40 make 110, so the indent is dropped and the
        // lines are broken anew over the full width.
        if (indent + toPixels(first.width) > style_.box.width)
            pango_layout_set_indent(layout_.get(), 0);

        std::vector<std::string> lines;
        for (const GSList* entry = pango_layout_get_lines_readonly(layout_.get()); entry; entry = entry->next) {
            const auto* line = static_cast<const PangoLayoutLine*>(entry->data);
            // The indexes count bytes in the layout's own text, which was cut and repaired, so
            // they must not be applied to the caller's string. The lines are copied because that
            // text goes with the layout.
            lines.emplace_back(pango_layout_get_text(layout_.get()) + line->start_index, line->length);
        }
        return lines;
    }

    void paint(cairo_t* canvas, GxSize picture) const {
        if (const float edge = getEdge(); edge > 0) {
            // Moves the text inwards and makes the room smaller by the edge on each side, so that
            // the stroke stays within the picture. The shift also holds for the white letters
            // below.
            cairo_translate(canvas, edge, edge);
            picture = {picture.width - 2 * edge, picture.height - 2 * edge};
            drawLines(canvas, picture, pango_cairo_layout_line_path);
            cairo_set_source_rgb(canvas, 0.17, 0.13, 0.2);
            // A stroke lies half inside the outline, so it is twice as wide as the edge. The white
            // letters must come afterwards to cover the inner half.
            cairo_set_line_width(canvas, 2 * edge);
            cairo_set_line_join(canvas, CAIRO_LINE_JOIN_ROUND);
            cairo_stroke(canvas);
        }
        cairo_set_source_rgb(canvas, 1, 1, 1);
        drawLines(canvas, picture, pango_cairo_show_layout_line);
    }

private:
    struct Extents {
        PangoRectangle ink, lines;
    };

    float getEdge() const { return style_.fontName == kGxEdgedFont ? std::ceil(style_.fontSize * kEdgeWidth) : 0; }

    /// Lines are aligned here, since Pango would swap left and right for a right-to-left text.
    void drawLines(cairo_t* canvas, GxSize picture, void (*draw)(cairo_t*, PangoLayoutLine*)) const {
        const float top = getTop(picture.height);
        const Owned<PangoLayoutIter, pango_layout_iter_free> line(pango_layout_get_iter(layout_.get()));
        do {
            PangoRectangle extent;
            pango_layout_iter_get_line_extents(line.get(), nullptr, &extent);
            // A line of 60 in a picture of 100 starts at 0, 20 or 40 for the alignments 0, 1 and
            // 2. A line wider than the picture gets a negative start and sticks out on the side
            // away from its alignment.
            const float left = (picture.width - toPixels(extent.width)) * shareBefore(style_.alignment);
            const float baseline = top + toPixels(pango_layout_iter_get_baseline(line.get()));
            cairo_move_to(canvas, std::round(left), std::round(baseline));
            draw(canvas, pango_layout_iter_get_line_readonly(line.get()));
        } while (pango_layout_iter_next_line(line.get()));
    }

    void wrapAt(float width) {
        // Rounded up like the picture's width, so that the lines may use all of it.
        pango_layout_set_width(layout_.get(), std::ceil(width) * PANGO_SCALE);
        pango_layout_set_wrap(layout_.get(), PANGO_WRAP_WORD_CHAR);
    }

    void setFontSize(float size) {
        const int units = std::max(size, 1.0f) * PANGO_SCALE;
        pango_font_description_set_absolute_size(font_.get(), units);
        pango_layout_set_font_description(layout_.get(), font_.get());
        // The font's own line height must be back before measuring, as an earlier size may have
        // left a limit behind.
        setAttributes(0);
        // The limit is compared with the average line. At size 20 it is 32 pixels, so three lines
        // of together 110 pass the allowed 96 and are set to 32 each.
        if (const int limit = units * kMaxLineHeight;
            getExtents().lines.height > limit * pango_layout_get_line_count(layout_.get()))
            setAttributes(limit);
    }

    /// A line height of 0 is the font's own.
    void setAttributes(int lineHeight) {
        const Owned<PangoAttrList, pango_attr_list_unref> attributes(pango_attr_list_new());
        // Keeps Pango from adding a hyphen where it breaks inside a word. The list replaces the
        // former one as a whole, so this belongs in it each time.
        pango_attr_list_insert(attributes.get(), pango_attr_insert_hyphens_new(false));
        if (lineHeight > 0)
            pango_attr_list_insert(attributes.get(), pango_attr_line_height_new_absolute(lineHeight));
        pango_layout_set_attributes(layout_.get(), attributes.get());
    }

    Extents getExtents() const {
        Extents extents;
        pango_layout_get_extents(layout_.get(), &extents.ink, &extents.lines);
        return extents;
    }

    float getInkHeight() const { return toPixels(getExtents().ink.height); }

    /// In a tight box the blank room above and below the letters gives way before any letter is cut.
    float getTop(float pictureHeight) const {
        const auto [ink, lines] = getExtents();
        const float aligned = (pictureHeight - toPixels(lines.height)) * shareBefore(style_.verticalAlignment);
        // Example: a picture of 20, lines of 30 and ink from 6 to 22. Aligned to the top, 0
        // becomes 20 - 22 = -2, and the ink ends exactly at the bottom. If the ink is taller than
        // the picture, the outer max wins: the tops of the letters stay and the bottom is cut.
        return std::max(std::min(aligned, pictureHeight - toPixels(ink.y + ink.height)), -toPixels(ink.y));
    }

    // A reference, so the style must live as long as the layout.
    const GxTextStyle& style_;
    Owned<PangoFontDescription, pango_font_description_free> font_;
    Owned<PangoLayout, g_object_unref> layout_;
};

// One measured text. The size is known from the start and the pixels are made on request, so
// measuring alone draws nothing.
class TextSource final : public GxScalableSource {
public:
    /// Null when there is nothing to show.
    static std::shared_ptr<TextSource> measure(const std::string& text, const GxTextStyle& style, float density) {
        if (!isSane(style))
            return refuse(text);
        Layout layout(text, style);
        if (!layout.hasFont())
            return nullptr;
        const float fontSize = layout.shrinkToBox();
        const GxSize size = layout.getPictureSize();
        if (!GxBitmap::isAllowedSize(size.width, size.height))
            return refuse(text);

        auto source = std::make_shared<TextSource>();
        source->width = size.width;
        source->height = size.height;
        source->density = density;
        source->descent_ = layout.getDescent();
        source->text_ = text;
        source->style_ = style;
        // The shrunk size is stored, since rasterize builds its Layout from this style and doesn't
        // shrink again.
        source->style_.fontSize = fontSize;
        return source;
    }

    float getDescent() const { return descent_; }

    GxBitmap makePixels() override {
        // Small pictures are kept after the first drawing, up to and including 256 by 32; larger
        // ones are drawn anew each time to save memory.
        if (width * height > kMaxRememberedPixels)
            return rasterize();
        if (remembered_.isEmpty())
            remembered_ = rasterize();
        return remembered_;
    }

    std::shared_ptr<GxScalableSource> sharpened(int factor) const override {
        // The tightest limit wins. With zoom 2, a width of 600 and a height of 100, a factor of 8
        // becomes min(8, 8 / 2, 2048 / 600) = 3, so the copy is 1800 wide at zoom 6. Below 2 there
        // is nothing to gain.
        factor = std::min({factor, kMaxZoom / zoom, kMaxZoomedSide / std::max(width, height)});
        if (factor < 2)
            return nullptr;
        auto sharper = std::make_shared<TextSource>(*this);
        sharper->width *= factor;
        sharper->height *= factor;
        sharper->density *= factor;
        sharper->zoom *= factor;
        // The copied pixels have the old size and would otherwise be returned for the new one.
        sharper->remembered_ = {};
        return sharper;
    }

private:
    static std::nullptr_t refuse(const std::string& text) {
        gxLogOnce("The text \"%s\" is too large to show", gxCutText(text, 40).c_str());
        return nullptr;
    }

    GxBitmap rasterize() const {
        GxBitmap bitmap(width, height, density);
        {
            // Cairo draws straight into the bitmap's memory. The block ends the canvas and then
            // the surface before the pixels are touched again.
            const Owned<cairo_surface_t, cairo_surface_destroy> surface(cairo_image_surface_create_for_data(
                reinterpret_cast<unsigned char*>(bitmap.pixels.data()), CAIRO_FORMAT_ARGB32, width, height, width * 4));
            const Owned<cairo_t, cairo_destroy> canvas(cairo_create(surface.get()));
            cairo_scale(canvas.get(), zoom, zoom);
            // Laid out at the measured size and enlarged by the canvas, so the lines break where
            // they did at first. The divisions leave no remainder, since sharpened multiplies both
            // sides and the zoom by the same factor.
            Layout(text_, style_).paint(canvas.get(), {width / zoom, height / zoom});
        }
        bitmap.swapRedAndBlue(); // Cairo keeps blue first, which shows in emoji.
        return bitmap;
    }

    std::string text_;
    GxTextStyle style_;
    float descent_ = 0;
    GxBitmap remembered_;
};

std::string keyOf(const std::string& text, const GxTextStyle& style, float density) {
    const float numbers[] = {style.fontSize,
                             style.box.width,
                             style.box.height,
                             density,
                             shareBefore(style.alignment),
                             shareBefore(style.verticalAlignment)};
    std::string key;
    key.reserve(sizeof numbers + style.fontName.size() + 1 + text.size());
    // The numbers have a fixed length and a null byte ends the font name, so font "A" with text
    // "BC" differs from font "AB" with text "C". A new field of the style must be added here, or
    // differing texts would share a picture.
    key.append(reinterpret_cast<const char*>(numbers), sizeof numbers).append(style.fontName).append(1, '\0');
    return std::move(key.append(text));
}

/// Two generations: when the young one is full the old one goes, so what keeps being used stays.
std::shared_ptr<TextSource> sourceFor(const std::string& text, const GxTextStyle& style, float density) {
    using Generation = std::unordered_map<std::string, std::shared_ptr<TextSource>>;
    static Generation young, old;

    // Written with a negation so that NaN is turned away as well.
    if (text.empty() || !(style.fontSize > 0) || !(density > 0))
        return nullptr;
    std::string key = keyOf(text, style, density);
    if (const auto found = young.find(key); found != young.end())
        return found->second;
    const auto found = old.find(key);
    // Copied out before the old generation may be replaced, which would end the iterator. A null
    // result is remembered too, so a refused text isn't measured again while it stays here.
    auto source = found != old.end() ? found->second : TextSource::measure(text, style, density);
    if (young.size() >= kRememberedTexts)
        old = std::exchange(young, {});
    return young[std::move(key)] = std::move(source);
}

} // namespace

GxTexture* GxTextRasterizer::createTexture(const std::string& text, const GxTextStyle& style, float density) {
    auto source = sourceFor(text, style, density);
    return source ? gxAutorelease(new GxTexture(std::move(source))) : nullptr;
}

GxSize GxTextRasterizer::measure(const std::string& text, const GxTextStyle& style) {
    // The density doesn't change the measured size. With a fixed 1, both measuring functions share
    // one entry.
    const auto source = sourceFor(text, style, 1);
    return source ? GxSize(source->width, source->height) : GxSize();
}

float GxTextRasterizer::measureDescent(const std::string& text, const GxTextStyle& style) {
    const auto source = sourceFor(text, style, 1);
    return source ? source->getDescent() : 0;
}

std::vector<std::string> GxTextRasterizer::breakIntoLines(const std::string& text, const GxTextStyle& style,
                                                          float indent) {
    if (!isSane(style))
        return {text};
    Layout layout(text, style);
    // An indent that is negative or leaves no room in the box counts as none. Without a font the
    // text comes back as one line.
    return layout.hasFont() ? layout.breakIntoLines(indent > 0 && indent < style.box.width ? indent : 0)
                            : std::vector{text};
}

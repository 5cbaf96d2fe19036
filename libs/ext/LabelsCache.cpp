/*
 * Builds a request from the caller's arguments and looks for an entry that matches it in every
 * field that shapes the picture. A match gives a new label on the stored texture; otherwise the
 * text is rendered and, if small enough, its texture is stored. Both ways end in
 * optimizeRendering. The list is kept in order of use, so the entry to drop is at its end.
 */
#include "ext/LabelsCache.h"

#include "scene/GxView.h"

namespace {

constexpr float kFontEnlargement = 1.2f;
constexpr std::size_t kMaxEntries = 40;
// Compared with width times height: 200 by 39 pixels is 7800 and is kept, 200 by 40 is 8000 and
// isn't.
constexpr int kPixelLimit = 8000;

// A style field that changes the picture has to be compared here, or a label would get the texture
// of another style.
bool isSameStyle(const GxTextStyle& first, const GxTextStyle& second) {
    return first.fontSize == second.fontSize && first.box == second.box && first.alignment == second.alignment &&
           first.verticalAlignment == second.verticalAlignment && first.fontName == second.fontName;
}

} // namespace

HDLabelTTF* CachedLabelInfo::createCached(const CachedLabelInfo& request) const {
    if (text != request.text || !isSameStyle(style, request.style) || upscale != request.upscale ||
        screenScale != request.screenScale)
        return nullptr;
    HDLabelTTF* label = HDLabelTTF::createCached(texture, text, style, upscale);
    GX_ASSERT(label, "Cached texture creation failed!");
    return label;
}

LabelsCache* LabelsCache::get() {
    static auto* instance = new LabelsCache();
    return instance;
}

HDLabelTTF* LabelsCache::create(const std::string& text, GxSize box, const std::string& fontName, float fontSize,
                                GxTextAlignment alignment, GxVerticalTextAlignment verticalAlignment, float upscale) {
    CachedLabelInfo request;
    request.text = text;
    // Enlarged before the search, so entries hold the enlarged size: a request for 10 is stored
    // and compared as 12.
    request.style = {fontName.empty() ? kGxDefaultFont : fontName, fontSize * kFontEnlargement, box, alignment,
                     verticalAlignment};
    request.upscale = upscale;
    request.screenScale = GxView::get()->getScale();

    HDLabelTTF* label = reuse(request);
    if (!label)
        label = render(std::move(request));
    optimizeRendering(label);
    return label;
}

HDLabelTTF* LabelsCache::create(const std::string& text, GxSize box, float fontSize, GxTextAlignment alignment,
                                GxVerticalTextAlignment verticalAlignment, float upscale) {
    return create(text, box, {}, fontSize, alignment, verticalAlignment, upscale);
}

void LabelsCache::optimizeRendering(HDLabelTTF* label) {
    // There is no label for a font size that isn't positive, and no texture for an empty text.
    if (label && label->getTexture())
        label->getTexture()->setAliasTexParameters();
}

HDLabelTTF* LabelsCache::reuse(const CachedLabelInfo& request) {
    for (auto entry = entries_.begin(); entry != entries_.end(); ++entry) {
        if (HDLabelTTF* label = entry->createCached(request)) {
            // Splicing moves the node to the front without copying the entry or invalidating the
            // iterator.
            entries_.splice(entries_.begin(), entries_, entry);
            return label;
        }
    }
    return nullptr;
}

HDLabelTTF* LabelsCache::render(CachedLabelInfo request) {
    HDLabelTTF* label = HDLabelTTF::createUpscaled(request.text, request.style, request.upscale);
    GxTexture* texture = label ? label->getTexture() : nullptr;
    if (!texture || texture->getPixelsWide() * texture->getPixelsHigh() >= kPixelLimit)
        return label;

    // The texture is added last, since the request served as the search key without one.
    request.texture = texture;
    entries_.push_front(std::move(request));
    // The list grows by one entry at a time, so dropping one is enough to keep the limit.
    if (entries_.size() > kMaxEntries)
        entries_.pop_back();
    return label;
}

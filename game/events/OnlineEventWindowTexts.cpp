/*
 * Draws one text zone of an event's page in layers: a gradient or picture, a rectangle for taps,
 * the text and a progress bar. drawTextZone cuts a new piece of the window's background, and
 * getTextZoneForDic fills it and records the nodes it made in a TextZone, next to the dictionary
 * they came from. redrawTextZone needs that record to take the old nodes away before it fills the
 * same piece again. Editable zones also leave an entry in touchTargets_, which has to be cleared
 * of removed rectangles at each redraw.
 */
#include "events/OnlineEventWindow.h"

#include "base/GxNumbers.h"
#include "events/PageLayout.h"
#include "events/PageProgressBar.h"
#include "events/PelloController.h"
#include "ext/GxLocalize.h"
#include "ext/StringUtils.h"
#include "ui/Layout.h"

#include <algorithm>

using namespace PageLayout;

namespace {

constexpr int kUsualFontSize = 8;
constexpr GxColor4B kUsualBackground{15, 51, 76, 255};
constexpr int kLabelZ = 2;

/// What a zone to type into says at first: in the data, and as a key of the text table.
struct Prompt {
    const char* placeholder;
    const char* key;
};
constexpr Prompt kPrompts[] = {{"Tap to enter Friend Code", "lbl_online_event_tap_friend_code"},
                               {"Tap your referral code", "lbl_custom_offer_event_enter_text_tap"}};

int fontSizeOf(const RHDict& zone) {
    // A size of zero or less gives 8, so the height that drawTextZone computes from it does not
    // shrink to nothing on that account.
    const int size = zone.getInt("fontSize");
    return size > 0 ? size : kUsualFontSize;
}

float widthFactorOf(const RHDict& zone) {
    // The overlay, the rectangle and the width of the text all use this factor, so they narrow
    // together: 0.5 halves each of them.
    return static_cast<float>(zone.getDouble("bgSizeXPercentage", 1));
}

GxColor4B gradientColorOf(const RHDict& zone, const char* key, GxColor4B fallback) {
    // Only a colour with all four parts counts. "255,0,0" has three, so it gives the fallback and
    // not a colour with a guessed opacity.
    return StringUtils::split(zone.getString(key), ',').size() == 4 ? zone.getColor4B(key, fallback) : fallback;
}

/// The gradient or the picture; of both, the picture.
GxNode* addOverlay(const RHDict& zone, const GxSprite& piece) {
    GxNode* overlay = nullptr;
    if (zone.hasObject("gradientStartColor")) {
        overlay = addPieceGradient(piece, shownHeightOf(piece),
                                   gradientColorOf(zone, "gradientStartColor", {255, 255, 255, 255}),
                                   gradientColorOf(zone, "gradientEndColor", {0, 0, 0, 255}), zone);
    }
    if (GxSprite* picture = loadPicture(zone.getString("bgImageName"))) {
        addPiecePicture(piece, picture);
        overlay = picture;
    }
    if (overlay) {
        // A picture comes from addPiecePicture already scaled to 0.5, so the factor is multiplied
        // in and not set: 0.8 makes it 0.4 across and leaves the height alone.
        overlay->setScaleX(overlay->getScaleX() * widthFactorOf(zone));
        overlay->setPosition(overlay->getPosition() + zone.getPoint("bgOffset"));
    }
    return overlay;
}

/// "blink" is "r,g,b,count,seconds".
void startBlink(const RHDict& zone, GxSprite* rectangle, GxColor3B background) {
    const std::vector<std::string> parts = StringUtils::split(zone.getString("blink"), ',');
    // "255,0,0,3,0.5" asks for red, a count of 3 and 0.5 seconds. With fewer than three parts the
    // colour is that of the usual background; a missing count or time is 0, and so is a negative
    // count.
    const GxColor3B color = parts.size() >= 3 ? zone.getColor3B("blink", {}) : kUsualBackground.rgb();
    const int count = parts.size() > 3 ? std::max(0, StringUtils::parseInt(parts[3])) : 0;
    const double seconds = parts.size() > 4 ? StringUtils::parseDouble(parts[4]) : 0;
    GxSpriteExt::makeSpriteBlink(rectangle, background, color, count, static_cast<float>(seconds));
}

/// Behind a gradient or a picture it is transparent, and only catches taps.
GxSprite* addRectangle(const RHDict& zone, GxSprite& piece) {
    // These flags tell what the data asks for, not what was drawn. A picture that has not arrived
    // still makes the rectangle transparent.
    const bool hasPicture = zone.hasObject("bgImageName");
    const bool hasGradient = zone.hasObject("gradientStartColor");
    const GxColor4B color = zone.getColor4B("bgColor", kUsualBackground);
    GxSprite* rectangle = addPieceBand(piece, hasPicture || hasGradient ? GxColor4B{255, 255, 255, 0} : color);

    // With a gradient alone the rectangle follows "offSet", the key that also moves the text;
    // otherwise it follows "bgOffset", as the overlay does. The rectangle is a child of the piece
    // and is stretched with it, so the vertical offset is divided by the piece's scale: 10 at
    // scale 2 becomes 5 here and shows as 10.
    const GxPoint offset = zone.getPoint(hasGradient && !hasPicture ? "offSet" : "bgOffset");
    if (hasPicture && !isAvailable(zone.getString("bgImageName")))
        rectangle->setPosition({});
    else
        rectangle->setPosition(rectangle->getPosition() + GxPoint{offset.x, offset.y / piece.getScaleY()});
    rectangle->setScaleX(widthFactorOf(zone));
    if (zone.hasObject("blink"))
        startBlink(zone, rectangle, hasPicture ? kGxWhite : color.rgb());
    return rectangle;
}

GxNode* addText(const std::string& text, const RHDict& zone, const GxSprite& piece) {
    const TextLook look{zone.getColor3B("textColor", kGxWhite), /*shadow*/ true,
                        alignmentOf(zone, GxTextAlignment::Left), zone.getColor4B("shadowColor", {0, 0, 0, 120})};
    // An inner width of 200 and a factor of 0.5 give 2 * 0.98 * 200 * 0.5 = 196.
    const float width = 2 * 0.98f * innerSizeOf(piece).width * widthFactorOf(zone);
    // The text hangs beside the piece and not in it, so the piece's vertical scale does not
    // stretch the letters. For the same reason redrawTextZone must discard it separately. Its tag
    // is one above the piece's, held at the largest int instead of overflowing.
    return addColoredText(piece.getParent(), text, static_cast<float>(fontSizeOf(zone)),
                          middleOf(piece) + zone.getPoint("offSet"), width, look)
        .z(kLabelZ)
        .tag(gxSaturatedSum(piece.getTag(), 1))
        .rotation(static_cast<float>(zone.getDouble("rotation")));
}

} // namespace

OnlineEventWindow::TextZone OnlineEventWindow::drawTextZone(const RHDict& element) {
    const float lines = static_cast<float>(element.getDouble("line"));
    // The piece is as high as the font size times "line", which may be a fraction: size 16 and 2.5
    // lines give 40. The saturated conversion keeps a huge product within an int.
    return getTextZoneForDic(element, drawWindowBgForHeight(gxSaturatedInt(fontSizeOf(element) * lines)));
}

OnlineEventWindow::TextZone OnlineEventWindow::getTextZoneForDic(const RHDict& dic, GxSprite* piece) {
    TextZone zone{dic, piece, nullptr, addOverlay(dic, *piece), nullptr};
    GxSprite* rectangle = addRectangle(dic, *piece);
    // Without a text, textNode and barBgSprite stay null, so whoever uses the zone has to test
    // them. The bar is drawn from the text node and therefore comes after it.
    if (!dic.getString("text").empty()) {
        zone.textNode = addText(getTextOf(dic), dic, *piece);
        if (dic.hasObject("progressBarBgColor"))
            zone.barBgSprite = addPageProgressBar(dic, *piece, *zone.textNode);
        // Comes after addText because a "tag" in the data replaces the tag set there.
        applyTag(zone.textNode, dic);
    }
    // Done last, so that the zone handed to the touch target already holds its text and bar.
    if (dic.hasObject("editableTextZone"))
        touchTargets_.push_back({rectangle, dic, zone});
    return zone;
}

void OnlineEventWindow::redrawTextZone(TextZone& zone) {
    // A zone whose piece is gone from the page is left as it is; there is nothing to draw on.
    if (!zone.bgSprite || !zone.bgSprite->getParent())
        return;
    // These three stand beside the piece, so removing the piece's children further down does not
    // reach them.
    discard(zone.textNode);
    discard(zone.bgImageSprite);
    discard(zone.barBgSprite);
    zone.bgSprite->removeAllChildren();
    // The old rectangle has just been taken off its piece, and its missing parent is what marks
    // its entry here. Rectangles of other zones still have a parent and stay.
    const auto isGone = [](const TouchTarget& target) { return !target.sprite || !target.sprite->getParent(); };
    touchTargets_.erase(std::remove_if(touchTargets_.begin(), touchTargets_.end(), isGone), touchTargets_.end());
    zone = getTextZoneForDic(zone.dic, zone.bgSprite);
}

std::string OnlineEventWindow::getTextOf(const RHDict& zone) const {
    // What was typed takes the place of a prompt, and must not be translated back into it.
    const std::string reference = zone.getLocalizedReference("text");
    const bool isTyped = std::any_of(std::begin(kPrompts), std::end(kPrompts),
                                     [&](const Prompt& prompt) { return reference == prompt.key; });
    std::string text = isTyped ? zone.getString("text") : zone.getLocalizedString("text");
    // An untouched prompt still equals its placeholder and is swapped for the player's language. A
    // typed code equals neither placeholder and passes through unchanged.
    for (const Prompt& prompt : kPrompts) {
        if (text == prompt.placeholder)
            text = GxLocalize(prompt.key);
    }
    text = trimmed(text);
    // The controller gets the text last, when it is already translated and trimmed.
    PelloController::get()->elementVariable(text, currentEventIdentifier_);
    return text;
}

bool OnlineEventWindow::isPrompt(const std::string& text) {
    // Both forms count, since getTextOf turns the placeholder of the data into its translation.
    return std::any_of(std::begin(kPrompts), std::end(kPrompts), [&](const Prompt& prompt) {
        return text == prompt.placeholder || text == GxLocalize(prompt.key);
    });
}

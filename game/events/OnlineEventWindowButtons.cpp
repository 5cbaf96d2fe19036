/*
 * Draws a row of buttons on an event page. drawButtons first lets drawRowBackground lay the pieces
 * the row stands on, then keeps the buttons meant for the current user, picks one caption size for
 * them and spreads them evenly. drawButton adds the picture with its caption and the cards, and
 * enters each sprite in touchTargets_, where tapPage looks for the touched one. The background
 * must come first, since the slots are measured from its last piece.
 */
#include "events/OnlineEventWindow.h"

#include "events/EventManager.h"
#include "events/PageCards.h"
#include "events/PageLayout.h"
#include "events/PelloController.h"
#include "ext/GxForeach.h"
#include "ext/GxLabelTTFUtil.h"
#include "ui/Layout.h"

#include <algorithm>
#include <cmath>

using namespace PageLayout;

namespace {

constexpr float kLeastCaptionSize = 8, kLargestCaptionSize = 10;
constexpr float kRoomForCaption = 80;

/// One for the whole row, as large as one line of a usual button allows. Longer captions wrap.
float captionSizeFor(const std::vector<RHDict>& buttons) {
    float widest = kRoomForCaption;
    for (const RHDict& button : buttons) {
        const std::string caption = button.getLocalizedString("buttonText");
        if (!caption.empty())
            widest = std::max(widest, GxLabelTTFUtil::create(caption, kLargestCaptionSize)->getContentSize().width);
    }
    // widest starts at 80, so the size never exceeds 10 and the division is never by zero. A
    // widest caption of 88 gives 800 / 88 = 9.09, hence 9; one of 160 gives 5, raised to 8.
    return std::max(std::floor(kLargestCaptionSize * kRoomForCaption / widest), kLeastCaptionSize);
}

/// Null when it names no picture.
GxSprite* addTextButton(const RHDict& button, const std::string& caption, float captionSize, GxNode* page,
                        GxPoint slot) {
    std::string picture = button.getString("buttonImageFrameName");
    if (picture.empty())
        picture = button.getString("buttonImageName");
    GX_ASSERT(!picture.empty(), "button == nullptr");
    if (picture.empty())
        return nullptr;

    const auto sprite = addButton(page, picture, caption, captionSize, slot + button.getPoint("buttonOffset"))
                            .color(button.getColor3B("buttonColor", kGxWhite))
                            .scale(static_cast<float>(button.getDouble("buttonScale", 1)));
    applyTag(sprite, button);
    if (button.getString("buttonAnimation") == "scaleToAttract")
        sprite.attract();
    return sprite;
}

} // namespace

void OnlineEventWindow::drawButtons(const RHDict& row) {
    const GxSprite* piece = drawRowBackground(row);
    std::vector<RHDict> buttons;
    for (GxDictionary* button : GxForeach<GxDictionary>(row.getArray("buttonPool"))) {
        if (EventManager::get()->isDataForCurrentUser(button))
            buttons.emplace_back(button);
    }
    const float captionSize = captionSizeFor(buttons);
    // The row is 2.5 piece widths wide, and n buttons cut it into n + 1 gaps. One button lands at
    // x = 0, two at about -0.42 and +0.42 widths.
    const float pitch = 2.5f * piece->getContentSize().width / static_cast<float>(buttons.size() + 1);
    GxPoint slot{-1.25f * piece->getContentSize().width, middleOf(*piece).y};
    for (const RHDict& button : buttons) {
        slot.x += pitch;
        drawButton(button, slot, captionSize);
    }
}

/// Colour, gradient and picture each get a piece of their own; the buttons stand on the last.
GxSprite* OnlineEventWindow::drawRowBackground(const RHDict& row) {
    GxSprite* piece = nullptr;
    GxNode* decoration = nullptr;
    if (row.hasObject("bgColor")) {
        piece = drawWindowBgForHeight(row.getInt("height"));
        decoration = addPieceBand(*piece, row.getColor4B("bgColor", kNoColor));
    }
    if (row.hasObject("gradientStartColor")) {
        piece = drawWindowBgForHeight(row.getInt("height"));
        // Twice the height, because setPositionOfSpriteonLastY doubles the scale of the piece.
        decoration = addPieceGradient(*piece, 2 * static_cast<float>(row.getDouble("height")),
                                      row.getColor4B("gradientStartColor", kNoColor),
                                      row.getColor4B("gradientEndColor", {0, 0, 0, 255}), row);
    }
    if (GxSprite* picture = loadPicture(row.getString("bgImageName"))) {
        // Halved for the same doubling, so the piece ends up as high as the drawn picture.
        piece = drawWindowBgForHeight(static_cast<int>(picture->getContentSize().height * kPictureScale / 2));
        addPiecePicture(*piece, picture);
        decoration = picture;
    }
    if (!decoration)
        return drawWindowBgForHeight(row.getInt("height"));
    // The percentage is a factor on the width of the last decoration only; 1 leaves it alone.
    decoration->setScaleX(decoration->getScaleX() * static_cast<float>(row.getDouble("bgSizeXPercentage", 1)));
    return piece;
}

void OnlineEventWindow::drawButton(const RHDict& button, GxPoint slot, float captionSize) {
    std::string caption = button.getLocalizedString("buttonText");
    // May rewrite the caption in place, so the test for an empty one comes after.
    PelloController::get()->elementVariable(caption, currentEventIdentifier_);
    checkSpecialOffer(button);

    if (!caption.empty()) {
        GxSprite* sprite = addTextButton(button, caption, captionSize, mainNode_, slot);
        if (!sprite)
            return;
        // Entered before the cards: tapPage takes the first hit, so this sprite wins where they
        // overlap.
        touchTargets_.push_back({sprite, button});
    }
    for (GxSprite* card : addPageCards(button, mainNode_, slot))
        touchTargets_.push_back({card, button});
}

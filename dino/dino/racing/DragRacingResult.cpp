/*
 * Lays out the result of a race as one column per racer, with a legend of icons that names the
 * rows. Fixed row heights let the legend be placed by plain offsets beside any column. Without an
 * opponent the single column moves to the middle and the legend to its left. The choices follow in
 * a row below.
 */
#include "dino/racing/DragRacingResult.h"

#include "base/GxText.h"
#include "dino/racing/RaceArt.h"
#include "ext/GxDecimals.h"
#include "ext/RHDict.h"
#include "products/CarLockManager.h"
#include "products/CarRenderer.h"
#include "ui/LayoutContainer.h"

namespace {

constexpr float kRowHeight = 18;
constexpr float kColumnWidth = 120;
constexpr float kCardHeight = 72;

/// Rows have fixed heights, so that the legend stands level with them in every font.
GxNode* addRow(LayoutContainer* column, float height) {
    GxNode* row = GxNode::create();
    row->setContentSize({kColumnWidth, height});
    row->setAnchorPoint({0.5f, 0.5f});
    column->addToLayout(row);
    return row;
}

void addModelCard(GxNode* row, int carIndex) {
    GxSprite* card = addSprite(row, "collectionCardBG.png", centered());
    const GxSize size = card->getContentSize();
    // The card is scaled to a fixed height, so a picture 144 high gets 0.5. The lower bound of 1
    // avoids a division by zero for an empty picture.
    card->setScale(kCardHeight / std::max(size.height, 1.0f));
    addAt(card, CarRenderer::get()->renderAvatarOfCar(nullptr, carIndex, 0, false, false), ofParent(0.5f, 0.58f))
        .scale(0.9f)
        .shrinkToWidth(size.width - 8);
    addLabel(card, gxFormat("%02i", carIndex), 15, ofParent(0.15f, 0.875f)).shrinkToWidth(size.width / 5);
    addLabel(card, RHDict(CarLockManager::get()->getCarData(carIndex)).getLocalizedString("Name"), 9,
             ofParent(0.5f, 0.1f))
        .shrinkToWidth(size.width - 8);
}

LayoutContainer* createPlayersContainer(const PlayerResultParam& racer) {
    LayoutContainer* column = LayoutContainer::create();
    const auto addText = [column](const std::string& text, GxColor3B color) {
        addLabel(addRow(column, kRowHeight), text, 15, centered()).color(color).shrinkToWidth(kColumnWidth);
    };
    addText(racer.name, kGxWhite);
    addText(gxDecimalText(racer.raceTime, 3), racer.isWinner ? kRaceGoodColor : kRaceBadColor);
    addText(gxFormat("%d", racer.maxSpeed), kGxWhite);
    addModelCard(addRow(column, kCardHeight), racer.carIndex);
    column->orderLayout(LayoutContainer::LAYOUT_VERTICAL, 5);
    return column;
}

// The offsets count down from the columns' top and depend on their layout. Rows of 18 with gaps of
// 5 have their middles at 9, 32 and 55, and the card's is at 105, so a change of a row height or
// gap must be repeated here.
GxNode* createCenterRow(bool showVs) {
    GxNode* legend = GxNode::create();
    if (showVs)
        addLabel(legend, "VS", 15, {0, -8}).color({252, 202, 6});
    addSprite(legend, "dino/ui/drag_racing/timer.png", {0, -31}).scale(0.5f);
    addSprite(legend, "dino/ui/drag_racing/speed_icon.png", {0, -54}).scale(0.5f);
    addSprite(legend, "dino/ui/drag_racing/footprint.png", {0, -104}).scale(0.5f);
    return legend;
}

} // namespace

GxSprite* DragRacingResult::createBg() {
    return GxSprite::createOrEmpty("dino/ui/drag_racing/window_bg_large.png");
}

void DragRacingResult::internalInit(GxNode* content, const RacingPopupParams& params) {
    const auto& result = dynamic_cast<const ResultParams&>(params);
    // A negative car index stands for a missing opponent.
    const bool hasOpponent = result.opponent.carIndex >= 0;
    const GxSize window = getWindowSize();
    // The picture for a lost race goes in before the title, and a challenge without an opponent
    // doesn't get it.
    if (hasOpponent && !result.player.isWinner)
        addSprite(content, "dino/ui/drag_racing/title_lost.png", {0, window.height / 2 - 22});
    addTitle(content, result.title);

    LayoutContainer* player = createPlayersContainer(result.player);
    const float side = 0.26f * window.width;
    const float top = 0.38f * player->getContentSize().height;
    addAt(content, player, {hasOpponent ? -side : 0, top});
    addAt(content, createCenterRow(hasOpponent), {hasOpponent ? 0 : -side, top});
    if (hasOpponent)
        addAt(content, createPlayersContainer(result.opponent), {side, top});

    LayoutContainer* choices = createChoices(params);
    choices->orderLayout(LayoutContainer::LAYOUT_HORIZONTAL, 5);
    const GxSize size = choices->getContentSize();
    // Half of the row's size is taken off to centre it, with its middle 0.65 of the window's
    // height below the origin.
    addAt(content, choices, {-size.width / 2, size.height / 2 - 0.65f * window.height});
}

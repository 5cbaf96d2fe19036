/*
 * Rolls a column of names beneath a fixed frame and keeps one of them selected. Drags and taps
 * both arrive as scroll view callbacks, are turned into a row number and meet in
 * setSelectedRowIndex, which recolours the names and tells the callback. Between drags,
 * autoscrollToSelected keeps the selected name centred in the frame. Names, offsets and taps share
 * one geometry, built on contentHeight_ and rowSize_, so a change to one of these formulas has to
 * be made in the others too.
 */
#include "ui/CategorySelectionBox.h"

#include "ext/GxLabelTTFUtil.h"
#include "ext/GxUtils.h"
#include "player/Player.h"
#include "ui/Layout.h"
#include "ui/RHMenuInterface.h"
#include "ui/Rest.h"
#include "ui/ThirdPartLayout.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr GxColor3B kPlainColor{255, 205, 130};
constexpr GxColor3B kSelectedColor{18, 140, 190};
constexpr float kSecondsOfRest = 0.6f;

// The length is in bytes, so a name of 8 gets size 9 and a name of 9 gets size 7, and scripts with
// several bytes to a character reach the limit sooner. Korean keeps size 9 at any length.
float fontSizeFor(const std::string& name) {
    constexpr std::size_t kLongestShortName = 8;
    return name.size() > kLongestShortName && Player::get()->getLanguage() != "kr" ? 7 : 9;
}

} // namespace

CategorySelectionBox* CategorySelectionBox::create(RHMenuInterface* owner, const std::vector<std::string>& names,
                                                   int visibleRows, const ThirdPartLayout& layout) {
    return gxCreate<CategorySelectionBox>(owner, names, visibleRows, layout);
}

bool CategorySelectionBox::init(RHMenuInterface* owner, const std::vector<std::string>& names, int visibleRows,
                                const ThirdPartLayout& layout) {
    // The row height is divided by visibleRows, and the clamp in setSelectedRowIndex needs at
    // least one label.
    if (names.empty() || visibleRows < 1)
        return false;
    const GxSize view = layout.categoryRect.size;
    owner_ = owner;
    rowSize_ = {view.width, view.height / visibleRows};
    contentHeight_ = names.size() * rowSize_.height + view.height;

    scrollView_ = GxScrollView::create(view);
    // With as much room above as below, or the first rows would drag as if they were beyond the end.
    scrollView_->setContainerSize({view.width, contentHeight_ + view.height});
    scrollView_->setDelegate(this);
    scrollView_->setDirection(GxScrollView::Direction::Vertical);
    scrollView_->setContentOffset(getContentOffsetForRow(0));
    addChild(scrollView_, 1);

    addBackground(layout);
    addNames(names);
    addSelector();
    schedule(&CategorySelectionBox::autoscrollToSelected);
    return true;
}

void CategorySelectionBox::addNames(const std::vector<std::string>& names) {
    // Names are stacked downwards from half a view above contentHeight_. With a view 150 high, 3
    // visible rows and 5 names, a row is 50 high and contentHeight_ is 400, so the first name
    // spans 475 to 425.
    float y = contentHeight_ + scrollView_->getViewSize().height / 2;
    for (const std::string& name : names) {
        HDLabelTTF* label = GxLabelTTFUtil::create(name, rowSize_, GxTextAlignment::Center,
                                                   GxVerticalTextAlignment::Center, fontSizeFor(name));
        y -= rowSize_.height;
        labels_.emplace_back(addAt(scrollView_->getContainer(), label, {0, y}).anchor(0, 0).color(kPlainColor));
    }
}

void CategorySelectionBox::addSelector() {
    // A child of the box and not of the scrolled container, so the frame stays at half height
    // while the names move.
    GxSprite* selector =
        addSprite(this, "shopSelector.png", {0, scrollView_->getViewSize().height / 2}).anchor(0, 0.5f).z(2);
    gxScaleNodeToFitSize(selector, {1.15f * rowSize_.width, rowSize_.height});
}

/// A copy of what is behind the column, for whatever scrolls to pass beneath.
void CategorySelectionBox::addBackground(const ThirdPartLayout& layout) {
    GxSprite* background = GxSprite::createOrEmpty("shopBackground.png", layout.toBackgroundRect(layout.categoryRect));
    gxScaleNodeToFitSize(addAt(this, background, {0, 0}).anchor(0, 0).z(-1), layout.categoryRect.size);
}

bool CategorySelectionBox::setSelectedRowIndex(int row) {
    row = std::clamp(row, 0, static_cast<int>(labels_.size()) - 1);
    // selectedRow_ starts at 0 without being a selection, so hasSelection_ lets a first call for
    // row 0 through to the callback.
    if (std::exchange(hasSelection_, true) && row == selectedRow_)
        return false;
    // The old name is made plain before the new one is coloured; on a first selection of row 0
    // they are the same label, and the other order would leave it plain.
    labels_[std::exchange(selectedRow_, row)]->setColor(kPlainColor);
    labels_[row]->setColor(kSelectedColor);
    if (changeCallback_)
        changeCallback_(row);
    return true;
}

bool CategorySelectionBox::isInReach() const {
    return owner_ && owner_->acceptsTouches();
}

bool CategorySelectionBox::doesTakeTouch(const GxTouch& touch) const {
    return isInReach() &&
           GxRect({}, scrollView_->getViewSize()).containsPoint(scrollView_->convertTouchToNodeSpace(touch));
}

GxPoint CategorySelectionBox::getContentOffsetForRow(int row) const {
    // Puts the middle of a row at half the view's height. With a view of 150, rows of 50 and
    // contentHeight_ 400, row 0 gives 25 - 400 = -375, which brings its middle from 450 to 75.
    return {0, (row + 0.5f) * rowSize_.height - contentHeight_};
}

void CategorySelectionBox::scrollViewDidScroll(GxScrollView* view) {
    // Only a drag may select here, not the offsets that autoscrollToSelected sets.
    if (!view->isDragging() || !isInReach())
        return;
    const float fromFirstRow = view->getContentOffset().y - getContentOffsetForRow(0).y;
    // Rounds to the nearest row: with rows of 50, a drag of 85 from the first row is 1.7 and
    // selects row 2. Drags past the ends are clamped by setSelectedRowIndex.
    setSelectedRowIndex(static_cast<int>(std::lround(fromFirstRow / rowSize_.height)));
}

void CategorySelectionBox::scrollViewWasTapped(GxScrollView* view, const GxTouch& touch) {
    const float fromTop =
        contentHeight_ + view->getViewSize().height / 2 - view->getContainer()->convertTouchToNodeSpace(touch).y;
    // Rounding down turns a touch just above the first name into row -1, which is refused; a plain
    // cast would make it row 0.
    const int row = static_cast<int>(std::floor(fromTop / rowSize_.height));
    // The selection is tried last because it has effects. A tap on the selected name ends here as
    // well, without starting a rest.
    if (row < 0 || row >= static_cast<int>(labels_.size()) || isResting(this) || !isInReach() ||
        !setSelectedRowIndex(row))
        return;
    letRest(this, kSecondsOfRest); // The names have moved under the finger.
}

void CategorySelectionBox::autoscrollToSelected() {
    if (!scrollView_->isDragging())
        scrollView_->setContentOffset(getContentOffsetForRow(selectedRow_));
}

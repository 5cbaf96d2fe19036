/*
 * Supplies the parts that list panels are put together from: title bar, tabs, close button,
 * covering strips and the curtain behind. The functions keep no state; tabs and the empty note are
 * found again by the tags they got when they were added. So setTabText and markTab need a tab that
 * addTab made.
 */
#include "ui/ListPanel.h"

#include "actions/GxActions.h"
#include "addons/DeviceInfo.h"
#include "ui/RHCloseButton.h"
#include "ui/Window.h"

namespace {

constexpr int kTabLabelTag = 1, kTabShadeTag = 77;
constexpr int kEmptyNoteTag = 78;
constexpr float kWidestNarrowPanel = 160;
constexpr GxColor3B kNight{6, 14, 30};

} // namespace

// A tenth of the screen's height on tablets, otherwise 0. ListCard adds it to its upper limit.
float ListPanel::getLift() {
    return DeviceInfo::isTabletDevice() ? 0.1f * screenSize().height : 0;
}

// Stretches the picture's lowest row of pixels downwards to fill the gap that the lift leaves. The
// lift is divided by kScale because the filler is a child of the panel and is scaled with it.
// Without a lift its height is 0.
void ListPanel::fillBelow(GxSprite* panel) {
    GxRect lastRow = panel->getTextureRect();
    lastRow.origin.y = lastRow.maxY() - 1;
    lastRow.size.height = 1;
    addAt(panel, GxSprite::createWithTexture(panel->getTexture(), lastRow), {0, 0})
        .anchor(0, 1)
        .scale(1, getLift() / kScale)
        .color(panel->getColor())
        .z(1);
}

// Repeats the picture's top exactly over itself, at a high z, so that what scrolls beneath is
// hidden there.
GxSprite* ListPanel::addTopStrip(GxNode* parent, const GxSprite& picture) {
    GxRect top = picture.getTextureRect();
    top.size.height = kBarHeight;
    return addAt(parent, GxSprite::createWithTexture(picture.getTexture(), top), {0, picture.getContentSize().height})
        .anchor(0, 1)
        .color(picture.getColor())
        .z(100);
}

bool ListPanel::isOnOrAbove(const GxSprite* strip, const GxTouch& touch) {
    // 0 is the strip's lower edge. There is no upper limit, so touches above the strip count as
    // well.
    return strip->convertTouchToNodeSpace(touch).y >= 0;
}

Placed<GxSprite> ListPanel::addCloseButton(GxNode* panel, RHMenuInterface* menu, Place place) {
    RHCloseButton* button = RHCloseButton::create(menu, PopupWindow::kUsualTouchPriority);
    // The predicate holds a plain pointer, so the menu must live as long as the button can be
    // touched.
    if (button)
        button->setTouchPredicate([menu](const GxTouch&) { return menu->acceptsTouches(); });
    return addAt<GxSprite>(panel, button, place).scale(0.75f);
}

GxSprite* ListPanel::addTitleBar(GxNode* panel) {
    const bool isWide = panel->getContentSize().width > kWidestNarrowPanel;
    return addSprite(panel, isWide ? "listTitleBarWide.png" : "listTitleBar.png",
                     ofParent(0, 1) + GxPoint{0, kBarHeight})
        .anchor(0, 1)
        .z(99);
}

Placed<GxSprite> ListPanel::addTab(GxNode* panel, const std::string& text, float fontSize, GxColor3B color,
                                   Place place) {
    const Placed<GxSprite> tab = addSprite(panel, "listTab.png", place).color(color);
    addSprite(tab, "listTab.png", centered()).color(kNight).opacity(130).tag(kTabShadeTag);
    // The scale has to come before shrinkToWidth, which starts from the scale it finds. On a tab
    // 60 wide the limit is 54: a label of 120 shows 60 at half size and ends at a scale of 0.45.
    addLabel(tab, text, fontSize, centered())
        .scale(0.5f)
        .shrinkToWidth(tab->getContentSize().width - 6)
        .shadow({1, -1}, 200)
        .z(1)
        .tag(kTabLabelTag);
    return tab;
}

void ListPanel::setTabText(GxSprite* tab, const std::string& text) {
    GxSpriteExt::updateShadowedLabelText(static_cast<HDLabelTTF*>(tab->getChildByTag(kTabLabelTag)), text);
}

// The chosen tab loses its dark shade and gets a pure white label.
void ListPanel::markTab(GxSprite* tab, bool chosen) {
    Placed(tab->getChildByTag(kTabShadeTag)).visible(!chosen);
    Placed(tab->getChildByTag(kTabLabelTag)).color(chosen ? kGxWhite : GxColor3B{215, 225, 235});
}

void ListPanel::showEmptyNote(GxNode* panel, const std::string& text) {
    // The old note goes first, so there is one at most, and an empty text just clears it.
    panel->removeChildByTag(kEmptyNoteTag);
    if (!text.empty())
        addLabel(panel, text, 12, ofParent(0.5f, 0.55f)).scale(0.5f).color({143, 190, 230}).z(1).tag(kEmptyNoteTag);
}

Placed<GxSprite> ListPanel::addCurtain(GxNode* parent, Place place) {
    return addBand(parent, screenSize(), kNight, place).anchor(0, 0).z(-1).opacity(0).run(GxFadeTo::create(0.3f, 232));
}

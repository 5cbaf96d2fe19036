#include "ui/ListPanel.h"

#include "ui/RHCloseButton.h"
#include "ui/Window.h"

#include <algorithm>

GxSprite* ListPanel::addTopStrip(GxNode* parent, const GxSprite& picture) {
    GxRect top = picture.getTextureRect();
    top.size.height = kBarHeight;
    return addAt(parent, GxSprite::createWithTexture(picture.getTexture(), top), {0, picture.getContentSize().height})
        .anchor(0, 1)
        .color(picture.getColor())
        .z(100);
}

bool ListPanel::isOnOrAbove(const GxSprite* strip, const GxTouch& touch) {
    return strip->convertTouchToNodeSpace(touch).y >= 0;
}

Placed<GxSprite> ListPanel::addCloseButton(GxNode* panel, RHMenuInterface* menu, Place place) {
    RHCloseButton* button = RHCloseButton::create(menu, PopupWindow::kUsualTouchPriority);
    if (button)
        button->setTouchPredicate([menu](const GxTouch&) { return menu->acceptsTouches(); });
    return addAt<GxSprite>(panel, button, place).scale(0.75f);
}

void ListPanel::markTab(GxSprite* tab, bool chosen) {
    const auto lighter = [](int part) { return static_cast<std::uint8_t>(std::min(part + 60, 255)); };
    const GxColor3B own = tab->getColor();
    Placed(tab->getChildByTag(kTabLabelTag))
        .color(chosen ? kGxWhite : GxColor3B{lighter(own.r), lighter(own.g), lighter(own.b)});
}

/*
 * Turns touches into presses of labelled items. The menu looks up the item under the touch,
 * remembers it in selected_ and has it grow. Moving the touch can pick another item or none, and
 * letting go activates the one that was picked last.
 */
#include "graphics/GxMenu.h"

namespace {

constexpr float kPressedScale = 1.2f;

} // namespace

GxMenuItemLabel* GxMenuItemLabel::create(GxNode* label, Callback callback) {
    return gxCreate<GxMenuItemLabel>(label, std::move(callback));
}

bool GxMenuItemLabel::init(GxNode* label, Callback callback) {
    if (!label)
        return false;
    label_ = label;
    callback_ = std::move(callback);
    setAnchorPoint({0.5f, 0.5f});
    // The label starts at the item's origin and gives it its size, while the item is anchored in
    // its middle and so grows evenly to all sides.
    label->setAnchorPoint({});
    label->setPosition({});
    setContentSize(label->getBoundingBox().size);
    addChild(label);
    return true;
}

void GxMenuItemLabel::setSelected(bool selected) {
    // The factor multiplies the present scale, so a repeated call must not get through: it would
    // grow the item to 1.44. Multiplying respects a scale set from outside: 0.5 becomes 0.6 and
    // then 0.5 again.
    if (std::exchange(selected_, selected) == selected)
        return;
    const float factor = selected ? kPressedScale : 1 / kPressedScale;
    setScale(getScaleX() * factor, getScaleY() * factor);
}

void GxMenuItemLabel::activate() {
    // The callback may take the item out of its menu, which must not destroy it and callback_
    // during the call.
    const GxPointer<GxMenuItemLabel> keepAlive(this);
    if (callback_)
        callback_(this);
}

GxMenu* GxMenu::create(const std::vector<GxMenuItemLabel*>& items) {
    return gxCreate<GxMenu>(items);
}

bool GxMenu::init(const std::vector<GxMenuItemLabel*>& items) {
    for (GxMenuItemLabel* item : items)
        addChild(item);
    setPosition(getContentSize().center());
    setTouchPriority(kTouchPriority);
    setTouchEnabled(true);
    return true;
}

void GxMenu::alignItemsVertically(float padding) {
    auto items = getChildren();
    // There is one gap fewer than items. Two items of height 20 with padding 5 make -5 + 25 + 25 =
    // 45, so they are placed at 12.5 and -12.5.
    float total = -padding;
    for (const auto& item : items)
        total += item->getBoundingBox().size.height + padding;

    float top = total / 2;
    for (auto& item : items) {
        const float height = item->getBoundingBox().size.height;
        item->setPosition({0, top - height / 2});
        top -= height + padding;
    }
}

bool GxMenu::onTouchBegan(const GxTouch& touch) {
    select(itemAt(touch));
    return selected_ != nullptr;
}

void GxMenu::onTouchMoved(const GxTouch& touch) {
    select(itemAt(touch));
}

void GxMenu::onTouchEnded(const GxTouch& touch) {
    // Remembered first, because select(nullptr) clears selected_. The item is back at its normal
    // scale before its callback runs.
    GxMenuItemLabel* item = selected_;
    select(nullptr);
    if (item)
        item->activate();
}

void GxMenu::onTouchCancelled(const GxTouch& touch) {
    select(nullptr);
}

GxMenuItemLabel* GxMenu::itemAt(const GxTouch& touch) const {
    const GxPoint point = convertTouchToNodeSpace(touch);
    // Where items overlap, the first child in the list wins.
    for (GxNode* child : getChildren())
        if (auto* item = dynamic_cast<GxMenuItemLabel*>(child))
            if (item->isShown() && item->getBoundingBox().containsPoint(point))
                return item;
    return nullptr;
}

void GxMenu::select(GxMenuItemLabel* item) {
    if (item == selected_)
        return;
    if (selected_)
        selected_->setSelected(false);
    selected_ = item;
    if (item)
        item->setSelected(true);
}

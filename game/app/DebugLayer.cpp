/*
 * Builds a menu whose entries close the scene, on a node that follows the finger up and down.
 */
#include "app/DebugLayer.h"

#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "graphics/GxMenu.h"
#include "scene/GxDirector.h"
#include "ui/Layout.h"

GxScene* DebugLayer::scene() {
    return GxScene::createWithChild(create());
}

bool DebugLayer::init() {
    // Menu and label hang on this one node, so a drag moves them together.
    content_ = addAt(this, GxNode::create(), {0, 0});
    firstLabel_ = GxLabelTTFUtil::createWithSize16(GxLocalize("lbl_debug_reset_save_file"));
    HDLabelTTF* secondLabel = GxLabelTTFUtil::createWithSize16(GxLocalize("lbl_debug_sport"));
    // Takes and ignores whatever arguments the menu passes.
    const auto close = [this](auto...) { exitMenu(); };
    GxMenu* menu =
        GxMenu::create({GxMenuItemLabel::create(firstLabel_, close), GxMenuItemLabel::create(secondLabel, close)});
    menu->alignItemsVertically();
    content_->addChild(menu);
    addLabel(content_, GxLocalize("lbl_debug_sport"), 16, {0, 0});
    setTouchPriority(-1);
    setTouchEnabled(true);
    return true;
}

void DebugLayer::onTouchMoved(const GxTouch& touch) {
    content_->setPositionY(content_->getPosition().y + touch.getDelta().y);
}

void DebugLayer::exitMenu() {
    // No more drags are heard once the scene is on its way out.
    setTouchEnabled(false);
    firstLabel_->setString("bouton2");
    GxDirector::get()->popScene();
}

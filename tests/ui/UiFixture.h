#pragma once

#include "app/AppDelegate.h"
#include "ext/HDLabelTTF.h"
#include "scene/GxKeyDispatcher.h"
#include "scene/GxScene.h"
#include "scene/GxView.h"
#include "storage/DiskDataManager.h"
#include "support/Frames.h"
#include "support/PlayerFixture.h"
#include "ui/GuiInfo.h"

#include <gmock/gmock.h>

/// A new game with the edition's builders, on an empty phone screen.
class UiFixture : public PlayerFixture {
protected:
    /// A press plays before its handler runs.
    static constexpr double kPressSeconds = 0.4;

    explicit UiFixture(const std::string& language = "en") : PlayerFixture(language) {
        GxView::get()->setDesignResolutionSize({480, 320});
        kill();
        AppDelegate::initSingletons();
        launch();
        DiskDataManager::addSpriteFramesWithEncryptedFile("interface_default.plist");
        scene = showScene();
    }

    static int guiLevel() { return GuiInfo::get()->getIsInMenuLevel(); }

    static void pressBack() {
        GxKeyDispatcher::get()->backKeyPressed();
        stepFrames(1);
    }

    /// The node's rectangle on the screen.
    static GxRect areaOf(const GxNode* node) {
        const GxPoint corner = node->convertToWorldSpace({});
        const GxPoint extent =
            node->convertToWorldSpace({node->getContentSize().width, node->getContentSize().height}) - corner;
        return {corner, {extent.x, extent.y}};
    }

    static GxPoint middleOf(const GxNode* node) { return node->convertToWorldSpace(node->getContentSize().center()); }

    static void press(const GxNode* node) {
        ASSERT_TRUE(node);
        tapAt(middleOf(node));
        stepSeconds(kPressSeconds);
    }

    /// All that is shown of a class in the subtree, without shadows and other copies inside a match.
    template <class Node>
    static std::vector<Node*> shown(GxNode* root, const std::function<bool(Node*)>& matches = {}) {
        if (!root->isShown())
            return {};
        if (auto* node = dynamic_cast<Node*>(root); node && (!matches || matches(node)))
            return {node};
        std::vector<Node*> found;
        for (GxNode* child : root->getChildren()) {
            for (Node* node : shown(child, matches))
                found.push_back(node);
        }
        return found;
    }

    /// The sprite that shows the picture, counted in drawing order; null when there is none.
    GxSprite* picture(const std::string& name, std::size_t index = 0) const {
        const auto found = shown<GxSprite>(scene, [&](GxSprite* sprite) { return sprite->getPictureName() == name; });
        return index < found.size() ? found[index] : nullptr;
    }

    GxScene* scene;
};

#pragma once

#include "files/GxFileUtils.h"
#include "player/Player.h"
#include "scene/GxScene.h"
#include "scene/GxView.h"
#include "storage/DiskDataManager.h"
#include "support/Frames.h"
#include "support/LogCapture.h"
#include "support/TestProcess.h"

#include <gtest/gtest.h>

/// A running scene of 480 x 320 points at two pixels a point, with the game's pictures and English texts, and a bare
/// player object whose actions run.
class StageFixture : public testing::Test {
protected:
    StageFixture() {
        GxFileUtils::get()->setWritablePath(document(""));
        GxFileUtils::get()->setResourceRoot(resourceFolder());
        GxFileUtils::get()->setSearchPaths({"en"});
        GxView::get()->setDesignResolutionSize({480, 320});
        Player::initInstance<Player>();
        player = Player::get();
        player->onEnter();
        DiskDataManager::createInstance();
        scene = showScene();
    }

    static std::string document(const std::string& name) { return temporaryFolder() + "documents/" + name; }

    template <class Node>
    Node* show(Node* node, GxPoint position = {240, 160}) {
        node->setPosition(position);
        scene->addChild(node);
        return node;
    }

    LogCapture log;
    Player* player;
    GxScene* scene;
};

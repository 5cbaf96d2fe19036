/*
 * Builds scene roots as large as the director's window size, placed by their lower left corner but
 * pivoting about their middle.
 */
#include "scene/GxScene.h"

#include "scene/GxDirector.h"

GxScene* GxScene::create() {
    return gxCreate<GxScene>();
}

GxScene* GxScene::createWithChild(GxNode* child) {
    GxScene* scene = create();
    scene->addChild(child);
    return scene;
}

GxScene::GxScene() {
    setAnchorPoint({0.5f, 0.5f});
    setIgnoresAnchorForPosition(true);
    GxNode::setContentSize(GxDirector::get()->getWinSize());
}

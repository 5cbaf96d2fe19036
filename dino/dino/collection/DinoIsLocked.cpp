#include "dino/collection/DinoIsLocked.h"

#include "ui/Layout.h"

DinoIsLocked* DinoIsLocked::create(int carIndex) {
    return gxCreate<DinoIsLocked>(carIndex);
}

GxSprite* DinoIsLocked::makeObjectiveBoxForDic(const RHDict& objective, int position, int count) {
    GxSprite* bar = CarIsLocked::makeObjectiveBoxForDic(objective, position, count);
    if (GxNode* progress = bar->getChildByTag(kProgressTag)) {
        progress->setPositionX(bar->getContentSize().width + 30);
        addSprite(bar, "objectiveCountTag.png", ofParent(1, 0.5f)).anchor(0, 0.5f).z(-1);
    }
    return bar;
}

/*
 * Takes the objective bar that the base class makes and moves its count onto a tag picture near
 * the right edge. A bar without a count is returned as it came.
 */
#include "dino/collection/DinoIsLocked.h"

#include "ui/Layout.h"

DinoIsLocked* DinoIsLocked::create(int carIndex) {
    return gxCreate<DinoIsLocked>(carIndex);
}

GxSprite* DinoIsLocked::makeObjectiveBoxForDic(const RHDict& objective, int position, int count) {
    GxSprite* bar = CarIsLocked::makeObjectiveBoxForDic(objective, position, count);
    if (GxNode* progress = bar->getChildByTag(kProgressTag)) {
        const GxPoint place =
            addSprite(bar, "objectiveCountTag.png", ofParent(1, 0.5f) + GxPoint{-12, 0})->getPosition();
        // The tag's position fits because both are children of the bar; z 1 lifts the count above
        // it.
        Placed(progress).anchor(0.5f, 0.5f).z(1)->setPosition(place);
    }
    return bar;
}

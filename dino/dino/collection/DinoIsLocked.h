#pragma once

#include "collection/CarIsLocked.h"

/// The window that tells what unlocks a species. Its counts stand beside the bars.
class DinoIsLocked : public CarIsLocked {
public:
    static DinoIsLocked* create(int carIndex);

protected:
    GxSprite* makeObjectiveBoxForDic(const RHDict& objective, int position, int count) override;
};

#pragma once

#include "scene/GxLayer.h"

class GxCallFunc;

/// The popup that sells the rest of a wait.
class finishNowLayer : public GxLayer {
public:
    static finishNowLayer* create(GxCallFunc* onDone, GxCallFunc* onUpdate, double endTime, int price);
    void exitMenu();
};

#pragma once

#include "scene/GxNode.h"

/// The window in which two models are crossed.
class BreedingWindow : public GxNode {
public:
    static BreedingWindow* create();
    // The picker's answers
    void assignCarIndex(int carIndex);
    void cancelCarSelection();
};

#pragma once

#include "scene/GxNode.h"

class Gacha;

/// A gacha machine's window, where its tries are bought and used.
class GachaDetailsWindow : public GxNode {
public:
    static GachaDetailsWindow* create(Gacha* machine);
};

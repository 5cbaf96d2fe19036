#pragma once

class GxScene;

/// The screen that celebrates a new level.
class LevelUpLayer {
public:
    static GxScene* scene();
};

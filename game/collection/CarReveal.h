#pragma once

class GxScene;

/// The scene that presents a newly unlocked model.
class CarReveal {
public:
    static GxScene* scene(int carIndex);
};

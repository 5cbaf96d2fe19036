#pragma once

class GxScene;

/// The scene that presents a newly unlocked species.
class DinoReveal {
public:
    static GxScene* scene(int carIndex);
};

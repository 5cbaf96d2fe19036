#pragma once

class GxSprite;

/// Makes the album's cards for other screens.
class CollectionManager {
public:
    static CollectionManager* get();
    GxSprite* getcollectionSpriteForCar(int modelIndex);
};

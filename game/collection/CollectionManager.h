#pragma once

#include "storage/ManagerInterface.h"

class GxDictionary;
class GxSprite;

/// Makes the album's cards for other screens. It has nothing to save: the catalogue keeps the album's state.
class CollectionManager : public ManagerInterface {
public:
    static CollectionManager* get();
    static void cleanupOnExit();
    void saveData() override {}
    void loadData() override {}

    /// The catalogue's models, which a loaded game replaces.
    GxDictionary* getCarPool() const;
    /// Null for a model that the catalogue lacks.
    GxSprite* getcollectionSpriteForCar(int carIndex) const;
};

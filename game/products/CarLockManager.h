#pragma once

class GxDictionary;

/// The catalogue of product models.
class CarLockManager {
public:
    static CarLockManager* get();

    GxDictionary* getPaintColor() const;
    int getMenuColorIndexForCarIndex(int carIndex);
};

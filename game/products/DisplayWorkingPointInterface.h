#pragma once

/// What workers work on: a product, a building site or a treasure chest.
class DisplayWorkingPointInterface {
public:
    virtual ~DisplayWorkingPointInterface() = default;
};

#pragma once

class Worker;

/// What workers work on: a product, a building site or a treasure chest.
class DisplayWorkingPointInterface {
public:
    virtual ~DisplayWorkingPointInterface() = default;

    /// Shows a blow that the worker has just landed. It changes no working points.
    virtual void displayMinusWorkingPoint(int amount, Worker* worker) = 0;
};

#pragma once

#include "workers/Worker.h"

#include <vector>

/// What comes of merging a worker's duplicates: the one with the highest WF gains a share of the others'.
struct Fusion {
    explicit Fusion(Worker* worker);

    /// The others leave the roster.
    void eraseDuplicates() const;
    void improveSurvivor() const;

    GxPointer<Worker> survivor;
    std::vector<GxPointer<Worker>> duplicates;
    Stats gain;
    int wfGain = 0;
    /// In coins.
    int price = 0;
};

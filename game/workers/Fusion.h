#pragma once

#include "workers/Worker.h"

#include <vector>

/// What comes of merging all permanent workers of one name: the one with the highest WF gains a share of the others'.
struct Fusion {
    explicit Fusion(Worker* worker);

    /// The others leave the roster.
    void eraseDuplicates() const;
    void improveSurvivor() const;

    GxPointer<Worker> survivor;
    std::vector<GxPointer<Worker>> duplicates;
    /// May be negative.
    Stats gain;
    int wfGain = 0;
    /// In coins.
    int price = 0;
};

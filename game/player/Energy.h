#pragma once

class Player;

/// Donuts or fuel, as they are at this moment: a stock that refills with time and can be bought beyond its maximum.
struct Energy {
    static Energy donutsOf(const Player& player);
    static Energy fuelOf(const Player& player);

    /// The maximum with the bought part on top.
    int limit() const;
    /// The total after that much time, at most `cap`. Time that runs backwards counts as none.
    int refilled(double seconds, int cap) const;

    int total = 0;
    /// The part of the total that was bought.
    int bought = 0;
    int maximum = 0;
    int secondsPerUnit = 1;
};

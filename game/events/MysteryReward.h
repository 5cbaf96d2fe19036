#pragma once

#include "ext/RHDict.h"

/// What a mystery card gives, whether it is collected alone or with all the others.
struct MysteryReward {
    enum class Kind {
        None,
        Coins,
        Cash,
        Xp,
        Donuts,
        Fuel,
        Items,
        Skill,
        Worker,
        Car,
        Part,
        GoldenShower,
        Zombies,
        Consequence
    };

    // Keys of a card's record in the player's pool
    static constexpr const char* kIndexKey = "cardIndexWithinType";
    static constexpr const char* kRevealedKey = "isRevealed";
    /// The cash that the face shows in place of the card's own amount.
    static constexpr const char* kJackpotKey = "jackpotShown";

    /// Coins and experience grow with the player's level.
    static MysteryReward ofDefinition(const RHDict& definition);
    /// An index outside the shipped cards gives nothing.
    static MysteryReward ofRecord(const RHDict& record);

    void grant() const;

    RHDict definition;
    Kind kind = Kind::None;
    /// An amount, or the index of a skill, worker, model or part.
    int value = 0;
};

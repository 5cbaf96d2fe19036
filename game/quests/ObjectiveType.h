#pragma once

/// What a quest, a campaign stage or a locked model asks for. The numbers stand in the data files.
enum class OBJECTIVE_TYPE {
    ProductsOfModel = 1,
    PlayerLevel = 2,
    Model = 3,
    Research = 4,
    ShopBuilding = 5,
    MysteryCard = 6,
    RaceStake1 = 7,
    RaceStake2 = 8,
    DragRace = 9,
    Shops = 10,
    Zombies = 11,
    Referrals = 12,
    None = 13,
    SpecialEvent = 14,
    AmberParts = 15,
    BoneParts = 16,
    DnaParts = 17,
    EggParts = 18,
    OnlineVictories = 19,
    EventVariable = 20,
    CoinsEarned = 30,
    CashEarned = 31,
    ReputationGained = 32,
    ExperienceGained = 33,
};

#pragma once

/// What a quest asks for. The numbers stand in the data files.
enum class OBJECTIVE_TYPE { CoinsEarned = 30, CashEarned = 31, ReputationGained = 32, ExperienceGained = 33 };

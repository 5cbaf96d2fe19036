#pragma once

/// The keys of the catalogue's breeding status, which the breeding window writes.
namespace BreedingKeys {

constexpr const char* kCombinations = "possibleCombination";

// The parents of a combination, and of the running breeding: 0 while none runs.
constexpr const char* kLeft = "leftBreedCar";
constexpr const char* kRight = "rightBreedCar";

// A combination
constexpr const char* kBreedTime = "BreedTime";
constexpr const char* kResult = "resultCar";

// The running breeding
constexpr const char* kCombination = "currentCombination";
constexpr const char* kStart = "startDate";
constexpr const char* kLength = "breedingLength";
constexpr const char* kFinish = "finishDate";
constexpr const char* kPrompted = "eventPrompted";

} // namespace BreedingKeys

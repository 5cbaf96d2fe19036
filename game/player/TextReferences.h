#pragma once

#include "ext/RHArray.h"

/// Saved data hold copies of the game data's texts. These find the entry that a text was copied from, and give the
/// saved entry that one's key of the text table, so that it is shown in the player's language. Of several matches the
/// last wins. The first argument is changed; the others are game data.
namespace TextReferences {

void addToWorkers(const RHArray& workerLine, const RHArray& workerModels);
/// Pairs by the picture of the body.
void addToMonsters(const RHArray& workerLine, const RHDict& monsters);
void addToJobSlots(const RHArray& slots, const RHArray& shopModels);
void addToFriendEmployees(const RHArray& employees, const RHArray& shopModels);
void addToParkingSpots(const RHDict& spots, const RHArray& options);
void addToConditions(const RHDict& stored, const RHDict& model);
void addToCollectionEntry(const RHDict& stored, const RHDict& model);
void addToItems(const RHArray& stored, const RHArray& items);
void addToRelics(const RHArray& stored, const RHArray& relics);
/// Pairs by position.
void addToQuests(const RHArray& stored, const RHArray& questsOfLevel);

} // namespace TextReferences

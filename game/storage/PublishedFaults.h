#pragma once

#include <string>

class RHDict;

/// Names in the log what the makers have misspelt in a published file: player groups that don't exist, dates that can't
/// be read, and what should be a list. The game takes such an entry as it stands.
void reportPublishedFaults(const std::string& file, const RHDict& content);

/// Whether a published catalogue's species count. Those for an older version than this one don't.
bool areSpeciesForThisGame(const RHDict& catalogue);

/// Without its species a catalogue would cost players the dinosaurs of them that they are raising.
bool mayReplaceLastCopy(const std::string& file, const RHDict& content);

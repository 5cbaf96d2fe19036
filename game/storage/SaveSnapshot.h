#pragma once

#include <optional>
#include <string>

class GxArray;
class GxDictionary;

/// Game data frozen for the writer's thread. It is one block of bytes, which is several times quicker to make than a
/// deep copy and shares nothing with the game.
class SaveSnapshot {
public:
    // Both also take scene objects out of the caller's data: every node out of dictionaries, sprites out of arrays.
    // Null counts as empty.
    explicit SaveSnapshot(GxDictionary* dictionary);
    explicit SaveSnapshot(GxArray* array);

    /// The property list; nothing when the data are nested too deeply for one. Any thread may ask.
    std::optional<std::string> toXML() const;

private:
    std::string bytes_;
};

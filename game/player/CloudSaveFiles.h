#pragma once

#include "ext/RHDict.h"

#include <map>
#include <string>
#include <vector>

/// The local side of the cloud save: which files may go up, and how downloaded ones take the place of the game's.
/// Names are those of save files.
namespace CloudSaveFiles {

/// The entry of the main file by which two games are compared.
inline constexpr const char* kExperienceKey = "generalXpValue";

/// Null unless the file is a player's main save.
RHDict readMainSave(const std::string& path);

/// Of each save file, or of its backup when the file is damaged.
using Paths = std::map<std::string, std::string>;
Paths findReadableFiles();
/// These files as one document, which older versions read as the main save. Empty without a main file.
std::string pack(const Paths& files);
/// Makes downloads of the files in such a document, and returns their names. There are none in an older version's main
/// save, whose other files lie beside it in the cloud.
std::vector<std::string> unpack(const std::string& path);

/// One of the files in such a document; empty when it isn't there.
RHDict readPacked(const RHDict& game, const std::string& name);

/// Whether this device's game goes on from that save in the cloud: the last one that it has sent or loaded.
bool isOwn(const RHDict& mainSave);
/// Call it before sending, too: a save can arrive although its answer is lost.
void rememberAsOwn(const RHDict& mainSave, bool hasArrived);

/// The name under which a save file is downloaded.
std::string downloadNameOf(const std::string& name);
void removeDownloads();
/// The main file is among them, and all can be read.
bool areDownloadsComplete(const std::vector<std::string>& names);
/// Makes the downloads the saved game, and that user its player: all or nothing. Backups, and save files that the other
/// game didn't have, are deleted: the two games must not mix. Only the language stays, and cash that this player has
/// bought here.
bool installDownloads(std::vector<std::string> names, const std::string& userId);

} // namespace CloudSaveFiles

#pragma once

#include "ext/RHDict.h"

#include <string>
#include <vector>

/// The local side of the cloud save: which files may go up, and how downloaded ones take the place of the game's.
/// Names are those of save files.
namespace CloudSaveFiles {

/// The entry of the main file by which two games are compared.
inline constexpr const char* kExperienceKey = "generalXpValue";

/// Null unless the file is a player's main save.
RHDict readMainSave(const std::string& path);

/// Whether the local game has this file or its backup, readable or not.
bool isPartOfTheGame(const std::string& name);
/// The save file, or its backup when the file is damaged. Empty when there is nothing fit to upload.
std::string findUploadSource(const std::string& name);

/// The name under which a save file is downloaded.
std::string downloadNameOf(const std::string& name);
void removeDownloads();
/// The main file is among them, and all can be read.
bool areDownloadsComplete(const std::vector<std::string>& names);
/// Makes the downloads the saved game, all or none. Backups, and save files that the other game didn't have, are
/// deleted: the two games must not mix.
bool installDownloads(const std::vector<std::string>& names);

} // namespace CloudSaveFiles

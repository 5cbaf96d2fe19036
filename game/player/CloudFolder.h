#pragma once

#include <string>

class GxCloudError;
class GxCloudFile;
class GxDictionary;

/// What the player's cloud jobs share: his folder in the save bucket, and the reading of its errors.
namespace CloudFolder {

inline constexpr const char* kMessageListName = "listMessages.plist";
inline constexpr const char* kPictureName = "avatarProfileIcon.png";

// Folders end in "/". They are empty while there is no id that can be part of a key.
std::string of(const std::string& userId);
std::string ofPlayer();
/// Where older versions kept the save: under the id of the social network.
std::string ofOldSave();

/// Nothing longer is fetched, and no true save comes near: others can write there too, and could make the game read for
/// long.
inline constexpr std::size_t kMostBytes = 4 << 20;
GxCloudFile* file(const std::string& key);
/// Shows the no-internet prompt when the answer is no.
bool checkIsOnline();
/// The store has answered that there is no such object.
bool isMissing(const GxCloudError* error);
void logError(const char* job, const GxCloudError* error);

/// Null when the file holds no dictionary. Unlike the store's reader, it leaves no copy of such a file behind.
GxDictionary* readDictionary(const std::string& path);

} // namespace CloudFolder

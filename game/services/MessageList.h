#pragma once

#include <functional>
#include <string>

class GxArray;
class GxObject;

/// The list of what waits in a player's message folder in the cloud: whole requests, and names of files in the folder.
/// Operations run in turn, so that none undoes another. A folder without a list has an empty one.
namespace MessageList {

/// May be empty.
using Done = std::function<void(bool success)>;

/// Ends in "/". Empty for an id that can't be part of a key; every operation on that fails.
std::string folderOf(const std::string& userId);
bool isRequestFile(const std::string& key, const std::string& folder);

/// The entries are null when it fails.
void read(const std::string& folder, std::function<void(bool success, GxArray* entries)> done);
void add(const std::string& folder, GxObject* entry);
void remove(const std::string& folder, std::function<bool(GxObject* entry)> isToGo, Done done = {});

} // namespace MessageList

#pragma once

#include <functional>
#include <string>

class GxArray;
class GxObject;
class RHDict;

/// The list of what waits in a player's message folder in the cloud: whole requests, and names of files in the folder.
/// Operations run in turn, so that none undoes another. A folder without a list has an empty one.
namespace MessageList {

/// May be empty.
using Done = std::function<void(bool success)>;

/// Ends in "/". Empty for an id that can't be part of a key; every operation on that fails.
std::string folderOf(const std::string& userId);
bool isRequestFile(const std::string& key, const std::string& folder);

/// The call `change` says whether the list must be sent back.
void change(const std::string& folder, std::function<bool(GxArray* entries)> change, Done done);
/// The entries are null when it fails.
void read(const std::string& folder, std::function<void(bool success, GxArray* entries)> done);
/// A request that is there already isn't added again.
void add(const std::string& folder, GxObject* entry, Done done = {});
void remove(const std::string& folder, std::function<bool(GxObject* entry)> isToGo, Done done = {});

/// Once the game is saved, and until it has worked: what the outbox then does is told under `erase`.
void eraseWhenSaved(const std::string& folder, const std::string& name, const std::string& key);

// What the outbox asks for. Both can be repeated.
/// Puts the "request" into its recipient's folder, and then pushes the text under "push", if there is one.
void deliver(const RHDict& letter, Done done);
/// Takes the request that is called "name" out of the list in "folder", and deletes the file under "key", if any. Of a
/// challenge that was accepted in time a stub stays for a while, without "data": it tells the challenger that it did
/// arrive, and can't be withdrawn.
void erase(const RHDict& request, Done done);

} // namespace MessageList

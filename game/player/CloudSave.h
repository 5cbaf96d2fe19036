#pragma once

#include <functional>
#include <optional>
#include <string>

class GxArray;
class RHDict;

/// Whole games that go to the cloud and come back. `then` is called after a success, when the job's window has closed.
namespace CloudSave {

using Step = std::function<void()>;

/// Sends the game as it is now. One object holds all of it, so a backup that breaks off leaves the last one whole.
void backUp(Step then = {});
/// Whether a backup may take its place unasked: it is an earlier state of this device's game, or none at all. Another
/// device's may be the only copy of its factory.
bool mayReplace(const RHDict& cloudSave);
// Without a window, and only what may be replaced unasked.
void backUpQuietly();
void backUpFirstTime();

/// The main save in that user's folder: null when he has none. Nothing is answered as none when it can't be told.
void look(const std::string& userId, std::function<void(std::optional<RHDict> mainSave)> answer);

/// The main save that the last comparison found in the player's own folder; null when there was none.
inline constexpr const char* kComparedCopyName = "tempSave.plist";
RHDict lastCompared();

/// Replaces the game on this device by the one in the folder, and its player by that user. `job` is for the log.
void load(const std::string& folder, const std::string& userId, const char* job, Step then = {});
/// The same for an older version's save, whose files are listed one by one.
void loadFiles(const std::string& folder, const std::string& userId, const GxArray* files);

} // namespace CloudSave

#pragma once

#include <functional>
#include <string>

class RHDict;

/// The file in the cloud by which a player's code can be used. It names everybody who has done so.
namespace ReferralFile {

std::string keyOf(const std::string& ownerId);
/// Null when there is none, or when anybody has put there what can't be read. `isCertain` is false while the cloud
/// doesn't tell.
void fetch(const std::string& ownerId, std::function<void(bool isCertain, const RHDict& file)> done);
/// For the outbox: enters the "referee" in the file of the "owner", once.
void enter(const RHDict& entry, std::function<void(bool confirmed)> done);

} // namespace ReferralFile

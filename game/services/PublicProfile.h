#pragma once

#include <functional>

class RHDict;

/// What other players see of him. For the outbox, which goes on until it has arrived.
namespace PublicProfile {

using Done = std::function<void(bool confirmed)>;

/// The "name" of the "user".
void sendName(const RHDict& change, Done done);
/// The picture's file as it is now, into the "folder".
void sendPicture(const RHDict& change, Done done);

} // namespace PublicProfile

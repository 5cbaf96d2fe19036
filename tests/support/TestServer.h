#pragma once

#include <string>

/// The host's local server inside the test's own process. Its buckets are "gamedata", "saves" and "crashes".
namespace TestServer {

enum class Behaviour { Ok, Slow, Cut, Garbled, Dead, Shaky };

/// Starts Java and an empty server, and points the game at it.
void start();
void setBehaviour(Behaviour behaviour);

/// `put("gamedata/general/GameValue.plist", xml)`
void put(const std::string& bucketAndKey, const std::string& content);
/// The file that holds an object. Unusual characters of a key are percent-encoded in it.
std::string pathOf(const std::string& bucketAndKey);

} // namespace TestServer

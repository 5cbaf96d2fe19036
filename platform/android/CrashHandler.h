#pragma once

#include <string>

/// When native code crashes, it leaves a minidump with a random name and the extension ".dmp". The process then ends
/// as it would have without the handler.
namespace CrashHandler {

/// Call it after the Java machine has started. An overflowing stack is caught only on the calling thread.
/// The first call holds for the life of the process.
void install(const std::string& dumpFolder);

} // namespace CrashHandler

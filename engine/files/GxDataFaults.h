#pragma once

#include <string>
#include <string_view>

class GxObject;

/// A wrong value shows only when somebody asks for it, long after its file was read. This knows the file then.
/// Main thread only.
namespace GxDataFaults {

/// Remembered for as long as the dictionary or array lives.
void noteSource(const GxObject* container, const std::string& path);

/// Logs "'PATH' is damaged: 'KEY' is no EXPECTED" for the first fault of a file. What came from no file is let be.
void report(const GxObject* container, std::string_view key, const char* expected);

} // namespace GxDataFaults

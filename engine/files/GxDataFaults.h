#pragma once

#include <string>
#include <string_view>

class GxObject;

/// A wrong value shows only when somebody asks for it, long after its file was read. This knows the file then.
/// Main thread only.
namespace GxDataFaults {

/// Remembered for as long as the dictionary or array lives.
void noteSource(const GxObject* container, const std::string& path);

/// Logs "'PATH' is damaged: 'KEY' is no EXPECTED" for the first fault of a file. False when it came from no file.
bool report(const GxObject* container, std::string_view key, const char* expected);

/// How often a fault of some file was met so far, logged or not.
unsigned count();

/// Far beyond any amount or date, and small enough that a product of two still fits a float. Not "nan".
inline bool isSensible(double number) {
    return number >= -1e18 && number <= 1e18;
}

} // namespace GxDataFaults

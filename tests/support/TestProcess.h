#pragma once

#include <string>

// Every test runs in a process of its own, with a fixed random seed and without a display or a sound device.

/// For tests that start the Java machine or GL: both keep memory that the leak check can't follow.
void disableLeakCheck();

/// An empty folder that is removed when the process ends. Ends in "/".
const std::string& temporaryFolder();
/// The checkout and the built resources. Both end in "/".
std::string sourceFolder();
std::string resourceFolder();

void writeFile(const std::string& path, const std::string& content);
std::string readFile(const std::string& path);

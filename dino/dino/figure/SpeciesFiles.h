#pragma once

#include <string>

class GxSprite;

// A species names its files by relative paths. Its entry may have been downloaded, and so may the files.

/// The full path in the documents or the resources. Empty, and logged once, for a missing file and for a name that
/// leads out of those folders.
std::string findSpeciesFile(const std::string& name);
/// Never null: without the file the sprite has no picture.
GxSprite* createSpeciesSprite(const std::string& name);
/// "a/b.json" gives "a/b", from which the names of the files that go with it are made.
std::string stemOfSpeciesFile(const std::string& name);

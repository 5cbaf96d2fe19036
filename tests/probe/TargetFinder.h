#pragma once

#include "base/GxGeometry.h"

#include <string>
#include <vector>

/// Finds what a script names among the visible nodes of the running scene.
namespace TargetFinder {

enum class Kind { Text, Picture, Class };

/// The middle of each match's visible part, in drawing order. Blanks don't count, and "*" stands for anything.
std::vector<GxPoint> find(Kind kind, const std::string& pattern);
/// Every name of that kind that could be found, once.
std::vector<std::string> visibleNames(Kind kind);

} // namespace TargetFinder

#pragma once

#include "base/GxGeometry.h"

#include <optional>
#include <string>
#include <vector>

class GxNode;

/// Finds what a script names among the visible nodes of the running scene.
namespace TargetFinder {

enum class Kind { Text, Picture, Class };

/// The middle of each match's visible part, in drawing order. Blanks don't count, and "*" stands for anything.
std::vector<GxPoint> find(Kind kind, const std::string& pattern);
/// Every name of that kind that could be found, once.
std::vector<std::string> visibleNames(Kind kind);
std::string classOf(const GxNode& node);

/// Every node that isn't hidden, on the screen or beside it, in drawing order.
std::vector<GxNode*> unhiddenNodes();
/// The middle of what the screen shows of the node.
std::optional<GxPoint> placeOf(const GxNode& node);

} // namespace TargetFinder

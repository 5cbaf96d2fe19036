#pragma once

#include <vector>

class GUILevelLocker;

/// The windows that hold a GUI level, from the lowest to the top one. They close in any order.
std::vector<GUILevelLocker*>& openWindows();

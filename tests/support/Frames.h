#pragma once

#include "base/GxGeometry.h"

#include <functional>

class GxNode;
class GxScene;

/// Makes a new scene the running one, with the node in it if there is one.
GxScene* showScene(GxNode* node = nullptr);

void stepFrames(int count);
void stepSeconds(double seconds);
/// Steps frames until the condition holds, leaving real time to other threads. False after ten real seconds.
bool stepUntil(const std::function<bool()>& condition);

/// A finger goes down and up.
void tapAt(GxPoint location);

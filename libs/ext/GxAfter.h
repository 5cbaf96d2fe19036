#pragma once

#include "scene/GxNode.h"

#include <functional>

/// Does the task after so many seconds of the node's running, unless its actions are stopped first.
/// The node lives until then, so the task may capture it.
GxAction* gxAfter(GxNode* node, float seconds, std::function<void()> task);

template <class Node, class Owner, class Result>
GxAction* gxAfter(Node* node, float seconds, Result (Owner::*method)()) {
    return gxAfter(node, seconds, [node, method] { (node->*method)(); });
}

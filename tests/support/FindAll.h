#pragma once

#include "scene/GxDirector.h"
#include "scene/GxScene.h"

#include <vector>

/// The nodes of that class, parents before their children.
template <class T>
std::vector<T*> findAll(GxNode* node = GxDirector::get()->getRunningScene()) {
    std::vector<T*> found;
    if (auto* match = dynamic_cast<T*>(node))
        found.push_back(match);
    for (GxNode* child : node->getChildren()) {
        for (T* match : findAll<T>(child))
            found.push_back(match);
    }
    return found;
}

#pragma once

#include "scene/GxNode.h"

/// A section of the wall in front of the factory.
class FrontRoom : public GxNode {
public:
};

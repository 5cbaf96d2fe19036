#pragma once

#include "scene/GxNode.h"

/// The spy who appears behind a front room.
class SpyPhotographer : public GxNode {};

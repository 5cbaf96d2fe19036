#pragma once

#include "scene/GxNode.h"

class GxDictionary;

/// The window in which a message of another player is read, or one to him is written. It shows itself.
class MessageReader : public GxNode {
public:
    static MessageReader* create(GxDictionary* message, bool reading);
};

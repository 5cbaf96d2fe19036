#pragma once

#include "scene/GxNode.h"

#include <string>

/// A text that rises and fades out by itself.
class JumpingText : public GxNode {
public:
    static JumpingText* createWithText(const std::string& text, const std::string& iconName, GxPoint point);
    static JumpingText* createWithTextDelayed(const std::string& text, const std::string& iconName, GxPoint point,
                                              float delay);
};

#pragma once

#include <string>

class GxObject;

/// Any object as text for the log. The characters live until the end of the frame.
const char* gxPrettyPrint(const GxObject* object);
/// That many spaces.
std::string getIndentSize(int count);

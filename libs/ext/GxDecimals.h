#pragma once

#include <string>

/// A number with its decimals behind the sign that the language uses.
std::string gxDecimalText(double value, int decimals);

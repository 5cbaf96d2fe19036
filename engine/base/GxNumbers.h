#pragma once

#include <climits>

// For amounts that come from files and servers, and can be anything.

/// The whole part. Beyond the range of int it is the nearest limit; what isn't a number gives 0.
constexpr int gxSaturatedInt(double value) {
    if (value >= INT_MAX)
        return INT_MAX;
    if (value <= INT_MIN)
        return INT_MIN;
    return value == value ? static_cast<int>(value) : 0;
}

constexpr int gxSaturatedSum(double a, double b) {
    return gxSaturatedInt(a + b);
}

constexpr int gxSaturatedDifference(double a, double b) {
    return gxSaturatedInt(a - b);
}

#pragma once

#include "base/GxGeometry.h"
#include "base/GxLog.h"

#include <cstdint>
#include <functional>

class GxArray;
class GxNode;
class GxObject;

/// False for null, and for an address so low that it can only be an offset from null; that one is logged.
bool isCorrectObjectAddress(const void* object);

/// The object, or null for an address that can't be one; that is logged in the name of `holder`.
template <class T>
T* gxIfPlausible(T* object, const char* holder) {
    if (!object || isCorrectObjectAddress(object))
        return object;
    gxLogError("%s: incorrect object address (%i)", holder, static_cast<int>(reinterpret_cast<std::intptr_t>(object)));
    return nullptr;
}

/// A new autoreleased array with the same elements in order; an empty one for null.
GxArray* gxSortedArray(const GxArray* array, const std::function<bool(GxObject*, GxObject*)>& goesBefore);

/// Scales each axis by itself. An axis without a content size keeps its scale.
void gxScaleNodeToFitSize(GxNode* node, GxSize size);
GxPoint gxGetNodeScaleRelativeToScene(const GxNode* node);
void printPositionAndScaleForChain(const GxNode* node);

constexpr GxPoint toPoint(GxSize size) {
    return {size.width, size.height};
}

/*
 * Helpers for addresses, arrays and nodes; those that deal with a chain of nodes climb from the
 * given one through its parents to the root.
 */
#include "ext/GxUtils.h"

#include "base/GxArray.h"
#include "scene/GxNode.h"

bool isCorrectObjectAddress(const void* object) {
    constexpr std::uintptr_t kLowestAddress = 4095;
    const auto address = reinterpret_cast<std::uintptr_t>(object);
    // 4094 is logged and fails, 4095 passes, and null fails without a log.
    if (object && address < kLowestAddress)
        gxLogError("INCORRECT OBJECT ADDRESS = %ld", static_cast<long>(address));
    return address >= kLowestAddress;
}

GxArray* gxSortedArray(const GxArray* array, const std::function<bool(GxObject*, GxObject*)>& goesBefore) {
    // Sorting works in place, so it is done on a copy and the given array keeps its order.
    GxArray* sorted = GxArray::createWithArray(array);
    sorted->sort(goesBefore);
    return sorted;
}

void gxScaleNodeToFitSize(GxNode* node, GxSize size) {
    if (!node)
        return;
    const GxSize content = node->getContentSize();
    // Keeps zero out of the division. Content 50 wide, fitted to 100, gets a scale of 2.
    if (content.width != 0)
        node->setScaleX(size.width / content.width);
    if (content.height != 0)
        node->setScaleY(size.height / content.height);
}

GxPoint gxGetNodeScaleRelativeToScene(const GxNode* node) {
    GxPoint scale(1, 1);
    // A node at 0.5 in a parent at 2 gives 1; null gives (1, 1).
    for (; node; node = node->getParent())
        scale = {scale.x * node->getScaleX(), scale.y * node->getScaleY()};
    return scale;
}

void printPositionAndScaleForChain(const GxNode* node) {
    for (int number = 1; node; node = node->getParent(), ++number) {
        gxLog("Node #%d: position = {%f, %f}, scale = {%f, %f}", number, node->getPosition().x, node->getPosition().y,
              node->getScaleX(), node->getScaleY());
    }
}

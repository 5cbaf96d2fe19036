#include "ui/ScrollingList.h"

#include "base/GxLog.h"

ScrollingList* ScrollingList::create(const std::string& modeName, int requiredSelection, GxNode* sender) {
    GX_NOT_BUILT();
    return nullptr;
}

void ScrollingList::switchCategoryTo(int category) {
    GX_NOT_BUILT();
}

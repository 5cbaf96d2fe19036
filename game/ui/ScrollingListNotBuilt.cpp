#include "ui/ScrollingList.h"

#include "base/GxLog.h"

void ScrollingList::setSenderAs(GxNode* sender) {
    GX_NOT_BUILT();
}

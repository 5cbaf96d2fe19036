#include "store/NeedThisItem.h"

#include "base/GxLog.h"

NeedThisItem* NeedThisItem::create(Need need, int amount, GxCallFunc* callback) {
    GX_NOT_BUILT();
    return nullptr;
}

NeedThisItem* NeedThisItem::create(Need need, int amount, GxNode* target, GxSelector callback) {
    GX_NOT_BUILT();
    return nullptr;
}

NeedThisItem* NeedThisItem::createTwinPropal(Need need, int amount) {
    GX_NOT_BUILT();
    return nullptr;
}

NeedThisItem* NeedThisItem::createTwinPropal(Need need, int amount, GxNode* target, GxSelector callback) {
    GX_NOT_BUILT();
    return nullptr;
}

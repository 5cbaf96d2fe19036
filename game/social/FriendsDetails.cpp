#include "social/FriendsDetails.h"

#include "base/GxLog.h"

FriendsDetails* FriendsDetails::createForFriendDic(GxDictionary* person) {
    GX_NOT_BUILT();
    return nullptr;
}

#pragma once

#include "scene/GxNode.h"

class GxDictionary;

/// The window that shows a friend or another player.
class FriendsDetails : public GxNode {
public:
    static FriendsDetails* createForFriendDic(GxDictionary* person);
};

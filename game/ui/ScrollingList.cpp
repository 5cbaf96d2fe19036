#include "ui/ScrollingList.h"

#include "quests/TutorialMenu.h"

ScrollingList::ScrollingList() = default;
ScrollingList::~ScrollingList() = default;

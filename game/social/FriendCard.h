#pragma once

#include "ui/ListCard.h"

#include <string>

class GxDictionary;
class ScrollingList;

/// One friend in the friends list.
class FriendCard : public ListCard {
public:
    static FriendCard* createWithCompanyData(GxDictionary* person, ScrollingList* list);
    GxDictionary* getFriendData() const;
    std::string getFirstLetter() const;
    void setAsFirstLetterCard();
    bool hasBeenClicked();
};

#pragma once

#include "ui/ListCard.h"

class GxDictionary;
class GxSprite;

/// One request of a friend's in the requests list.
class RequestCard : public ListCard {
public:
    static RequestCard* create(GxDictionary* request);
    bool getIsClickable() const;
    GxSprite* getAcceptButton() const;
    GxSprite* getDeclineButton() const;
    GxSprite* getIcon() const;
    void setMenuSenderAs(GxObject* list);
    bool hasBeenAccepted();
    bool hasBeenDeclined();
    void displayFriendsDetails();
};

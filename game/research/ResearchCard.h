#pragma once

#include "ui/ListCard.h"

class GxDictionary;
class GxSprite;

/// One research in the research list.
class ResearchCard : public ListCard {
public:
    static ResearchCard* create(GxDictionary* research);
    GxSprite* getGreenButton() const;
    void setMenuSender(GxObject* list);
    bool hasBeenClicked();
};

#pragma once

#include "storage/ISerializableRecord.h"

/// How many menus deep the player is. No save file holds it.
class GuiStateRecord : public ISerializableRecord {
public:
    void saveDataTo(GxDictionary* dictionary) const override;
    void loadDataFrom(GxDictionary* dictionary) override;

    virtual int getIsInMenuLevel() const { return isInMenuLevel_; }
    virtual void setIsInMenuLevel(int value) { isInMenuLevel_ = value; }

protected:
    int isInMenuLevel_ = 0;
};

/*
 * Keeps the menu depth under a single integer key; a dictionary without that key loads as depth 0.
 */
#include "storage/GuiStateRecord.h"

#include "ext/RHDict.h"

namespace {

constexpr const char* kLevelKey = "isInMenuLevel";

} // namespace

void GuiStateRecord::saveDataTo(GxDictionary* dictionary) const {
    RHDict(dictionary).setInt(kLevelKey, isInMenuLevel_);
}

void GuiStateRecord::loadDataFrom(GxDictionary* dictionary) {
    isInMenuLevel_ = RHDict(dictionary).getInt(kLevelKey);
}

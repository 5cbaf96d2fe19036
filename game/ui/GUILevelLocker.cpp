#include "ui/GUILevelLocker.h"

#include "ui/GuiInfo.h"

#include <algorithm>

GUILevelLocker::GUILevelLocker(bool lockNow) {
    if (lockNow)
        lock();
}

void GUILevelLocker::lock() {
    if (locked_)
        return;
    locked_ = true;
    resetCountAtLock_ = GuiInfo::get()->getResetCount();
    menuLevel_ = GuiInfo::pushGui();
}

void GUILevelLocker::unlock() {
    if (!locked_)
        return;
    locked_ = false;
    menuLevel_ = 0;
    // A menu may outlive the player, or the game whose level it raised.
    if (const GuiInfo* gui = GuiInfo::get(); gui && gui->getResetCount() == resetCountAtLock_)
        GuiInfo::popGui();
}

void GUILevelLocker::subALayer() {
    if (locked_ && menuLevel_ > 0)
        --menuLevel_;
}

bool GUILevelLocker::acceptsTouches() const {
    if (!locked_)
        return false;
    // When a menu beneath has closed first, this one sinks with the level.
    menuLevel_ = std::min(menuLevel_, GuiInfo::get()->getIsInMenuLevel());
    return GuiInfo::isOnGuiLevel(menuLevel_);
}

bool GUILevelLocker::isGreaterOrEqualGuiLevel() const {
    return locked_ && GuiInfo::isGreaterOrEqualGuiLevel(menuLevel_);
}

bool GUILevelLocker::isLesserOrEqualGuiLevel() const {
    return locked_ && GuiInfo::isLesserOrEqualGuiLevel(menuLevel_);
}

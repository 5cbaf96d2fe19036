/*
 * Ties a menu to one step of the GUI level. Locking enters the menu in the shared list of open
 * windows and raises the level; unlocking takes it out and lets GuiInfo lower the level, which may
 * sink the windows above through subALayer.
 */
#include "ui/GUILevelLocker.h"

#include "ui/GuiInfo.h"
#include "ui/OpenWindows.h"

#include <algorithm>

// In order of opening, newest last. GuiInfo::popGui walks it from the end.
std::vector<GUILevelLocker*>& openWindows() {
    static std::vector<GUILevelLocker*> windows;
    return windows;
}

GUILevelLocker::GUILevelLocker(bool lockNow) {
    if (lockNow)
        lock();
}

void GUILevelLocker::lock() {
    if (locked_)
        return;
    locked_ = true;
    resetCountAtLock_ = GuiInfo::get()->getResetCount();
    openWindows().push_back(this);
    menuLevel_ = GuiInfo::get()->getIsInMenuLevel() + 1; // A listener may open the next window.
    GuiInfo::pushGui();
}

void GUILevelLocker::unlock() {
    if (!locked_)
        return;
    locked_ = false;
    menuLevel_ = 0;
    auto& windows = openWindows();
    // Must come before popGui, which looks for the highest level that no listed window holds.
    windows.erase(std::remove(windows.begin(), windows.end(), this), windows.end());
    // A menu may outlive the player, or the game whose level it raised.
    if (const GuiInfo* gui = GuiInfo::get(); gui && gui->getResetCount() == resetCountAtLock_)
        GuiInfo::popGui();
}

// With windows on levels 1, 2 and 3, closing the second brings the third down to 2.
void GUILevelLocker::subALayer() {
    if (locked_ && menuLevel_ > 0)
        --menuLevel_;
}

bool GUILevelLocker::acceptsTouches() const {
    return locked_ && GuiInfo::isOnGuiLevel(menuLevel_);
}

bool GUILevelLocker::isGreaterOrEqualGuiLevel() const {
    return locked_ && GuiInfo::isGreaterOrEqualGuiLevel(menuLevel_);
}

bool GUILevelLocker::isLesserOrEqualGuiLevel() const {
    return locked_ && GuiInfo::isLesserOrEqualGuiLevel(menuLevel_);
}

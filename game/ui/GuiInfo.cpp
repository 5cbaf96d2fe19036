#include "ui/GuiInfo.h"

#include "scene/GxTouchDispatcher.h"
#include "ui/GUILevelLocker.h"
#include "ui/OpenWindows.h"

#include <algorithm>

GuiLevelChangeListener::~GuiLevelChangeListener() {
    if (GuiInfo::get())
        GuiInfo::unregisterChangeListener(this);
}

void GuiInfo::reset() {
    instance_ = this;
    openWindows().clear();
    setIsInMenuLevel(0);
    ++resetCount_;
}

int GuiInfo::pushGui() {
    const int level = get()->getIsInMenuLevel() + 1;
    get()->changeLevel(level);
    return level;
}

/// Closes the highest layer that no window holds any more. The windows above it sink with the level.
void GuiInfo::popGui() {
    const auto& windows = openWindows();
    int closing = get()->getIsInMenuLevel();
    auto above = windows.end();
    while (above != windows.begin() && (*std::prev(above))->getMenuLevel() == closing) {
        --above;
        --closing;
    }
    if (closing > 0)
        std::for_each(above, windows.end(), [](GUILevelLocker* window) { window->subALayer(); });
    get()->changeLevel(get()->getIsInMenuLevel() - (closing > 0));
}

void GuiInfo::registerChangeListener(GuiLevelChangeListener* listener) {
    if (!get()->isRegistered(listener))
        get()->listeners_.push_back(listener);
}

void GuiInfo::unregisterChangeListener(GuiLevelChangeListener* listener) {
    auto& listeners = get()->listeners_;
    listeners.erase(std::remove(listeners.begin(), listeners.end(), listener), listeners.end());
}

bool GuiInfo::isRegistered(const GuiLevelChangeListener* listener) const {
    return std::find(listeners_.begin(), listeners_.end(), listener) != listeners_.end();
}

void GuiInfo::changeLevel(int level) {
    GxTouchDispatcher::get()->forgetTap(); // It was meant for the window that was on top.
    setIsInMenuLevel(level);
    // A listener may unregister or destroy itself and others.
    for (GuiLevelChangeListener* listener : std::vector(listeners_))
        if (isRegistered(listener))
            listener->onChangedGuiLevel();
}

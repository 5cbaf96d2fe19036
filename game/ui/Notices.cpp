#include "ui/Notices.h"

#include "factory/FactoryHud.h"
#include "factory/HUDLayer.h"
#include "player/Player.h"
#include "scene/GxDirector.h"
#include "ui/GuiInfo.h"

#include <algorithm>
#include <deque>

namespace {

constexpr float kSecondsBetween = 1;

std::deque<Notices::Notice> waiting;
/// How long the factory has been on and free, without a break.
float secondsOfQuiet = 0;
std::uint64_t lastFrame = 0;

bool isFactoryFree() {
    const Player* player = Player::get();
    const HUDLayer* hud = factoryHud();
    return GuiInfo::isOnGuiLevel(0) && !player->isRunningTutorial() && !player->isInManipulation() &&
           !(hud && hud->isCelebrating());
}

} // namespace

void Notices::add(Notice notice) {
    if (std::none_of(waiting.begin(), waiting.end(), [&](const Notice& other) { return other.name == notice.name; }))
        waiting.push_back(std::move(notice));
}

void Notices::forgetAll() {
    waiting.clear();
    secondsOfQuiet = 0;
}

void Notices::update(float seconds) {
    const std::uint64_t frame = GxDirector::get()->getTotalFrames();
    const bool wasAway = std::exchange(lastFrame, frame) + 1 != frame;
    secondsOfQuiet = isFactoryFree() && !wasAway ? secondsOfQuiet + seconds : 0;
    if (waiting.empty() || secondsOfQuiet < kSecondsBetween)
        return;
    const Notice notice = std::move(waiting.front());
    waiting.pop_front();
    if (notice.holds && !notice.holds())
        return;
    secondsOfQuiet = 0;
    Player::get()->addPopupWindow(notice.createWindow(), 0);
}

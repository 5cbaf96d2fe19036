/*
 * Keeps a queue of notices and opens them as popup windows, first come, first served. `add` only
 * queues; `update` shows the front one when the factory has been free for a second, the last touch
 * is old enough and the pause after the previous window is over. Queue and timers are globals, so
 * they outlive any scene.
 */
#include "ui/Notices.h"

#include "events/EventManager.h"
#include "factory/FactoryHud.h"
#include "factory/HUDLayer.h"
#include "player/Player.h"
#include "scene/GxDirector.h"
#include "scene/GxTouchDispatcher.h"
#include "ui/GuiInfo.h"

#include <algorithm>
#include <deque>

namespace {

constexpr float kSecondsOfQuiet = 1;
/// Whoever is tapping isn't interrupted.
constexpr double kSecondsAfterTouch = 1.5;
/// Of play between two notices.
constexpr float kSecondsBetween = 5;

std::deque<Notices::Notice> waiting;
/// How long the factory has been on and free, without a break.
float secondsOfQuiet = 0;
float secondsUntilNext = 0;
std::uint64_t lastFrame = 0;

bool isFactoryFree() {
    const Player* player = Player::get();
    const HUDLayer* hud = factoryHud();
    return GuiInfo::isOnGuiLevel(0) && !player->isRunningTutorial() && !player->isInManipulation() &&
           !(hud && (hud->isCelebrating() || hud->getActionMenu())) && !EventManager::isZombieAttackOn();
}

} // namespace

void Notices::add(Notice notice) {
    if (std::none_of(waiting.begin(), waiting.end(), [&](const Notice& other) { return other.name == notice.name; }))
        waiting.push_back(std::move(notice));
}

void Notices::forgetAll() {
    waiting.clear();
    secondsOfQuiet = secondsUntilNext = 0;
}

void Notices::update(float seconds) {
    const std::uint64_t frame = GxDirector::get()->getTotalFrames();
    // Frame numbers reveal a gap in the calls: after frame 100, a call in 101 goes on counting,
    // but one in 150 starts the quiet second anew.
    const bool wasAway = std::exchange(lastFrame, frame) + 1 != frame;
    if (!isFactoryFree() || wasAway) {
        secondsOfQuiet = 0;
        return;
    }
    secondsOfQuiet += seconds;
    secondsUntilNext -= seconds;
    if (waiting.empty() || secondsUntilNext > 0 || secondsOfQuiet < kSecondsOfQuiet ||
        GxTouchDispatcher::get()->getSecondsWithoutTouch() < kSecondsAfterTouch)
        return;
    const Notice notice = std::move(waiting.front());
    waiting.pop_front();
    // It's already off the queue, so an untrue notice is gone for good. No pause begins, and the
    // next one may come in the following frame.
    if (notice.holds && !notice.holds())
        return;
    secondsUntilNext = kSecondsBetween;
    Player::get()->addPopupWindow(notice.createWindow(), 0);
}

/*
 * Lets the probe bring about the game's built-in events, such as stories, cloud save prompts and
 * the zombie attack, and read how they went. Gifts start an event by calling EventManager or by
 * showing its window or scene, and values report numbers. The hunter plays the attack: each time
 * it is asked, it looks for zombies afresh and answers with the next commands as text.
 */
#include "probe/PlayGift.h"
#include "probe/PlayHand.h"
#include "probe/PlayValue.h"

#include "customers/Customer.h"
#include "customers/CustomerManager.h"
#include "events/EventBigWindow.h"
#include "events/EventManager.h"
#include "events/MoonJumper.h"
#include "events/StreamWindow.h"
#include "ext/GxForeach.h"
#include "player/Player.h"
#include "scene/GxDirector.h"
#include "shops/CommercialShop.h"
#include "ui/Layout.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <optional>

namespace {

EventManager& events() {
    return *EventManager::get();
}

void skipToPlayTime(int seconds) {
    // The update runs once for each missing second instead of in one jump. A total of 100.7 and a
    // goal of 103 give three calls, and a goal already passed gives none.
    for (int left = seconds - static_cast<int>(events().getTotalPlayTime()); left > 0; --left)
        events().updateSessionLengthOfPlay();
}

void openStreamEditor() {
    StreamWindow* window = StreamWindow::create();
    window->drawBg();
    player().addPopupWindow(window, 0);
    window->chooseFileAsPicture();
}

// The list is gathered anew at each call and does not own the customers, so it should not be kept
// while the game runs on.
std::vector<Customer*> findZombies() {
    std::vector<Customer*> zombies;
    for (CommercialShop* shop : GxForeach<CommercialShop>(player().getCommercialShopLine())) {
        for (Customer* customer : GxForeach<Customer>(shop->getCustomerLine())) {
            if (customer->isZombie())
                zombies.push_back(customer);
        }
    }
    return zombies;
}

/// Taps the nearest zombie who still walks, or drags the street towards him.
std::string huntZombies() {
    const GxPoint middle = ofScreen(0.5f, 0.75f);
    std::optional<GxPoint> nearest;
    for (const Customer* zombie : findZombies()) {
        const GxPoint place = zombie->convertToWorldSpace({0, 0});
        // Only the horizontal distance counts, as the street is dragged sideways. The dead are
        // passed over, or the hunter would go on tapping them.
        if (!zombie->isDead() && (!nearest || std::abs(place.x - middle.x) < std::abs(nearest->x - middle.x)))
            nearest = place;
    }
    if (!nearest)
        return "wait 0.1";
    // Beyond 180 from the middle the zombie is brought closer first. The finger moves against the
    // offset by half of it, at most 200: an offset of 300 drags 150 to the left, one of 1000 drags
    // 200.
    if (const float offset = nearest->x - middle.x; std::abs(offset) > 180) {
        const GxPoint end = middle - GxPoint{std::clamp(offset / 2, -200.0f, 200.0f), 0};
        return "drag " + PlayHand::place(middle) + " " + PlayHand::place(end) + " 0.5";
    }
    return "tap " + PlayHand::place(*nearest) + "\nwait 0.6";
}

const PlayHand hunter("hunter", huntZombies);

void runAction(const std::string& action) {
    events().executeActions(GxArray::create({GxString::create(action)}), events().getCurrentOnlineEvent(),
                            RHDict::create());
}

/// It takes the place of all big events.
void tellStory(const std::string& json) {
    // With a single event in the pool, the random choice below can only fall on this one.
    events().setAllEventPool(GxArray::create({parseJson(json)}));
    events().makeARandomBigEvent();
}

void offerCloudSave(const std::string& kind) {
    // An unknown kind makes at() throw, so a misspelt prompt does not pass unnoticed.
    const std::map<std::string, void (EventManager::*)()> prompts = {
        {"ahead", &EventManager::displaySaveGameIsMoreAdvanced},
        {"behind", &EventManager::displaySaveGameIsLessAdvanced},
        {"newer", &EventManager::displaySaveGameVersionIsMoreAdvanced},
        {"oldAhead", &EventManager::displayOldSaveGameIsMoreAdvanced},
        {"oldBehind", &EventManager::displayOldSaveGameIsLessAdvanced},
    };
    (events().*prompts.at(kind))();
}

const PlayGift gifts[] = {
    {"cloudPrompt", PlayGift::Giver(offerCloudSave)},
    {"playTime", std::function<void(int)>(skipToPlayTime)},
    {"popups", [](const std::string& state) { player().setPopupOn(state == "on"); }},
    {"runningTutorial", [] { player().setRunningTutorial(true); }},
    {"bigEvent", [](int index) { player().addPopupWindow(EventBigWindow::create(index), 0); }},
    {"story", PlayGift::Giver(tellStory)},
    {"action", PlayGift::Giver(runAction)},
    {"imp", [] { events().makeSaintPatrick(); }},
    {"moonRun", [] { GxDirector::get()->pushScene(MoonJumper::scene()); }},
    {"streamEditor", openStreamEditor},
};

// The zombies value counts the dead who are still in a line as well, while the hunter looks only
// for the living.
const PlayValue values[] = {
    {"zombieAttack", [] { return CustomerManager::get()->zombieOn(); }},
    {"zombies", [] { return findZombies().size(); }},
    {"zombiesShot", [] { return events().getTotalZombieShot(); }},
    {"moonBest", [] { return player().getMoonJumperBestScore(); }},
};

} // namespace

#include "probe/PlayGift.h"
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

namespace {

EventManager& events() {
    return *EventManager::get();
}

void skipToPlayTime(int seconds) {
    for (int left = seconds - static_cast<int>(events().getTotalPlayTime()); left > 0; --left)
        events().updateSessionLengthOfPlay();
}

void openStreamEditor() {
    StreamWindow* window = StreamWindow::create();
    window->drawBg();
    player().addPopupWindow(window, 0);
    window->chooseFileAsPicture();
}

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

/// Wherever he is: most of the street is out of sight.
void shootOneZombie() {
    const int before = events().getTotalZombieShot();
    for (Customer* zombie : findZombies()) {
        if (events().getTotalZombieShot() == before)
            zombie->validateKillZombie();
    }
}

void runAction(const std::string& action) {
    events().executeActions(GxArray::create({GxString::create(action)}), nullptr, RHDict::create(), nullptr);
}

const PlayGift gifts[] = {
    {"playTime", std::function<void(int)>(skipToPlayTime)},
    {"popups", [](const std::string& state) { player().setPopupOn(state == "on"); }},
    {"runningTutorial", [] { player().setRunningTutorial(true); }},
    {"bigEvent", [](int index) { player().addPopupWindow(EventBigWindow::create(index), 0); }},
    {"action", PlayGift::Giver(runAction)},
    {"zombieShot", shootOneZombie},
    {"imp", [] { events().makeSaintPatrick(); }},
    {"moonRun", [] { GxDirector::get()->pushScene(MoonJumper::scene()); }},
    {"streamEditor", openStreamEditor},
};

const PlayValue values[] = {
    {"zombieAttack", [] { return CustomerManager::get()->zombieOn(); }},
    {"zombies", [] { return findZombies().size(); }},
    {"zombiesShot", [] { return events().getTotalZombieShot(); }},
    {"moonBest", [] { return player().getMoonJumperBestScore(); }},
};

} // namespace

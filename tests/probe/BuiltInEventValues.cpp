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

int countZombies() {
    int count = 0;
    for (CommercialShop* shop : GxForeach<CommercialShop>(player().getCommercialShopLine())) {
        for (const Customer* customer : GxForeach<Customer>(shop->getCustomerLine()))
            count += customer->isZombie();
    }
    return count;
}

const PlayGift gifts[] = {
    {"playTime", std::function<void(int)>(skipToPlayTime)},
    {"popups", [](const std::string& state) { player().setPopupOn(state == "on"); }},
    {"bigEvent", [](int index) { player().addPopupWindow(EventBigWindow::create(index), 0); }},
    {"imp", [] { events().makeSaintPatrick(); }},
    {"moonRun", [] { GxDirector::get()->pushScene(MoonJumper::scene()); }},
    {"streamEditor", openStreamEditor},
};

const PlayValue values[] = {
    {"zombieAttack", [] { return CustomerManager::get()->zombieOn(); }},
    {"zombies", countZombies},
    {"zombiesShot", [] { return events().getTotalZombieShot(); }},
    {"moonBest", [] { return player().getMoonJumperBestScore(); }},
};

} // namespace

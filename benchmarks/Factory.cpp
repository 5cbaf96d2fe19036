#include "Figure.h"

#include "app/AppDelegate.h"
#include "customers/CustomerManager.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "factory/MainGameLayer.h"
#include "files/GxFileUtils.h"
#include "graphics/GxRenderer.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "scene/GxDirector.h"
#include "scene/GxView.h"
#include "scene/GxWindow.h"
#include "shops/CommercialShop.h"
#include "shops/CommercialShopBuilder.h"
#include "storage/DiskDataManager.h"
#include "storage/SharedManager.h"
#include "store/CarShopLayer.h"

#include <GLES2/gl2.h>

#include <filesystem>
#include <unistd.h>

namespace {

constexpr int kRookie = 1;
constexpr int kFramesUntilTheSkyIsFull = 400;
constexpr int kAllDinosaursTab = 9;

/// A new game in a folder of its own, without Java.
class RunningFactory {
public:
    RunningFactory() {
        GxFileUtils::get()->setWritablePath(folder_);
        GxView::get()->setDesignResolutionSize({480, 320});
        if (!Player::get())
            AppDelegate::initSingletons();
        AppDelegate::setLanguageSearchPaths();
        DiskDataManager::createInstance();
        Player::get()->init();
        Player::get()->loadGameData();
        DiskDataManager::addSpriteFramesWithEncryptedFile("interface_default.plist");
        DiskDataManager::addSpriteFramesWithEncryptedFile("new_offer_button.plist");
        GxDirector::get()->replaceScene(MainGameLayer::scene());
    }

    ~RunningFactory() {
        GxDirector::get()->replaceScene(GxScene::create());
        GxDirector::get()->stepFrame();
        Player::get()->cleanup();
        CarLockManager::cleanupOnExit();
        DiskDataManager::waitForWrites();
        std::filesystem::remove_all(folder_);
        gxSetLogSink(sink_);
    }

private:
    const GxLogSink sink_ = gxSetLogSink([](const GxLogLine&) {}); // Every call into Java complains.
    const std::string folder_ =
        std::filesystem::temp_directory_path() / ("dinoworks-bench-factory" + std::to_string(getpid()));
};

template <std::size_t workers>
void runFactoryFrames(benchmark::State& state) {
    // So few pixels that the driver's own work, which can't be left out, hardly counts.
    const auto window = GxWindow::open(GxWindow::Kind::Offscreen, 48, 32);
    if (!window)
        return state.SkipWithError("No OpenGL ES 2 context");
    const RunningFactory factory;
    while (Player::get()->getWorkerPool()->count() < workers)
        Player::get()->getMainGameLayer()->addWorker(kRookie, false);
    GxDirector* director = GxDirector::get();
    for (int frame = 0; frame < kFramesUntilTheSkyIsFull; ++frame)
        director->stepFrame();
    director->drawScreen(); // Uploads the pictures.
    for (auto _ : state) {
        director->stepFrame();
        director->drawScreen();
        glFinish();
    }
    if (GxRenderer::get()->getDrawCallCount() == 0)
        state.SkipWithError("nothing was drawn");
}

/// A picture takes 115 KB, so a hundred take 11.5 MB.
void drawHundredPeople(benchmark::State& state) {
    const auto window = GxWindow::open(GxWindow::Kind::Offscreen, 48, 32);
    if (!window)
        return state.SkipWithError("No OpenGL ES 2 context");
    const RunningFactory factory;
    CustomerManager& people = *CustomerManager::get();
    for (auto _ : state) {
        for (int count = 0; count < 100; ++count)
            people.generateCustomerFrame(people.generateRandomCustomerDictionary());
        glFinish();
        GxAutoreleasePool::drain();
    }
}

void runStreetFrames(benchmark::State& state) {
    constexpr int kPaddock = 0;
    const auto window = GxWindow::open(GxWindow::Kind::Offscreen, 48, 32);
    if (!window)
        return state.SkipWithError("No OpenGL ES 2 context");
    const RunningFactory factory;
    GxDirector* director = GxDirector::get();
    director->stepFrame();
    const GxArray* shops = Player::get()->getCommercialShopLine();
    while (shops->count() < 30)
        CommercialShopBuilder::get()->createCommercialShop(kPaddock, true);
    for (CommercialShop* shop : GxForeach<CommercialShop>(shops)) {
        while (shop->hasFreeParkingSpot())
            shop->generateStaticSprite(1, 0, shop->stockProduct(1, 0, 10));
    }
    for (int customer = 0; customer < 100; ++customer)
        shops->at<CommercialShop>(customer % 30)->spawnARandomCustomer();
    Player::get()->getMainGameLayer()->moveCameraTo(shops->at<CommercialShop>(15)->getMovePosition(), 0);
    for (int frame = 0; frame < kFramesUntilTheSkyIsFull; ++frame)
        director->stepFrame();
    director->drawScreen();
    for (auto _ : state) {
        director->stepFrame();
        director->drawScreen();
        glFinish();
    }
}

const Figure kStreetFrame("a frame of 30 stocked shops and 100 customers", runStreetFrames,
                          std::chrono::milliseconds(2));
const Figure kHundredPeople("drawing 100 people", drawHundredPeople, std::chrono::milliseconds(200));

/// Each event has a rule and a running timer.
void checkEvents(benchmark::State& state) {
    const auto window = GxWindow::open(GxWindow::Kind::Offscreen, 48, 32);
    const RunningFactory factory;
    EventManager& events = *EventManager::get();
    for (int number = 0; number < 100; ++number) {
        const RHDict event = RHDict::create();
        event.setString("eventIdentifier", std::to_string(number));
        event.setArray("eventDrivenActions", GxArray::create({RHDict::create()}));
        events.addCustomEventToPool(event);
        events.setCurrentOnlineEvent(event);
        const RHDict timer = RHDict::create();
        timer.setInt("duration", 1'000'000);
        events.startTimer("countdown", timer);
    }
    for (auto _ : state) {
        events.makeAllCheck();
        events.updateSessionLengthOfPlay();
        events.checkAllTimers();
        events.callEventButton();
        GxAutoreleasePool::drain();
    }
    SharedManager<EventManager>::release();
}

const Figure kEventCheck("the check of every second, with 100 events", checkEvents, std::chrono::milliseconds(1));
void stepFrames(int count) {
    for (int frame = 0; frame < count; ++frame)
        GxDirector::get()->stepFrame();
}

/// Shows every model's card once, which renders the avatars.
CarShopLayer& openStore() {
    stepFrames(2);
    Player::get()->openShopOnCategory(kAllDinosaursTab);
    stepFrames(60);
    return *Player::get()->getShopScene();
}

void openAndCloseStore(benchmark::State& state) {
    const auto window = GxWindow::open(GxWindow::Kind::Offscreen, 48, 32);
    const RunningFactory factory;
    openStore().exitMenu();
    for (auto _ : state) {
        Player::get()->openShopOnCategory(kCoinsCategory);
        stepFrames(1);
        Player::get()->getShopScene()->exitMenu();
        stepFrames(1);
    }
}

/// The dearest frame of a switch: the old cards go, the tab is listed, and its first card is made.
void reloadStoreTab(benchmark::State& state) {
    const auto window = GxWindow::open(GxWindow::Kind::Offscreen, 48, 32);
    const RunningFactory factory;
    CarShopLayer& store = openStore();
    for (auto _ : state) {
        store.callLoadNewCategory();
        stepFrames(1);
    }
    store.exitMenu();
}

const Figure kOpenStore("opening and closing the store", openAndCloseStore, std::chrono::milliseconds(50));
const Figure kStoreTab("a frame that switches the store's tab", reloadStoreTab, std::chrono::milliseconds(50));
const Figure kFactoryFrame("a frame of the factory", runFactoryFrames<3>, std::chrono::milliseconds(2));
const Figure kCrowdedFrame("a frame with 50 workers, who may add 1 ms", runFactoryFrames<50>,
                           std::chrono::milliseconds(3));

} // namespace

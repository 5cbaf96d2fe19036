#include "Figure.h"

#include "app/AppDelegate.h"
#include "base/GxText.h"
#include "customers/CustomerManager.h"
#include "dino/growth/Dino.h"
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
#include "workers/WorkerManager.h"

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
        CommercialShopBuilder::get()->createCommercialShop(kPaddock, false);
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

void stepFrames(int count) {
    for (int frame = 0; frame < count; ++frame)
        GxDirector::get()->stepFrame();
}

/// Without tutorials, and with an empty line.
void clearLine() {
    Player& player = *Player::get();
    for (const std::string& name : RHDict(player.getAllTutorialData()).getAllKeys())
        player.finishTutorial(name);
    player.setCanShowLevelUp(false);
    while (Car* car = player.getCarArray()->at<Car>(0)) {
        car->freeOccupiedProductionLineSlot();
        car->eraseObject();
    }
}

Car& addDinosaur(int slot, int model) {
    Car& dino = *Player::get()->createCar(slot, false);
    dino.setCarToBuild(model);
    dino.loadCarSprite();
    return dino;
}

void beginStep(Car& dino, int step) {
    dino.setCarBuildingStep(step);
    dino.buildNextStep(step);
}

void workOnFiveDinosaurs(benchmark::State& state) {
    const auto window = GxWindow::open(GxWindow::Kind::Offscreen, 48, 32);
    if (!window)
        return state.SkipWithError("No OpenGL ES 2 context");
    const RunningFactory factory;
    clearLine();
    for (std::size_t count = Player::get()->getWorkerPool()->count(); count < 10; ++count)
        WorkerManager::get()->addWorkerByIndex(1, /*reveal*/ false);
    stepFrames(kFramesUntilTheSkyIsFull);

    constexpr int kBusiestStepOfRoom[] = {3, 5, 8, 12, 15};
    for (int slot = 0; slot < 5; ++slot) {
        Car& dino = addDinosaur(slot, slot + 1);
        beginStep(dino, kBusiestStepOfRoom[slot]);
        dino.setRequiredWorkingPoint(1e9);
    }
    stepFrames(600);
    if (!Player::get()->getCarArray()->at<Car>(4)->getWorkHasStarted())
        return state.SkipWithError("no worker came");
    GxDirector::get()->drawScreen();
    for (auto _ : state) {
        GxDirector::get()->stepFrame();
        GxDirector::get()->drawScreen();
        glFinish();
    }
    clearLine();
}

/// Fails when objects stay behind.
void raiseFiftyDinosaurs(benchmark::State& state) {
    const auto window = GxWindow::open(GxWindow::Kind::Offscreen, 48, 32);
    const RunningFactory factory;
    clearLine();
    Player::get()->getWorkerPool()->removeAllObjects();
    stepFrames(10 * 60 * 60); // The idle factory itself gathers objects in its first minutes.
    const auto objectsAfterRaising = [](int count) {
        for (int number = 0; number < count; ++number) {
            Car& dino = addDinosaur(4, 1); // From the last slot it slides nowhere.
            for (int step = 1; step <= 16; ++step) {
                beginStep(dino, step);
                dino.setCurrentWorkingPoint(dino.getRequiredWorkingPoint());
                stepFrames(1);
                for (int frame = 0; frame < 120 && !dino.isFinishBuilding(); ++frame)
                    stepFrames(1);
            }
            clearLine();
        }
        // Clouds and birds come and go, so the quietest moment of two minutes counts.
        auto fewest = GxObject::getLiveCount();
        for (int second = 0; second < 120; ++second) {
            stepFrames(60);
            fewest = std::min(fewest, GxObject::getLiveCount());
        }
        return static_cast<long>(fewest);
    };
    constexpr int kTolerance = 40; // Less than one object a dinosaur.
    for (auto _ : state) {
        const long afterFive = objectsAfterRaising(5);
        if (!Player::get()->getMainGameLayer()->isRunning())
            state.SkipWithError("another scene covers the factory");
        if (const long more = objectsAfterRaising(45) - afterFive; more > kTolerance)
            state.SkipWithError(gxFormat("fifty dinosaurs leave %ld objects more than five", more).c_str());
    }
}

const Figure kFiveDinosaurs("a frame with five dinosaurs being worked on", workOnFiveDinosaurs,
                            std::chrono::milliseconds(1));
const Figure kFiftyDinosaurs("fifty dinosaurs raised, and nothing left behind", raiseFiftyDinosaurs,
                             std::chrono::seconds(20));
const Figure kEventCheck("the check of every second, with 100 events", checkEvents, std::chrono::milliseconds(1));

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

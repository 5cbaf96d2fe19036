/*
 * Keeps the machines offered to this player, pays for draws and remembers when the machines were
 * used. The machines hold the live tries, while tries_ keeps them by name across a rebuild and for
 * the save file. collectTries brings them from the machines to tries_ and handOutTries takes them
 * back, so loading and saving depend on which of the two runs when. useGacha draws, takes the
 * payment, records the use and shows the result.
 */
#include "gacha/GachaManager.h"

#include "base/GxLog.h"
#include "base/GxText.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "gacha/Gacha.h"
#include "gacha/GachaResult.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "player/SaveFileNames.h"
#include "scene/GxDirector.h"
#include "storage/DiskDataManager.h"
#include "storage/RemoteAssetsManager.h"
#include "storage/SharedManager.h"

namespace {

constexpr const char* kMachinesFile = "GachaData.plist";

bool payFor(Gacha& machine) {
    // A free try goes before a price, and cash before coins. A machine with neither tries nor a
    // price gives false.
    if (machine.getNbTry() > 0) {
        machine.useTry();
        return true;
    }
    if (machine.getPriceInCash() != 0)
        return Player::get()->substractCash(machine.getPriceInCash());
    return machine.getPriceInCoins() != 0 && Player::get()->substractCoins(machine.getPriceInCoins());
}

} // namespace

GachaManager* GachaManager::get() {
    return SharedManager<GachaManager>::get();
}

bool GachaManager::init() {
    loadGameData();
    downloadGameData();
    return true;
}

// The machines

void GachaManager::loadGameData() {
    // The tries must be gathered before the old machines go, or the new ones would start without
    // them.
    collectTries();
    machines_ = RHDict::create();
    const RHDict file = DiskDataManager::loadFromDiskOrResources(kMachinesFile);
    for (const RHDict record : GxForeach<GxDictionary>(file.getArray("gachasWorkers"))) {
        if (EventManager::get()->isDataForCurrentUser(record)) {
            Gacha* machine = Gacha::create(record);
            machines_.data()->setObject(machine->getName(), machine);
        }
    }
    handOutTries();
}

void GachaManager::downloadGameData() {
    // init has already built machines from what is at hand; a finished download builds them again.
    RemoteAssetsManager::get()->cacheDictionary(kMachinesFile, [](bool arrived) {
        if (arrived)
            get()->loadGameData();
    });
}

Gacha* GachaManager::getGachaForName(const std::string& name) const {
    return machines_.getObject<Gacha>(name);
}

Gacha* GachaManager::searchGachaForWorker(const std::string& workerName) const {
    // The first hit wins, in the order of getAllKeys rather than of the table.
    for (const std::string& name : machines_.getAllKeys()) {
        Gacha* machine = getGachaForName(name);
        for (const RHDict component : GxForeach<GxDictionary>(machine->getComponents())) {
            gxLog("%s/%s", workerName.c_str(), component.getString("worker").c_str());
            if (component.hasObject("worker") && component.getString("worker") == workerName)
                return machine;
        }
    }
    return nullptr;
}

// Saving

void GachaManager::collectTries() {
    for (const std::string& name : machines_.getAllKeys())
        tries_.setArray(name, getGachaForName(name)->getTries());
}

void GachaManager::handOutTries() {
    for (const std::string& name : machines_.getAllKeys())
        getGachaForName(name)->setTries(tries_.getArray(name));
}

void GachaManager::saveData() {
    // Tries change in the machines, so tries_ has to catch up before it is written.
    collectTries();
    const RHDict save = RHDict::create();
    save.setDictionary("gachaTries", tries_);
    save.setDictionary("gachaUses", uses_);
    DiskDataManager::saveDocument(save.data(), SaveFile::kGacha);
}

void GachaManager::loadData() {
    const RHDict save = Player::get()->loadDictionary(SaveFile::kGacha);
    uses_ = save.getDictionary("gachaUses");
    tries_ = save.getDictionary("gachaTries");
    // No collectTries before this: it would overwrite the loaded tries with those of the machines.
    handOutTries();
}

// Uses

int GachaManager::countGachaUse() const {
    int total = 0;
    for (const std::string& name : uses_.getAllKeys())
        total += uses_.getArrayEx(name).count();
    gxLog("gachaUse %d", total);
    return total;
}

int GachaManager::countGachaUse(const std::string& machine) const {
    const int count = uses_.getArrayEx(machine).count();
    gxLog("gachaUse %s : %d", machine.c_str(), count);
    return count;
}

void GachaManager::setGachaUse(const std::string& name) {
    GxArray* times = uses_.getArray(name);
    // Kept as text in whole seconds; the newest time goes last, where canUseGacha looks for it.
    times->addObject(GxString::create(gxFormat("%.0lf", PlatformInterface::getCurrentTime())));
    uses_.setArray(name, times);
    Player::get()->setShallSaveGachaData(true);
}

void GachaManager::moveUses(double seconds) {
    // Shifting the times with the clock keeps the waits as they were: a use at 1000 with a delay
    // of 60, moved by 500, ends its wait at 1560 instead of 1060.
    for (const std::string& name : uses_.getAllKeys()) {
        GxArray* moved = GxArray::create();
        for (const GxString* time : GxForeach<GxString>(uses_.getArray(name)))
            moved->addObject(GxString::create(gxFormat("%.0lf", time->doubleValue() + seconds)));
        uses_.setArray(name, moved);
    }
}

bool GachaManager::canUseGacha(const std::string& name) const {
    const RHArray times = uses_.getArray(name);
    const double last = times.getIntAt(times.count() - 1);
    const Gacha* machine = getGachaForName(name);
    // After a use at 1000 with a delay of 60, time 1060 is still too early and 1061 is enough. A
    // name without a machine gives false.
    return machine && last + machine->getDelay() < PlatformInterface::getCurrentTime();
}

void GachaManager::useGacha(Gacha* machine) {
    // Drawn before paying, so a null machine or one without a prize for this player costs nothing.
    // The delay isn't checked here.
    GxDictionary* prize = machine ? machine->drawPrize() : nullptr;
    if (!prize || !payFor(*machine))
        return;
    setGachaUse(machine->getName());
    GxDirector::get()->pushScene(GachaResult::scene(machine, prize));
}

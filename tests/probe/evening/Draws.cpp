// Now and then he tries his luck, at the store's capsules and at the machine of balls.

#include "probe/evening/Hubs.h"

#include "gacha/Gacha.h"
#include "gacha/GachaDetailsWindow.h"
#include "gacha/GachaManager.h"
#include "gacha/GachaResult.h"
#include "gacha/PhysicGatcha.h"
#include "player/Player.h"
#include "store/ShopCardGacha.h"

namespace evening {
namespace {

constexpr double kSecondsBetweenDraws = 1200;
/// He gambles only with what he could pay that many times.
constexpr int kCaution = 2;
// What one ball is taken to cost, in cash; canDrawBall() asks for 2 * 3 = 6.
constexpr int kCashForBall = 3;

const Milestone drewCapsule("drew a capsule");
const Milestone drewBall("drew a lucky ball");

// Both prices must be covered twice over: a capsule for 500 coins needs 1000 spare ones. An
// unknown name gives false.
bool canAfford(const char* name) {
    const Gacha* machine = GachaManager::get()->getGachaForName(name);
    // Spare coins can be negative. Raised to 0 they still cover a machine that costs no coins,
    // which then depends on the cash alone.
    return machine && kCaution * machine->getPriceInCoins() <= std::max(spareCoins(), 0.0) &&
           kCaution * machine->getPriceInCash() <= player().getGeneralCashValue();
}

void drawCapsule(const std::string& title) {
    openStore(kWorkersCategory);
    tap(browse([&] { return cardWith<ShopCardGacha>(title); }));
    expectWindow<GachaDetailsWindow>();
    tap("greenButton*.png");
    expectWindow<GachaResult>();
    note(drewCapsule.name);
    // Either outcome ends the wait, and so do 10 seconds. A window that is left open is answered
    // between errands.
    waitUntil([] { return sees("Collect") || !isOnTop<GachaResult>(); }, 10);
}

void drawBall() {
    openMission("Lucky balls");
    tap("To the machine");
    // Held weakly because the waits below let the game run on, and the window may go meanwhile;
    // hence the tests before each use.
    const GxWeakRef<PhysicGatcha> machine = expectWindow<PhysicGatcha>();
    wait(3); // The balls fall in.
    // Counted after the balls have settled and before the crank is turned, since a lower count is
    // the proof that one came out.
    const int balls = machine ? machine->countBalls() : 0;
    tap("gachaMolette.png");
    expect("a ball", [&] { return machine && machine->countBalls() < balls; });
    wait(1);
    tap("gachaBottom.png");
    wait(4);
    note(drewBall.name);
}

bool canDrawBall() {
    return isAmongMissions("luckyBalls") && player().getGeneralCashValue() >= kCaution * kCashForBall;
}

const Errand errands[] = {
    {"drawing a crew capsule", Errand::kOuting, [] { return canAfford("crew"); }, [] { drawCapsule("Crew capsule"); },
     kSecondsBetweenDraws},
    {"drawing a star capsule", Errand::kOuting, [] { return canAfford("star"); }, [] { drawCapsule("Star capsule"); },
     kSecondsBetweenDraws},
    {"drawing a lucky ball", Errand::kOuting, canDrawBall, drawBall, kSecondsBetweenDraws},
};

} // namespace
} // namespace evening

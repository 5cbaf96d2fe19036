// What turns up by itself: rewards on the floor, chests, mystery cards and uninvited guests.

#include "probe/evening/Ways.h"

#include "customers/Customer.h"
#include "customers/CustomerManager.h"
#include "events/EventManager.h"
#include "factory/JumpingIcon.h"
#include "factory/TreasureChest.h"
#include "player/Player.h"
#include "probe/PlayHand.h"
#include "store/CarShopLayer.h"
#include "store/ShopCardMystery.h"

namespace evening {
namespace {

JumpingIcon* rewardInSight() {
    // A reward beside the screen has no place and is passed over, as is one that a button covers,
    // where the finger would hit the button.
    return first<JumpingIcon>(player().getAllJumpIconPool(), [](JumpingIcon& icon) {
        const std::optional<GxPoint> place = Target(icon.getSprite()).place();
        return place && !isUnderButtons(*place);
    });
}

/// A finger that rests on one draws the others to it.
void pickUpRewards() {
    // Needs a reward in sight on entry, which the errand's condition asks for. The reference is
    // weak because the icon may go while the finger rests on it.
    const GxWeakRef<JumpingIcon> icon = rewardInSight();
    perform("hold " + PlayHand::place(*Target(icon->getSprite()).place()) + " 0.6");
    // A reward that is gone, or has left the pool, counts as picked up. One that is still there
    // ends the errand without a reason.
    if (icon && player().getAllJumpIconPool()->containsObject(icon))
        throw GivenUp{};
}

TreasureChest* idleChest() {
    // Idle means that nobody works on it yet and that at least one worker could go there.
    return first<TreasureChest>(player().getAllChestToSave(), [](TreasureChest& chest) {
        return player().getWorkerWorkingOnId(&chest)->isEmpty() && isAnybodyFreeFor(&chest);
    });
}

void openChest() {
    const GxWeakRef<TreasureChest> chest = idleChest();
    lookAt(chest);
    tap("chest*.png");
    // A chest that has vanished meanwhile counts as success too, so the reference is tested before
    // the pool is asked about it.
    expect(
        "workers", [&] { return !chest || !player().getWorkerWorkingOnId(chest)->isEmpty(); }, 1);
    note("a chest");
}

unsigned countCards() {
    return player().getMysteryCardPool()->count();
}

/// The first tap turns it, the second collects it.
void useMysteryCard() {
    // The number of cards tells when one is used up. With 4 cards, the first tap leaves 4, the
    // second makes it 3 and ends the loop; the third is a spare for a tap that did nothing. The
    // loop also ends when the store closes, for then there is no card to browse for.
    const unsigned cards = countCards();
    openMenu(HUDLayer::kMysteryCards);
    expectWindow<CarShopLayer>();
    for (int taps = 0; taps < 3 && countCards() == cards && isOnTop<CarShopLayer>(); ++taps) {
        // Looked up anew before each tap, since the card's node may not outlive the turn.
        tap(browseFor<ShopCardMystery>([](auto& card) { return card.getIndexInsideMysteryCardPool() == 0; }));
        wait(3);
    }
    expect("the card's gift", [&] { return countCards() != cards; });
}

Customer* zombie() {
    // The customers are searched only while the manager says that a zombie is about.
    return CustomerManager::get()->zombieOn() ? first<Customer>([](auto& one) { return one.isZombie(); }) : nullptr;
}

void shootZombie() {
    const GxWeakRef<Customer> target = zombie();
    lookAt(target);
    // Read before the tap: only a changed counter proves a hit, as the zombie may walk on while
    // the finger comes down.
    const int shot = EventManager::get()->getLifeTimeZombieShot();
    tap(target);
    if (EventManager::get()->getLifeTimeZombieShot() == shot)
        throw GivenUp{};
}

void catchSpy() {
    tap("spyPhotographer.png");
    note("a spy");
}

const Errand errands[] = {
    {"picking up rewards", Errand::kPickUp, rewardInSight, pickUpRewards, 1},
    {"opening a chest", Errand::kPickUp, idleChest, openChest},
    {"shooting a zombie", Errand::kPickUp, zombie, shootZombie},
    {"catching a spy", Errand::kPastime, [] { return sees("spyPhotographer.png"); }, catchSpy, 10},
    {"using a mystery card", Errand::kOuting, [] { return countCards() > 0 && player().getGeneralPlayerLevel() > 1; },
     useMysteryCard},
};

} // namespace
} // namespace evening

/*
 * Brings things within reach of a tap by measuring how far off they are, dragging by that much and
 * measuring again. Street and card rows share the same swipe and the same offset from the middle
 * of the screen, while the store's tabs are counted instead. A search that can't succeed ends by
 * throwing GivenUp, so a caller that gets control back may usually go on to tap. The rest opens
 * menus by their pictures and answers questions about species.
 */
#include "probe/evening/Ways.h"

#include "factory/FactoryHud.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "store/CarShopLayer.h"
#include "ui/Layout.h"

#include <algorithm>
#include <numeric>

namespace evening {
namespace {

/// The factory and the store's row move twice as far as the finger.
constexpr float kScrollFactor = 2;
constexpr float kLongestSwipe = 300;
constexpr int kMostSwipes = 30;

// Indexed by HUDLayer::MenuSlot in openMenu(), so the order must follow that enumeration.
constexpr const char* kMenuPictures[HUDLayer::kMenuSlotCount] = {
    "workerButton.png", "collectionButton.png", "worldIcon.png", "mysteryButton.png", "questButton.png", "labIcon.png"};

/// Moves what is shown that far to the right.
void swipe(float distance, GxPoint middle) {
    // The finger covers half the distance, and 300 at most: for 800 it would be 400, is cut to
    // 300, and runs from 150 left of the middle to 150 right of it.
    const GxPoint half{std::clamp(distance / kScrollFactor, -kLongestSwipe, kLongestSwipe) / 2, 0};
    drag(middle - half, middle + half, 0.2);
}

float offsetFromMiddle(const GxNode& node, GxPoint place = {}) {
    return node.convertToWorldSpace(place).x - screenSize().width / 2;
}

void rollStore(const std::function<int(const CarShopLayer&)>& tabsToGo) {
    constexpr GxPoint kTabs{38, 160};
    constexpr float kTabHeight = 30;
    const GxWeakRef<CarShopLayer> store = expectWindow<CarShopLayer>();
    for (int rolls = 0; store && tabsToGo(*store) != 0; ++rolls) {
        if (rolls == kMostSwipes)
            throw GivenUp{"the store's tabs don't roll"};
        // Five tabs at most per drag: with 8 to go, half is 5 * 30 / 2 = 75 and the drag is 150
        // long. The sign of tabsToGo gives the direction.
        const GxPoint half{0, std::clamp(tabsToGo(*store), -5, 5) * kTabHeight / 2};
        drag(kTabs - half, kTabs + half, 0.2);
        expectWindow<CarShopLayer>();
    }
}

} // namespace

void lookAt(const GxNode* node, GxPoint place) {
    constexpr float kNearEnough = 70;
    const GxWeakRef<const GxNode> wanted = node;
    if (isInFactory() && factoryHud()->getActionMenu())
        tap("closeButton.png");
    for (float before = 0; wanted && isInFactory();) {
        const float offset = offsetFromMiddle(*wanted, place);
        // An offset that the last swipe didn't change means that the street scrolls no further, so
        // the place is as near as it gets. The initial 0 does no harm, as an offset below 1 is
        // near enough anyway.
        const bool isAtEndOfStreet = std::abs(offset - before) < 1;
        if (std::abs(offset) < kNearEnough || isAtEndOfStreet)
            return;
        swipe(-offset, ofScreen(0.5f, 0.6f));
        before = offset;
    }
    // Reached when the node has gone or the factory has been left.
    throw GivenUp{};
}

bool isUnderButtons(GxPoint place) {
    constexpr GxPoint kCorner{170, 80}, kAlerts{90, 70}; // The alerts are at the right, but not during a lesson.
    const float fromRight = screenSize().width - place.x;
    return (place.y < kCorner.y && (place.x < kCorner.x || factoryHud()->getActionMenu())) ||
           (place.y < kAlerts.y && fromRight < kAlerts.x && !player().isRunningTutorial());
}

void openMenu(HUDLayer::MenuSlot slot) {
    if (!factoryHud()->getActionMenu())
        tap("actionButton.png");
    tap(kMenuPictures[slot]);
}

void openStore(StoreCategory category) {
    if (isInFactory())
        tap("coins_bar.png");
    rollStore([=](const CarShopLayer& store) { return category - store.getShownCategory(); });
}

void rollStoreTo(int tab) {
    rollStore([=](const CarShopLayer& store) { return tab - store.getSelectedTab(); });
}

GxWeakRef<GxNode> browse(const std::function<GxNode*()>& find) {
    constexpr float kReach = 110;
    std::optional<float> before;
    for (int swipes = 0; swipes < kMostSwipes && !isInFactory(); ++swipes) {
        GxNode* card = find();
        // Without a card yet, a whole screen width is assumed, which drags the row onwards.
        const float offset = card ? offsetFromMiddle(*card) : screenSize().width;
        // The row has ended if the same offset comes twice and the card is on the screen. An
        // unseen card clears the memory, so two blind swipes don't pass for the end.
        const bool isAtEnd = card && before == offset && std::abs(offset) < screenSize().width / 2;
        if (card && ((offset > -kReach && offset < 2 * kReach) || isAtEnd))
            return card;
        before = card ? std::optional(offset) : std::nullopt;
        swipe(-offset, ofScreen(0.65f, 0.5f));
    }
    throw GivenUp{"he can't find the card"};
}

std::vector<int> allSpecies() {
    std::vector<int> species(CarLockManager::get()->getTotalNumberOfCar());
    // Species count from 1, so a catalogue of three gives 1, 2, 3.
    std::iota(species.begin(), species.end(), 1);
    return species;
}

bool isUnlocked(int species) {
    const RHDict status = RHDict(CarLockManager::get()->getCarLockStatus()).getCarDictionary(species);
    return status.getInt("isLocked") == 0;
}

} // namespace evening

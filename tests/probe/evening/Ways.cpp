#include "probe/evening/Ways.h"

#include "factory/FactoryHud.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "store/CarShopLayer.h"
#include "ui/Layout.h"

#include <algorithm>

namespace evening {
namespace {

/// The factory and the store's row move twice as far as the finger.
constexpr float kScrollFactor = 2;
constexpr float kLongestSwipe = 300;
constexpr int kMostSwipes = 30;

constexpr const char* kMenuPictures[HUDLayer::kMenuSlotCount] = {
    "workerButton.png", "collectionButton.png", "worldIcon.png", "mysteryButton.png", "questButton.png", "labIcon.png"};

/// Moves what is shown that far to the right.
void swipe(float distance, GxPoint middle) {
    const GxPoint half{std::clamp(distance / kScrollFactor, -kLongestSwipe, kLongestSwipe) / 2, 0};
    drag(middle - half, middle + half, 0.2);
}

float offsetFromMiddle(const GxNode& node, GxPoint place = {}) {
    return node.convertToWorldSpace(place).x - screenSize().width / 2;
}

} // namespace

void lookAt(const GxNode* node, GxPoint place) {
    constexpr float kNearEnough = 70;
    const GxWeakRef<const GxNode> wanted = node;
    for (float before = 0; wanted && isInFactory();) {
        const float offset = offsetFromMiddle(*wanted, place);
        const bool isAtEndOfStreet = std::abs(offset - before) < 1;
        if (std::abs(offset) < kNearEnough || isAtEndOfStreet)
            return;
        swipe(-offset, ofScreen(0.5f, 0.6f));
        before = offset;
    }
    throw GivenUp{};
}

void openMenu(HUDLayer::MenuSlot slot) {
    if (!factoryHud()->getActionMenu())
        tap("actionButton.png");
    tap(kMenuPictures[slot]);
}

void openStore(StoreCategory category) {
    constexpr GxPoint kTabs{38, 160};
    constexpr float kTabHeight = 30;
    if (isInFactory())
        tap("coins_bar.png");
    const GxWeakRef<CarShopLayer> store = expectWindow<CarShopLayer>();
    for (int rolls = 0; store && store->getShownCategory() != category; ++rolls) {
        if (rolls == kMostSwipes)
            throw GivenUp{"the store's tabs don't roll"};
        const GxPoint half{0, std::clamp(category - store->getShownCategory(), -5, 5) * kTabHeight / 2};
        drag(kTabs - half, kTabs + half, 0.2);
    }
    expectWindow<CarShopLayer>();
}

GxWeakRef<GxNode> browse(const std::function<GxNode*()>& find) {
    constexpr float kReach = 110;
    for (int swipes = 0; swipes < kMostSwipes && !isInFactory(); ++swipes) {
        GxNode* card = find();
        const float offset = card ? offsetFromMiddle(*card) : screenSize().width;
        if (card && offset > -kReach && offset < 2 * kReach)
            return card;
        swipe(-offset, ofScreen(0.65f, 0.5f));
    }
    throw GivenUp{"he can't find the card"};
}

bool isUnlocked(int species) {
    const RHDict status = RHDict(CarLockManager::get()->getCarLockStatus()).getCarDictionary(species);
    return status.getInt("isLocked") == 0;
}

} // namespace evening

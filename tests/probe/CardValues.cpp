// The cards that only other subjects' windows offer, each in the shortage popup.

#include "probe/PlayGift.h"
#include "probe/PlayValue.h"

#include "player/Player.h"
#include "store/NeedThisItem.h"
#include "store/ShopCardChest.h"
#include "store/ShopCardSpecialEvent.h"
#include "store/ShopCardWorld.h"

namespace {

// The popup is told that its card is given, so it shows this one instead of choosing by a need.
void offer(ShopCardInterface* card) {
    player().addPopupWindow(NeedThisItem::createWithCard(NeedThisItem::Need::GivenCard, card), 0);
}

// The videoCard gift does not go through offer, because createTwinPropal takes a need and an
// amount and no ready card.
const PlayGift gifts[] = {
    {"chestCard", [](int number) { offer(ShopCardChest::create(number)); }},
    {"videoCard", [] { player().addPopupWindow(NeedThisItem::createTwinPropal(NeedThisItem::Need::Donuts, 1), 0); }},
    {"worldCard", [](int world) { offer(ShopCardWorld::createForWorld(world)); }},
    {"specialEventCard", [] { offer(ShopCardSpecialEvent::create()); }},
};

} // namespace

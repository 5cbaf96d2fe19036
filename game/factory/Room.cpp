#include "factory/Room.h"

#include "actions/GxActions.h"
#include "graphics/GxSprite.h"
#include "player/Player.h"

namespace {

constexpr float kLastTick = 120;
constexpr float kSlideSeconds = 1;

} // namespace

void Room::update(float seconds) {
    if (++tick_ > kLastTick)
        tick_ = 0;
    if (!growsFactory_ && roomSprite_)
        roomSprite_->setPosition({Player::get()->getLastRoomX(), 0});
}

void Room::slide(GxSprite* part, GxPoint offset) {
    if (!part)
        return;
    part->stopAllActions();
    part->runAction(GxMoveBy::create(kSlideSeconds, offset));
}

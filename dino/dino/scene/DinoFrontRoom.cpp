/*
 * Builds one room of the factory's front and sets it at the right end of the row. The player holds
 * the running x of that end and the count of rooms: `init` reads the x, places the picture there
 * and moves the x on by the scaled width. The rooms therefore have to be created from left to
 * right.
 */
#include "dino/scene/DinoFrontRoom.h"

#include "base/GxText.h"
#include "ext/GxSpriteExt.h"
#include "graphics/GxSpriteFrameCache.h"
#include "player/Player.h"
#include "ui/Layout.h"

namespace {

constexpr int kExitIndex = 5;
/// The street begins this far under the exit wall's picture.
constexpr int kExitOverlap = 164;

constexpr float kRoomBottom = -74;
constexpr float kRoomScale = 2;
constexpr int kRoomZ = 20;

/// The piece of the exit wall behind which the products leave.
constexpr GxRect kPierRect{56, 92, 41, 169};
constexpr GxPoint kPierOffset{118.75f, -25};
constexpr int kPierZ = 500;

} // namespace

DinoFrontRoom* DinoFrontRoom::create(GxNode* parent, GxPoint position, int index) {
    return gxCreate<DinoFrontRoom>(parent, position, index);
}

bool DinoFrontRoom::init(GxNode* parent, GxPoint position, int index) {
    Player* player = Player::get();
    GxSpriteFrameCache::get()->addSpriteFramesWithFile("frontRoom.plist");
    if (index < kExitIndex)
        buildProductionRoom(index);
    else
        buildExitWall();
    player->setNumberOfRoomCreated(player->getNumberOfRoomCreated() + 1);

    GxSprite* picture = GxSpriteExt::useAliasTexParams(getRoom());
    const GxSize size = picture->getTextureRect().size;
    // The picture is doubled about its vertical middle, so its lower edge lands on `kRoomBottom`:
    // at height 200 the middle is at 126 and the edge at 126 - 200 = -74.
    addAt(parent, picture, {player->getLastRoomX(), size.height + kRoomBottom})
        .scale(kRoomScale)
        .anchor(0, 0.5f)
        .z(kRoomZ);

    // From 100, a picture 300 wide ends at 700; after the exit wall the next x would be 536.
    const int end = static_cast<int>(player->getLastRoomX() + kRoomScale * size.width);
    player->setLastRoomX(index == kExitIndex ? end - kExitOverlap : end);
    return true;
}

void DinoFrontRoom::buildProductionRoom(int index) {
    setRoom(GxSprite::createOrEmpty(gxFormat("frontRoom%d.png", index + 1)));
    addProductionSlot();
}

void DinoFrontRoom::buildExitWall() {
    const Player* player = Player::get();
    setRoom(GxSprite::createOrEmpty("factoryExitWall.png"));
    // Uses the x before `init` moves it on.
    const GxPoint place = GxPoint(player->getLastRoomX() / 4, -player->getRavoOffSetY() / 2) + kPierOffset;
    addAt(player->getWorldNode(), GxSprite::createWithTexture(getRoom()->getTexture(), kPierRect), place)
        .anchor(0, 0)
        .z(kPierZ);
}

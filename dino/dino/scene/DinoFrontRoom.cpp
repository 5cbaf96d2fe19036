#include "dino/scene/DinoFrontRoom.h"

#include "base/GxText.h"
#include "ext/GxSpriteExt.h"
#include "graphics/GxSpriteFrameCache.h"
#include "player/Player.h"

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
    picture->setPosition({player->getLastRoomX(), size.height + kRoomBottom});
    picture->setScale(kRoomScale);
    picture->setAnchorPoint({0, 0.5f});
    parent->addChild(picture, kRoomZ);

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
    GxSprite* pier = GxSprite::createWithTexture(getRoom()->getTexture(), kPierRect);
    pier->setAnchorPoint({0, 0});
    pier->setPosition(GxPoint(player->getLastRoomX() / 4, -player->getRavoOffSetY() / 2) + kPierOffset);
    player->getWorldNode()->addChild(pier, kPierZ);
}

/*
 * Builds one room by its type and hangs it at Player's last room x, the point where the factory
 * ends. A hall also registers its places on the production line; the exterior is cut into strips,
 * gets the logo and moves the end of the factory on. The room keeps weak references to its
 * sprites, and the scene owns them. After that, update keeps the exit at the end, which other
 * rooms may have moved.
 */
#include "factory/Room.h"

#include "actions/GxActions.h"
#include "base/GxString.h"
#include "brand/BrandManager.h"
#include "player/Player.h"
#include "ui/Layout.h"

namespace {

constexpr int kLongHall = 1;
constexpr int kExit = 3;
constexpr int kShortHall = 4;

constexpr float kRoomScale = 2;
constexpr int kStripWidth = 45;
constexpr float kLastTick = 120;
constexpr float kSlideSeconds = 1;

} // namespace

Room* Room::create(GxNode* parent, GxPoint position, int roomType) {
    return gxCreate<Room>(parent, position, roomType);
}

bool Room::init(GxNode* parent, GxPoint, int roomType) {
    gxLog("ROOM START %d", roomType);
    growsFactory_ = roomType != kExit;
    if (roomType == kLongHall)
        buildHall(GxSprite::createOrEmpty("background3.png"), /*rooms*/ 3, /*slots*/ 3);
    else if (roomType == kShortHall)
        buildHall(GxSprite::createOrEmpty("background3.png", {0, 0, 150, 160}), /*rooms*/ 2, /*slots*/ 1);
    else if (roomType == kExterior)
        buildExterior();
    else if (roomType == kExit)
        roomSprite_ = GxSprite::createOrEmpty("exitRoom.png");
    else
        return false;

    Player& player = *Player::get();
    addAt(parent, roomSprite_.data(), {player.getLastRoomX(), -60}).scale(kRoomScale).anchor(0, 0).z(-30);
    // The sprite above has to be placed before the end moves. Halls leave exterior_ null and don't
    // move it. For a picture 400 wide, an end at 1000 becomes 1000 + 2 * 400 = 1800.
    if (exterior_)
        player.setLastRoomX(static_cast<int>(player.getLastRoomX() + kRoomScale * exterior_->getContentSize().width));
    gxLog("ROOM END %i", roomType);
    return true;
}

void Room::buildHall(GxSprite* picture, int rooms, int slots) {
    Player& player = *Player::get();
    roomSprite_ = picture;
    picture->setOpacity(0);
    GxAction* toAndFro = GxSequence::create({GxMoveBy::create(10, {-200, 0}), GxMoveBy::create(10, {200, 0})});
    addSprite(picture, "worker1.png", {200, 60}).run(GxRepeatForever::create(toAndFro));

    player.setNumberOfRoomCreated(player.getNumberOfRoomCreated() + rooms);
    // One "free" entry per room keeps the line as long as the count of rooms says. The short hall
    // adds two entries but one slot.
    for (int room = 0; room < rooms; ++room)
        player.getProductionLine()->addObject(GxString::create("free"));
    player.setGeneralProductionLineSlot(player.getGeneralProductionLineSlot() + slots);
}

void Room::buildExterior() {
    exterior_ = GxSprite::createOrEmpty("exteriorRoom.png");
    roomSprite_ =
        GxSprite::createWithTexture(exterior_->getTexture(), {0, 0, kStripWidth, exterior_->getContentSize().height});
    addStrips();
    updateLogo();
    addPieceBeforeTheFloor(exterior_, {183, 125, 31, 90}, {-142, -Player::get()->getRavoOffSetY() / 2});
}

void Room::addStrips() {
    const GxTexture* texture = roomSprite_->getTexture();
    const int count = texture ? static_cast<int>(texture->getContentSize().width / kStripWidth) : 0;
    // Starts at 1 because the room's sprite is strip 0 itself. A texture 360 wide gives 360 / 45 =
    // 8, so strips 1 to 7 are added; without a texture none are.
    for (int strip = 1; strip < count; ++strip)
        addStrip(kStripWidth * strip, kStripWidth, -1);
}

void Room::addStrip(float x, float width, int zOrder) {
    // The same x serves for the cut and for the place, so each piece lies where it was in the
    // picture.
    const GxRect piece{x, 0, width, roomSprite_->getTextureRect().size.height};
    addAt(roomSprite_, GxSprite::createWithTexture(roomSprite_->getTexture(), piece), {x, 0}).anchor(0, 0).z(zOrder);
}

void Room::addPieceBeforeTheFloor(const GxSprite* room, const GxRect& piece, GxPoint position) {
    const Player& player = *Player::get();
    GxSprite* sprite = GxSprite::createWithTexture(room->getTexture(), piece);
    addAt(player.getWorldNode(), sprite, position).anchor(0, 0).z(500);
    if (player.useVertexZ())
        sprite->setVertexZ(-20);
}

void Room::updateLogo() {
    showLogo(156, 69, {74, 147});
}

void Room::showLogo(int width, int height, GxPoint position) {
    if (logo_)
        logo_->removeFromParent();
    logo_ = addAt(roomSprite_, BrandManager::get()->getRetainedBrandLogo(width, height), position);
    // The logo is a child of a sprite drawn at twice its size. Halving its scale cancels that: 1
    // becomes 0.5, and 0.5 * 2 is 1 on the screen.
    if (logo_)
        logo_->setScale(logo_->getScaleX() / kRoomScale, logo_->getScaleY() / kRoomScale);
}

void Room::update(float seconds) {
    if (++tick_ > kLastTick)
        tick_ = 0;
    if (!growsFactory_ && roomSprite_)
        roomSprite_->setPosition({Player::get()->getLastRoomX(), 0});
}

void Room::slide(GxSprite* part, GxPoint offset) {
    if (!part)
        return;
    // The offset counts from wherever the part stands now, so a move cut short here isn't
    // completed first.
    part->stopAllActions();
    part->runAction(GxMoveBy::create(kSlideSeconds, offset));
}

/*
 * Appends one section to the end of the factory, either a production room or the exit wall.
 * `create` runs `init`, which refuses other types, counts the room, picks its picture, adds it to
 * the parent at the player's last room X and then moves that X on, so sections line up in the
 * order they are created. A production room also registers a new slot with the player; the exit
 * wall gets none.
 */
#include "factory/FrontRoom.h"

#include "ext/RHDict.h"
#include "graphics/GxSpriteFrameCache.h"
#include "player/Player.h"
#include "ui/Layout.h"

namespace {

constexpr int kProductionRoom = 1;
constexpr int kExitWall = 4;
constexpr float kRoomScale = 2;
constexpr int kRoomZ = 20;
/// The street begins this far under the exit wall's picture.
constexpr int kExitOverlap = 274 - 195;
/// Squarer screens have room for a lamp above.
constexpr float kNarrowestWithoutLamp = 1.5f;

} // namespace

FrontRoom* FrontRoom::create(GxNode* parent, GxPoint position, int frontType) {
    return gxCreate<FrontRoom>(parent, position, frontType);
}

bool FrontRoom::init(GxNode* parent, GxPoint, int frontType) {
    if (frontType != kProductionRoom && frontType != kExitWall)
        return false;
    Player& player = *Player::get();
    player.setNumberOfRoomCreated(player.getNumberOfRoomCreated() + 1);

    // As a file, "frontRoom.png" is the sheet of the dinosaurs' rooms.
    GxSpriteFrameCache::get()->addSpriteFramesWithFile("plainRoom.plist");
    const bool isExit = frontType == kExitWall;
    setRoom(GxSprite::createOrEmpty(isExit ? "factoryExitWall.png" : "frontRoom.png"));
    if (isExit) {
        const GxPoint place(player.getLastRoomX() / 4 + 124, -player.getRavoOffSetY() / 2 - 18);
        Room::addPieceBeforeTheFloor(room_, {56, 92, 31, 169}, place);
    } else {
        addProductionSlot();
        if (screenSize().width / screenSize().height < kNarrowestWithoutLamp)
            addSprite(room_, "lamp.png", ofParent(0.5f, 0.95f)).anchor(0.5f, 1).z(300)->setVertexZ(50);
    }

    const GxSize size = room_->getTextureRect().size;
    const GxPoint place(player.getLastRoomX(), size.height - (isExit ? 60 : 74));
    addAt(parent, room_.data(), place).scale(kRoomScale).anchor(0, 0.5f).z(kRoomZ);
    // The anchor is the left edge, so the next section starts at this one's X plus its doubled
    // width: X 100 and a picture 200 wide give 500, or 421 after the exit wall, whose overlap is
    // 79.
    player.setLastRoomX(static_cast<int>(place.x + kRoomScale * size.width) - (isExit ? kExitOverlap : 0));
    return true;
}

void FrontRoom::addProductionSlot() {
    Player& player = *Player::get();
    // Counted before the new entry goes in, so it is that entry's index, and the saved record gets
    // the same index in its own list.
    const std::size_t slot = player.getProductionLine()->count();
    player.getProductionLine()->addObject(GxString::create("free"));
    const RHDict record = RHDict::create();
    for (const char* key : {"carBuildingStep", "carToBuild", "slotStatus"})
        record.setInt(key, 0);
    player.getProductionLineToSave()->insertObject(record, slot);
    player.addFrontRoom(this);
    player.setGeneralProductionLineSlot(player.getGeneralProductionLineSlot() + 1);
}

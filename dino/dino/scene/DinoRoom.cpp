/*
 * Sets up the exterior at the right end of the row of rooms. Trees, strips and logo are prepared
 * first; the room's sprite is then doubled in size and placed at the player's running x, which
 * moves on by the doubled width for whatever is built next. The trees are handed to the player's
 * wind animator, which other scenery uses too.
 */
#include "dino/scene/DinoRoom.h"

#include "dino/DinoPlayer.h"
#include "ext/GxSpriteExt.h"
#include "graphics/GxSpriteFrameCache.h"
#include "ui/Layout.h"

namespace {

constexpr float kRoomY = -74;
constexpr float kRoomScale = 2;
constexpr int kRoomZ = -30;

/// The corner of the building, behind which the trees disappear.
constexpr float kFrontStripX = 183;
constexpr float kFrontStripWidth = 60;

constexpr int kLogoWidth = 136;
constexpr int kLogoHeight = 69;
constexpr GxPoint kLogoPosition{94, 147};

} // namespace

DinoRoom* DinoRoom::create(GxNode* parent, GxPoint position, int roomType) {
    return gxCreate<DinoRoom>(parent, position, roomType);
}

bool DinoRoom::init(GxNode* parent, GxPoint position, int roomType) {
    gxLog("ROOM START %d", roomType);
    growsFactory_ = true;
    roomSprite_ = GxSpriteExt::useAliasTexParams(GxSprite::createOrEmpty("exteriorRoom.png"));
    const float width = roomSprite_->getTextureRect().size.width;

    addTrees();
    addStrips();
    addStrip(kFrontStripX, kFrontStripWidth, 0);
    updateLogo();

    Player* player = Player::get();
    addAt(parent, roomSprite_.data(), {player->getLastRoomX(), kRoomY}).scale(kRoomScale).anchor(0, 0).z(kRoomZ);
    // A picture 300 wide moves an x of 100 on to 700.
    player->setLastRoomX(static_cast<int>(player->getLastRoomX() + kRoomScale * width));
    gxLog("ROOM END %i", roomType);
    return true;
}

void DinoRoom::updateLogo() {
    showLogo(kLogoWidth, kLogoHeight, kLogoPosition);
}

GxSprite* DinoRoom::initTree(const std::string& frameName, WindAnimator::LAYER layer, GxPoint position) {
    GxSprite* tree = GxSpriteExt::useAliasTexParams(GxSprite::createOrEmpty(frameName));
    tree->setAnchorPoint({0, 0});
    tree->setPosition(position);
    // The cast is unchecked, so the player has to be a `DinoPlayer`.
    static_cast<DinoPlayer*>(Player::get())->getWindAnimator().addToLayer(tree, layer);
    return tree;
}

void DinoRoom::addTrees() {
    using Layer = WindAnimator::LAYER;
    // Loaded first, since `initTree` looks the pictures up by name.
    GxSpriteFrameCache::get()->addSpriteFramesWithFile("dino/shop/exterior_room/trees.plist");
    roomSprite_->addChild(initTree("exteriorRoomTronc1.png", Layer::Trunks, {0, 0}), 0);
    roomSprite_->addChild(initTree("exteriorRoomTronc2.png", Layer::Trunks, {0, 0}), 0);
    // In the sprite's own units: doubled with the room, -20 comes to 40 points left.
    roomSprite_->addChild(initTree("exteriorRoomArbre1.png", Layer::Crowns, {-20, 0}), 0);
    roomSprite_->addChild(initTree("exteriorRoomArbre2.png", Layer::Crowns, {0, 0}), 0);
}

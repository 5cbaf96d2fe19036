/*
 * Draws a chest card and, after a successful purchase, puts the chest into the factory. init
 * discounts the price before drawing the button, and a later tap charges that same price_. The
 * chest itself is placed by the callback handed to buy, so a refused purchase changes nothing
 * here.
 */
#include "store/ShopCardChest.h"

#include "base/GxText.h"
#include "ext/RHArray.h"
#include "factory/MainGameLayer.h"
#include "factory/TreasureChest.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"
#include "ui/RHMenuInterface.h"

namespace {

constexpr GxPoint kChestPlace{200, -10};
constexpr float kCameraX = -750;

} // namespace

ShopCardChest* ShopCardChest::create(int chestNumber) {
    return gxCreate<ShopCardChest>(chestNumber);
}

bool ShopCardChest::init(int chestNumber) {
    // The result isn't checked, so init succeeds even if the pack can't be read. hasBeenSelected
    // then turns down a card whose packData_ is null.
    readPack(DiskDataManager::get()->getTreasureData().getArray("ChestPool"), chestNumber);
    price_ = price_.discounted(getDiscount("chest"));
    addFace(0.75f, 0, makePicture());
    drawBuyButton();
    addDiscountMarks("left");
    return true;
}

GxSprite* ShopCardChest::makePicture() const {
    const std::string picture = packData_.getString("Gfx");
    if (!picture.empty()) {
        if (DiskDataManager::isFileAvailable(picture))
            return GxSprite::createOrEmpty(DiskDataManager::getFullPathForFile(picture));
        // This card keeps the dark, half-transparent chest below; the queued picture serves cards
        // made once the file is on disk.
        Player::get()->addImageToLoadingQue(picture);
    }
    return Placed(GxSprite::createOrEmpty("chest1.png")).color(kGxBlack).opacity(100);
}

bool ShopCardChest::hasBeenSelected(RHMenuInterface* menu) {
    // The resting test comes first, so a quick second tap never reaches the payment.
    if (isResting(this) || packData_.isNull() ||
        !price_.buy("buy chest", gxFormat("Chest:%d", packIndex_), [this] { placeChest(); }))
        return false;
    press(buyButton_);
    GameManager::get()->logGameEvent(gxFormat("CHEST_%i_BOUGHT", packIndex_));
    playPurchaseSound();
    rest();
    if (menu)
        menu->exitMenu();
    return true;
}

void ShopCardChest::placeChest() const {
    const Player* player = Player::get();
    TreasureChest::create(packIndex_ + 1, player->getRavo(), kChestPlace);
    // Without a factory layer the camera stays put. Otherwise x goes to -750 and the height is
    // kept.
    if (MainGameLayer* factory = player->getMainGameLayer())
        factory->moveCameraTo({kCameraX, player->getCameraNode()->getPosition().y}, 0);
}

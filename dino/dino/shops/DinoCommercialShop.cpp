/*
 * Puts a shop's products on the street as moving puppets, each paired with a still picture under
 * the same spot key. generateStaticSprite builds the pair, beginPress shows the picture in place
 * of the puppet, and hideSelectedPuppet swaps them back. The pictures live in staticSprites_ while
 * the base class keeps the puppets, so the two collections have to gain and lose a key together.
 */
#include "dino/shops/DinoCommercialShop.h"

#include "customers/Customer.h"
#include "dino/figure/DinoPuppet.h"
#include "dino/shops/DinoShop.h"
#include "dino/shops/DinoShopFactory.h"
#include "ext/RHDict.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "products/CarRenderer.h"
#include "ui/Layout.h"

namespace {

constexpr int kShadowZ = -1000;

DinoPuppet* makePuppet(int model, int color) {
    DinoPuppet* puppet = DinoPuppet::create();
    puppet->initWithArgs(CarLockManager::get()->getCarData(model));
    puppet->setColor(color);
    return puppet;
}

} // namespace

DinoCommercialShop* DinoCommercialShop::create(int buildingIndex, bool restoring) {
    return gxCreate<DinoCommercialShop>(buildingIndex, restoring);
}

void DinoCommercialShop::loadBg() {
    DinoShop* decor = DinoShopFactory::createDinoShop(RHDict(getGeneralDataDicitonnary()).getString("gfxFile"));
    addChild(decor, kPictureZ);
    takePlaceOnStreet(decor->getBg());
}

// On sale

void DinoCommercialShop::generateStaticSprite(int model, int color, const std::string& spotKey) {
    GxNode* street = Player::get()->getFrontRoomNode();
    DinoPuppet* puppet = makePuppet(model, color);
    puppet->detachShadow(street, kScale, kShadowZ);
    street->addChild(puppet);
    puppet->initIA(getSpotOnStreet(spotKey));
    puppet->setScale(kScale);
    if (shouldPointAtOptions())
        puppet->runStarAnimation();

    GxSprite* picture = CarRenderer::get()->renderAvatarOfCar(street, model, 0, false, false);
    // The map holds only weak references, so the picture needs a parent to keep it alive. An empty
    // sprite takes the place of one that is missing or has no parent, and pressing or removing the
    // figure then works as usual.
    if (!picture || !picture->getParent())
        picture = addAt(street, GxSprite::create(), {0, 0});
    staticSprites_[spotKey] = Placed(picture).scale(kScale).color(puppet->getColor()).visible(false);
    addFigure(spotKey, puppet);
    // This has to follow addFigure, because setFiguresResting looks up a puppet for each stored
    // picture, the new one included.
    if (isOffScreen())
        setFiguresResting(true);
}

DinoPuppet* DinoCommercialShop::getPuppet(const std::string& spotKey) const {
    return static_cast<DinoPuppet*>(getFigure(spotKey));
}

void DinoCommercialShop::setFiguresResting(bool resting) {
    for (const auto& [spotKey, picture] : staticSprites_) {
        DinoPuppet* puppet = getPuppet(spotKey);
        puppet->setVisible(!resting);
        puppet->setShadowVisible(!resting);
        resting ? puppet->pause() : puppet->resume();
    }
}

// The arrow's own height is added to 60 percent of the figure's: a figure 100 high and an arrow 20
// high give a y of 80.
GxPoint DinoCommercialShop::getArrowPosition(const GxNode& figure, GxSize arrow) const {
    return {0, figure.getContentSize().height * 0.6f + arrow.height};
}

// Pressed

bool DinoCommercialShop::isFigureHit(GxNode& figure, const GxTouch& touch) {
    return static_cast<DinoPuppet&>(figure).checkTouch(touch);
}

GxSprite* DinoCommercialShop::beginPress(const std::string& spotKey) {
    DinoPuppet* puppet = getPuppet(spotKey);
    GxSprite* picture = staticSprites_[spotKey];
    puppet->setVisible(false);
    picture->setVisible(true);
    // The puppet's full, unscaled height is added: a puppet at (200, 50) with a content height of
    // 80 puts the picture at (200, 130).
    picture->setPosition(puppet->getPosition() + GxPoint(0, puppet->getContentSize().height));
    // Only the horizontal scale takes the flip, so the picture faces the same way as the puppet it
    // replaces.
    picture->setScaleX(kScale * puppet->getSkeletonFlip());
    return picture;
}

void DinoCommercialShop::hideSelectedPuppet() {
    if (DinoPuppet* puppet = getPuppet(getTouchedSpotKey())) {
        staticSprites_[getTouchedSpotKey()]->setVisible(false);
        puppet->setVisible(true);
    }
}

void DinoCommercialShop::validateDisplayDetails() {
    hideSelectedPuppet();
    CommercialShop::validateDisplayDetails();
}

// Sold

void DinoCommercialShop::removeFigure(const std::string& spotKey) {
    // Looking up an unknown key inserts an empty reference, which the erase below takes out again.
    if (GxSprite* picture = staticSprites_[spotKey])
        picture->removeFromParent();
    staticSprites_.erase(spotKey);
    CommercialShop::removeFigure(spotKey);
}

// The puppet keeps its starting height and heads for half of the last room's x, so 900 gives 450.
// Without a list of buyers it gets a null rider.
void DinoCommercialShop::spawnCarToSell(int model, int color, CommercialShop* shop, GxArray* buyers) {
    const Player* player = Player::get();
    const GxPoint start = pickDeparturePoint(*shop);
    DinoPuppet* puppet = addAt(player->getWorldNode(), makePuppet(model, color), start).z(kDepartureZ);
    puppet->rideTo({player->getLastRoomX() / 2.0, start.y}, buyers ? buyers->at<Customer>(0) : nullptr);
}

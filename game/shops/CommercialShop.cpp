/*
 * Sets up a shop from its model in the player's shop pool and gives it its place on the street.
 * init enters the shop in the player's line, takes the model, draws the picture and only then
 * schedules the updates. The getters read the model through currentData_, so they depend on init
 * having set it. Further methods skip the drawing off screen, let go of nodes and touches in
 * cleanup, and post or withdraw alerts in the player's shared pool.
 */
#include "shops/CommercialShop.h"

#include "brand/BrandManager.h"
#include "ext/GxForeach.h"
#include "ext/GxParticleEffects.h"
#include "ext/RHArray.h"
#include "ext/RHDict.h"
#include "player/Player.h"
#include "shops/CommercialShopInfoBar.h"
#include "shops/ShopPicture.h"
#include "storage/DiskDataManager.h"
#include "ui/Layout.h"

namespace {

constexpr float kSecondsBetweenCustomers = 4;
constexpr float kSecondsBetweenSaleChecks = 0.5f;
constexpr float kSecondsBetweenCapUpdates = 3;
constexpr float kSecondsBetweenDeskChecks = 1;

constexpr float kLogoScale = 0.25f;

RHDict modelAt(int buildingIndex) {
    return RHArray(Player::get()->getAllShopPool()).getDictionaryAt(buildingIndex);
}

} // namespace

CommercialShop* CommercialShop::create(int buildingIndex, bool restoring) {
    return gxCreate<CommercialShop>(buildingIndex, restoring);
}

// An index without a model gives an empty dictionary. The plot asks this before it takes an order
// and again before it creates the shop.
bool CommercialShop::isGetCommercialShopDictionnary(int buildingIndex) {
    return modelAt(buildingIndex).count() > 0;
}

CommercialShop::CommercialShop() = default;
CommercialShop::~CommercialShop() = default;

bool CommercialShop::init(int buildingIndex, bool restoring) {
    GxArray* line = Player::get()->getCommercialShopLine();
    // Counted before the shop is added, so the index starts at 0 and the third shop gets 2.
    lineIndex_ = static_cast<int>(line->count());
    line->addObject(this);

    const RHDict model = modelAt(buildingIndex);
    localModelIndex_ = buildingIndex;
    // Must come before the lines below, as getGeneralDataDicitonnary and loadBg read the model
    // through it.
    currentData_ = model.data();
    typeText_ = RHDict(getGeneralDataDicitonnary()).getString("type");
    if (!restoring)
        localParkingSpotData_ = GxCopy(model.getDictionary("parkingSpotInfo"));
    employeeData_ = GxCopy(model.getArray("employeeData"));
    loadBg();
    spawnFirstCustomers();

    schedule(&CommercialShop::makeCustomerAppear, kSecondsBetweenCustomers);
    schedule(&CommercialShop::checkCarToRemove, kSecondsBetweenSaleChecks);
    schedule(&CommercialShop::checkIsOnScreen);
    schedule(&CommercialShop::updateNumberOfMaxCustomer, kSecondsBetweenCapUpdates);
    if (isCollectable())
        schedule(&CommercialShop::updateCollectCycle, kSecondsBetweenDeskChecks);
    touchCapture_.capture();

    DiskDataManager::addSpriteFramesWithEncryptedFile("specialFX_default.plist");
    infoBar_ = addAt(this, CommercialShopInfoBar::create(this), getInfoBarPosition()).z(100);
    addBrandLogo();
    return true;
}

void CommercialShop::loadBg() {
    GxSprite* picture = makeShopPicture(RHDict(getGeneralDataDicitonnary()).getString("gfxFile"));
    addChild(picture, kPictureZ);
    takePlaceOnStreet(picture);
}

// Moves the street's end by the scaled width less the overlap. If the overlap were 20 and the
// scale 0.5, a picture 420 wide at 1000 would put the end at 1200. The next building then reaches
// under this one's edge, and its lower z keeps it behind.
void CommercialShop::takePlaceOnStreet(GxSprite* bg) {
    Player* player = Player::get();
    const int x = player->getLastRoomX();
    bg_ = bg;
    // Without a texture the width equals the overlap, so the end of the street stays where it is.
    pictureWidth_ = bg->getTexture() ? bg->getTexture()->getContentSize().width : kOverlap;
    player->setLastRoomX(static_cast<int>(x + (pictureWidth_ - kOverlap) * kScale));
    addAt(player->getFrontRoomNode(), this, {x, 0}).scale(kScale).z(-x);
}

void CommercialShop::addBrandLogo() {
    const RHDict general = getGeneralDataDicitonnary();
    if (!general.hasObject("brandLogoPosition"))
        return;
    GxSprite* logo =
        BrandManager::get()->getRetainedBrandLogo(general.getInt("brandLogoWidth"), general.getInt("brandLogoHeight"));
    if (!logo)
        return;
    // The logo's own scale is kept as a factor: at 0.8 it ends up at 0.2. With z 99 it lies just
    // under the info bar.
    addAt(this, logo, general.getPoint("brandLogoPosition"))
        .scale(logo->getScaleX() * kLogoScale, logo->getScaleY() * kLogoScale)
        .z(99);
}

void CommercialShop::cleanup() {
    // What is frozen is in no tree, and its actions would keep it alive.
    for (const GxArray* nodes : {frozenChildren_.data(), customerLine_.data()}) {
        for (GxNode* node : GxForeach<GxNode>(nodes))
            node->cleanup();
    }
    // Ends the capture that init began, so touches no longer reach the shop once it is cleaned up.
    touchCapture_.release();
    GuiInfo::unregisterChangeListener(this);
    GxNode::cleanup();
}

// Leaves out the drawing of the shop with all its children. The updates scheduled in init don't
// depend on it.
void CommercialShop::visit(const GxTransform& parentToTarget) {
    if (!offScreen_)
        GxNode::visit(parentToTarget);
}

void CommercialShop::displaySparkles() {
    const GxPoint middle = bg_->getContentSize().center();
    GxParticleSystem* sparkles = GxParticleSparkles::createWithTotalParticles(100);
    sparkles->setBlendAdditive(true);
    sparkles->settings().source = {{0, 0}, middle};
    // 25 particles a second for 4 seconds make up the 100 asked for above.
    sparkles->settings().duration = 4;
    sparkles->settings().emissionRate = 25;
    addAt(this, sparkles, middle).scale(2).z(10);
}

// The building model

GxDictionary* CommercialShop::getGeneralDataDicitonnary() const {
    return RHDict(currentData_).getObject<GxDictionary>("generalData");
}

GxDictionary* CommercialShop::getCustomerLaneDictionnary() const {
    return RHDict(currentData_).getObject<GxDictionary>("customerLane");
}

// Gives the model's entry, not the copy that init keeps in localParkingSpotData_.
GxDictionary* CommercialShop::getParkingSpotInfoDictionnary() const {
    return RHDict(currentData_).getObject<GxDictionary>("parkingSpotInfo");
}

std::string CommercialShop::getLocalizedShopName() const {
    return RHDict(getGeneralDataDicitonnary()).getLocalizedString("name");
}

GxPoint CommercialShop::getInfoBarPosition() const {
    return RHDict(getGeneralDataDicitonnary()).getPoint("infoBarPosition");
}

// Alerts

GxPoint CommercialShop::getMovePosition() const {
    return {(screenSize().width - Player::get()->getRavoOffSetX()) / 2 - getPosition().x, screenSize().height / 2};
}

void CommercialShop::addAlert(GxNode* sender, float offsetX) {
    const RHDict alert = RHDict::create();
    alert.setPoint("alertPosition", getMovePosition() + GxPoint(offsetX, 0));
    // removeAlert finds the alert again by this very node, so the same sender has to be passed
    // there.
    alert.setNode("sender", sender);
    Player::get()->getAlertPool()->addObject(alert.data());
}

void CommercialShop::removeAlert(const GxNode* sender) {
    GxArray* alerts = Player::get()->getAlertPool();
    for (GxDictionary* alert : GxForeach<GxDictionary>(alerts)) {
        if (alert->objectForKey("sender") == sender)
            return alerts->removeObject(alert);
    }
}

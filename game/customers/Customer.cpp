/*
 * Puts a customer or a zombie on the street in front of a shop and animates its steps and turns.
 * Every way of creating one ends in enterStreet, which fails without a street, a shop or a
 * picture, and then the create method returns null. The picture and its two legs are stored there
 * before a turn or step uses them. callUpdateAnim repeats updateAnim until callStopAnim, and
 * killNow takes the customer out of the line, the shop and the street.
 */
#include "customers/Customer.h"

#include "actions/GxActions.h"
#include "base/GxRandom.h"
#include "customers/CustomerManager.h"
#include "customers/FigureParts.h"
#include "ext/GxLocalize.h"
#include "player/Player.h"
#include "shops/CommercialShop.h"
#include "storage/DiskDataManager.h"
#include "ui/Layout.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float kUsualSpeed = 35;
constexpr float kSpeedSpread = 3;
constexpr float kZombieSpeed = 72;
constexpr float kSecondsBetweenZombieChecks = 15;
// Singles out the repeated step among the customer's actions, so that stopping it leaves a turn
// running.
constexpr int kStepActionTag = 100;

void swingLeg(GxSprite* leg, GxPoint hip, float degrees, float secondsBack) {
    leg->runAction(GxJumpTo::create(0.15f, hip, 1, 1));
    leg->runAction(
        GxSequence::create({GxRotateTo::create(0.225f, degrees), GxRotateTo::create(secondsBack, -degrees)}));
}

} // namespace

Customer* Customer::createWithModel(int model, GxNode* shopNode, int shopIndex) {
    auto* customer = gxAutorelease(new Customer());
    return customer->initWithModel(model, shopNode, shopIndex) ? customer : nullptr;
}

Customer* Customer::createWithDict(GxDictionary* data, GxNode* shopNode, int shopIndex) {
    auto* customer = gxAutorelease(new Customer());
    return customer->initWithDict(data, shopNode, shopIndex) ? customer : nullptr;
}

bool Customer::initWithModel(int model, GxNode* shopNode, int shopIndex) {
    if (model != kZombie) {
        // Any other model number gives a random customer; the number itself isn't used.
        initCustomerData();
        return initWithDict(localCustomerData_, shopNode, shopIndex);
    }
    isZombie_ = true;
    speed_ = kZombieSpeed;
    if (!enterStreet(CustomerManager::get()->generateRandomZombie(), shopIndex))
        return false;
    schedule(&Customer::destroyIfZombieModeEnded, kSecondsBetweenZombieChecks);
    return true;
}

bool Customer::initWithDict(GxDictionary* data, GxNode* shopNode, int shopIndex) {
    localCustomerData_ = data;
    const RHDict look = RHDict(data).getDictionary("spriteDic");
    isFemale_ = look.getString("sex") == "female";
    speed_ = kUsualSpeed + gxRandomAround(kSpeedSpread);
    return enterStreet(look, shopIndex);
}

void Customer::initCustomerData() {
    CustomerManager* people = CustomerManager::get();
    const RHDict data = RHDict::create();
    // Gives 1 to 100, and other figures grow from it: level 50 has built 250 to 2000, while level
    // 1 comes out at 0 after rounding down, and then has no earnings or time played either.
    const int level = static_cast<int>(100 * gxRandomFraction() + 1);
    data.setInt("customerLevel", level);
    const GxString* status = Player::get()->getStringStatusForLevel(level);
    data.setString("levelName", status ? GxLocalize(status->getText()) : "");
    data.setString("countryName", people->getRandomCountry()->getText());
    data.setString("name", people->generateRandomNameForCountry("USA", "male")->getText());
    data.setInt("reputation", static_cast<int>(level * (4 * gxRandomFraction() + 1) * 1000));
    const int built = static_cast<int>(level * level * (7 * gxRandomFraction() + 1) / 10);
    data.setInt("carBuiltTotal", built);
    data.setInt("moneyEarned", static_cast<int>(built * (250 * gxRandomFraction() + 500)));
    data.setInt("timePlayed", built * 125);
    data.setDouble("uniqueID", gxRandomFraction() * 6e10f);
    data.setDictionary("spriteDic", people->generateRandomCustomerDictionary());
    localCustomerData_ = data.data();
    isFemale_ = getCustomerSex() == "female";
}

bool Customer::enterStreet(GxDictionary* look, int shopIndex) {
    GxNode* street = Player::get()->getFrontRoomNode();
    shopIndex_ = shopIndex;
    shop_ = Player::get()->getCommercialShopLine()->at<CommercialShop>(shopIndex);
    GxSprite* picture = street && shop_ ? CustomerManager::get()->generateCustomerFrame(look) : nullptr;
    if (!picture)
        return false;

    DiskDataManager::addSpriteFramesWithEncryptedFile("customerZwoptex.plist");
    addSprite(this, "workerShadow.png", {0, -6}).scale(0.7f, 1).opacity(100).z(-1);
    // Comes before flipX, which turns the picture and the legs that are stored here.
    takePicture(picture);
    flipX();
    standAtEntry();
    setScale(2);
    street->addChild(this, static_cast<int>(500 - getPosition().y));
    scheduleUpdate();
    makeAppear();
    touchCapture_.capture();
    return true;
}

// The picture must have both legs as children under their tags. Their first positions are kept
// because steps and turns place them from there, so the offsets don't add up.
void Customer::takePicture(GxSprite* picture) {
    visual_ = addAt(this, picture, {0, 0}).anchor(0.5f, 0).z(2).get();
    const auto legOf = [picture](int tag) {
        auto* sprite = static_cast<GxSprite*>(picture->getChildByTag(tag));
        return Leg{sprite, sprite->getPosition()};
    };
    leg1_ = legOf(FigurePart::kLeftLeg);
    leg2_ = legOf(FigurePart::kRightLeg);
}

void Customer::standAtEntry() {
    const RHDict path = getLane().getDictionary("entryPath");
    const GxPoint start = path.getPoint("startPoint");
    // A random point between the path's ends, moved by the shop's place: 100 to 160 with a
    // fraction of 0.5 and the shop at 400 gives 530.
    const float x = start.x + gxRandomFraction() * (path.getPoint("endPoint").x - start.x) + shop_->getPosition().x;
    setPosition({x, start.y - gxRandomAround(path.getDouble("width") / 2)});
}

void Customer::killNow() {
    // Leaving the line, the shop and the parent may drop the last references, while this method
    // still needs the object.
    const GxPointer<Customer> keptAlive = this;
    leaveCustomerLine();
    if (shop_)
        shop_->removeCustomerFromFrozenChildren(this);
    if (getParent())
        removeFromParent();
    else
        cleanup(); // Its shop is out of view, and has taken it off the street.
}

void Customer::cleanup() {
    leaving_ = true;
    touchCapture_.release();
    GxNode::cleanup();
}

// Its picture

std::string Customer::getCustomerSex() const {
    const RHDict data = localCustomerData_;
    GX_ASSERT(data.hasDictionary("spriteDic"), "the customer has no look");
    return data.getDictionaryEx("spriteDic").getString("sex");
}

GxSprite* Customer::getCopyOfVisual() const {
    return CustomerManager::get()->finalizeCustomerFrame(visual_->getTexture(), /*withLegs*/ false, /*isMale*/ false);
}

GxSprite* Customer::getAFullCopyOfVisual() const {
    GxSprite* copy =
        CustomerManager::get()->finalizeCustomerFrame(visual_->getTexture(), /*withLegs*/ true, !isFemale_);
    copy->setAnchorPoint({0.5f, 0});
    return copy;
}

void Customer::refreshTexture() {
    gxLog("%s : %s", "refreshTexture", "Start Customer");
    CustomerManager* people = CustomerManager::get();
    // A zombie keeps no look in localCustomerData_, so it is given a new random one.
    people->reloadTexture(visual_, isZombie_ ? people->generateRandomZombie()
                                             : RHDict(localCustomerData_).getObject<GxDictionary>("spriteDic"));
}

// Turning and stepping

void Customer::flipX() {
    runAction(GxOrbit::create(0.3f, 180, -180));
    setZOrder(static_cast<int>(500 - getPosition().y));
    // The legs are sprites of their own, so they are mirrored and moved along with the body. With
    // stepPhase_ at 1, a mirrored male has them at -5 and -2 from their origins.
    const bool mirrored = !visual_->isFlipX();
    for (GxSprite* sprite :
         {visual_.data(), static_cast<GxSprite*>(leg1_.sprite), static_cast<GxSprite*>(leg2_.sprite)})
        sprite->setFlipX(mirrored);
    direction_ = mirrored;

    const GxPoint shift1{isFemale_ ? stepPhase_ - 9 : 2 * stepPhase_ - 7, 0};
    const GxPoint shift2{(isFemale_ ? -5 : -1) - stepPhase_, 0};
    leg1_.sprite->setPosition(mirrored ? leg1_.origin + shift1 : leg1_.origin);
    leg2_.sprite->setPosition(mirrored ? leg2_.origin + shift2 : leg2_.origin);
}

void Customer::setDirectionRight() {
    if (visual_->isFlipX())
        flipX();
}

void Customer::setDirectionLeft() {
    if (!visual_->isFlipX())
        flipX();
}

void Customer::callUpdateAnim(float interval) {
    // Without this, a second call would run two step cycles at once. The delay leads the sequence,
    // so the first step follows one interval after the call.
    stopActionByTag(kStepActionTag);
    GxAction* step = GxSequence::create({GxDelay::create(interval), GxCallFunc::create(this, &Customer::updateAnim)});
    runAction(GxRepeatForever::create(step), kStepActionTag);
}

void Customer::updateAnim() {
    // Alternates between 0 and 1. A mirrored male has his legs at -4 and -3 from their origins in
    // phase 0, and at -2 and -4 in phase 1.
    stepPhase_ = 1 - stepPhase_;
    const float stride = stepPhase_ * (isFemale_ ? 1.5f : 2);
    swingLeg(leg1_.sprite, leg1_.origin + GxPoint{stride - 4 * direction_, 0}, 35, 0.225f);
    swingLeg(leg2_.sprite, leg2_.origin + GxPoint{-stride / 2 - 3 * direction_, 0}, -35, 0.15f);
    visual_->runAction(GxJumpTo::create(0.3f, {0, 0}, -0.5f, 1));
    reorderZ();
}

void Customer::callStopAnim() {
    stopActionByTag(kStepActionTag);
    // The last step's leg actions may still be running, so the legs have to be stopped on their
    // own.
    resetLegPosition();
}

void Customer::resetLegPosition() {
    for (const Leg& leg : {leg1_, leg2_}) {
        leg.sprite->stopAllActions();
        leg.sprite->setRotation(0);
    }
}

// Being drawn

void Customer::reorderZ() {
    // A customer lower on the street is drawn in front: y 40 gives -40, which is above the -60 of
    // y 60.
    setZOrder(static_cast<int>(-getPosition().y));
}

float Customer::isOnScreen() const {
    constexpr float kJustInSight = 0.001f;
    if (!getParent())
        return 0;
    const float middle = screenSize().width / 2;
    const float distance = std::abs(getParent()->convertToWorldSpace(getPosition()).x - middle);
    // 1 in the middle and less towards the sides. With a middle of 160, a distance of 80 gives
    // 0.5. At 170 a picture 40 wide still counts as in sight, and the minimum keeps its result
    // apart from the 0 that means off the screen.
    return distance < middle + visual_->getContentSize().width / 2 ? std::max(1 - distance / middle, kJustInSight) : 0;
}

void Customer::visit(const GxTransform& parentToTarget) {
    // Skips only the drawing, of the customer and its children alike; its actions and updates go
    // on.
    if (isOnScreen() != 0)
        GxNode::visit(parentToTarget);
}

/*
 * Makes a reward icon and carries it through its wait. Both `init` methods choose a picture, and
 * `appear` puts it on the parent, starts the jump and enters it in the player's saved loot. From
 * then on a chain of actions on the picture is its clock, and `endWait` decides whether it waits
 * again, collects itself or fades. `cleanup` takes what is left of it out of the icon pool and the
 * save. Two scales multiply: the node grows to the final size, while the picture in it pops from 0
 * to 1.
 */
#include "factory/JumpingIcon.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxRandom.h"
#include "ext/GxAfter.h"
#include "ext/GxParticleEffects.h"
#include "ext/GxSpriteExt.h"
#include "factory/MainGameLayer.h"
#include "factory/TreasureChest.h"
#include "graphics/GxSpriteFrameCache.h"
#include "player/Player.h"
#include "products/PartRenderer.h"
#include "storage/DiskDataManager.h"
#include "ui/GuiInfo.h"

#include <algorithm>
#include <climits>

namespace {

// `setDeathSequence` uses it twice, once before the pulse and once after: 0.5 + 10 + 0.2 + 10
// makes 20.7 seconds until `endWait`.
constexpr int kUsualWaitSeconds = 10;
constexpr float kSecondsPerShuffle = 0.1f;
constexpr int kPictureTag = 100;

struct Look {
    int kind;
    int leastAmount;
    const char* picture; // Null for the parts of a product, which the edition draws.
    float scale;
    const char* sound;
};

// The smallest int, so that `amount_ >= leastAmount` holds for whatever amount.
constexpr int kAny = INT_MIN;
constexpr const char* kPling = "retroXpSound.mp3";
constexpr const char* kArpeggio = "itemSlotArpegio.mp3";
constexpr const char* kDitty = "slotMachineMusicalDitty06.mp3";

/// The first that fits counts.
constexpr Look kLooks[] = {
    {JumpingIcon::kCoins, 100, "coinsPile.png", 0.5f, nullptr},
    {JumpingIcon::kCoins, kAny, "JumpingCoin.png", 1, nullptr},
    {JumpingIcon::kXp, kAny, "JumpingXP.png", 1, kPling},
    {JumpingIcon::kDonuts, 10, "donutsBox.png", 0.5f, kPling},
    {JumpingIcon::kDonuts, kAny, "JumpingDonuts.png", 1, kPling},
    {JumpingIcon::kMysteryCard, kAny, "jumpingMysteryCard.png", 1, kPling},
    {JumpingIcon::kBooster, kAny, "redPotion.png", 1, kArpeggio},
    {JumpingIcon::kSkill, kAny, "blueCrystal.png", 1, kArpeggio},
    {JumpingIcon::kCash, 10, "fatPileOfCash.png", 0.5f, kPling},
    {JumpingIcon::kCash, kAny, "smallStackOfCash.png", 0.4f, kPling}, // The picture is sized for the store.
    {JumpingIcon::kMessage, kAny, "mailIcon.png", 2, kArpeggio},
    {JumpingIcon::kFuel, kAny, "fuelBottle.png", 0.5f, kPling},
    {JumpingIcon::kGoldenCard, kAny, "jumpingMysteryCardGold.png", 1, kPling},
    {JumpingIcon::kEnginePart, kAny, nullptr, 1, kDitty},
    {JumpingIcon::kFramePart, kAny, nullptr, 1, kDitty},
    {JumpingIcon::kPanelPart, kAny, nullptr, 1, kDitty},
    {JumpingIcon::kWheelsPart, kAny, nullptr, 1, kDitty},
    {JumpingIcon::kZombieChicken, kAny, "zombieChicken.png", 1, "zombieSound.mp3"},
};

// These flicker past while the icon waits. They don't foretell the item, which `grantReward` has
// drawn at random on collecting.
constexpr const char* kBoosterFrames[] = {
    "redPotion.png",     "bluePotion.png",   "orangePotion.png", "greenPotion.png",  "rainbowPotion.png",
    "yellowPotion.png",  "purplePotion.png", "pinkPotion.png",   "blueMushroom.png", "redMushroom.png",
    "greenMushroom.png", "energyDrink.png",  "donutFrog.png",    "doubleDonuts.png", "chocolateDonuts.png",
    "fries.png",         "greenFrog.png"};
constexpr const char* kSkillFrames[] = {"blueCrystal.png",    "blueCrystal2.png",   "blueCrystal3.png",
                                        "greenCrystal.png",   "greenCrystal2.png",  "greenCrystal3.png",
                                        "orangeCrystal3.png", "orangeCrystal2.png", "orangeCrystal.png",
                                        "purpleCrystal.png",  "purpleCrystal2.png", "purpleCrystal3.png"};

bool isInFactory(const GxNode* node) {
    const GxNode* factory = Player::get()->getMainGameLayer();
    // Climbs the parents until it meets the factory or runs out of them. Null at the end means
    // that the node lies elsewhere, or that there is no factory.
    while (node && node != factory)
        node = node->getParent();
    return node;
}

GxAction* popIn() {
    return GxEase::elasticOut(GxScaleTo::create(0.5f, 1));
}

} // namespace

JumpingIcon* JumpingIcon::create(GxNode* parent, GxPoint origin, int kind, int amount, float heightOffset,
                                 bool deferWhilePopup) {
    return gxCreate<JumpingIcon>(parent, origin, kind, amount, heightOffset, deferWhilePopup, nullptr, false);
}

RewardObjectInterface* JumpingIcon::create(GxNode* parent, GxPoint origin, int kind, int amount, float heightOffset,
                                           GxDictionary* data, bool silent) {
    if (kind == kChest)
        return TreasureChest::create(data, parent, origin);
    return gxCreate<JumpingIcon>(parent, origin, kind, amount, heightOffset, false, data, silent);
}

JumpingIcon* JumpingIcon::create(GxNode* parent, GxPoint origin, const std::string& imageName, double scale,
                                 GxDictionary* consequence, const std::string& labelText) {
    return gxCreate<JumpingIcon>(parent, origin, imageName, scale, consequence, labelText);
}

bool JumpingIcon::init(GxNode* parent, GxPoint origin, int kind, int amount, float heightOffset, bool deferWhilePopup,
                       GxDictionary* data, bool silent) {
    kind_ = kind;
    amount_ = amount;
    data_ = data ? data : RHDict::create();
    origin_ = origin;
    heightOffset_ = heightOffset;
    // The kind and the amount must be set by now, since `makePicture` reads them. Without a parent
    // it isn't called, so an icon that fails for that reason makes no sound.
    GxSprite* picture = parent ? makePicture(silent) : nullptr;
    if (!picture)
        return false;

    if (kind == kBooster)
        schedule(&JumpingIcon::animatePotion, kSecondsPerShuffle);
    else if (kind == kSkill)
        schedule(&JumpingIcon::animateSkill, kSecondsPerShuffle);
    else if (kind == kMessage)
        Player::get()->makeIsNewLabelForSprite(picture, "top", 1);
    else if (kind == kEnginePart && !silent)
        picture->addChild(GxParticleSparkles::create(), 10);
    if (Player::get()->isRunningTutorial())
        Player::get()->makeRotatingStarsForSprite(picture);

    appear(parent, picture);
    if (deferWhilePopup) {
        // `appear` has left the picture at scale 0, and the wait that would pop it in may be put
        // off by a popup. So it pops in on its own here.
        picture->runAction(popIn());
        setDeathSequenceIfPossible(kUsualWaitSeconds);
    } else {
        setDeathSequence(kUsualWaitSeconds);
    }
    return true;
}

bool JumpingIcon::init(GxNode* parent, GxPoint origin, const std::string& imageName, double scale,
                       GxDictionary* consequence, const std::string& labelText) {
    if (!parent)
        return false;
    kind_ = kNamed;
    data_ = consequence;
    imageName_ = imageName;
    labelText_ = labelText;
    origin_ = origin;
    heightOffset_ = 10;
    finalScale_ = static_cast<float>(scale);
    // An image that isn't on the disk is queued for loading, and `itemSymbol.png` is shown in its
    // place.
    const bool isAvailable = DiskDataManager::isFileAvailable(imageName);
    if (!isAvailable && !imageName.empty())
        Player::get()->addImageToLoadingQue(imageName);
    appear(parent, Player::get()->getOnlineSprite(isAvailable ? imageName : "itemSymbol.png"));
    setDeathSequence(kUsualWaitSeconds);
    return true;
}

GxSprite* JumpingIcon::makePicture(bool silent) {
    // 100 coins get the pile and 99 the single coin, because the table lists the larger amount
    // first.
    const Look* look = std::find_if(std::begin(kLooks), std::end(kLooks), [this](const Look& candidate) {
        return candidate.kind == kind_ && amount_ >= candidate.leastAmount;
    });
    if (look == std::end(kLooks)) {
        gxLogOnce("JumpingIcon: %i is no kind of reward", kind_);
        return nullptr;
    }
    finalScale_ = look->scale;
    if (look->sound && !silent)
        GxAudio::get()->playEffect(look->sound);
    return look->picture ? GxSprite::create(look->picture) : PartRenderer::get()->getSpriteByPartIndex(kind_, amount_);
}

// The order matters: `isInFactory` climbs the parents, so the icon must have been added by then,
// and `comeByItself` writes into `saved_`, so that must have been filled by `describe`.
void JumpingIcon::appear(GxNode* parent, GxSprite* picture) {
    sprite_ = GxSpriteExt::useAliasTexParams(picture);
    setPosition(origin_ + GxPoint{0, heightOffset_});
    addChild(picture, 40, kPictureTag);
    parent->addChild(this, 500);
    GxSprite* shadow = GxSpriteExt::makeShadowSprite(picture);
    shadow->setPosition({-4, -4});
    shadow->setOpacity(60);
    setJumpSequence();

    Player* player = Player::get();
    if (player->useVertexZ())
        setVertexZ(15);
    // `gatherAllOtherRewardTowardFinger` walks this pool, so icons on other parents aren't pulled.
    if (parent == player->getRavo())
        player->getAllJumpIconPool()->addObject(this);
    saved_ = describe();
    // Elsewhere he would take it along on leaving. If the game ends there, it lies in the factory next time.
    if (!isInFactory(this))
        comeByItself();
    player->getLootToPickUp()->addObject(saved_.data());
    player->setShallSavePlayerData(true);
}

GxDictionary* JumpingIcon::describe() const {
    const RHDict loot = RHDict::create();
    // A named reward is known by its image and consequence, the others by kind and amount. Their
    // scale isn't written, since `makePicture` finds it again from these.
    if (kind_ == kNamed) {
        loot.setDictionary("consequence", data_);
        loot.setString("gfx", imageName_);
        loot.setDouble("scale", finalScale_);
        loot.setString("lootText", labelText_);
    } else {
        loot.setInt("lootItem", kind_);
        loot.setInt("rewardValue", amount_);
        loot.setDictionary("payLoad", data_);
        loot.setBool("silent", true); // It has been heard.
    }
    return loot.data();
}

void JumpingIcon::leaveSave() {
    Player* player = Player::get();
    if (!player || saved_.isNull())
        return;
    player->getLootToPickUp()->removeObject(saved_.data());
    player->setShallSavePlayerData(true);
    // Now a second call does nothing; `collectNow` and `cleanup` both come here.
    saved_ = nullptr;
}

void JumpingIcon::waitForPlayer(const RHDict& saved) {
    saved_.copyKeysFromDict({kComesByItself}, saved);
    // Stops the wait that `init` started, and with it the pop-in, which is therefore run anew. The
    // new wait begins when no popup is open.
    sprite_->stopAllActions();
    sprite_->runAction(popIn());
    setDeathSequenceIfPossible(kUsualWaitSeconds);
}

void JumpingIcon::comeByItself() {
    saved_.setBool(kComesByItself, true);
}

void JumpingIcon::multiplyFinalScale(float factor) {
    finalScale_ *= factor;
    // This puts the picture back to scale 0 and doesn't raise it again. That is left to the pop-in
    // of the wait, so the factor has to be set soon after creation, before the pop-in is over.
    setJumpSequence();
}

void JumpingIcon::setJumpSequence() {
    if (!sprite_)
        return;
    sprite_->setScale(0);
    runAction(GxEase::elasticOut(GxScaleTo::create(0.65f, finalScale_)));
    GxAction* fall = heightOffset_ != 0 ? GxJumpTo::create(0.5f, origin_, 20, 2) : nullptr;
    runAction(GxSequence::create({fall, GxJumpBy::create(1, {-gxRandomAround(20), -25}, 20, 2)}));
}

void JumpingIcon::setDeathSequence(int seconds) {
    if (!sprite_)
        return;
    // Runs on the picture, not on the icon, so stopping the picture's actions ends the wait and
    // leaves the jump alone.
    sprite_->runAction(GxSequence::create({popIn(), GxDelay::create(seconds), GxScaleTo::create(0.1f, 1.2f),
                                           GxScaleTo::create(0.1f, 1), GxDelay::create(seconds),
                                           GxCallFunc::create(this, &JumpingIcon::endWait)}));
}

void JumpingIcon::endWait() {
    // This question comes first: in the factory even a reward that comes by itself waits until no
    // window lies over it. On another screen the wait isn't prolonged.
    if (isInFactory(this) && !GuiInfo::isOnGuiLevel(0))
        return setDeathSequenceIfPossible(kUsualWaitSeconds); // A window lies over it.
    if (saved_.getBool(kComesByItself))
        return collectNow();
    // A touch during this second still collects it, since `collected_` isn't set.
    sprite_->runAction(GxSequence::create({GxFadeOut::create(1), GxCallFunc::create(this, &JumpingIcon::eraseObject)}));
}

// Asks once a second until no window is open, and only then starts the clock.
void JumpingIcon::setDeathSequenceIfPossible(int seconds) {
    if (GuiInfo::isOnGuiLevel(0))
        setDeathSequence(seconds);
    else
        gxAfter(this, 1, [this, seconds] { setDeathSequenceIfPossible(seconds); });
}

void JumpingIcon::animatePotion() {
    showFrame(kBoosterFrames[gxRandomBelow(std::size(kBoosterFrames))]);
}

void JumpingIcon::animateSkill() {
    showFrame(kSkillFrames[gxRandomBelow(std::size(kSkillFrames))]);
}

void JumpingIcon::showFrame(const char* name) {
    GxSpriteFrame* frame = GxSpriteFrameCache::get()->spriteFrameByName(name);
    sprite_->setDisplayFrame(frame);
    // The shadow is a sprite of its own and would otherwise keep the old outline.
    static_cast<GxSprite*>(sprite_->getChildByTag(GxSpriteExt::kShadowTag))->setDisplayFrame(frame);
}

void JumpingIcon::eraseObject() {
    removeFromParent();
}

void JumpingIcon::onEnter() {
    RewardObjectInterface::onEnter();
    touchCapture_.capture();
}

void JumpingIcon::onExit() {
    touchCapture_.release();
    RewardObjectInterface::onExit();
}

void JumpingIcon::cleanup() {
    // The pool may hold the last reference, so this one keeps the icon alive until the end of the
    // method.
    const GxPointer<JumpingIcon> keptAlive = this;
    // With no picture, `collectNow`, `setJumpSequence` and `setDeathSequence` return at once.
    sprite_ = nullptr;
    Player::get()->getAllJumpIconPool()->removeObject(this);
    leaveSave();
    RewardObjectInterface::cleanup();
}

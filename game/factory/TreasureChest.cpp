/*
 * Brings a chest into the scene and watches its time. Both ways of creating one lead to
 * initForDic, which draws the chest, adds it to its parent, reads its numbers and starts the
 * arrival jump. Only when that is over does startTimer make it active, and from then on
 * refreshTimer checks each second whether the time has run out. chestData_ holds the description
 * and the progress together, so saveToDictionary can write it out in the form that create reads
 * back.
 */
#include "factory/TreasureChest.h"

#include "actions/GxActions.h"
#include "base/GxNumbers.h"
#include "base/GxRandom.h"
#include "base/GxText.h"
#include "customers/CustomerManager.h"
#include "events/EventManager.h"
#include "ext/GxAfter.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "ext/GxParticleEffects.h"
#include "ext/RHArray.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"
#include "ui/Flourishes.h"
#include "ui/Layout.h"

#include <algorithm>

namespace {

constexpr const char* kUsualPicture = "chest1.png";
constexpr const char* kStartKey = "startDate";
// As long as the two jumps in setJumpSequence together, 0.5 + 1 seconds. Change them together, or
// the countdown is placed while the chest still moves.
constexpr float kArrivalSeconds = 1.5f;

/// The usual picture stands in for one that has yet to be downloaded.
std::string choosePicture(const std::string& wanted) {
    if (DiskDataManager::isFileAvailable(wanted))
        return wanted;
    // An empty name asks for no picture, so there is nothing to download.
    if (!wanted.empty())
        Player::get()->addImageToLoadingQue(wanted);
    return kUsualPicture;
}

} // namespace

TreasureChest* TreasureChest::create(int kind, GxNode* parent, GxPoint position) {
    return gxCreate<TreasureChest>(kind, parent, position);
}

TreasureChest* TreasureChest::create(GxDictionary* chest, GxNode* parent, GxPoint position) {
    const RHDict description = chest;
    auto* made = gxAutorelease(new TreasureChest());
    return made->initForDic(description.getDictionary("chestData"), description.getString("Gfx"), parent, position)
               ? made
               : nullptr;
}

bool TreasureChest::init(int kind, GxNode* parent, GxPoint position) {
    // Kind 1 is entry 0 of the pool.
    const RHDict description =
        DiskDataManager::get()->getTreasureData().getArrayEx("ChestPool").getDictionaryAt(kind - 1);
    return initForDic(description.getDictionary("chestData"), description.getString("Gfx"), parent, position);
}

bool TreasureChest::initForDic(GxDictionary* parameters, const std::string& picture, GxNode* parent, GxPoint position) {
    if (!parent || !parameters)
        return false;
    // Start date, progress and remaining items are written into this dictionary later, so the
    // caller's must not be shared.
    chestData_ = RHDict(parameters).copy();
    creationPoint_ = position;
    drawChest(choosePicture(picture));
    // Lower chests are drawn in front: y = 100 gives -200, while y = 40 gives -80.
    addAt(parent, this, position).z(gxSaturatedInt(-2 * position.y));
    touchCapture_.capture();
    initData();
    Player::get()->addChestToSave(this);
    setJumpSequence();
    return true;
}

void TreasureChest::drawChest(const std::string& picture) {
    gxLog("chestFile %s", picture.c_str());
    pictureName_ = picture;
    GxSprite* sprite = GxSprite::create(DiskDataManager::getFullPathForFile(picture));
    // Without a usable picture a plain square takes its place, so picture_ can still carry the
    // actions and effects.
    if (!sprite)
        sprite = GxSprite::createOrEmpty("whiteSquare.png", {0, 0, 50, 50});
    DiskDataManager::addSpriteFramesWithEncryptedFile("robotSpriteZwoptex.plist");
    addSprite(this, "robotShadow.png", {0, 0}).opacity(120);
    picture_ = addAt(this, GxSpriteExt::useAliasTexParams(sprite), {0, 0}).scale(0.75f).anchor(0.5f, 0).z(500).shadow();
}

void TreasureChest::initData() {
    currentPoints_ = chestData_.getDouble("currentWorkingPoint");
    requiredPoints_ = chestData_.getDouble("wp");
    // A new chest has no start date and takes the current time. A restored one keeps its old date,
    // so its time also runs while the game is closed.
    startDate_ = chestData_.getDouble(kStartKey, PlatformInterface::getCurrentTime());
    chestData_.setDouble(kStartKey, startDate_);
    length_ = chestData_.getDouble("lengthInSeconds");
    GameManager::get()->logGameEvent("CHESTSPAWNED");
}

void TreasureChest::moveStart(double seconds) {
    // refreshTimer reads the member and saving reads the dictionary, so both have to move
    // together.
    startDate_ += seconds;
    chestData_.setDouble(kStartKey, startDate_);
}

void TreasureChest::setJumpSequence() {
    setScale(0);
    runAction(GxEase::elasticOut(GxScaleTo::create(0.65f, 1)));
    // The second jump ends 25 below creationPoint_ and a little to the side. creationPoint_ is
    // what gets saved, so a chest does not wander further with each load.
    runAction(GxSequence::create(
        {GxJumpTo::create(0.5f, creationPoint_, 20, 2), GxJumpBy::create(1, {-gxRandomAround(20), -25}, 20, 2)}));
    gxAfter(this, kArrivalSeconds, &TreasureChest::startTimer);

    GxParticleSystem* trail = addAt(picture_, GxParticleSparklesTrail::create(100), centered()).scale(3).z(10);
    trail->settings().startColor.value = {1, 1, 0, 1};
    trail->settings().startSize.value = 32;
    GxParticleSystem* burst = GxParticleSparkles::create();
    burst->setTexture(trail->getTexture());
    picture_->addChild(burst, 10);
}

void TreasureChest::startTimer() {
    if (finished_)
        return;
    if (chestData_.getBool(kOpenKey))
        return openSucceed(); // The game ended while it gave out its items.
    // A length of zero means no countdown, and such a chest does not expire.
    if (length_ > 0)
        schedule(&TreasureChest::refreshTimer, 1);
    active_ = true;

    // The bubble counts the random items plus the guaranteed ones meant for this user: 3 items and
    // two guaranteed ones, of which one applies, make 4.
    int items = chestData_.getInt("nbOfItems");
    for (GxDictionary* loot : GxForeach<GxDictionary>(chestData_.getArray("guaranteedLoot")))
        items = gxSaturatedSum(items, EventManager::get()->isDataForCurrentUser(loot));
    const std::string text = gxFormatText(GxLocalize("msg_treasure_chest_cool_items"), items);
    if (GxSprite* bubble = CustomerManager::get()->getBubbleContentForText(text, picture_)) {
        bubble->setPosition({0.15f * picture_->getContentSize().width, 80});
        bubble->setScale(0.75f);
    }
}

void TreasureChest::refreshTimer() {
    const std::string timeLeft = Player::get()->getLocalizedStringForStartDate(startDate_, length_);
    // An empty text means that no time is left.
    if (timeLeft.empty())
        return openFail();
    if (!countdown_) {
        const GxPoint place = getPosition() + chestData_.getPoint("timerOffset") + GxPoint{0, 50};
        countdown_ = addEdgedLabel(getParent(), " ", 16, place).scale(0.5f).color({255, 180, 60}).z(1000);
    }
    countdown_->setString(timeLeft);
}

void TreasureChest::saveToDictionary(GxDictionary* out) const {
    // A chest that closed the game halfway through its items is still saved: with 3 of 5 left,
    // startTimer opens it again next time and those 3 come out.
    const bool stillGives = chestData_.getBool(kOpenKey) && chestData_.getInt("nbOfItems") > 0;
    if (finished_ && !stillGives)
        return;
    const RHDict chest = RHDict::create();
    chest.setDictionary("chestData", chestData_);
    chest.setString("Gfx", pictureName_);
    RHDict(out).setPoint("position", creationPoint_);
    RHDict(out).setDictionary("chestDic", chest);
}

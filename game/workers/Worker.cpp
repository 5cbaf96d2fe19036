/*
 * Brings a worker to life from a new or a saved record, and handles his presence on the scene:
 * drawing order, touches, rest, removal, pictures and sound. `init` settles the record first,
 * since the figure is drawn from the look in it, and only then places him, enters him in the
 * roster and works out his stats. On each frame `update` and `visit` derive depth and touch
 * priority from his height on the floor. `isRest_` keeps him in the roster but undrawn and out of
 * reach of touches.
 */
#include "workers/Worker.h"

#include "audio/GxAudio.h"
#include "base/GxNumbers.h"
#include "base/GxRandom.h"
#include "base/GxString.h"
#include "customers/FigureParts.h"
#include "ext/RHArray.h"
#include "player/Player.h"
#include "ui/GuiInfo.h"
#include "ui/Layout.h"
#include "workers/WorkerFigure.h"
#include "workers/WorkerManager.h"
#include "workers/WorkerRules.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float kSecondsBetweenRedraws = 3;
constexpr float kSecondsBetweenEffectChecks = 1;
/// Beyond the sides of the screen by this much, not even a giant or his speech bubble reaches into it.
constexpr float kDrawingMargin = 120;

struct Name {
    std::string plain, reference;
};

// One index serves both lists, so the names and their localized references must stand in the same
// order and number.
Name drawName(const std::string& sex) {
    const RHDict data = WorkerManager::get()->getAllWorkerData();
    const RHArray names = data.getDictionaryEx("Name").getArray(sex);
    const RHArray references = data.getLocalizedDictionaryEx("Name").getArray(sex);
    const auto index = static_cast<int>(gxRandomBelow(names.count()));
    return {names.getStringAt(index)->getText(), references.getStringAt(index)->getText()};
}

// The worker line has one row of records for each model. The row may be null, which `createRecord`
// checks before adding to it.
RHArray savedRecordsOf(int modelIndex) {
    return RHArray(Player::get()->getWorkerLine()).getArrayAt(modelIndex);
}

float distanceFromScreenCenter(const GxNode& node) {
    const GxNode* parent = node.getParent();
    const GxPoint position = parent ? parent->convertToWorldSpace(node.getPosition()) : node.getPosition();
    return std::abs(position.x - screenSize().width / 2);
}

} // namespace

Worker* Worker::create(int modelIndex, GxPoint position, bool fromSavedData) {
    WorkerManager* manager = WorkerManager::get();
    // A saved worker has his look in his record, so none is drawn for him.
    GxDictionary* look =
        fromSavedData ? nullptr : manager->getARandomWorkerDicForRace(manager->getRaceOfWorkerModel(modelIndex));
    return createWithSprite(modelIndex, position, fromSavedData, look);
}

Worker* Worker::createWithSprite(int modelIndex, GxPoint position, bool fromSavedData, GxDictionary* figure) {
    return createWithModel(modelIndex, position, fromSavedData, figure, false);
}

Worker* Worker::createWithWorkerData(int modelIndex, GxPoint position, bool fromSavedData, GxDictionary* data) {
    return createWithModel(modelIndex, position, fromSavedData, data, false);
}

// What `data` means depends on the flags: the look of a new worker, or the record of a saved
// fighter. For a saved worker of the floor it is ignored, and `init` goes to the worker line.
Worker* Worker::createWithModel(int modelIndex, GxPoint position, bool fromSavedData, GxDictionary* data,
                                bool isBattleWorker) {
    return gxCreate<Worker>(modelIndex, position, fromSavedData, data, isBattleWorker);
}

Worker::Worker() = default;

// Defined here, where `WorkerFigure` is a complete type; the header only declares it, and
// `unique_ptr` can't delete it there.
Worker::~Worker() = default;

bool Worker::init(int modelIndex, GxPoint position, bool fromSavedData, GxDictionary* data, bool isBattleWorker) {
    Player* player = Player::get();
    isBattleWorker_ = isBattleWorker;
    workerModelIndex_ = modelIndex;
    workerLevelData_ = GxArray::createWithArray(RHDict(WorkerManager::get()->getAllWorkerData()).getArray("Level"));
    if (!fromSavedData)
        createRecord(data);
    else if (!takeRecord(isBattleWorker ? data
                                        : savedRecordsOf(modelIndex).getDictionaryAt(player->getWorkerCreationIndex())))
        return false;

    const RHDict look = record().getDictionary("spriteDic");
    GxSprite* drawn = WorkerManager::get()->generateWorkerSpriteForDic(look);
    if (!drawn)
        return false;
    figure_ = std::make_unique<WorkerFigure>(this, drawn, look, isBattleWorker);
    // Pictures still being downloaded are looked for every three seconds, until `refreshSprite`
    // finds them complete and ends the schedule.
    if (!isAllDataAvailable())
        schedule(&Worker::refreshSprite, kSecondsBetweenRedraws);
    // This place lasts only for a saved worker. `throwIn` moves a new one to the left edge.
    setPosition(position + GxPoint(0, -15));
    scheduleUpdate();

    if (!isBattleWorker)
        player->getWorkerPool()->addObject(this);
    // Counted after he has joined, so the first worker gets 1. A fighter doesn't join and gets the
    // size of the roster as it is.
    workerIndex_ = static_cast<int>(player->getWorkerPool()->count());
    if (!fromSavedData)
        throwIn();
    else if (!isBattleWorker)
        setIdleSequence();
    getCurrentGDValue();
    takeSizeOfEffects();
    schedule(&Worker::updateCurrentModificator, kSecondsBetweenEffectChecks);
    // Comes last, because resting sets the scale to 0 and stops the actions that the idle sequence
    // has begun.
    if (!isBattleWorker && record().getBool("isRest"))
        setToRest();
    return true;
}

RHDict Worker::record() const {
    return workerData_;
}

RHDict Worker::model() const {
    return record().getDictionary("workerModelData");
}

void Worker::createRecord(GxDictionary* randomLook) {
    const RHDict model = RHDict(WorkerManager::get()->getAllWorkerData()).getWorkerDictionary(workerModelIndex_);
    // A model with a character index has a fixed look; the random one serves the others.
    const RHDict look = model.hasObject("characterIndex")
                            ? WorkerManager::get()->getWorkerDicForCharacterIndex(model.getInt("characterIndex"))
                            : randomLook;
    // A look that brings its own name keeps it, and only otherwise is a name drawn.
    const Name name = look.hasObject("name") ? Name{look.getString("name"), look.getLocalizedReference("name")}
                                             : drawName(RHDict(randomLook).getString("sex"));
    name_ = name.plain;
    workerData_ = RHDict::create();
    workerModificator_ = GxArray::create();

    const RHDict record = workerData_;
    record.setString("name", name.plain);
    record.setString("localizedName", name.reference);
    record.setInt("workerIndex", 0);
    record.setInt("level", 1);
    record.setInt("curXp", 0);
    record.setInt("rarity", model.getInt("rarity"));
    record.setString("WorkerModel", model.getString("Name"));
    record.setString("localizedWorkerModel", model.getLocalizedReference("Name"));
    record.setDictionary("workerModelData", model);
    record.setArray("workerModificator", workerModificator_);
    initStamina();
    record.setDictionary("spriteDic", look);

    // A fighter's record stays out of the worker line, so it isn't saved with the player's
    // employees.
    if (isBattleWorker_)
        return;
    // The first worker of a model may find no row. It is fetched anew below, after the update, as
    // the null one couldn't take his record.
    if (savedRecordsOf(workerModelIndex_).isNull())
        Player::get()->updateWorkerLine();
    savedRecordsOf(workerModelIndex_).addObject(workerData_);
    Player::get()->setShallSaveWorkerData(true);
}

bool Worker::takeRecord(GxDictionary* saved) {
    workerData_ = saved;
    name_ = record().getString("name");
    curXp_ = record().getInt("curXp");
    stamina_ = static_cast<float>(record().getInt("curStamina"));
    workerModificator_ = record().getArray("workerModificator");
    if (!isBattleWorker_)
        record().setArray("workerModificator", workerModificator_); // Or his effects wouldn't be saved.
    // False when there was no record, upon which `init` gives up.
    return saved;
}

void Worker::throwIn() {
    const Player* player = Player::get();
    const float cameraX = player->getCameraNode() ? player->getCameraNode()->getPosition().x : 0;
    // With an offset of 0 and the camera at -200 the edge is at 100. On a screen 480 wide he then
    // lands between 190 and 250, a quarter of the width further in, give or take 30.
    const float leftEdge = (-player->getRavoOffSetX() - cameraX) / 2;
    setPosition({leftEdge, 35});
    MakeWorkerThrow({leftEdge + screenSize().width / 4 + randomBetween(-30, 30), -45});
}

void Worker::onEnter() {
    GxNode::onEnter();
    if (!isRest_)
        touchCapture_.capture(touchPriority(), true);
}

void Worker::onExit() {
    GxNode::onExit();
    if (isDragged_ || ownsTouch_)
        dropOnGround(); // The finger's end won't reach him.
    // Otherwise the manager would go on naming a worker who has left the scene as the clicked one.
    if (WorkerManager::get()->getWorkerClicked() == this)
        WorkerManager::get()->setWorkerClicked(nullptr);
    ownsTouch_ = false;
    touchCapture_.release();
}

// Who stands lower on the floor is drawn in front, and asked first about a touch.

void Worker::update(float seconds) {
    // At a height of -45 the order is 90, at -60 it is 120, so the lower one covers the other.
    setZOrder(gxSaturatedInt(-2 * getPosition().y));
    age_ += seconds;
}

int Worker::touchPriority() const {
    // The lower number is asked first: 15 at a height of -45, but 0 at -60.
    return gxSaturatedInt(getPosition().y + 60);
}

void Worker::visit(const GxTransform& parentToTarget) {
    // Leaving before the capture below matters too: it would give a resting worker back the
    // touches that `setToRest` released.
    if (isRest_)
        return;
    // Registering anew would take away a touch that he holds.
    if (isRunning() && !ownsTouch_ && touchPriority() != touchCapture_.getPriority())
        touchCapture_.capture(touchPriority(), true);
    // On a screen 480 wide he is drawn up to 360 from the middle. Fighters are drawn wherever they
    // stand.
    if (isBattleWorker_ || distanceFromScreenCenter(*this) < screenSize().width / 2 + kDrawingMargin)
        GxNode::visit(parentToTarget);
}

void Worker::killWorker() {
    // The parent may hold the last reference, and `removeFromParent` would then delete him in the
    // middle of this method.
    const GxPointer<Worker> keptAlive = this;
    leaveTarget();
    removeDonutAlerts();
    // The player would otherwise stay in manipulation, with nobody left to drop.
    if (isDragged_)
        Player::get()->setInManipulation(false);
    touchCapture_.release();
    cleanup();
    removeFromParent();
}

void Worker::setToRest() {
    // Sets only the member. `init` reads "isRest" from the record, which is the manager's part to
    // write.
    isRest_ = true;
    setScale(0);
    leaveTarget();
    removeDonutAlerts();
    touchCapture_.release();
    stopAllActions();
    Player::get()->setShallSaveWorkerData(true);
}

void Worker::setBackToWork() {
    isRest_ = false;
    setScale(1);
    // The scale of 1 undoes the 0 of the rest; this then restores the size that items have given
    // him.
    resize();
    touchCapture_.capture(touchPriority(), true);
    // Rest gives no stamina back, so a hungry worker needs the donut alert again that `setToRest`
    // removed, instead of a stroll.
    if (curState_ == kHungry) {
        saveStamina();
        setDonutAlert();
    } else {
        setIdleSequence();
    }
    Player::get()->setShallSaveWorkerData(true);
}

GxSprite* Worker::getStaticSprite() {
    // A copy, so that the close-up flag doesn't end up in the record and its save.
    const RHDict look = record().getDictionaryEx("spriteDic").copy();
    look.setBool("closeUp", targetScale_ > 1);
    GxSprite* picture = WorkerManager::get()->generateWorkerSpriteForDic(look);
    // The hammer hangs on the left arm, so the arm has to be found first. Scale 0 hides it without
    // taking it out of the figure.
    if (picture)
        WorkerFigure::Part(WorkerFigure::Part(picture, FigurePart::kLeftArm).sprite, FigurePart::kHammer)->setScale(0);
    return picture;
}

void Worker::refreshTexture() {
    gxLog("%s : %s", "refreshTexture", "Start Worker");
    refreshSprite();
}

bool Worker::isAllDataAvailable() const {
    return WorkerManager::get()->isAllDataAvailable(record());
}

// Builds a throwaway figure and takes over its pictures, so `figure_` itself stays in place. When
// none can be drawn, he keeps the old ones and the schedule may try again.
void Worker::refreshSprite() {
    if (GxSprite* picture = getStaticSprite()) {
        figure_->takePicturesOf(picture);
        picture->cleanup();
    }
    if (isAllDataAvailable())
        unschedule(&Worker::refreshSprite);
}

float Worker::isOnScreen() const {
    // On a screen 480 wide, a worker 120 from the middle gives 1 - 120 / 240 = 0.5. Beyond the
    // sides the difference is negative and is cut off at 0.
    return std::max(0.0f, 1 - distanceFromScreenCenter(*this) / (screenSize().width / 2));
}

void Worker::playSound(const std::string& file) const {
    // The loudest is 0.75, in the middle; a nearness of 0.5 gives 0.375.
    if (const float nearness = isOnScreen(); nearness > 0 && GuiInfo::isOnGuiLevel(0))
        GxAudio::get()->playEffect(file, false, 1, 0.5f, 0.75f * nearness);
}

void Worker::setShadowVisible(bool visible) {
    // This and the getters below need the figure, which exists only once `init` has drawn him.
    figure_->shadow->setVisible(visible);
}

GxSprite* Worker::getWorkerSprite() const {
    return figure_->body;
}

GxSprite* Worker::getLeftArmSprite() const {
    return figure_->leftArm.sprite;
}

GxSprite* Worker::getRightArmSprite() const {
    return figure_->rightArm.sprite;
}

GxSprite* Worker::getHelmetSprite() const {
    return figure_->helmet.sprite;
}

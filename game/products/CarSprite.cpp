/*
 * Builds the node tree of a product and its platform, fills it with the part sprites of the chosen
 * model and puts it back after a game load. initSprite makes the fixed nodes and has to come
 * first, since the methods that show or move anything reach through masterNode_, carNode_ and
 * lowerRobotNode_. loadCarSprite then reads the model data, caches its frames and adds one hidden
 * sprite per part, tagged with the building step that mounts it. By that tag the assembly steps
 * and the restore methods find a part again. The static functions at the end serve drawing a
 * product into a texture.
 */
#include "products/Car.h"

#include "actions/GxActions.h"
#include "base/GxText.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "ext/GxSpriteExt.h"
#include "ext/RHArray.h"
#include "factory/MainGameLayer.h"
#include "graphics/GxImage.h"
#include "graphics/GxLayerColor.h"
#include "graphics/GxRenderTexture.h"
#include "graphics/GxSpriteFrameCache.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "products/CarParts.h"
#include "products/CarRenderer.h"
#include "research/ResearchManager.h"
#include "scene/GxDirector.h"
#include "storage/DiskDataManager.h"
#include "ui/Flourishes.h"
#include "ui/Layout.h"

using namespace CarParts;

namespace {

constexpr int kCarNodeTag = 777;
constexpr int kMasterNodeTag = 900;
constexpr float kSelectLabelScale = 0.5f;
constexpr GxPoint kLowerRobotPosition{0, -20};

/// A model's "PartsOrder" ranks the parts that it names.
int zOrderOf(const Part& part, const RHArray& order) {
    // The exhaust is looked up under a fixed word instead of its table name. The search runs from
    // the back, so a name listed twice gets its higher index: in {"a", "b", "a"}, "a" ranks 2. A
    // part that isn't listed keeps the zOrder of the table.
    const std::string name = part.step == kExhaust ? "exhaust" : part.name;
    for (int index = order.count() - 1; index >= 0; --index) {
        if (order.getStringAt(index)->getText() == name)
            return index;
    }
    return part.zOrder;
}

// Walks the table and not the node's children, so the visitor may remove the sprite it is given,
// as loadCarSprite does. Parts without a child under their tag are passed over.
template <class Visitor>
void forEachPart(const GxNode* carNode, Visitor visit) {
    for (const Part& part : kAll) {
        if (GxNode* sprite = carNode->getChildByTag(part.step))
            visit(part, sprite);
    }
}

// The step itself is included. Later parts are left as they are, so they stay hidden only if
// initSpritePosition has hidden them before.
void showPartsUpTo(int step, const GxNode* carNode, const RHDict& positions) {
    forEachPart(carNode, [&](const Part& part, GxNode* sprite) {
        if (part.step > step)
            return;
        sprite->setScale(1);
        sprite->setPosition(positions.getPoint(part.name));
    });
}

} // namespace

void Car::initSprite(GxPoint position) {
    const Player* player = Player::get();
    isFinishBuilding_ = true;
    carTransferDistance_ = player->getCarTransferDistance();
    DiskDataManager::addSpriteFramesWithEncryptedFile("robotSpriteZwoptex.plist");

    masterNode_ = addAt(this, GxNode::create(), position).z(1).tag(kMasterNodeTag);
    lowerRobotNode_ = addAt(masterNode_, GxNode::create(), kLowerRobotPosition);
    robotShadow_ = addSprite(lowerRobotNode_, "robotShadow.png", {-3, -7}).z(-1).opacity(100).scale(1.2f, 0.8f);
    // The first call creates lowerRobot_, so it has to come before the node is added below and
    // before its width is read for the inset.
    updateRobotDisplayFrame();
    lowerRobotNode_->addChild(lowerRobot_);
    upperRobot_ = addSprite(lowerRobotNode_, "upperRobotSprite.png", {0, 145});
    selectLabel_ =
        addEdgedLabel(lowerRobotNode_, GxLocalize("lbl_car_select"), 24, {0, 15}).z(40).scale(kSelectLabelScale);
    selectLabel_->runAction(GxRepeatForever::create(
        GxSequence::create({GxFadeTo::create(0.2f, 255), GxDelay::create(0.6f), GxFadeTo::create(0.2f, 0)})));

    moveArrow_ = addSprite(masterNode_, "moveArrow.png", {0, -30}).z(10).scale(0);
    launchClickArrowAnim(moveArrow_);
    createClickArrow();
    launchClickArrowAnim(addAt(masterNode_, clickArrow_.data(), {0, 35}).z(40));

    // Until a model is loaded, the product's corner lies a quarter of the platform's width left of
    // and below the centre: a width of 200 gives {-50, -50}. loadCarSprite replaces this with half
    // the chassis size.
    const float inset = lowerRobot_->getContentSize().width / 4;
    carNode_ = addAt(masterNode_, GxNode::create(), {-inset, -inset}).z(10).tag(kCarNodeTag);

    if (player->useVertexZ()) {
        clickArrow_->setVertexZ(10);
        upperRobot_->setVertexZ(5);
    }
    if (parentLineNode_)
        parentLineNode_->addChild(this, 2);
    setToolAlert();
}

// Serves both the first creation and a later change of look: an existing sprite keeps its place in
// the tree and only gets a new frame.
void Car::updateRobotDisplayFrame() {
    const std::string frame = ResearchManager::get()->getLowerRobotSpriteFrameName()->getText();
    if (lowerRobot_)
        lowerRobot_->setDisplayFrame(GxSpriteFrameCache::get()->spriteFrameByName(frame));
    else
        lowerRobot_ = GxSprite::createOrEmpty(frame);
}

// Fills the fields that depend on the model. On false, partPositions_ and the fields after it
// still hold their former values, and the caller must not build sprites from them.
bool Car::loadModelData() {
    if (MainGameLayer* factory = Player::get()->getMainGameLayer(); factory && factory->isWaitSelectCar())
        factory->tutorialCarHasBeenSelected();
    carData_ = CarLockManager::get()->getCarData(carToBuild_);
    if (carData_.count() == 0) {
        GX_ASSERT(false, gxFormat("CarToBuild=%d", carToBuild_).c_str());
        return false;
    }
    partPositions_ = carData_.getDictionaryEx("PositionEnd");
    carWaitBuildTime_ = CarLockManager::get()->getCarBuildWaitTimeTableForIndex(carToBuild_);
    salingTime_ = carData_.getInt("SalingTime");
    isBike_ = carData_.getBool("isBike");
    return true;
}

void Car::loadCarSprite() {
    if (!loadModelData())
        return;
    // The frames must be in the cache before any sprite is created below. If the model's pictures
    // are missing, the prefix of the default frames is used for every part.
    const std::string prefix = addAllFrameToCache() ? carData_.getString("GFX") + "_" : useDefaultFrames();
    const RHArray order = carData_.getArrayEx("PartsOrder");
    // The old sprites go first, because two children with the same tag would make the lookups by
    // step ambiguous.
    forEachPart(carNode_, [](const Part&, GxNode* old) { old->removeFromParent(); });
    for (int step = kEngine; step <= kWindow; ++step) {
        const Part* part = find(step);
        // An optional part without an end position doesn't exist on this model and gets no child.
        // mountFirstDoor relies on that to skip a second door.
        if (!part || (part->isOptional() && !partPositions_.hasObject(part->name)))
            continue;
        // The chassis ignores "PartsOrder": on a bike it goes to -10, behind the other parts'
        // usual places, and otherwise it keeps its table value.
        const int zOrder = step != kChassis ? zOrderOf(*part, order) : isBike_ ? -10 : part->zOrder;
        carNode_->addChild(GxSprite::createOrEmpty(part->getFrameName(prefix)), zOrder, step);
    }

    const GxSize chassis = carNode_->getChildByTag(kChassis)->getContentSize();
    if (chassis == GxSize())
        gxLog("%s : CAR HAVE NO CHASSIS: %s", __func__, carData_.prettyPrint().c_str());
    // Centres the chassis on masterNode_ in whole units: a width of 135.5 is cut to 135 and then
    // halved to 67, so x becomes -67.
    carNode_->setPosition({-static_cast<int>(chassis.width) / 2, -static_cast<int>(chassis.height) / 2});
    clickArrow_->stopAllActions();
    launchClickArrowAnim(clickArrow_);
    lowerRobotNode_->setPosition(kLowerRobotPosition);
    initSpritePosition();
    updateDataInCarSlotProduction();
}

// Brings the parts back to their state before assembly: invisible through scale 0, at the start
// point from which they will slide in, and without tint. The nodes stay in the tree, so a step
// only has to scale and move them.
void Car::initSpritePosition() {
    if (selectLabel_)
        selectLabel_->setScale(kSelectLabelScale);
    forEachPart(carNode_, [](const Part& part, GxNode* sprite) {
        sprite->setScale(0);
        sprite->setPosition(part.start);
        sprite->setColor(kGxWhite);
    });
}

// The saved state has to be read first, as the model and the step decide everything after it.
// loadCarSprite hides all parts, so the mounted ones are shown again only afterwards.
void Car::restoreAllParameters() {
    loadDataFrom(getCarState());
    if (carToBuild_ > 0) {
        loadCarSprite();
        showPartsUpTo(carBuildingStep_, carNode_, partPositions_);
    }
    if (carBuildingStep_ > kDropStep) {
        forEachPart(carNode_, [this](const Part& part, GxNode* sprite) {
            if (part.finish == Finish::Paint)
                sprite->setColor(getPaintColor(paintColorIndex_));
        });
    }
    // From the first axle until the drop the product hangs on the lift, 15 higher, as
    // liftAndMountFirstAxle leaves it. The offset is added to the centred position that
    // loadCarSprite has just set.
    if (carBuildingStep_ >= kArm1 && carBuildingStep_ < kDropStep) {
        carNode_->setPosition(carNode_->getPosition() + GxPoint(0, 15));
        upperRobot_->setPosition({0, 91});
    }
    if (carBuildingStep_ > 0)
        removeSelectLabel();
}

void Car::restoreRunningBuildOnGameLoad() {
    // Copied before the calls below, so that the height put back at the end is the one from the
    // load, whatever they do to carNodeY_.
    const float savedY = carNodeY_;
    createProgressBarInstance(static_cast<float>(requiredWorkingPoint_));
    // Counts one second of work right away, which may already end the step.
    workOnCar(1);
    freeOccupiedProductionLineSlot();
    carNode_->setPositionY(savedY);
    // Index 0 stands for a product without a colour. Only then is one picked and faded in; a
    // colour that was already chosen must not change.
    if (paintColorIndex_ != 0)
        return;
    paintColorIndex_ = pickPaintColor();
    forEachPart(carNode_, [this](const Part& part, GxNode* sprite) {
        if (part.finish == Finish::Paint)
            sprite->runAction(GxTintTo::create(kPaintSeconds, getPaintColor(paintColorIndex_)), kPartActionTag);
    });
}

void Car::restoreCarBuildingStepAndPosition(int step, GxPoint position, int unused) {
    // The given step is still to be finished, so its own part stays out: for step 5, parts up to
    // step 4 appear.
    showPartsUpTo(step - 1, carNode_, partPositions_);
    carBuildingStep_ = step;
    masterNode_->setPosition(position);
}

void Car::moveAway(float unused, GxPoint offset) {
    // Only the chassis sprite moves, not carNode_, so the other parts stay. Its running actions
    // are stopped first, or they would pull against the move.
    if (GxNode* chassis = carNode_->getChildByTag(kChassis)) {
        chassis->stopAllActions();
        chassis->runAction(GxMoveBy::create(1, offset));
    }
}

bool Car::checkIsOnScreen() const {
    const float middle = GxDirector::get()->getWinSize().width / 2;
    // The distance to the middle may be at most half the width, which means 0 <= x <= width. On a
    // screen 480 wide, x = 500 is 260 from the middle and fails against 240. Only the origin of
    // masterNode_ counts, not the product's size or height.
    return std::abs(masterNode_->convertToWorldSpace({}).x - middle) <= middle;
}

bool Car::addAllFrameToCache() {
    return addAllFrameToCache(carData_, carToBuild_);
}

// Loads a model's sheet at most once: the mark is set only after loading, and later calls stop at
// the first check. False means that the caller has to use other frames.
bool Car::addAllFrameToCache(const RHDict& entry, int carIndex) {
    CarLockManager* catalogue = CarLockManager::get();
    if (catalogue->isCarFramesCached(carIndex))
        return true;
    const std::string gfx = entry.getString("GFX");
    gxLog("Loading of GFX : %s", gfx.c_str());
    const auto location = catalogue->isDataAvailableForCarIndex(carIndex);
    if (location == CarLockManager::kPicturesMissing) {
        gxLog("Car GFX : %s is missing", gfx.c_str());
        return false;
    }
    const std::string sheet = CarLockManager::getSheetPath(gfx, location);
    DiskDataManager::addSpriteFramesWithEncryptedFile(sheet + ".plist", sheet + ".png");
    catalogue->setCarFramesCached(carIndex);
    return true;
}

// Draws two coloured patches on a transparent white canvas, saves it and reads the file back. A
// single sample that isn't opaque black proves the device fine; a file that can't be loaded counts
// as affected.
bool Car::isAffectedByFBOReadPixelsBug() {
    gxLog("Samsung S3 black cars bug: starting check if bug presented.");
    const std::string path = DiskDataManager::getEncryptedDocumentPath("glReadPixelsBugTest.png");
    GxLayerColor* patch = GxLayerColor::create({200, 50, 30, 255}, 10, 10);
    if (GxRenderTexture* canvas = GxRenderTexture::create(CarRenderer::kCanvasWidth, CarRenderer::kCanvasHeight, 1)) {
        canvas->beginWithClear(1, 1, 1, 0);
        canvas->draw(patch);
        patch->setPosition({20, 35});
        canvas->draw(patch);
        canvas->end();
        canvas->saveToFile(path);
    }

    const GxImage* image = GxImage::createWithFile(path);
    if (!image) {
        gxLog("Samsung S3 black cars bug: cannot load just saved image.");
        return true;
    }
    const auto& pixels = image->getBitmap().pixels;
    // Takes about ten samples: 1000 pixels give a stride of 100. The lower bound of 1 keeps the
    // loop moving when there are fewer than ten pixels.
    for (std::size_t index = 0; index < pixels.size(); index += std::max<std::size_t>(1, pixels.size() / 10)) {
        if (pixels[index] != GxColor4B{0, 0, 0, 255})
            return false;
    }
    gxLog("Samsung S3 black cars bug: all tested pixels are black, device is buggy.");
    return true;
}

// Mirrors the place and the picture together; either alone would put the part upside down or at
// the wrong height. On a canvas 200 high, y = 50 becomes 150. It changes the sprite in place, and
// a second call would undo the move but not the flip.
GxSprite* Car::flipYForAvatarOfCarPart(GxSprite* part) {
    part->setPositionY(CarRenderer::kCanvasHeight - part->getPosition().y);
    part->setFlipY(true);
    return part;
}

// Gives null without a texture, so callers have to check. With a null parent the sprite is
// returned without being added anywhere.
GxSprite* Car::finalizeAvatarOfCar(GxNode* parent, GxTexture* texture) {
    if (!texture) {
        gxLog("Cannot create sprite from existing and valid texture");
        return nullptr;
    }
    GxSprite* avatar = GxSpriteExt::useAliasTexParams(GxSprite::createWithTexture(texture));
    if (parent)
        parent->addChild(avatar, 100);
    return avatar;
}

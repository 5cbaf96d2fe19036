/*
 * Builds the picture of a car on its body node, either from a sheet of parts or, for a model
 * without "GFX", from its avatar. The parts are tinted one by one and then either drawn together
 * on one canvas or added as separate sprites. Only separate wheels are remembered and can turn;
 * getWheels leaves out the absent ones, so its callers need no check. The canvas becomes
 * m_carSprite in both cases, and stays transparent when the parts are separate. The remaining
 * methods change this finished look, so they need init to have run.
 */
#include "racing/SimpleCar.h"

#include "base/GxText.h"
#include "customers/CustomerManager.h"
#include "ext/GxForeach.h"
#include "graphics/GxRenderTexture.h"
#include "graphics/GxSpriteFrameCache.h"
#include "products/CarLockManager.h"
#include "products/CarRenderer.h"
#include "products/GxParticleSmokeCar.h"
#include "storage/DiskDataManager.h"
#include "ui/Layout.h"

#include <algorithm>

namespace {

constexpr int kCanvasWidth = 128;
constexpr int kCanvasHeight = 64;
// Makes separate parts land where the canvas would show them. The canvas is centred on
// kCarSpriteOffset, so its lower left corner lies at 26 - 128 / 2 = -38 and 8 - 64 / 2 = -24 on
// the body. A change to the canvas size or to that offset has to be followed here.
constexpr GxPoint kSeparatePartsOffset{-38, -24};
constexpr int kOpenTopCategory = 5;
/// Where the feet of an avatar touch the shadow.
constexpr GxPoint kGroundPoint{30, -24};

bool isUnpainted(const std::string& part) {
    return part == "window1" || part == "roue1" || part == "roue2";
}

// The order is the drawing order, back to front. A model's own "PartsOrder" is taken as it is;
// otherwise the windows and wheels come last and so lie on top, and "door2" is included only if
// the model gives it a position.
std::vector<std::string> listParts(const RHDict& model) {
    std::vector<std::string> parts;
    for (const GxString* part : GxForeach<GxString>(model.getArray("PartsOrder")))
        parts.push_back(part->getText());
    if (model.hasObject("PartsOrder"))
        return parts;

    parts = {"engine", "interior1", "interior2", "interior3", "chassis", "exhaust1",
             "arm1",   "arm2",      "panel1",    "panel2",    "panel3",  "door1"};
    if (model.getDictionaryEx("PositionEnd").hasObject("door2"))
        parts.emplace_back("door2");
    parts.insert(parts.end(), {"window1", "roue1", "roue2"});
    return parts;
}

GxColor3B colorOfPart(const std::string& part, int indexOfColor) {
    // White as a tint leaves the picture's own colours unchanged.
    if (isUnpainted(part))
        return kGxWhite;
    if (part == "arm1" || part == "arm2")
        return {128, 128, 128};
    const RHDict paints = RHDict(CarLockManager::get()->getPaintColor()).getDictionaryEx("PaintColor");
    return paints.getDictionaryEx(gxFormat("Paint%i", indexOfColor)).readAsRGB();
}

bool showsDriver(const RHDict& model) {
    const RHArray categories = model.getArrayEx("category");
    for (int i = 0; i < categories.count(); ++i) {
        if (categories.getIntAt(i) == kOpenTopCategory)
            return true;
    }
    return false;
}

GxSprite* createFrameSprite(const std::string& frame) {
    return GxSprite::createWithSpriteFrame(GxSpriteFrameCache::get()->spriteFrameByName(frame));
}

} // namespace

void SimpleCar::initUsableSpriteForCar(int carIndex, int indexOfColor, GxNode* body, bool singlePicture) {
    const CarLockManager* catalogue = CarLockManager::get();
    const bool hasSheet = catalogue->isDataAvailableForCarIndex(carIndex) != CarLockManager::kPicturesMissing;
    // Without pictures the car borrows the data of model 1, while the avatar below is still asked
    // for by the real index.
    m_carData = catalogue->getCarData(hasSheet ? carIndex : 1);
    if (m_carData.hasObject("GFX"))
        return assembleParts(indexOfColor, body, singlePicture);

    GxSprite* avatar = CarRenderer::get()->renderAvatarOfCar(nullptr, carIndex, indexOfColor, false, false);
    // An empty sprite stands in for a missing avatar, because other methods use m_carSprite
    // without a check.
    m_carSprite = avatar ? avatar : GxSprite::create();
    addAt(body, m_carSprite.data(), kGroundPoint + GxPoint(0, m_carSprite->getContentSize().height / 2));
}

void SimpleCar::assembleParts(int indexOfColor, GxNode* body, bool singlePicture) {
    const RHDict positions = m_carData.getDictionaryEx("PositionEnd");
    // Loads the frames before any part or driver is created from them. If that fails, the names
    // fall back to a prefix whose frames this class does not load here, so they have to be in the
    // cache already.
    const std::string prefix = addAllFrameToCache() ? m_carData.getString("GFX") + "_" : "newVidadOdore_";
    const GxPoint offset = kCarSpriteOffset + (singlePicture ? GxPoint() : kSeparatePartsOffset);
    setBike(m_carData.getBool("isBike"));
    seatDriver(prefix, offset);

    const std::vector<std::string> parts = listParts(m_carData);
    GxRenderTexture* canvas = GxRenderTexture::create(kCanvasWidth, kCanvasHeight);
    canvas->beginWithClear(0, 0, 0, 0);
    for (const std::string& part : parts) {
        // Both arms share one picture. A part without a frame is passed over, and so is a window
        // or wheel without a position.
        GxSprite* sprite = createFrameSprite(prefix + (part == "arm2" ? "arm1" : part));
        if (!sprite || (isUnpainted(part) && !positions.hasObject(part)))
            continue;
        sprite->setPosition(positions.getPoint(part) + offset);
        sprite->setColor(colorOfPart(part, indexOfColor));
        if (singlePicture) {
            canvas->draw(sprite);
            continue;
        }
        body->addChild(sprite);
        if (part == "roue1" || part == "roue2")
            (part == "roue1" ? m_wheel1 : m_wheel2) = sprite;
    }
    canvas->end();

    const auto engine = std::find(parts.begin(), parts.end(), "engine");
    const bool isEngineOrdered = m_carData.hasObject("PartsOrder") && engine != parts.end();
    // Scaled to 0, this sprite is never seen at its place; getEngineSprite reads its frame to make
    // a visible copy.
    m_engineSprite = addAt(body, createFrameSprite(prefix + "engine"), {0, 0})
                         .z(isEngineOrdered ? static_cast<int>(engine - parts.begin()) : -4)
                         .scale(0);
    m_carSprite = addAt(body, GxSprite::createWithTexture(canvas->getTexture()), kCarSpriteOffset).get();
    // A render texture holds its picture upside down, so this turns it upright.
    m_carSprite->setFlipY(true);
}

// Reads m_bike, which must be set before. A bike's rider comes from the model's sheet and sits in
// front of everything at 100; a car's driver is made from m_customerDic and sits behind the body
// at -1. Both are added to the car itself and so do not tilt with the body.
void SimpleCar::seatDriver(const std::string& framePrefix, GxPoint partOffset) {
    const RHDict positions = m_carData.getDictionaryEx("PositionEnd");
    if (m_bike) {
        addAt(this, createFrameSprite(framePrefix + "rider"), positions.getPoint("rider") + GxPoint(-36, -19)).z(100);
    } else if (showsDriver(m_carData)) {
        addAt(this, CustomerManager::get()->generateCustomerFrame(m_customerDic),
              positions.getPoint("interior1") + partOffset + GxPoint(0, 19))
            .z(-1);
    }
}

bool SimpleCar::addAllFrameToCache() {
    const CarLockManager::PictureLocation location = CarLockManager::get()->isDataAvailableForCarIndex(m_carIndex);
    if (location == CarLockManager::kPicturesMissing)
        return false;
    const std::string path = CarLockManager::getSheetPath(m_carData.getString("GFX"), location);
    GxDictionary* sheet = DiskDataManager::createWithContentsOfEncryptedFile(path + ".plist");
    const GxSprite* picture = GxSprite::create(path + ".png");
    if (!sheet || !picture) {
        gxLogError("ASSERTION FAILURE IN %s: '%s'", "bool SimpleCar::addAllFrameToCache()",
                   "dicWithUniqueFrameName == nullptr");
        return false;
    }
    GxSpriteFrameCache::get()->addSpriteFramesWithDictionary(convertDicToUseUniqueSpriteFrameName(sheet),
                                                             picture->getTexture());
    return true;
}

// The frame cache is shared and looks frames up by name, while models use the same part names.
// With "GFX" being "abc", "door1" becomes "abc_door1", the form that assembleParts asks for. The
// given sheet itself is changed.
GxDictionary* SimpleCar::convertDicToUseUniqueSpriteFrameName(GxDictionary* sheet) const {
    GxDictionary* renamed = GxDictionary::create();
    for (const auto& [name, frame] : *RHDict(sheet).getDictionary("frames"))
        renamed->setObject(gxFormat("%s_%s", m_carData.getString("GFX").c_str(), name.c_str()), frame);
    sheet->setObject("frames", renamed);
    return sheet;
}

std::vector<GxSprite*> SimpleCar::getWheels() const {
    std::vector<GxSprite*> wheels;
    for (GxSprite* wheel : {m_wheel1.data(), m_wheel2.data()}) {
        if (wheel)
            wheels.push_back(wheel);
    }
    return wheels;
}

void SimpleCar::setOpacity(std::uint8_t opacity) {
    GxNode::setOpacity(opacity);
    m_carSprite->setOpacity(opacity);
    for (GxSprite* wheel : getWheels())
        wheel->setOpacity(opacity);
}

void SimpleCar::setFlipY(bool flipped) {
    m_carSprite->setFlipY(flipped);
    for (GxSprite* wheel : getWheels()) {
        wheel->setFlipY(flipped);
        wheel->setPositionY(wheel->getPosition().y + 42);
    }
}

void SimpleCar::flipX() {
    const RHDict positions = m_carData.getDictionaryEx("PositionEnd");
    // Comes to (-12, -17), one point lower than where assembleParts puts separate wheels.
    const GxPoint offset = GxPoint(14, -9) - kCarSpriteOffset;
    m_carSprite->setFlipX(true);
    if (m_wheel1)
        m_wheel1->setPosition(positions.getPoint("roue1") + offset);
    if (m_wheel2) {
        m_wheel2->setScale(0);
        m_wheel2->setPosition(positions.getPoint("roue2") + offset);
    }
}

void SimpleCar::setShadowVisible(bool visible) {
    if (GxNode* shadow = getChildByTag(kShadowTag))
        shadow->setVisible(visible);
}

// Called by startEngine, so each new gear adds a puff, which removes itself when it ends. It rises
// at the second wheel, or at the body's origin if there is none.
void SimpleCar::makeSmoke() {
    GxParticleSmokeCar* smoke = GxParticleSmokeCar::create();
    if (!smoke || !smoke->getTexture())
        return;
    smoke->setAutoRemoveOnFinish(true);
    addAt(m_bodyNode, smoke, m_wheel2 ? m_wheel2->getPosition() : GxPoint()).z(5);
}

GxSprite* SimpleCar::getEngineSprite() const {
    return m_engineSprite ? GxSprite::createWithSpriteFrame(m_engineSprite->getDisplayFrame()) : GxSprite::create();
}

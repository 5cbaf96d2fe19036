/*
 * Keeps the brand's fan count and the blots that show it on the world map, and saves and loads
 * both. The real count is generalReputation, while lastUpdatedGeneralReputation says how many of
 * those fans the map has shown so far. increaseReputationForWorldMap lets the second catch up with
 * the first step by step, growing the old blots and adding new ones beside them. getWorldMap
 * paints the blots between two picture layers. Gains, losses and a new map only mark the brand
 * data for saving through Player; saveData does the writing.
 */
#include "brand/ReputationManager.h"

#include "base/GxRandom.h"
#include "base/GxText.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxSpriteExt.h"
#include "ext/RHArray.h"
#include "graphics/GxRenderTexture.h"
#include "player/Player.h"
#include "player/SaveFileNames.h"
#include "quests/QuestManager.h"
#include "storage/DiskDataManager.h"
#include "storage/SaveOnDisk.h"
#include "storage/SharedManager.h"
#include "ui/Layout.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr GxColor3B kFanColor{255, 127, 0};

/// Where the equator meets the prime meridian, and how far from there the date line and the poles lie.
constexpr GxPoint kMapOrigin{ReputationManager::kMapWidth / 2, 108};
constexpr GxSize kMapReach{140, 80};
constexpr float kDefaultFactoryCoordinate = 150;
/// The spreading map is drawn anew in every frame.
constexpr int kMapDensity = 1;

constexpr double kFansPerBlot = 200'000;
// The hundredth blot comes once more than 99 * 200,000 = 19.8 million fans are shown. After that
// the blots can only grow.
constexpr std::size_t kMaxBlots = 100;
constexpr float kNewBlotScale = 0.035f;
constexpr float kMaxBlotScale = 1.8f;
// A step of 120,000 fans adds 0.002 to the scale, so a blot needs about 106 million fans to get
// from 0.035 to 1.8.
constexpr float kBlotGrowthPerFan = 0.002f / 120'000;
/// A new blot lies on this ellipse around an old one of scale 1.
constexpr GxSize kBlotReach{250, 200};

/// A count below this has run over in an older version.
constexpr double kOverflowedFans = -200'000'000;
// Just below the largest 32-bit int, 2,147,483,647.
constexpr double kRepairedFans = 2'145'000'000;

RHDict readSave() {
    const std::string name = SaveFile::kReputation;
    const std::string fake = DiskDataManager::getEncryptedResourcePath(name + "_fake");
    if (Player::get()->cheatAreOn() && DiskDataManager::isFileAvailable(name + "_fake"))
        return DiskDataManager::createWithContentsOfEncryptedFile(fake);

    // Asks for more than one fan, the same limit below which saveData writes nothing.
    return SaveOnDisk::loadBetter(name, [](const RHDict& save) { return save.getDouble("generalReputation") > 1; });
}

double repaired(double fans, double replacement) {
    // NaN is not less than anything, so it needs the second test. A small negative count such as
    // -5 passes unchanged.
    return fans < kOverflowedFans || !std::isfinite(fans) ? replacement : fans;
}

GxSprite* createMapLayer(const char* picture) {
    GxSprite* layer = GxSprite::createOrEmpty(picture);
    layer->setAnchorPoint({0, 0});
    return layer;
}

} // namespace

ReputationManager* ReputationManager::get() {
    return SharedManager<ReputationManager>::get();
}

bool ReputationManager::init() {
    const Player* player = Player::get();
    // Longitude 90 lies 90 / 180 * 140 = 70 points right of the origin, at x = 142 + 70 = 212.
    // Latitude 45 lies 45 / 90 * 80 = 40 points above it, at y = 148.
    mapUserPosition_ = kMapOrigin + GxPoint(player->getUserCoordinateLongitude() / 180 * kMapReach.width,
                                            player->getUserCoordinateLatitude() / 90 * kMapReach.height);
    return true;
}

void ReputationManager::saveData() {
    const RHDict save = RHDict::create();
    save.setDouble("generalReputation", fame_.generalReputation);
    // Tests the value as the dictionary gives it back. Written as a negation so that NaN is turned
    // away too.
    if (!(save.getDouble("generalReputation") > 1))
        return;
    save.setDouble("lastUpdatedGeneralReputation", fame_.lastUpdatedGeneralReputation);
    save.setInt("hasSent100kFans", fame_.hasSent100kFans);
    save.setInt("hasSent1Mfans", fame_.hasSent1Mfans);
    save.setInt("hasSent10Mfans", fame_.hasSent10Mfans);
    save.setDouble("factoryPositionX", fame_.factoryPosition.x);
    save.setDouble("factoryPositionY", fame_.factoryPosition.y);
    GxArray* blots = GxArray::create();
    for (const WorldMapBrush& blot : fame_.allSpot) {
        GxDictionary* entry = GxDictionary::create();
        blot.saveToDict(entry);
        blots->addObject(entry);
    }
    save.setArray("allSpot", blots);
    DiskDataManager::saveDocument(save.data(), SaveFile::kReputation);
}

void ReputationManager::loadData() {
    // Without a usable save the defaults stay: one fan and no blots.
    fame_ = {};
    const RHDict save = readSave();
    if (save.getDouble("generalReputation") == 0)
        return;
    fame_.generalReputation = repaired(save.getDouble("generalReputation"), kRepairedFans);
    // Falls back on the total, which must therefore be repaired first. The map then counts as up
    // to date.
    fame_.lastUpdatedGeneralReputation =
        repaired(save.getDouble("lastUpdatedGeneralReputation"), fame_.generalReputation);
    fame_.hasSent100kFans = save.getBool("hasSent100kFans");
    fame_.hasSent1Mfans = save.getBool("hasSent1Mfans");
    fame_.hasSent10Mfans = save.getBool("hasSent10Mfans");
    fame_.factoryPosition = {save.getInt("factoryPositionX"), save.getInt("factoryPositionY")};
    const RHArray blots = save.getArrayEx("allSpot");
    // Entries that aren't dictionaries are skipped and don't count towards the limit.
    for (int index = 0; index < blots.count() && fame_.allSpot.size() < kMaxBlots; ++index)
        if (GxDictionary* entry = blots.getDictionaryAt(index))
            fame_.allSpot.emplace_back().loadFromDict(entry);
}

void ReputationManager::increaseReputation(int amount) {
    // The first fan stays: without him the map would begin anew.
    fame_.generalReputation = std::max(fame_.generalReputation + amount, std::min(fame_.generalReputation, 1.0));
    // Losses don't take back progress in the quest.
    if (amount > 0)
        QuestManager::get()->incrementObjectiveAmount(OBJECTIVE_TYPE::ReputationGained, amount);
    Player::get()->setShallSaveBrandData(true);
}

void ReputationManager::resetReputation() {
    // The one fan is added by beginMapAtFactory.
    fame_.generalReputation = 0;
    beginMapAtFactory();
}

void ReputationManager::beginMapAtFactory() {
    fame_.generalReputation += 1;
    // From 0, the step of 1 below brings the map to exactly one shown fan. The blots must be gone
    // before that step, because only an empty list gets the blot on the factory.
    fame_.lastUpdatedGeneralReputation = 0;
    fame_.allSpot.clear();
    increaseReputationForWorldMap(1);
    Player::get()->setShallSaveBrandData(true);
}

GxArray* ReputationManager::increaseReputationForWorldMap(int step) {
    double& spread = fame_.lastUpdatedGeneralReputation;
    const double before = spread;
    // The map can't show more fans than there are: 900 shown, a step of 200 and a total of 1000
    // give 1000.
    spread = std::min(spread + step, fame_.generalReputation);

    std::vector<WorldMapBrush>& blots = fame_.allSpot;
    // There must be a blot from here on, since new ones are placed around an existing one.
    if (blots.empty())
        addFirstBlot();
    for (WorldMapBrush& blot : blots)
        blot.scale = std::min(blot.scale + step * kBlotGrowthPerFan, kMaxBlotScale);

    GxArray* clouds = GxArray::create();
    const auto addCloud = [clouds](GxPoint place) {
        const RHDict cloud = RHDict::create();
        cloud.setDouble("cloudPositionX", place.x);
        cloud.setDouble("cloudPositionY", place.y);
        clouds->addObject(cloud.data());
    };
    // On a full map there is still something to find where the fans have become more.
    if (blots.size() >= kMaxBlots && std::floor(spread / kFansPerBlot) > std::floor(before / kFansPerBlot))
        addCloud(blots[gxRandomBelow(blots.size())].position);
    // One blot for each 200,000 fans begun: 450,000 / 200,000 = 2.25 asks for three. A blot added
    // here may be the base of the next, so the fans wander away from the factory.
    while (blots.size() < spread / kFansPerBlot && blots.size() < kMaxBlots) {
        blots.push_back({kNewBlotScale, findPlaceForBlot()});
        addCloud(blots.back().position);
    }
    return clouds->count() > 0 ? clouds : nullptr;
}

void ReputationManager::addFirstBlot() {
    // A coordinate of 0 means that it isn't set. The default is stored in fame_, so it is saved
    // with the rest.
    for (float* coordinate : {&fame_.factoryPosition.x, &fame_.factoryPosition.y})
        if (*coordinate == 0)
            *coordinate = kDefaultFactoryCoordinate;
    fame_.allSpot.push_back({kNewBlotScale, fame_.factoryPosition});
}

GxPoint ReputationManager::findPlaceForBlot() const {
    const WorldMapBrush& base = fame_.allSpot[gxRandomBelow(fame_.allSpot.size())];
    const float angle = gxRandomFraction() * 360;
    // The distance goes with the size of the old blot: around one of scale 0.035 the ellipse
    // reaches 250 * 0.035 = 8.75 points sideways and 200 * 0.035 = 7 up and down.
    GxPoint place =
        base.position + GxPoint(std::cos(angle) * kBlotReach.width, std::sin(angle) * kBlotReach.height) * base.scale;
    // The map closes on itself from east to west: 290 becomes 6, and -4 becomes 280.
    if (place.x > kMapWidth)
        place.x -= kMapWidth;
    if (place.x < 0)
        place.x += kMapWidth;
    return place;
}

GxSprite* ReputationManager::getWorldMap() const {
    GxRenderTexture* canvas = GxRenderTexture::create(kMapWidth, kMapHeight, kMapDensity);
    // Callers get an empty sprite rather than null when there is no canvas.
    if (!canvas)
        return GxSprite::create();
    canvas->beginWithClear(1, 0, 1, 1);
    canvas->draw(createMapLayer("WorldMap.png"));
    // One sprite serves for all blots; applyTo sets its scale and place before each draw.
    GxSprite* brush = makeBrushSprite();
    for (const WorldMapBrush& blot : fame_.allSpot) {
        blot.applyTo(brush);
        canvas->draw(brush);
    }
    // Comes after the blots, so that its opaque parts cover them.
    canvas->draw(createMapLayer("worldLand.png"));
    canvas->end();

    GxSprite* map = GxSprite::createWithTexture(canvas->getTexture());
    // The canvas's texture is upside down.
    map->setFlipY(true);
    return map;
}

GxSprite* ReputationManager::makeBrushSprite() {
    GxSprite* brush = GxSprite::createOrEmpty("spreadZoneBrush.png");
    brush->setColor(kFanColor);
    return brush;
}

HDLabelTTF* ReputationManager::getReputationLabel(double value, int fontSize) {
    HDLabelTTF* label = GxLabelTTFUtil::create(returnAmericanString(gxFormat("%.0f", value)), fontSize);
    label->setColor(kFanColor);
    GxSpriteExt::makeShadowSprite(label);
    label->setAnchorPoint({1, 0});
    // A child beyond the label's right edge, so the symbol doesn't count in the label's own size
    // or anchor.
    addSprite(label, "reputationSymbol.png", ofParent(1, 0.5f) + GxPoint{5, 0}).anchor(0, 0.5f).z(1).tag(2);
    return label;
}

std::string ReputationManager::returnAmericanString(std::string digits) {
    return gxGroupThousands(std::move(digits), " ");
}

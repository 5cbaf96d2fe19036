/*
 * Puts worker figures together from dictionaries that describe a look.
 * getWorkerSpriteForWorkerData chooses the look: a story character, a stored spriteDic or a random
 * one for the race. generateWorkerSpriteForDic then takes the customer picture for it and adds
 * helmet, arms and hammer, using a substitute where a download isn't there. Looks made from
 * customers pass through transformCustomerDicIntoWorkerDic first, which sets the race and body
 * that the drawing relies on.
 */
#include "workers/WorkerManager.h"

#include "base/GxText.h"
#include "customers/CloseUp.h"
#include "customers/CustomerManager.h"
#include "customers/FigureParts.h"
#include "ext/GxAfter.h"
#include "graphics/GxRenderTexture.h"
#include "graphics/GxSpriteFrameCache.h"
#include "player/Player.h"
#include "storage/DiskDataManager.h"
#include "ui/Layout.h"

#include <algorithm>

namespace {

// Serves both as a race in the data and as part of picture names such as workerHumanLeftArm.png,
// so changing it breaks the fallback in getRaceFrame.
const std::string kHuman = "Human";
constexpr float kQuestionMarkSeconds = 3;

/// A race without a picture of its own wears the humans'.
std::string getRaceFrame(const char* format, const std::string& race) {
    // With worker%sBody.png and a race Elf this looks for workerElfBody.png among the loaded
    // frames, then on disk, and otherwise returns workerHumanBody.png.
    const std::string frame = gxFormatText(format, race);
    const bool exists = GxSpriteFrameCache::get()->spriteFrameByName(frame) || DiskDataManager::isFileAvailable(frame);
    return exists ? frame : gxFormatText(format, kHuman);
}

std::string getStringOr(const RHDict& look, const char* key, const std::string& fallback) {
    return look.hasObject(key) ? look.getString(key) : fallback;
}

// Without the online key the local frame is used; with the key but no downloaded picture, standIn
// is used instead and frame is ignored.
GxSprite* makePart(const RHDict& look, const char* onlineKey, const std::string& frame, const char* standIn) {
    if (!look.hasObject(onlineKey))
        return GxSprite::createOrEmpty(frame);
    GxSprite* downloaded = CustomerManager::makeDownloadedPart(look.getString(onlineKey));
    return downloaded ? downloaded : GxSprite::createOrEmpty(standIn);
}

GxSprite* makeWaitingHelmet() {
    GxSprite* cloud = GxSprite::createOrEmpty("walkingCloud.png");
    cloud->setScale(0.75f);
    HDLabelTTF* mark = addLabel(cloud, "?", 24, ofParent(0.5f, 0.3f), cloud->getContentSize());
    GxSpriteExt::makeSpriteBlink(mark, {200, 0, 128}, {255, 0, 255}, 10, 0.2f);
    gxAfter(mark, kQuestionMarkSeconds, [mark] { Player::get()->killSprite(mark); });
    return cloud;
}

GxSprite* makeHelmet(const RHDict& look, const std::string& race) {
    if (!look.hasObject("onlineHelmet"))
        return GxSprite::createOrEmpty(getStringOr(look, "helmet", getRaceFrame("worker%sHelmet.png", race)));
    GxSprite* downloaded = CustomerManager::makeDownloadedPart(look.getString("onlineHelmet"));
    return downloaded ? downloaded : makeWaitingHelmet();
}

void addSilhouette(GxSprite* figure) {
    constexpr GxPoint kBox = CustomerManager::kDefaultRenderBox;
    GxRenderTexture* canvas = GxRenderTexture::create(kBox.x, kBox.y);
    if (!canvas)
        return;
    // The figure is drawn at the middle of the canvas and then put back, so the caller's placement
    // isn't lost.
    const GxPoint position = figure->getPosition();
    figure->setPosition(kBox / 2);
    canvas->beginWithClear(0, 0, 0, 0);
    canvas->draw(figure);
    canvas->end();
    figure->setPosition(position);

    GxSprite* silhouette = GxSprite::createWithTexture(canvas->getTexture());
    // A render texture comes out upside down in OpenGL, so the picture is turned over.
    silhouette->setFlipY(true);
    // The high z puts the dark copy over the parts added here, and opacity 155 of 255 lets the
    // figure show through.
    addAt(figure, silhouette, {0, -8}).anchor(0, 0).color(kGxBlack).opacity(155).z(10000);
}

} // namespace

// Looks

GxDictionary* WorkerManager::transformCustomerDicIntoWorkerDic(GxDictionary* customer, const std::string& race) {
    // Writes into the customer dictionary itself and returns it, so pass one that may be changed.
    // The body is copied before it is edited, which leaves a body shared with other looks alone.
    const RHDict look = customer;
    look.setString("race", race.empty() ? kHuman : race);
    const RHDict body = look.getDictionaryEx("body").copy();
    body.setString("offset", "{0,0}");
    body.setString("frameName", getRaceFrame("worker%sBody.png", race));
    look.setDictionary("body", body);
    look.removeKeys({"frontItem"});
    return customer;
}

GxDictionary* WorkerManager::getARandomWorkerDicForRace(const std::string& race) {
    return transformCustomerDicIntoWorkerDic(CustomerManager::get()->generateRandomCustomerDictionary(), race);
}

GxDictionary* WorkerManager::getWorkerDicForCharacterIndex(int characterIndex) {
    GxDictionary* character = CustomerManager::get()->generateDictionaryForCharacterIndex(characterIndex);
    return transformCustomerDicIntoWorkerDic(character, kHuman);
}

std::string WorkerManager::getRaceOfWorkerModel(int modelIndex) const {
    return getStringOr(RHDict(allWorkerData_).getWorkerDictionary(modelIndex), "Name", kHuman);
}

bool WorkerManager::isAllDataAvailable(const RHDict& description) const {
    const RHDict look = description.getDictionary("spriteDic");
    const auto isMissing = [](const std::string& file) {
        return !file.empty() && !DiskDataManager::isFileAvailable(file);
    };
    for (const char* key : {"onlineHelmet", "onlineLeftArm", "onlineRightArm", "onlineHammer"}) {
        if (isMissing(look.getString(key)))
            return false;
    }
    for (const char* part : {"body", "beard", "eyes", "head", "hair", "legs", "shoes"}) {
        if (isMissing(look.getDictionaryEx(part).getString("imageName")))
            return false;
    }
    return true;
}

// Figures

GxSprite* WorkerManager::generateWorkerSpriteForDic(const RHDict& look) {
    GxSprite* figure = CustomerManager::get()->generateCustomerFrame(look);
    if (!figure)
        return nullptr;
    constexpr GxPoint kUsualBox = CustomerManager::kDefaultRenderBox;
    const GxPoint box = look.getPoint("renderBox", kUsualBox);
    const float bodyHeight = box.y - look.getPoint("legRenderBox", CustomerManager::kDefaultLegBox).y;
    // Places a part by fractions of the render box, with the legs left out of the height. For a
    // box of 64 by 96 with legs 20 high, the helmet goes to 0.5 * 64 = 32 and 0.5 * 76 = 38, plus
    // its own offset.
    const auto placeOf = [&](float x, float y, const char* offsetKey) {
        return GxPoint{x * box.x, y * bodyHeight} + look.getPoint(offsetKey);
    };

    const std::string race = look.getString("race");
    addAt(figure, makeHelmet(look, race), placeOf(0.5f, 0.5f, "helmetOffset")).z(3).tag(FigurePart::kHelmet);
    GxSprite* leftArm =
        makePart(look, "onlineLeftArm", getRaceFrame("worker%sLeftArm.png", race), "workerHumanLeftArm.png");
    GxSprite* rightArm =
        makePart(look, "onlineRightArm", getRaceFrame("worker%sRightArm.png", race), "workerHumanRightArm.png");
    GxSprite* hammer =
        makePart(look, "onlineHammer", getStringOr(look, "hammer", "workerHammer.png"), "workerHammer.png");
    addAt(figure, leftArm, placeOf(0.34375f, 0.1875f, "leftArmOffset")).anchor(0.5f, 1).z(4).tag(FigurePart::kLeftArm);
    addAt(figure, rightArm, placeOf(0.625f, 0.1875f, "rightArmOffset"))
        .anchor(0.5f, 1)
        .z(-2)
        .tag(FigurePart::kRightArm);
    // Hung on the left arm, so the hammer follows it, and with z -1 lies behind it.
    addAt(leftArm, hammer, {5, 1}).anchor(0, 0).z(-1).tag(FigurePart::kHammer);

    // Brings other boxes back to the usual size by the larger ratio: twice as wide and 1.5 times
    // as tall gives a scale of 1 / 2.
    figure->setScale(1 / std::max(box.x / kUsualBox.x, box.y / kUsualBox.y));
    return figure;
}

GxSprite* WorkerManager::getWorkerSpriteForCharacterIndex(int characterIndex) {
    return generateWorkerSpriteForDic(getWorkerDicForCharacterIndex(characterIndex));
}

GxSprite* WorkerManager::getRandomWorkerSpriteForRace(const std::string& race) {
    return generateWorkerSpriteForDic(getARandomWorkerDicForRace(race));
}

GxSprite* WorkerManager::getWorkerSpriteForWorkerData(const RHDict& description, bool dark) {
    RHDict look;
    // Tested as text, so that an index of 0 still counts as given.
    if (!description.getString("characterIndex").empty())
        look = getWorkerDicForCharacterIndex(description.getInt("characterIndex"));
    else if (description.hasDictionary("spriteDic"))
        look = description.getDictionary("spriteDic");
    else
        look = getARandomWorkerDicForRace(description.getString("Name"));
    GxSprite* figure = generateWorkerSpriteForDic(description.getBool("closeUp") ? inCloseUp(look) : look);
    if (figure && dark)
        addSilhouette(figure);
    return figure;
}

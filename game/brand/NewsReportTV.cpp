/*
 * Plays a news broadcast on a television sprite. The init method builds the scene and draws one
 * entry at random from each section of the report data; updateText then shows the collected
 * segments one after the other. Each call takes the segment at segmentIndex_, puts up its text,
 * picture, character, product and consequence, and schedules the next call. When the segments run
 * out, or the player closes the window, eraseObject gives back the HUD and stops the music. A
 * consequence is applied when its segment appears, so a skipped one never touches the game.
 */
#include "brand/NewsReportTV.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxRandom.h"
#include "base/GxSafeName.h"
#include "base/GxText.h"
#include "brand/BrandManager.h"
#include "customers/CustomerManager.h"
#include "events/EventManager.h"
#include "ext/GxAfter.h"
#include "factory/FactoryHud.h"
#include "factory/HUDLayer.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"
#include "ui/Layout.h"
#include "ui/WebSprite.h"

namespace {

constexpr float kLeastSecondsPerSegment = 1.75f;
// A text of 64 bytes stays for 1.75 + 64 / 32 = 3.75 seconds.
constexpr float kBytesPerSecond = 32;
constexpr int kLogoTag = 22;
/// That of the sheet's pictures. A downloaded one is fitted into it.
constexpr GxSize kPictureSize{64, 48};
/// Of a picture behind what the news bring.
constexpr GxColor3B kDimmed{90, 90, 110};

GxAction* readingAnimation(std::initializer_list<int> frames, float secondsPerFrame, int loops) {
    std::vector<std::string> names;
    for (const int frame : frames)
        names.push_back(gxFormat("reporterMaleRead%i.png", frame));
    return GxAnimate::create(GxAnimation::createWithNames(names, secondsPerFrame, loops));
}

/// The report may have been downloaded.
std::string plainNameIn(const RHDict& segment, const char* key) {
    // A name that isn't plain counts as a missing one: the callers skip the sound or picture when
    // the result is empty.
    const std::string name = segment.getString(key);
    return gxIsPlainName(name) ? name : std::string();
}

void fitIntoSlot(GxSprite* picture) {
    const GxSize size = picture->getContentSize();
    // The 1 keeps small pictures from being enlarged. One of 128 x 48 gets min(1, 0.5, 1) = 0.5.
    picture->setScale(std::min({1.0f, kPictureSize.width / size.width, kPictureSize.height / size.height}));
}

} // namespace

bool NewsReportTV::init() {
    GameManager::get()->logGameEvent("NEWS_TV_REPORT");
    GxAudio::get()->playMusic("459560_NewsReport.mp3", /*loop*/ false);
    Player::get()->setBackgroundMusicVolume(0.6f);
    // The television must come first, because the reporter and the picture are its children.
    buildBG();
    makeReporter();
    buildReportData();
    // Stays until a segment brings a picture. showPicture and showConsequence use picture_ without
    // a check, so there must be one from the start.
    picture_ = addSprite(tv_, "tvQuestionMark.png", ofParent(0.75f, 0.7f)).z(2);
    gxAfter(this, 0, &NewsReportTV::updateText); // Not here: a report without any segment closes itself.
    if (HUDLayer* hud = factoryHud())
        hud->hideActionMenuAndAlert();
    hideHudButDonuts();
    return true;
}

void NewsReportTV::buildBG() {
    DiskDataManager::addSpriteFramesWithEncryptedFile("newsReport_default.plist");
    addBand(this, screenSize(), kGxBlack, ofScreen(0.5f, 0.5f)).opacity(180).z(-1);
    tv_ = addSprite(this, "newsReportTVSprite1.png", ofScreen(0.5f, 0.5f)).scale(0).run(GxScaleTo::create(0.5f, 2));
    GxSprite* close = addSprite(this, "closeButton.png", ofScreen(1, 1) - GxPoint{20, 20}).opacity(200).scale(2);
    taps_.add(close, &NewsReportTV::exitMenu).asCloseButton();
}

void NewsReportTV::makeReporter() {
    // One round lasts 3 * 0.3 * 7 = 6.3 seconds for the first part and 8 * 0.1 = 0.8 seconds for
    // the second.
    GxAction* reading =
        GxSequence::create({readingAnimation({1, 2, 3}, 0.3f, 7), readingAnimation({4, 4, 4, 4, 5, 4, 5, 4}, 0.1f, 1)});
    addSprite(tv_, "reporterMaleRead1.png", ofParent(0.1f, 0.235f))
        .scale(4)
        .anchor(0, 0)
        .z(2)
        .run(GxRepeatForever::create(reading));
}

void NewsReportTV::buildReportData() {
    const RHDict report = DiskDataManager::get()->getReportData();
    segments_ = GxArray::create();
    // The order here is the order of the broadcast.
    for (const std::string_view section : {"Welcome", "Trend", "FunNews", "End"}) {
        const RHArray entries = report.getArrayEx(section);
        // The last entry of "End" is left out of the draw: with three entries the choice is
        // between indexes 0 and 1. If it is the only one, the lower bound of 1 below still lets
        // index 0 through.
        const int choices = section == "End" ? entries.count() - 1 : entries.count();
        if (const GxArray* entry = entries.getArrayAt(static_cast<int>(gxRandomBelow(std::max(choices, 1)))))
            segments_.data()->addObjectsFromArray(entry);
    }
}

// A segment

void NewsReportTV::updateText() {
    if (segmentIndex_ >= segments_.count())
        return eraseObject();
    // The index moves on here, so the scheduled call finds the next segment, or closes the window
    // after the last one.
    const RHDict segment = segments_.getDictionaryExAt(segmentIndex_++);
    discard(textLabel_);
    textLabel_ = addColoredText(tv_, segment.getLocalizedString("text"), 9, ofParent(0.5f, 0.12f) + GxPoint{0, 3},
                                1.75f * tv_->getContentSize().width, {kGxWhite, /*shadow*/ false})
                     .scale(0.5f);
    // The time is reckoned from the raw "text" entry, not from the localized string on the screen.
    gxAfter(this, kLeastSecondsPerSegment + segment.getString("text").size() / kBytesPerSecond,
            &NewsReportTV::updateText);
    if (const std::string sound = plainNameIn(segment, "sound"); !sound.empty())
        GxAudio::get()->playEffect(sound);
    showPicture(segment);
    showCharacter(segment);
    showProduct(segment);
    showConsequence(segment);
}

void NewsReportTV::showPicture(const RHDict& segment) {
    GxSprite* next = nullptr;
    if (const std::string frame = plainNameIn(segment, "image"); !frame.empty())
        next = GxSprite::create(frame);
    // A remote picture wins over the one under "image".
    if (WebSprite* remote =
            segment.hasObject("imageName") ? WebSprite::create(segment.getString("imageName")) : nullptr) {
        // The size may change when the download is done, so the picture has to be fitted again
        // then.
        remote->onFinishedDownload([remote] { fitIntoSlot(remote); });
        next = remote;
    }
    // A segment without a picture of its own keeps the previous one.
    if (next) {
        discard(picture_);
        picture_ = addAt(tv_, next, ofParent(0.75f, 0.7f)).z(2);
        fitIntoSlot(next);
    }

    // The picture may be left over from the last segment, and its logo with it.
    if (GxNode* logo = picture_->getChildByTag(kLogoTag))
        logo->removeFromParent();
    if (segment.hasObject("displayLogo")) {
        // Asked for at twice the picture's size and then shown at half its scale, as the
        // television itself is enlarged to scale 2.
        GxSprite* logo = BrandManager::get()->getCurrentBrandLogo(picture_->getContentSize() * 2);
        addAt(picture_, logo, {0, 0}).scale(logo->getScale() / 2).anchor(0, 0).z(1).tag(kLogoTag);
    }
}

void NewsReportTV::showCharacter(const RHDict& segment) {
    // Goes before the keys are checked, so that a segment without a character shows none.
    discard(character_);
    CustomerManager& people = *CustomerManager::get();
    // The player's own character wins if both keys are there. The look is kept because
    // refreshTexture needs it to draw the same figure again.
    if (segment.hasObject("displayPlayerCharacter"))
        characterLook_ = Player::get()->getPlayerAvatarDic();
    else if (segment.hasObject("character1"))
        characterLook_ = people.generateDictionaryForCharacterIndex(segment.getInt("character1"));
    else
        return;
    const Place place = ofParent(0.7f, 0.7f) + GxPoint{0, 13};
    character_ = addAt(tv_, people.generateCustomerFrame(characterLook_), place).z(500).scale(1.5f);
    // Scale 0 hides the legs but leaves them as children of the character.
    for (const int legTag : {1, 2})
        Placed(character_ ? character_->getChildByTag(legTag) : nullptr).scale(0);
}

void NewsReportTV::showProduct(const RHDict& segment) {
    discard(product_);
    if (!segment.hasObject("car"))
        return;
    GxSprite* product = CarLockManager::get()->getDefaultColorCar(segment.getInt("car"), nullptr);
    product_ = addAt(tv_, product, ofParent(0.75f, 0.6f) + GxPoint{0, 2}).scale(0.5f).z(3);
}

void NewsReportTV::showConsequence(const RHDict& segment) {
    discard(consequenceLabel_);
    const bool hasConsequence = segment.hasDictionary("consequence");
    // Set for every segment, since a picture that is kept would otherwise stay dimmed after a
    // consequence.
    picture_->setColor(hasConsequence ? kDimmed : kGxWhite);
    if (!hasConsequence)
        return;
    EventManager& events = *EventManager::get();
    GxDictionary* consequence = segment.getDictionary("consequence");
    events.applyConsequence(consequence);
    consequenceLabel_ =
        addAt(tv_, events.getAllLabelForConsequence(consequence), ofParent(0.75f, 0.56f)).z(100).scale(0.7f);
    addAt(tv_, events.getAllLabelForRessourcesConsequence(consequence), ofParent(0.75f, 0.6f)).z(100).scale(0.7f);
}

void NewsReportTV::refreshTexture() {
    if (character_)
        CustomerManager::get()->reloadTexture(character_, characterLook_);
}

void NewsReportTV::exitMenu() {
    // A window that is already closed must not log a second skip or restore the HUD again.
    if (!getParent())
        return;
    GameManager::get()->logGameEvent("NEWS_TV_REPORT_SKIP");
    eraseObject();
}

// The common end of a full and a skipped broadcast. It calls the base class's exitMenu, because
// the one here would log a skip and come back to this method.
void NewsReportTV::eraseObject() {
    if (HUDLayer* hud = factoryHud())
        hud->unhideActionMenuAndAlert();
    restoreHud();
    GxAudio::get()->stopMusic();
    PopupWindow::exitMenu();
}

/*
 * Shows an online event as a card on the right edge of the factory, with changing pictures and a
 * countdown. makeCard reads the event and adds the card to the factory by itself, so the creator
 * needn't. drawBg waits until the first picture is on disk, and only then makes the card tappable
 * and starts the countdown. refreshTimer runs once a second from there and erases the card when
 * the event's time is over. The campaign manager keeps a pointer to the current card, which
 * cleanup takes back.
 */
#include "campaigns/CampaignEventPreview.h"

#include "base/GxSafeName.h"
#include "campaigns/CampaignManager.h"
#include "events/EventManager.h"
#include "ext/GxAfter.h"
#include "ext/StringUtils.h"
#include "factory/MainGameLayer.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"
#include "ui/Layout.h"

namespace {

constexpr int kZOrder = 100000;
constexpr float kPictureScale = 0.5f;
constexpr float kSecondsUntilRetry = 2;
constexpr float kUsualSecondsPerPicture = 2;

bool isPlain(const std::string& name) {
    if (!gxIsPlainName(name))
        gxLogError("CampaignEventPreview: '%s' is no file name", name.c_str());
    return gxIsPlainName(name);
}

// Names that aren't plain file names are logged and left out, so the result may be empty even if
// the event has the key.
std::vector<std::string> pictureNamesOf(const RHDict& event) {
    std::vector<std::string> names;
    for (const std::string& name : StringUtils::split(event.getString(CampaignEventPreview::kPicturesKey), ',')) {
        if (isPlain(name))
            names.push_back(name);
    }
    return names;
}

/// Null while it is being fetched.
GxSprite* fetchPicture(const std::string& name) {
    if (DiskDataManager::isFileAvailable(name))
        return Player::get()->getOnlineSprite(name);
    Player::get()->addImageToLoadingQue(name);
    return nullptr;
}

GxColor3B countdownColorOf(const RHDict& event) {
    constexpr const char* kKey = "eventPreviewImageTimerColor";
    return event.hasObject(kKey) ? event.getColor3B(kKey, kGxWhite) : CampaignCard::kCountdownColor;
}

} // namespace

CampaignEventPreview* CampaignEventPreview::create(const std::string& eventIdentifier) {
    return gxCreate<CampaignEventPreview>(eventIdentifier);
}

bool CampaignEventPreview::init(const std::string& eventIdentifier) {
    eventIdentifier_ = eventIdentifier;
    makeCard();
    // The card may be erased within makeCard already, when the picture is on disk but the event's
    // time is over.
    return !isErased_;
}

void CampaignEventPreview::makeCard() {
    gxLog("makeCard");
    event_ = EventManager::get()->getEventForIdentifier(eventIdentifier_);
    MainGameLayer* factory = Player::get()->getMainGameLayer();
    // The card then stays without a parent, and nothing is scheduled.
    if (!event_.hasObject(kPicturesKey) || !factory)
        return;
    gxLog("Data is available for eventPreview");
    pictureNames_ = pictureNamesOf(event_);
    if (const std::string font = event_.getString("eventPreviewImageFontName"); !font.empty() && isPlain(font))
        fontName_ = font;

    // Must come before drawBg, which can erase the card at once; added afterwards, an erased card
    // would be back in the factory.
    factory->addChild(this, kZOrder);
    if (pictureNames_.size() >= 2) {
        const auto seconds = static_cast<float>(event_.getDouble("eventPreviewImageInterval"));
        // A missing or negative interval falls back to 2 seconds.
        schedule(&CampaignEventPreview::updateBg, seconds > 0 ? seconds : kUsualSecondsPerPicture);
    }
    if (!pictureNames_.empty())
        drawBg();
}

void CampaignEventPreview::drawBg() {
    picture_ = fetchPicture(pictureNames_.front());
    if (!picture_) {
        // Tries again every 2 seconds until the picture has arrived. Nothing of the card is seen
        // before.
        gxAfter(this, kSecondsUntilRetry, &CampaignEventPreview::drawBg);
        return;
    }
    CampaignCard::hangOnEdge(this, picture_);
    picture_->setScale(kPictureScale);
    taps_.add(picture_, &CampaignEventPreview::validateClick);
    schedule(&CampaignEventPreview::refreshTimer, 1);
    // Shows the time at once instead of a second later. It needs picture_, on which the countdown
    // hangs.
    refreshTimer();
}

/// The sprite stays, so that a press goes on through the change.
void CampaignEventPreview::updateBg() {
    // Three pictures go 0, 1, 2, 0. The timer for this runs only with two or more names, so the
    // divisor is never 0.
    pictureIndex_ = (pictureIndex_ + 1) % pictureNames_.size();
    const GxSprite* next = fetchPicture(pictureNames_[pictureIndex_]);
    // A picture that is still being fetched is passed over for this turn, and the old one stays.
    if (!next || !picture_)
        return;
    picture_->setTexture(next->getTexture());
    // The new picture may be another part of a texture, so its rectangle has to come along.
    picture_->setTextureRect(next->getTextureRect());
    CampaignCard::castShadow(picture_);
}

void CampaignEventPreview::refreshTimer() {
    event_ = EventManager::get()->getEventForIdentifier(eventIdentifier_); // A new version may end earlier.
    const std::string time = CampaignCard::timeLeft(event_.getStartDate(), event_.getDouble(Campaign::kLength));
    if (time.empty())
        return eraseObject();
    drawCountdown(time);
    // Scale 0 hides the card while a window is open. The timer goes on, so the card can come back
    // or end meanwhile.
    setScale(CampaignCard::isFactoryInFront() ? 1 : 0);
}

void CampaignEventPreview::drawCountdown(const std::string& text) {
    discard(countdown_);
    const float middle = picture_->getContentSize().width / 2;
    GxNode* label =
        Player::get()->getColoredLabelWithString(text, {middle, 20}, GxTextAlignment::Center, 16,
                                                 countdownColorOf(event_), true, {0, 0, 0, 128}, false, fontName_);
    // Centred 16 points below the picture's lower edge, unless the event shifts it: a picture 200
    // wide gives (100, -16).
    countdown_ = addAt(picture_, label, GxPoint{middle, -16} + event_.getPoint("eventPreviewImageTimerOffset"));
}

bool CampaignEventPreview::onTouchBegan(const GxTouch& touch) {
    // The hidden card must not take touches meant for an open window.
    return CampaignCard::isFactoryInFront() && taps_.isHit(touch);
}

void CampaignEventPreview::validateClick() {
    GameManager::get()->logGameEvent("PREVIEWCLICKED", {{"eventIdentifier", eventIdentifier_}});

    // The event is looked up by its identifier at each tap, because its index may have changed
    // since the card was made. If it is gone, nothing opens.
    const RHArray events = EventManager::get()->getAllCustomEvent();
    for (int index = 0; index < events.count(); ++index) {
        if (EventManager::identifierOf(events.getDictionaryExAt(index)) == eventIdentifier_)
            return EventManager::get()->displayOnlineEventAtIndex(index);
    }
}

void CampaignEventPreview::onEnter() {
    TouchedMenuNode::onEnter();
    touchCapture_.capture();
}

void CampaignEventPreview::onExit() {
    // Undoes onEnter in reverse order.
    touchCapture_.release();
    TouchedMenuNode::onExit();
}

void CampaignEventPreview::eraseObject() {
    // Leaving the parent may drop the last reference, and the card would be destroyed while this
    // method still runs.
    const GxPointer<CampaignEventPreview> keepAlive = this;
    if (getParent())
        removeFromParent();
    else
        cleanup();
}

/// Also when the whole factory goes, so that the next one can have a card.
void CampaignEventPreview::cleanup() {
    TouchedMenuNode::cleanup();
    isErased_ = true;
    // If a newer card has taken the place, it must stay.
    if (CampaignManager::get()->getCurrentEventPreview() == this)
        CampaignManager::get()->setCurrentEventPreview(nullptr);
}

/*
 * Draws background pieces, pictures, a player's rank and the column of icons for other events. The
 * page is stacked from the top down through lastY_, which drops by the height of each piece that
 * drawWindowBgForHeight adds, so the order of drawing is the order on the page. Ranks and pictures
 * that aren't there yet get a loading notice first and are completed later. The column lives in
 * otherEventNode_, with otherEvents_ tying each icon to an event for validateOtherEventButton.
 */
#include "events/OnlineEventWindow.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "events/EventManager.h"
#include "events/PageLayout.h"
#include "ext/GxLocalize.h"
#include "online/GameTypes.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"
#include "ui/AwaitedPicture.h"
#include "ui/Layout.h"
#include "ui/Palette.h"

using namespace PageLayout;

namespace {

constexpr int kHeightWhileLoading = 20;
constexpr float kTopOfColumn = 0.8f;
constexpr float kIconPitch = 50, kLeastIconPitch = 39;
// These are shares of an icon's pitch.
constexpr float kIconScale = 1.8f / 50; // It leaves room for the title between two icons.
constexpr float kRoomAbove = 0.42f, kRoomBelow = 0.64f;

void markAsShown(GxSprite* icon) {
    constexpr GxColor3B kOrange{255, 127, 0};
    GxAction* pointing = GxSequence::create({GxMoveBy::create(0.5f, {3, 0}), GxMoveBy::create(0.5f, {-3, 0})});
    addSprite(icon, "rpgHand.png", ofParent(0, 0.5f) + GxPoint{-3, 0})
        .scale(0.4f)
        .run(GxRepeatForever::create(pointing));
    icon->runAction(GxMoveBy::create(0.1f, {10, 0}));
    icon->setColor(kOrange);
    GxSpriteExt::makeSpriteBlink(icon, kBrightGold, kOrange, 100, 0.3f);
}

} // namespace

// ---- The background

GxSprite* OnlineEventWindow::drawWindowBgForHeight(int height) {
    GxSprite* piece = GxSpriteExt::useAliasTexParams(GxSprite::createOrEmpty("OnlineWindowMiddle.png"));
    piece->setScaleY(static_cast<float>(height));
    // The tag is the top of the piece, so it must be set before the next call lowers lastY_.
    piece->setTag(lastY_);
    setPositionOfSpriteonLastY(piece);
    // A height of 20 is doubled to a scale of 40 and becomes 41 here, after lastY_ was lowered, so
    // the extra unit isn't counted as height.
    piece->setScaleY(piece->getScaleY() + 1); // It reaches under the next one, so that no seam shows.
    return piece;
}

void OnlineEventWindow::setPositionOfSpriteonLastY(GxSprite* sprite) {
    // Hung by its top edge from lastY_, at twice its scale; callers that need an exact height pass
    // half of it.
    addAt(mainNode_, sprite, {0, lastY_}).scale(2 * sprite->getScaleX(), 2 * sprite->getScaleY()).anchor(0.5f, 1);
    increaseLastY(sprite);
}

void OnlineEventWindow::increaseLastY(const GxSprite* sprite) {
    lastY_ = gxSaturatedDifference(lastY_, shownHeightOf(*sprite));
}

// ---- Pictures, offers and sounds

GxSprite* OnlineEventWindow::drawImage(const RHDict& element) {
    const std::string name = element.getString("imageName");
    // Null tells the caller that there is no picture yet: only a short piece with a loading notice
    // is drawn, and keepAskingForPicture is given the name.
    if (!isAvailable(name)) {
        const GxPoint top = drawWindowBgForHeight(kHeightWhileLoading)->getPosition();
        GxSprite* holder = addSprite(mainNode_, "whiteSquare.png", top).opacity(0).z(1);
        holder->setPositionY(top.y - holder->getContentSize().height / 2 - 10);
        Player::get()->displayLoadingOnTopOfSprite(holder, GxLocalize("msg_online_event_loading"), kGxWhite, 1);
        keepAskingForPicture(holder, name);
        return nullptr;
    }
    GxSprite* picture = loadPicture(name);
    if (!picture)
        return nullptr;
    const float halfHeight = picture->getContentSize().height * kPictureScale / 2;
    // For a picture drawn 100 high, halfHeight is 50; the piece gets 50, doubled to 100, and the
    // picture's centre goes 50 below its top. The element's own scale and offSet don't change the
    // room kept.
    const GxPoint top = drawWindowBgForHeight(static_cast<int>(halfHeight))->getPosition();
    addAt(mainNode_, picture, top - GxPoint{0, halfHeight} + element.getPoint("offSet"))
        .scale(kPictureScale * static_cast<float>(element.getDouble("scale", 1)));
    applyTag(picture, element);
    return picture;
}

void OnlineEventWindow::loadAllImageFromWeb() {
    Player::get()->preCacheImageForEvent(pageBody_.data());
}

void OnlineEventWindow::checkSpecialOffer(const RHDict& element) {
    if (!element.hasObject("setSpecialOffer"))
        return;
    const std::string name = element.getString("setSpecialOffer");
    Player::get()->setSpecialOffer(name);
    const RHDict offers = RHDict(Player::get()->getCashFileData()).getDictionary("SpecialOffer");
    // An offer already stored under this name stays, so drawing the page again doesn't replace its
    // data.
    if (!offers.hasObject(name) && element.hasObject("specialOffer"))
        offers.setDictionary(name, element.getDictionaryEx("specialOffer").getDictionary("offerData"));
}

void OnlineEventWindow::playSound(const std::string& file) {
    if (isAvailable(file))
        GxAudio::get()->playEffect(DiskDataManager::getFullPathForFile(file));
}

// ---- A player's rank

void OnlineEventWindow::drawRanking(const RHDict& element) {
    // Written into the element before drawing, since the answer comes later, through showRank.
    element.setString("text", GxLocalize("msg_online_event_loading_rank"));
    const TextZone zone = drawTextZone(element);

    std::string user = element.getString("target");
    if (user.empty() || user == "self")
        user = GameManager::get()->getCurrentUserId();
    // The window may be gone when the score arrives, hence the weak reference. No value stands for
    // a failed request, 0 for a player without a score.
    const auto onScore = [window = GxWeakRef<OnlineEventWindow>(this), zone](bool succeeded, game::Error*,
                                                                             game::Score* score) {
        if (window)
            window->showRank(zone, succeeded ? std::optional(score ? score->rank() : 0) : std::nullopt);
    };
    game::GameLeaderboard::getLeaderboardForId(element.getString("rankingBox"),
                                               [=](bool succeeded, game::Error*, game::GameLeaderboard* board) {
                                                   if (succeeded && board)
                                                       board->getUserScore(user, onScore);
                                               });
}

void OnlineEventWindow::showRank(const TextZone& zone, std::optional<int> rank) {
    // A text node without a parent belongs to a zone that was drawn anew; this answer must not
    // draw over it.
    const bool wasRedrawn = !zone.textNode || !zone.textNode->getParent();
    if (closed_ || wasRedrawn)
        return;
    const std::string caption = GxLocalize("msg_online_event_rank");
    if (!rank)
        zone.dic.setString("text", caption + " &P???");
    else if (*rank == 0)
        zone.dic.setString("text", GxLocalize("msg_online_event_not_ranked"));
    else
        zone.dic.setString("text", gxFormat("%s #%i", caption.c_str(), *rank));
    zone.textNode->removeFromParent();
    getTextZoneForDic(zone.dic, zone.bgSprite);
}

// ---- The column of other events

void OnlineEventWindow::drawOtherEventButton() {
    otherEventNode_->removeAllChildren();
    otherEvents_.clear();
    const EventManager& events = *EventManager::get();
    const RHArray pool = events.getAllCustomEvent();
    std::vector<int> shown;
    for (int index = 0; index < pool.count(); ++index) {
        const RHDict event = pool.getDictionaryAt(index);
        if (events.canBeShown(event) && (!offersOnly_ || event.isOffer()))
            shown.push_back(index);
    }

    // Many icons begin higher and move closer together. Even more must be dragged.
    const float gaps = static_cast<float>(shown.size()) - 1;
    const float height = screenSize().height;
    // On a screen 320 high, five icons would get 320 / 5.06 = 63 and are held to 50, seven get 320
    // / 7.06 = 45, and nine would get 35 but keep 39.
    const float pitch = std::clamp(height / (gaps + kRoomAbove + kRoomBelow), kLeastIconPitch, kIconPitch);
    GxPoint place = ofScreen(0, kTopOfColumn);
    // In the same case, seven icons start at 301 instead of 256; the second limit keeps the top
    // one from leaving the screen.
    place.y = std::max(place.y, std::min((gaps + kRoomBelow) * pitch, height - kRoomAbove * pitch));
    for (const int index : shown) {
        const RHDict event = pool.getDictionaryAt(index);
        GxSprite* icon = addAt(otherEventNode_, drawIconForDic(event), place);
        if (event.getArray(pageName_) == eventData_.getArray(pageName_)) {
            markAsShown(icon);
            // Raises the column just enough for this icon to be seen whole, or not at all if it
            // already is.
            otherEventNode_->setPositionY(std::max(0.0f, kRoomBelow * pitch - place.y));
        }
        // Multiplied with the scale the icon already has, so the 1.1 from drawIconForDic survives.
        icon->setScale(kIconScale * pitch * icon->getScale());
        // Overwritten for each icon, so the lowest decides. Nine icons at pitch 39 end at y =
        // -8.4, so the column can be dragged up by 25 + 8.4, about 33.
        columnScroll_ = std::max(0.0f, kRoomBelow * pitch - place.y);
        place.y -= pitch;
    }
}

GxSprite* OnlineEventWindow::drawIconForDic(const RHDict& event) {
    const bool isNew = !event.hasObject(kSeenKey);
    const std::string emblem = event.getString("questMenuIcon");
    const Placed icon(GxSprite::createOrEmpty(emblem.empty() ? event.isOffer() ? "newofferbutton16.png" : "mailIcon.png"
                                              : event.isOffer() ? "offerDisc.png"
                                                                : "eventDisc.png"));
    if (!emblem.empty())
        addAt(icon, Player::get()->getOnlineSprite(emblem), centered()).shrinkToWidth(15);
    icon.shadow({0.5f, -0.5f}, 128).color(isNew ? kGxWhite : GxColor3B{240, 240, 255});
    if (isNew) {
        GxNode* badge = Player::get()->makeIsNewLabelForSprite(icon, "top", 1);
        badge->setScale(0.5f);
        badge->setPosition(ofParent(0.5f, 0.8f).within(*icon));
    }
    if (event.getArray("body") == eventData_.getArray(pageName_))
        icon.scale(1.1f);

    std::string title = event.getLocalizedString("name");
    if (title.empty())
        title = GxLocalize("lbl_custom_offer_event_name_event");
    addColoredText(icon, title, 8, centered() + GxPoint{0, -13}, icon->getContentSize().width).scale(0.5f);
    otherEvents_.push_back({GxWeakRef<GxSprite>(icon), EventManager::identifierOf(event)});
    return icon;
}

void OnlineEventWindow::validateOtherEventButton() {
    EventManager& events = *EventManager::get();
    // The pool may have changed since the column was drawn.
    const GxDictionary* event = events.getEventForIdentifier(selectedOtherEvent_);
    if (!event)
        return drawOtherEventButton();
    const GxPointer<OnlineEventWindow> keepAlive(this);
    exitMenu();
    // The filter belongs to the shared EventManager, so it is on only while the next window is
    // opened and is taken back right after.
    events.setOnlyOffers(offersOnly_);
    events.displayOnlineEventAtIndex(static_cast<int>(events.getAllCustomEvent()->indexOfObject(event)));
    events.setOnlyOffers(false);
}

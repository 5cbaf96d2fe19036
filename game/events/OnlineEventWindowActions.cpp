/*
 * Carries out what a pressed button of an event page asks for. executeDicAction takes the button
 * kept in pressedDic_, turns down a reward already taken, swaps in the new version of an event
 * that has left the pool, and otherwise lets runButton start the actions and flags. The other
 * methods replace the window by another page through switchToPage, show a reward while input is
 * locked, or use what was typed into the zones of pageBody_. Closing can come in the middle of
 * this, so refreshPage, showReward and lockInputUntil check closed_ first.
 */
#include "events/OnlineEventWindow.h"

#include "audio/GxAudio.h"
#include "base/GxSafeName.h"
#include "battle/Battle.h"
#include "events/EventManager.h"
#include "ext/GxAfter.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "ext/StringUtils.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "storage/DiskDataManager.h"

// Most of these close the window and go on, so they keep it alive.

namespace {

constexpr std::string_view kOpenPage = "openPage:";
constexpr float kSecondsToSeeReward = 2;
constexpr int kOpacityWhileWaiting = 128;

/// The elements that have the key. The list outlives the page.
std::vector<RHDict> elementsWith(const char* key, const RHArray& page) {
    std::vector<RHDict> elements;
    for (const RHDict element : GxForeach<GxDictionary>(page)) {
        if (element.hasObject(key))
            elements.push_back(element);
    }
    return elements;
}

} // namespace

void OnlineEventWindow::executeDicAction() {
    const GxPointer<OnlineEventWindow> keepAlive(this);
    const RHDict button = pressedDic_;
    const bool givesReward = button.hasObject("consequence");
    if (givesReward && eventData_.hasObject(kRewardTakenKey))
        return;
    // Else a vote for an event that has gone would count for the next of its name.
    if ((givesReward || button.hasObject("changeVariable")) && shownFromPool_ && !isEventInPool())
        return showNewVersion();
    if (!givesReward)
        return runButton(button);
    // Price, reward and erased event must reach the disk together.
    const DiskDataManager::SavePass pass;
    runButton(button);
    Player::get()->saveAllData(false);
}

// Without a sprite, the sound, the Grand Prix and the actions are skipped, but the refresh, close
// and variable flags still count.
void OnlineEventWindow::runButton(const RHDict& button) {
    if (const GxPointer<GxSprite> sprite = pressedSprite_.data(); sprite && !button.isNull()) {
        if (const std::string sound = button.getString("buttonSound"); gxIsPlainPath(sound))
            GxAudio::get()->playEffect(sound);
        if (const int grandPrix = button.getInt("setActiveGrandPrix"))
            Player::get()->setActiveGrandPrix(grandPrix);
        // buttonAction is appended to a new array, so it stands last, after the buttonActions, and
        // the button's own list stays as it was.
        GxArray* actions = GxArray::createWithArray(button.getArray("buttonActions"));
        actions->addObject(GxString::create(button.getString("buttonAction")));
        EventManager::get()->executeActions(actions, eventData_, button, this, sprite);
    }
    // Deferred, so the page isn't replaced in the middle of this method; refreshPage looks at
    // closed_ again when its turn comes.
    if (button.getInt("forceRefresh") != 0 && acceptsTouches())
        gxAfter(this, 0, &OnlineEventWindow::refreshPage);
    if (button.getInt("forceClose") != 0)
        exitMenu();
    if (button.hasObject("changeVariable"))
        applyChangeVariable(button);
}

void OnlineEventWindow::applyChangeVariable(const RHDict& changes) {
    constexpr const char* kOwnerKey = "changeVariableIdentifier";
    EventManager::get()->applyChangeVariableForEventIdentifier(
        changes.hasObject(kOwnerKey) ? changes.getString(kOwnerKey) : currentEventIdentifier_, changes);
}

// ---- Leaving the page

void OnlineEventWindow::switchToPage(std::string name) {
    const GxPointer<OnlineEventWindow> keepAlive(this);
    // The parameter is a copy, so refreshPage can pass pageName_ itself and the string isn't moved
    // into itself.
    pageName_ = std::move(name);
    exitMenu();
    // A message that was shown above this window has made itself the current event.
    EventManager::get()->setCurrentOnlineEvent(eventData_);
    EventManager::get()->displayPageFromCurrentEvent(pageName_);
}

void OnlineEventWindow::refreshPage() {
    if (closed_)
        return;
    // Read before the switch: this method holds no keepAlive, so it touches no member of this
    // window afterwards.
    const float scrolledTo = mainNode_->getPosition().y;
    switchToPage(pageName_);
    if (OnlineEventWindow* next = Player::get()->getCurrentOnlineEventWindow()) {
        // An action still moving the new page would override the position set next, which
        // scrollPageTo limits to the new page's length.
        next->mainNode_->stopAllActions();
        next->scrollPageTo(scrolledTo);
    }
}

/// Or nothing, when the event has gone.
void OnlineEventWindow::showNewVersion() {
    GxDictionary* version = EventManager::get()->getEventForIdentifier(currentEventIdentifier_);
    if (!version)
        return exitMenu();
    eventData_ = version;
    refreshPage();
}

// "openPage:shop" gives "shop". The min keeps substr from throwing on an action shorter than the
// nine characters of the prefix; that gives an empty name.
void OnlineEventWindow::openPage(const std::string& action) {
    switchToPage(action.substr(std::min(action.size(), kOpenPage.size())));
}

void OnlineEventWindow::exitDungeon() {
    const GxPointer<OnlineEventWindow> keepAlive(this);
    exitMenu();
    EventManager::get()->setCurrentOnlineEvent(oldCurrentOnlineEvent_);
    if (GxDictionary* owed = EventManager::get()->getEventForIdentifier(currentEventIdentifier_))
        EventManager::get()->eraseEvent(owed);
    if (pressedDic_.hasObject("consequence"))
        EventManager::get()->applyConsequence(pressedDic_.getDictionary("consequence"));
    if (Battle* battle = Player::get()->getCurrentBattleScene())
        battle->exitMenu();
}

void OnlineEventWindow::openShopOnCategory(StoreCategory category) {
    exitMenu();
    Player::get()->openShopOnCategory(category);
}

// ---- Rewards

void OnlineEventWindow::actionApplyConsequence(const RHDict& actionData) {
    showReward(actionData.getDictionary("consequence"));
    // endAfterGift has then erased the event and planned the closing, so a refresh must not be
    // planned as well.
    if (endAfterGift(actionData) || !actionData.hasObject("applyAnim"))
        return;
    if (actionData.hasObject("finishTutorial") || actionData.getInt("forceErase") != 0)
        endEvent();
    else
        lockInputUntil(&OnlineEventWindow::refreshPage);
}

// True when the event was ended here. A non-empty finishTutorial of the button other than
// avoidErase counts, and so does one found in the ressources of its consequence, whatever its
// value.
bool OnlineEventWindow::endAfterGift(const RHDict& button) {
    const std::string tutorial = button.getString("finishTutorial");
    const bool isGift = !tutorial.empty() && tutorial != "avoidErase"; // That is a purchase, which can be repeated.
    if (!isGift && !button.getDictionaryEx("consequence").getDictionaryEx("ressources").hasObject("finishTutorial"))
        return false;
    endEvent();
    return true;
}

void OnlineEventWindow::endEvent() {
    // At once: whoever left while he sees his reward could take it again.
    EventManager::get()->eraseEvent(eventData_);
    lockInputUntil(&OnlineEventWindow::exitMenu);
}

void OnlineEventWindow::showReward(const RHDict& consequence) const {
    if (!closed_)
        EventManager::get()->showRewardOn(pressedSprite_, consequence);
}

void OnlineEventWindow::lockInputUntil(void (OnlineEventWindow::*next)()) {
    if (closed_)
        return;
    inputLocked_ = true;
    gxAfter(this, kSecondsToSeeReward, [this, next] {
        // Unlocked first, because exitMenu and refreshPage may finish off the window, while
        // drawBody keeps it in use and needs touches again.
        inputLocked_ = false;
        (this->*next)();
    });
}

// ---- What the player has typed

void OnlineEventWindow::verifyPassword() {
    const GxPointer<OnlineEventWindow> keepAlive(this);
    const RHDict button = pressedDic_;
    const std::string password = StringUtils::toLowerCase(button.getString("password"));
    for (const RHDict& zone : elementsWith("isEnterPassword", pageBody_)) {
        if (!zone.getBool("isEnterPassword"))
            continue;
        // Both sides are in lower case, so Gold matches GOLD. A wrong entry leaves for the page
        // named by wrongPassword.
        if (StringUtils::toLowerCase(zone.getString("text")) != password)
            return switchToPage(button.getString("wrongPassword"));
        EventManager::get()->applyConsequence(button.getDictionary("consequence"));
        showReward(button.getDictionary("consequence"));
        if (!endAfterGift(button))
            lockInputUntil(&OnlineEventWindow::drawBody);
    }
}

/// The button is out of order until the page is drawn anew: after the answer.
void OnlineEventWindow::verifyReferalCode() {
    // Opacity 128 is below 255, so isDisabled makes press ignore further taps, and the code isn't
    // sent twice.
    if (pressedSprite_)
        pressedSprite_->setOpacity(kOpacityWhileWaiting);
    for (const RHDict& zone : elementsWith("isEnterReferalCode", pageBody_))
        GameManager::get()->verifyReferalCode(zone.getString("text"));
}

void OnlineEventWindow::addFriendCode() {
    const GxPointer<OnlineEventWindow> keepAlive(this);
    const std::vector<RHDict> zones = elementsWith("isEnterFriendCode", pageBody_);
    for (const RHDict& zone : zones) {
        const std::string code = zone.getString("text");
        // A zone nobody typed into still holds the prompt, which must not be sent as a code.
        GameManager::get()->addFriendByReferalCode(isPrompt(code) ? "" : code);
    }
    if (!zones.empty())
        exitMenu();
}

void OnlineEventWindow::closeFriendCode() {
    for (const RHDict& zone : elementsWith("isEnterFriendCode", pageBody_)) {
        // Puts the prompt back in the page's own data, so the next opening doesn't start with the
        // abandoned code.
        zone.setString("text", GxLocalize("lbl_online_event_tap_friend_code"));
        zone.setInt("isEnterFriendCode", 1);
    }
    exitMenu();
}

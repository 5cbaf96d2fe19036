/*
 * Opens a page of an event, draws it and closes it again. Opening makes the event the current one,
 * copies the page's elements into pageBody_ and follows forced pages; drawBody then rebuilds
 * everything under mainNode_ from that copy. News from outside waits in redrawSoon until the
 * player is idle, and such a redraw skips the page's sound and its consequences. Closing runs
 * through letGo, which sets closed_ and gives the player's window back to the one below.
 */
#include "events/OnlineEventWindow.h"

#include "actions/GxActions.h"
#include "base/GxNumbers.h"
#include "base/GxRandom.h"
#include "events/EventManager.h"
#include "events/PelloController.h"
#include "ext/GxAfter.h"
#include "ext/GxForeach.h"
#include "factory/FactoryHud.h"
#include "factory/HUDLayer.h"
#include "graphics/GxLayerGradient.h"
#include "player/Player.h"
#include "storage/DiskDataManager.h"
#include "ui/Layout.h"
#include "workers/WorkerManager.h"

#include <algorithm>
#include <set>

namespace {

constexpr int kTouchPriority = 1000;
constexpr int kTopOfPage = 13;
constexpr int kBackdropTag = 2;
constexpr float kSecondsBetweenTimerChecks = 0.1f;
constexpr float kSecondsToGatherNews = 0.3f;
constexpr float kSecondsToSeeWhatMoved = 0.5f;
constexpr const char* kIdentifierKey = "eventIdentifier";

bool isMeantForPlayer(const RHDict& element) {
    return EventManager::get()->isDataForCurrentUser(element);
}

bool demands(const RHDict& element, const char* key) {
    return element.hasObject(key) && isMeantForPlayer(element);
}

// Goes down through arrays and the values of dictionaries, and takes a string just when it equals
// the whole name. Keys aren't compared, and null holds nothing.
bool mentions(const GxObject* data, const std::string& name) {
    const auto holds = [&name](const auto& object) { return mentions(object, name); };
    if (const auto* list = dynamic_cast<const GxArray*>(data))
        return std::any_of(list->begin(), list->end(), holds);
    if (const auto* record = dynamic_cast<const GxDictionary*>(data))
        return std::any_of(record->begin(), record->end(),
                           [&](const auto& entry) { return holds(entry.object.data()); });
    const auto* text = dynamic_cast<const GxString*>(data);
    return text && text->getText() == name;
}

/// Lets its dynamic zone be expanded again.
void forgetExpansion(const RHDict& element) {
    if (element.getInt("displayCount") != 0)
        element.removeKeys({"displayCount"});
}

} // namespace

// ---- Opening

OnlineEventWindow* OnlineEventWindow::createForData(const RHDict& event, const std::string& pageName, bool unused,
                                                    const std::string& identifier, bool offersOnly) {
    OnlineEventWindow* window = gxAutorelease(new OnlineEventWindow());
    window->initForData(event, unused, pageName, identifier, offersOnly);
    return window;
}

OnlineEventWindow::OnlineEventWindow()
    : RHMenuNode(/*lockNow*/ false), touchCapture_(this, kTouchPriority, /*swallows*/ true) {
    DiskDataManager::addSpriteFramesWithEncryptedFile("newVidadOdore.plist");
    DiskDataManager::addSpriteFramesWithEncryptedFile("interface_default.plist");
}

bool OnlineEventWindow::initForData(const RHDict& event, bool unused, const std::string& pageName,
                                    const std::string& identifier, bool offersOnly) {
    offersOnly_ = offersOnly;
    adoptEvent(event, identifier);
    shownFromPool_ = isEventInPool();
    otherEventsHidden_ = !shownFromPool_;
    showPage(pageName);
    // Before the flags are read, since checkIfNeedToDisableCloseButton looks at the page in
    // pageBody_.
    applyForcePage();
    checkIfNeedToDisableCloseButton();
    currentRandomNumber_ = static_cast<int>(gxRandomBelow(100));

    addChild(GxLayerGradient::create(event.getColor4B("darkBgColor1", {1, 1, 1, 140}),
                                     event.getColor4B("darkBgColor2", {1, 1, 1, 255})),
             -1, kBackdropTag);
    mainNode_ = addAt(this, GxNode::create(), ofScreen(0.53f, 0));
    otherEventNode_ = addAt(this, GxNode::create(), ofScreen(0.06f, 0));
    applyForcePage(); // Its audience may test the number that was just drawn.
    drawBody();
    addCloseButton();
    if (!otherEventsHidden_)
        drawOtherEventButton();

    schedule(&OnlineEventWindow::refreshAllTimer, kSecondsBetweenTimerChecks);
    // drawBody has set restingHeight_ but left the node at 0, because the old value of -1 didn't
    // match. From there the page slides up.
    mainNode_->runAction(GxEase::out(GxMoveTo::create(0.3f, {mainNode_->getPosition().x, restingHeight_}), 2));
    return true;
}

void OnlineEventWindow::adoptEvent(const RHDict& event, const std::string& identifier) {
    EventManager& events = *EventManager::get();
    // The old window and event are read before becomeCurrent replaces them; letGo later goes back
    // to this window.
    oldWindow_ = Player::get()->getCurrentOnlineEventWindow();
    if (GxDictionary* current = events.getCurrentOnlineEvent())
        oldCurrentOnlineEvent_ = current;

    eventData_ = event;
    // A given identifier is written into the event, and in place of an empty one the event's own
    // is read, so both agree afterwards.
    if (!identifier.empty())
        event.setString(kIdentifierKey, identifier);
    currentEventIdentifier_ = identifier.empty() ? event.getString(kIdentifierKey) : identifier;
    becomeCurrent();
}

void OnlineEventWindow::becomeCurrent() {
    EventManager::get()->setCurrentOnlineEvent(eventData_);
    Player::get()->setCurrentOnlineEventWindow(this);
}

bool OnlineEventWindow::isEventInPool() const {
    return EventManager::get()->getAllCustomEvent()->containsObject(eventData_.data());
}

void OnlineEventWindow::showPage(const std::string& name) {
    pageName_ = name;
    pageBody_ = GxArray::create();
    for (GxDictionary* element : GxForeach<GxDictionary>(eventData_.getArray(name))) {
        // Drawing writes texts and removes keys, which a copied element keeps away from the event.
        // What the player types has to reach the event, so that element isn't copied.
        const bool keepsTypedText = element->objectForKey("editableTextZone");
        pageBody_.addObject(keepsTypedText ? element : GxDictionary::createWithDictionary(element));
    }
}

void OnlineEventWindow::applyForcePage() {
    // Ends as soon as a page name comes up a second time. Without a forced page that is the next
    // round; when A forces B and B forces A, it stops with A shown instead of looping forever.
    for (std::set<std::string> visited; visited.insert(pageName_).second;) {
        for (const RHDict element : GxForeach<GxDictionary>(pageBody_)) {
            if (demands(element, "forcePage"))
                showPage(element.getString("forcePage"));
        }
    }
}

void OnlineEventWindow::checkIfNeedToDisableCloseButton() {
    for (const RHDict element : GxForeach<GxDictionary>(pageBody_)) {
        closeDisabled_ |= demands(element, "disableCloseButton");
        otherEventsHidden_ |= demands(element, "disableOtherButtons");
    }
}

void OnlineEventWindow::addCloseButton() {
    closeButton_ =
        addSprite(this, "closeButton.png", ofScreen(1, 1) - GxPoint{20, 20}).scale(2).shadow({0.5f, -0.5f}, 240);
    if (closeDisabled_)
        hideCloseButton();
}

void OnlineEventWindow::hideCloseButton() {
    if (closeButton_)
        closeButton_->setScale(0);
}

int OnlineEventWindow::getCurrentRandomNumber() const {
    return currentRandomNumber_;
}

// ---- Drawing the page

void OnlineEventWindow::drawBody() {
    if (closed_ || !mainNode_)
        return;
    // An element's consequence can close the window.
    const GxPointer<OnlineEventWindow> keepAlive(this);
    scrollingDisabled_ = false;
    if (!isRedrawnUnasked_)
        playPageSound();
    mainNode_->removeAllChildren();
    timerZones_.clear();
    touchTargets_.clear();
    lastY_ = kTopOfPage;

    // First takes out the analysis lines of the last drawing and the expansion marks, so that the
    // steps below can expand and analyze afresh.
    resetElements();
    EventManager::get()->getAllDynamicZoneForDic(pageBody_);
    if (Player::get()->cheatAreOn())
        appendAnalysis();

    setPositionOfSpriteonLastY(GxSprite::createOrEmpty("OnlineWindowTop.png"));
    // Goes over a copy of the list, since a consequence may change pageBody_ or close the window,
    // which empties it. closed_ is therefore tested for each element.
    for (const RHDict element : GxForeach<GxDictionary>(GxArray::createWithArray(pageBody_))) {
        if (!closed_ && isShownAfterControl(element))
            drawElement(element);
    }
    setPositionOfSpriteonLastY(GxSprite::createOrEmpty("OnlineWindowBottom.png"));
    placePage();
}

void OnlineEventWindow::showDownloaded(const std::string& picture) {
    if (mentions(pageBody_.data(), picture))
        redrawSoon();
}

void OnlineEventWindow::redrawSoon() {
    if (!closed_)
        scheduleOnce(&OnlineEventWindow::redrawUnasked, kSecondsToGatherNews);
}

void OnlineEventWindow::redrawUnasked() {
    // While he pays for its offer, it isn't the top one.
    const bool isBusy = inputLocked_ || textField_ || !acceptsTouches() || Player::get()->getForbidClicks();
    // Tries again 0.3 seconds later for as long as he is busy. The lock set below counts as busy
    // too.
    if (isBusy)
        return redrawSoon();
    isRedrawnUnasked_ = true;
    drawBody();
    isRedrawnUnasked_ = false;
    // A button may have moved under his finger.
    inputLocked_ = true;
    gxAfter(this, kSecondsToSeeWhatMoved, [this] { inputLocked_ = false; });
}

/// A page that fits stands in the middle, and a longer one begins at the top. Where it was dragged to, it stays.
void OnlineEventWindow::placePage() {
    const float screen = screenSize().height;
    // The page reaches from 13 down to lastY_. On a screen of 600 with lastY_ at -187 the node
    // goes to 387, which puts the page between 200 and 400. At -787 the middle would need 687, so
    // the limit of 580 holds and the top lies at 593.
    const float height = std::min((screen - static_cast<float>(kTopOfPage + lastY_)) / 2, screen - kDepthOfLongPage);
    // A node that still stands at the old resting height wasn't dragged, and follows to the new
    // one.
    if (mainNode_->getPosition().y == std::exchange(restingHeight_, height))
        mainNode_->setPositionY(height);
}

void OnlineEventWindow::playPageSound() const {
    const RHDict event = EventManager::get()->getEventForBody(eventData_.getArray(pageName_));
    if (!event.isNull())
        playSound(event.getString("playSound"));
}

void OnlineEventWindow::resetElements() {
    for (const RHDict element : GxForeach<GxDictionary>(pageBody_)) {
        forgetExpansion(element);
        // A redraw that nobody asked for keeps the text as it stands, while the others go back to
        // the original.
        if (element.hasObject("originText") && !isRedrawnUnasked_)
            element.setString("text", element.getString("originText"));
        if (element.getInt("mustBeDeleted") != 0)
            pageBody_.removeObject(element.data());
    }
}

void OnlineEventWindow::appendAnalysis() {
    for (const RHDict element : GxForeach<GxDictionary>(pageBody_)) {
        if (element.getString("analyzer") != "analyzeWorld")
            continue;
        for (const RHDict line : GxForeach<GxDictionary>(WorkerManager::get()->analyzeWorld(pageBody_))) {
            // Marks the line for resetElements, which would otherwise leave it in and let each
            // drawing add another set.
            line.setBool("mustBeDeleted", true);
            pageBody_.addObject(line.data());
        }
    }
}

/// The control's script runs for everybody, whether or not the element is shown.
bool OnlineEventWindow::isShownAfterControl(const RHDict& element) const {
    // Asked before the script runs, so what the script changes about the audience counts from the
    // next drawing on.
    const bool isMeant = isMeantForPlayer(element);
    const RHDict control = element.getObject<GxDictionary>("control");
    if (control.hasObject("consequence") && !isRedrawnUnasked_)
        PelloController::get()->applyConsequence(control.getDictionary("consequence"), currentEventIdentifier_);
    if (!control.hasObject("display"))
        return isMeant;
    // elementVariable works on the string in place. Just the exact result "Show" lets the element
    // appear, and still only for its audience.
    std::string verdict = control.getString("display");
    PelloController::get()->elementVariable(verdict, currentEventIdentifier_);
    return isMeant && verdict == "Show";
}

void OnlineEventWindow::drawElement(const RHDict& element) {
    scrollingDisabled_ |= element.getBool("disableScrolling");
    checkSpecialOffer(element);
    // One element can hold several parts, which are stacked in the order of these tests. The text
    // of a ranking box isn't drawn here.
    if (element.hasObject("text") && !element.hasObject("rankingBox"))
        drawTextZone(element);
    if (element.hasObject("verticalSpace"))
        drawWindowBgForHeight(gxSaturatedInt(element.getDouble("verticalSpace")));
    if (element.hasObject("timerText") || element.hasObject("refreshText"))
        drawTimer(element);
    if (element.hasObject("imageName"))
        drawImage(element);
    if (element.hasObject("rankingBox"))
        drawRanking(element);
    if (element.hasObject("buttonPool"))
        drawButtons(element);
    // Applied on each drawing that was asked for, after the element's own pieces are in place.
    if (!isRedrawnUnasked_ && demands(element, "forceApply"))
        EventManager::get()->applyConsequence(element.getDictionary("consequence"));
}

// ---- On the stage

void OnlineEventWindow::onEnter() {
    RHMenuNode::onEnter();
    // A window closed before it arrives must take neither the lock nor the touches, since letGo
    // has already run.
    if (closed_)
        return;
    locker_.lock();
    touchCapture_.capture();
}

void OnlineEventWindow::onExit() {
    stopTyping();
    RHMenuNode::onExit();
    touchCapture_.release();
}

// ---- Closing

void OnlineEventWindow::exitMenu() {
    if (closed_)
        return;
    const GxPointer<OnlineEventWindow> keepAlive(this);
    if (shownFromPool_ && !eventData_.hasObject(kSeenKey)) {
        eventData_.setBool(kSeenKey, true);
        Player::get()->setShallSaveEventData(true);
    }
    letGo();
    if (HUDLayer* hud = factoryHud())
        hud->unhideAlert();
    if (getParent())
        return removeFromParent();
    // It is still on its way to the stage, and leaves on arrival.
    cleanup();
    setVisible(false);
    gxAfter(this, 0, &GxNode::removeFromParent);
}

/// Also when its whole scene goes: a window that stayed the player's would keep all others from opening.
void OnlineEventWindow::cleanup() {
    const GxPointer<OnlineEventWindow> keepAlive(this);
    letGo();
    RHMenuNode::cleanup();
}

void OnlineEventWindow::letGo() {
    // Set first, so that whatever the steps below call already finds the window closed. exitMenu
    // and cleanup both lead here, and a second run stops at the test below, because the player's
    // window is no longer this one.
    closed_ = true;
    pageBody_ = RHArray();
    timerZones_.clear();
    locker_.unlock(); // Not in onExit: behind another screen it stays below the windows that lie over it.
    Player* player = Player::get();
    if (!player || player->getCurrentOnlineEventWindow() != this)
        return;
    player->setCurrentOnlineEventWindow(nullptr);
    // With B opened over A, closing B makes A current again. If A is gone or closed too, the
    // player is left without a window.
    if (oldWindow_ && !oldWindow_->closed_)
        oldWindow_->becomeCurrent(); // It is still open, below this one.
}

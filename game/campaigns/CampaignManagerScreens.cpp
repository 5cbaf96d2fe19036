/*
 * Decides which campaign element is on the screen: the event page, the mini window of the running
 * campaign or a preview card of an event. The mini window goes before the cards, which are tried
 * only after it has been removed. The manager holds one pointer for each of the two, and the
 * update method is where the choice between them is made.
 */
#include "campaigns/CampaignManager.h"

#include "campaigns/CampaignEventPreview.h"
#include "campaigns/CampaignMiniWindow.h"
#include "events/EventManager.h"
#include "ext/GxForeach.h"
#include "services/GameManager.h"

// The page

void CampaignManager::displayCampaignMainWindow() {
    gxLog("DISPLAY CAMPAIGN MAIN WINDOW");
    const RHArray events = EventManager::get()->getAllCustomEvent();
    for (int index = 0; index < events.count(); ++index) {
        const RHDict event = events.getDictionaryExAt(index);
        // With a campaign running, only its own event will do. Without one, the first event that
        // holds a campaign is shown.
        if (event.hasObject(Campaign::kLoad) &&
            (currentCampaignId_.empty() || EventManager::identifierOf(event) == currentCampaignId_))
            return EventManager::get()->displayOnlineEventAtIndex(index);
    }
    if (isCountingScore()) // Its prize is still to come.
        return;
    gxLog("%s : %s", "displayCampaignMainWindow", "Event Has Not Been Found");
    // Asking for the page can therefore end the campaign: its event is no longer in the list and
    // no score is being counted.
    endCampaign();
}

// The current event is enough. The identifier is only a second chance, and an empty one is not
// looked up.
bool CampaignManager::canNotFindCurrentEvent(const std::string& eventIdentifier) const {
    const bool isFound = !getCurrentEvent().isNull() ||
                         (!eventIdentifier.empty() && EventManager::get()->getEventForIdentifier(eventIdentifier));
    gxLog(isFound ? "HAS FIND CURRENT CAMPAIGN" : "CAN NOT FIND CURRENT CAMPAIGN");
    return !isFound;
}

bool CampaignManager::isCampaignForUser(GxDictionary* campaign) {
    return EventManager::get()->isDataForCurrentUser(campaign);
}

// The preview card

CampaignEventPreview* CampaignManager::getCurrentEventPreview() const {
    return currentEventPreview_;
}

void CampaignManager::setCurrentEventPreview(CampaignEventPreview* card) {
    currentEventPreview_ = card;
}

void CampaignManager::displayEventPreviewImage(const std::string& eventIdentifier) {
    const RHDict event = EventManager::get()->getEventForIdentifier(eventIdentifier);
    // An empty text for the time left means that the event has ended.
    const bool isOver = CampaignCard::timeLeft(event.getStartDate(), event.getDouble(Campaign::kLength)).empty();
    if (isOver || !event.hasObject(CampaignEventPreview::kPicturesKey) || !EventManager::get()->isStartDatePast(event))
        return;
    // Only a card of higher priority takes the place of the one that is up. With equal priority
    // the earlier card stays.
    if (currentEventPreview_ && currentEventPreview_->getPrio() < CampaignEventPreview::getPrioOf(event))
        currentEventPreview_->eraseObject();
    // Checked again after the removal above: a card is made only when the place is free and no
    // mini window stands there.
    if (!currentEventPreview_ && !currentCampaignMiniWindow_)
        currentEventPreview_ = CampaignEventPreview::create(eventIdentifier);
}

void CampaignManager::displayEventPreviews() {
    for (const RHDict event : GxForeach<GxDictionary>(EventManager::get()->getAllCustomEvent()))
        displayEventPreviewImage(EventManager::identifierOf(event));
}

// The mini window

CampaignMiniWindow* CampaignManager::getCurrentCampaignMiniWindow() const {
    return currentCampaignMiniWindow_;
}

void CampaignManager::setCurrentCampaignMiniWindow(CampaignMiniWindow* window) {
    currentCampaignMiniWindow_ = window;
}

void CampaignManager::updateCurrentCampaignMiniWindow() {
    if (!isCampaignActive() || !GameManager::get()->isLogin()) {
        // The order matters, since displayEventPreviewImage makes no card while the pointer to the
        // mini window is still set.
        removeCurrentCampaignMiniWindow();
        return displayEventPreviews(); // They have the place when nobody else does.
    }
    if (!currentCampaignMiniWindow_)
        currentCampaignMiniWindow_ = CampaignMiniWindow::create();
    // A second test, because the pointer can still be null after the attempt to make a window.
    if (currentCampaignMiniWindow_)
        currentCampaignMiniWindow_->updateBar();
}

void CampaignManager::removeCurrentCampaignMiniWindow() {
    // The member is already null when the window leaves its parent, so code that runs during the
    // removal finds no current window. Calling this without a window does nothing.
    if (const GxPointer<CampaignMiniWindow> window = std::exchange(currentCampaignMiniWindow_, nullptr))
        window->removeFromParent();
}

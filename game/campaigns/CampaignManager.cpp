/*
 * Takes the one running campaign through start, pause, resume and end. A filled
 * currentCampaignDic_ means that a campaign is started, campaignPaused_ tells the paused state
 * from the active one, and currentCampaignId_ links it to its event and to the prize it may owe.
 * After initRefreshCampaigns, a repeating check compares the online time with the end date, ends
 * what is over, asks for owed prizes and then offers previews. Ending clears the id and the
 * dictionary but leaves owed prizes alone, so they can be settled afterwards.
 */
#include "campaigns/CampaignManager.h"

#include "base/GxTime.h"
#include "campaigns/CampaignEventPreview.h"
#include "campaigns/CampaignMiniWindow.h"
#include "events/EventManager.h"
#include "ext/GxLocalize.h"
#include "factory/FactoryHud.h"
#include "factory/HUDLayer.h"
#include "platform/PlatformInterface.h"
#include "player/DeferredSave.h"
#include "player/Player.h"
#include "quests/Quest.h"
#include "quests/QuestManager.h"
#include "services/GameManager.h"
#include "storage/SharedManager.h"

namespace {

// This is also how soon a failed request for a final rank is repeated, since the prizes are looked
// at in the same check.
constexpr float kSecondsBetweenTimeChecks = 5;
constexpr float kSecondsBetweenRankChecks = 60;

void failRunningQuest() {
    if (QuestManager::get()->questIsActive())
        QuestManager::get()->failQuest();
}

// An active quest that belongs to no campaign stays untouched; in the other cases the current
// quest data is cleared.
void stopStage() {
    QuestManager* quests = QuestManager::get();
    if (!quests->questIsActive() || Quest(quests->getCurrentQuestData()).isCampaignQuest())
        quests->resetCurrentQuestData();
}

} // namespace

CampaignManager* CampaignManager::get() {
    return SharedManager<CampaignManager>::get();
}

CampaignManager::CampaignManager() {
    allEventHistory_ = GxArray::create();
}

CampaignManager::~CampaignManager() = default;

GxDictionary* CampaignManager::getCurrentCampaignDic() const {
    return currentCampaignDic_;
}

void CampaignManager::markForSaving() {
    Player::get()->setShallSaveEventData(true);
}

bool CampaignManager::isOnlineAndLoggedIn() {
    return GameManager::get()->isLogin() && PlatformInterface::isConnectedToNet();
}

// Looked up at each call rather than kept, so a replaced event is seen at once.
RHDict CampaignManager::getCurrentEvent() const {
    return currentCampaignId_.empty() ? nullptr : EventManager::get()->getEventForIdentifier(currentCampaignId_);
}

// Starting

void CampaignManager::startCampaignForMessage(GxDictionary* event) {
    const RHDict campaign = getCampaignDicForMessage(event);
    // Checked before any state changes, so a campaign without a first stage leaves the running
    // campaign and quest as they were.
    if (!findStage(campaign, 0))
        return gxLogError("The event '%s' has no campaign to start", EventManager::identifierOf(event).c_str());

    // A pause left over from the previous campaign would make the new one count as paused, because
    // isCampaignActive reads this flag.
    automaticPause_ = campaignPaused_ = false;
    failRunningQuest();
    currentStage_ = 0;
    currentCampaignId_ = campaign.getString(Campaign::kId);
    setIsFinalGoalAchieved(false);
    currentCampaignDic_ = campaign.data();
    gxLog("campaign started: '%s'", currentCampaignId_.c_str());

    campaign.setInt("currentStage", 0);
    removeCurrentCampaignMiniWindow();
    startStage(0);
    announceStart();
}

void CampaignManager::announceStart() {
    if (HUDLayer* hud = factoryHud()) {
        hud->drawMissionAccepted(GxLocalize("title_campaign_event_started"),
                                 RHDict(currentCampaignDic_).getLocalizedString(Campaign::kTitle), nullptr,
                                 [] { get()->displayCampaignMainWindow(); });
    }
    GameManager::get()->logGameEvent("CAMPAIGNSTARTED", {{Campaign::kId, currentCampaignId_}});
}

// The dates are written even if the campaign isn't started afterwards, as when
// startCampaignForMessage finds no first stage.
GxDictionary* CampaignManager::getCampaignDicForMessage(GxDictionary* event) const {
    const RHDict campaign = RHDict(event).getObject<GxDictionary>(Campaign::kLoad);
    campaign.copyKeysFromDict({"startDate", Campaign::kLength}, event);
    return campaign;
}

void CampaignManager::loadCampaign(GxDictionary* event) const {
    GX_ASSERT(event, "weak assertion triggered");
}

// Pausing

bool CampaignManager::isCampaignStarted(GxDictionary* campaign) const {
    // An empty dictionary counts as not started, just like null. A filled one passes whether or
    // not it is the running campaign's.
    return RHDict(campaign ? campaign : currentCampaignDic_.data()).count() > 0;
}

bool CampaignManager::isCampaignPaused(GxDictionary* campaign) {
    return campaignPaused_ && isCampaignStarted(campaign);
}

bool CampaignManager::isCampaignActive() const {
    return !campaignPaused_ && isCampaignStarted();
}

void CampaignManager::pauseCampaign() {
    if (!isCampaignActive())
        return;
    QuestManager* quests = QuestManager::get();
    campaignPaused_ = true;
    // The quest save has to be set aside before the reset; resumeCampaign puts it back as the
    // current one.
    quests->setPauseQuestSave(quests->getCurrentQuestSave());
    quests->resetCurrentQuestData();
    updateCurrentCampaignMiniWindow();
    markForSaving();
}

void CampaignManager::resumeCampaign() {
    if (!PlatformInterface::isConnectedToNet())
        return;
    // Cleared even when nothing is paused, but not while offline, since that case has already
    // returned.
    automaticPause_ = false;
    if (!isCampaignPaused())
        return;
    // The quest taken during the pause must be failed first, because the save set aside takes its
    // place below. That save must in turn be back before loadCurrentStage, which builds on the
    // kept progress.
    failRunningQuest();
    campaignPaused_ = false;
    QuestManager::get()->setCurrentQuestSave(QuestManager::get()->getPauseQuestSave());
    loadCurrentStage();
    removeCurrentCampaignMiniWindow();
    setCurrentCampaignMiniWindow(CampaignMiniWindow::create());
    markForSaving();
}

void CampaignManager::toggleCampaign() {
    // Without an active quest this goes to resumeCampaign, which changes little unless the
    // campaign is paused. Without a campaign, pauseCampaign returns at once.
    if (QuestManager::get()->questIsActive() && !isCampaignPaused())
        pauseCampaign();
    else
        resumeCampaign();
    saveAfterThisAction();
}

// Time. The event's dates hold, since a new version may move them; the campaign keeps a copy for when it has gone.

double CampaignManager::getStartDateInSecond() const {
    const double start = getCurrentEvent().getStartDate();
    return start <= 0 ? RHDict(currentCampaignDic_).getStartDate() : start;
}

// Zero or less counts as no length: if the event gives 0 and the campaign's copy 48, the result is
// 48.
double CampaignManager::getLengthInHours() const {
    const double hours = getCurrentEvent().getDouble(Campaign::kLength);
    return hours <= 0 ? RHDict(currentCampaignDic_).getDouble(Campaign::kLength) : hours;
}

double CampaignManager::getEndDate() const {
    return getStartDateInSecond() + getLengthInHours() * kSecondsPerHour;
}

// Twelve hours into a campaign of 48 give 0.25. The value is not clamped, so it is negative before
// the start; a length of zero counts as finished and avoids the division.
float CampaignManager::getEventPercentageProgress() const {
    const double length = getLengthInHours() * kSecondsPerHour;
    const double elapsed = GameManager::get()->getOnlineTime() - getStartDateInSecond();
    return length == 0 ? 1 : static_cast<float>(elapsed / length);
}

double CampaignManager::convertTimeStringInSecond(const std::string& date) {
    return RHDict(RHDict::create()).getDateImpl(date);
}

// Ending

void CampaignManager::initRefreshCampaigns() {
    schedule(&CampaignManager::checkIfCampaignIsOver, kSecondsBetweenTimeChecks);
    schedule(&CampaignManager::checkRefreshCurrentRank, kSecondsBetweenRankChecks);
}

void CampaignManager::checkIfCampaignIsOver() {
    // Ending comes first because applyRelativeReward passes over the running campaign's id. Once
    // endCampaign has cleared it, the prize can be asked for in this same pass.
    if (isCampaignStarted() && GameManager::get()->getOnlineTime() >= getEndDate())
        campaignTimeIsOver();
    applyRelativeReward();
    displayEventPreviews(); // The next one gets the place of what is over.
}

void CampaignManager::campaignTimeIsOver() {
    // Offline or logged out, the campaign stays as it is and the next check tries again.
    if (!isCampaignStarted() || !isOnlineAndLoggedIn())
        return;
    // Must precede endCampaign, which clears the id used for this lookup. An end date of 0 makes
    // the prize due at once.
    if (Campaign* due = getCampaignById(currentCampaignId_))
        due->endDate = 0; // Whatever becomes of the event's dates.
    endCampaign();
}

// campaignPaused_ may stay set. Without a dictionary the campaign is neither paused nor active,
// and the next start clears the flag.
void CampaignManager::endCampaign() {
    currentCampaignId_.clear();
    currentCampaignDic_ = nullptr;
    stopStage();
    EventManager::get()->checkIfNeedToEraseSomeOutDatedEvent();
    updateCurrentCampaignMiniWindow();
    markForSaving();
}

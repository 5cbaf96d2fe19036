/*
 * Shows one worker as a card in a list, with name, level, rarity, strength and a button for
 * resting. init() adds just the background; the contents are drawn when the card is first found on
 * the screen. refresh() throws them away and draws them again, while updateRestStatus() changes
 * only what depends on resting. Opening the details hands refresh() over as a callback, and a tap
 * on the rest button changes the worker before the card is updated.
 */
#include "workers/EmployeeCard.h"

#include "actions/GxInstantActions.h"
#include "ext/GxLabelOptions.h"
#include "ext/GxLocalize.h"
#include "player/Player.h"
#include "research/WorkerCraftingManager.h"
#include "ui/Layout.h"
#include "workers/BattleForce.h"
#include "workers/WorkerDetails.h"
#include "workers/WorkerManager.h"
#include "workers/WorkerRules.h"

namespace {

constexpr float kTopOfBand = 300;
constexpr GxColor3B kOrange{255, 158, 0};
constexpr GxPoint kShadowOffset{1, -1};
constexpr std::uint8_t kShadowOpacity = 120;

} // namespace

EmployeeCard* EmployeeCard::create(Worker* worker, bool asFighter) {
    return gxCreate<EmployeeCard>(worker, asFighter);
}

EmployeeCard::EmployeeCard() : ListCard(kTopOfBand) {}

EmployeeCard::~EmployeeCard() = default;

bool EmployeeCard::init(Worker* worker, bool asFighter) {
    worker_ = worker;
    asFighter_ = asFighter;
    // The double scale applies to all that is added to the background, so a label with scale 0.5
    // comes out at its plain size.
    bg_ = addSprite(this, "rankingCard.png", {0, 0}).scale(2);
    return true;
}

void EmployeeCard::checkIsOnScreen() {
    ListCard::checkIsOnScreen();
    // Cards that haven't been on the screen yet cost no labels or sprites beyond the background.
    if (getIsOnScreen() && !isDrawn())
        drawCard();
}

int EmployeeCard::getTextureHeight() const {
    // Twice the height because the background is drawn at scale 2, plus 1: a picture 40 high gives
    // 81.
    return static_cast<int>(2 * bg_->getContentSize().height + 1);
}

void EmployeeCard::refresh() {
    if (!bg_ || !isDrawn())
        return;
    bg_->removeAllChildren();
    drawCard();
}

void EmployeeCard::drawCard() {
    const RHDict record = recordOf(worker_);
    nameLabel_ = addLabel(bg_, record.getLocalizedString("name"), 10, ofParent(0.13f, 0.6f))
                     .anchor(0, 0)
                     .scale(0.5f)
                     .shrinkToWidth(0.55f * bg_->getContentSize().width)
                     .shadow(kShadowOffset, kShadowOpacity);
    HDLabelTTF* caption = addLabel(bg_, GxLocalize("msg_level_lower"), 8, ofParent(0.7f, 0.25f))
                              .anchor(0, 0)
                              .scale(0.5f)
                              .color(kOrange)
                              .shadow();
    // A child of the caption, so it shares the caption's scale and stays 4 units behind its end,
    // however long the translation is.
    addLabel(caption, std::to_string(record.getInt("level")), 8, ofParent(1, 0) + GxPoint(4, 0)).anchor(0, 0);
    addAt(bg_, WorkerCraftingManager::get()->getLabelForRarity(record.getInt("rarity")), ofParent(0.7f, 0.6f))
        .anchor(0, 0)
        .scale(0.4f)
        .shrinkToWidth(0.18f * bg_->getContentSize().width)
        .shadow(kShadowOffset, kShadowOpacity);
    // A worker without a picture is drawn without one. Otherwise half of the scale it comes with
    // is used.
    if (GxSprite* icon = worker_->getStaticSprite())
        addAt(bg_, icon, ofParent(0.06f, 0.65f)).scale(icon->getScale() / 2);

    GxLabelOptions wfLook;
    wfLook.fontSize = 10;
    HDLabelTTF* force = asFighter_
                            ? createBattleForceLabel(*worker_, wfLook)
                            : WorkerManager::getWfLabelForValue(WorkerManager::computeWfForWorker(worker_), wfLook);
    addAt(bg_, force, ofParent(0.13f, 0.2f)).anchor(0, 0).scale(0.5f).color(kOrange);
    // Workers of a common model get no duplicate mark, even when there are several.
    if (!isOfCommonModel(record) && WorkerManager::get()->hasDuplicate(record))
        addSprite(bg_, "upgradeWorkersFeedbackIcon.png", ofParent(0.6f, 0) + GxPoint(0, 3)).anchor(0, 0).scale(0.4f);
    // Comes last, since it needs nameLabel_ and does nothing on a card that isn't drawn.
    updateRestStatus();
}

void EmployeeCard::updateRestStatus() {
    Player* player = Player::get();
    // Until the "restRoom" tutorial has started, the card has neither the rest button nor the
    // resting colours.
    if (!isDrawn() || !(player->isTutorialStarted("restRoom") || player->isTutorialFinished("restRoom")))
        return;
    const bool rests = worker_->getIsRest();
    bg_->setColor(rests ? kRestingColor : kGxWhite);
    nameLabel_->setColor(rests ? GxColor3B{160, 165, 225} : kGxWhite);
    // The picture depends on the state, so the button is made anew each time.
    discard(restButton_);
    restButton_ =
        addSprite(bg_, rests ? "restroomButtonOut.png" : "restroomButtonIn.png", ofParent(0.9f, 0) + GxPoint(0, 3))
            .anchor(0, 0)
            .scale(0.4f);
    // A new button has no stars of its own, so they are added again for as long as the flag is
    // set.
    if (restButtonStarred_)
        player->makeRotatingStarsForSprite(restButton_);
}

void EmployeeCard::setRestButtonStarred(bool starred) {
    // Stored even when the card isn't drawn yet; drawCard() then picks it up through
    // updateRestStatus().
    restButtonStarred_ = starred;
    updateRestStatus();
}

bool EmployeeCard::hasBeenClicked() {
    if (WorkerDetails* details = WorkerDetails::create(worker_)) {
        details->setRefreshCallback(GxCallFunc::create(this, &EmployeeCard::refresh));
        Player::get()->addPopupWindow(details, 0);
    }
    // The click counts as handled even when no details window could be made.
    return true;
}

void EmployeeCard::restButtonClicked() {
    // Has to come before setRestButtonStarred(), which redraws the button from the worker's state
    // and so shows the new one.
    WorkerManager::get()->toggleWorkerToRest(worker_);
    Player::get()->setShallSaveWorkerData(true);
    setRestButtonStarred(false);
}

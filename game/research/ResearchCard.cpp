/*
 * Draws one research of the list and keeps its looks in step with ResearchManager. While nothing
 * runs here, checkStatus() polls once a second and turns the card grey, started or completed. A
 * started card swaps that poll for updateResearchStatus(), which moves the countdown and ends in
 * finishNow(). Taps either buy the research or offer to finish it early. Changes that concern
 * other cards are left to a delayed refresh of the whole list.
 */
#include "research/ResearchCard.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxLog.h"
#include "ext/GxAfter.h"
#include "ext/GxLocalize.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "research/LaboratoryPieces.h"
#include "research/Recipe.h"
#include "research/ResearchManager.h"
#include "services/GameManager.h"
#include "store/SpeedUpPrices.h"
#include "store/finishNowLayer.h"
#include "ui/Palette.h"
#include "ui/Plate.h"
#include "ui/ScrollingList.h"

namespace {

constexpr float kTopOfList = 270;
constexpr float kScale = 2;
constexpr float kSecondsBetweenTaps = 1.1f;
constexpr float kSecondsUntilListRefresh = 2;
constexpr GxColor3B kTextColor{143, 231, 245};

ResearchManager& research() {
    return *ResearchManager::get();
}

// Reaches direct children only, and accepts a null parent.
void fadeChildren(const GxNode* parent) {
    if (!parent)
        return;
    for (GxNode* child : parent->getChildren())
        child->setOpacity(40);
}

} // namespace

ResearchCard* ResearchCard::create(GxDictionary* item) {
    return gxCreate<ResearchCard>(item);
}

ResearchCard::ResearchCard() : ListCard(kTopOfList) {}

bool ResearchCard::init(GxDictionary* item) {
    // The card keeps its own copy, apart from the dictionary it was given.
    researchData_ = RHDict(item).copy();
    category_ = researchData_.getLocalizedString("displayString");
    itemIndex_ = researchData_.getInt("itemIndex");
    // Kept so that isRunningResearch() can tell when the category has since moved to another
    // level.
    level_ = research().getLevelIndexForString(category_);
    gxLog("drawCard STARTED");
    drawCard();
    // Scheduled before the first check, because that check may find the research started or
    // completed and unschedule the poll. In the other order the poll would go on for such a card.
    schedule(&ResearchCard::checkStatus, 1);
    checkStatus();
    gxLog("DRAW CARD COMPLETE");
    return true;
}

GxSprite* ResearchCard::getBg() const {
    return bg_;
}

GxSprite* ResearchCard::getGreenButton() const {
    return greenButton_;
}

int ResearchCard::getTextureWidth() const {
    // The content size ignores the background's scale, so it is multiplied in here.
    return static_cast<int>(kScale * bg_->getContentSize().width);
}

int ResearchCard::getTextureHeight() const {
    return static_cast<int>(kScale * bg_->getContentSize().height);
}

void ResearchCard::setMenuSender(GxObject* list) {
    // Becomes null for anything but a ScrollingList. refreshListSoon() uses that to try one
    // ancestor after another.
    menuSender_ = dynamic_cast<ScrollingList*>(list);
}

// The looks

void ResearchCard::drawCard() {
    Player& player = *Player::get();
    bg_ = addSprite(this, "researchCard.png", {0, 0}).scale(kScale);
    const float width = bg_->getContentSize().width;
    addPlate(bg_, {0.86f * width, 9}, {26, 52, 94}, ofParent(0.54f, 0.82f), 4.5f);
    addLabel(bg_, researchData_.getLocalizedString("title"), 10, ofParent(0.18f, 0.82f)).anchor(0, 0.5f).scale(0.5f);
    descriptionLabel_ = addColoredText(bg_, researchData_.getLocalizedString("line1"), 8, ofParent(0.52f, 0.52f),
                                       1.8f * width, {kTextColor, false, GxTextAlignment::Left})
                            .scale(0.5f);
    // The frame name is preferred if the entry has both keys. With neither, the card has no icon.
    const char* iconKey = researchData_.hasObject("iconSpriteFrameName") ? "iconSpriteFrameName" : "iconSprite";
    if (researchData_.hasObject(iconKey))
        addSprite(bg_, researchData_.getString(iconKey), ofParent(0.03f, 0.79f)).anchor(0, 0.5f).scale(0.42f);

    greenButton_ = addSprite(bg_, "greenButton.png", ofParent(0.8f, 0.25f)).scale(0.5f);
    addAt(greenButton_, player.getLabelForRessources("coins", researchData_.getInt("priceInCoins")),
          ofParent(0.6f, 0.5f))
        .scale(1.2f)
        .shadow()
        .color(kGxWhite);
    durationLabel_ = addLabel(bg_, GxLocalize("lbl_research_time"), 8, ofParent(0.07f, 0.25f))
                         .anchor(0, 0.5f)
                         .scale(0.5f)
                         .color(kTextColor)
                         .shadow();
    const std::string time =
        player.getLocalizedStringForStartDate(PlatformInterface::getCurrentTime(), researchData_.getDouble("time"));
    // A child of the caption, so discarding durationLabel_ removes the time along with it.
    addLabel(durationLabel_, time.empty() ? " " : time, 8, ofParent(1, 0) + GxPoint{2, 0})
        .anchor(0, 0)
        .color({255, 180, 84})
        .shadow();
}

void ResearchCard::setAsNotClickable() {
    bg_->setColor({80, 80, 80});
    fadeChildren(bg_);
    // Fading goes one level deep, so the parts inside these two labels need calls of their own.
    fadeChildren(descriptionLabel_);
    fadeChildren(durationLabel_);
    greenButton_->setScale(0);
    isGrey_ = true;
}

void ResearchCard::setAsStarted() {
    status_ = ResearchManager::kStarted;
    // From here updateResearchStatus() does the watching. It is also called once right away, so
    // the bar doesn't wait a second for its first values.
    unschedule(&ResearchCard::checkStatus);
    discard(durationLabel_);
    greenButton_->removeAllChildren();
    addLabel(greenButton_, GxLocalize("btn_research_finish_now"), 8, centered());
    GxSpriteExt::makeButtonScaleToAttract(greenButton_);
    countdown_ = addAt(bg_, gxCreate<CountdownBar>(), ofParent(0.35f, 0.2f)).z(4);
    schedule(&ResearchCard::updateResearchStatus, 1);
    updateResearchStatus();
}

void ResearchCard::setAsComplete() {
    status_ = ResearchManager::kCompleted;
    // Stops updateResearchStatus() as well; otherwise it would find the research over and call
    // finishNow() again each second.
    unscheduleAllSelectors();
    // The button was given an attracting animation at the start. It has to stop first, or it could
    // go on changing the scale that is set to 0 here.
    greenButton_->stopAllActions();
    greenButton_->setScale(0);
    discard(durationLabel_);
    discard(countdown_);
    bg_->setColor({128, 255, 128});
    addLabel(bg_, GxLocalize("lbl_research_completed"), 8, ofParent(0.5f, 0.25f)).color(kBrightGreen).scale(0.5f);
}

// The research

void ResearchCard::checkStatus() {
    const int status = research().getStatusOfResearchOfCategory(category_, itemIndex_);
    if (status == ResearchManager::kCompleted)
        return setAsComplete();
    if (status == ResearchManager::kStarted)
        return setAsStarted();
    // Nothing to do when the looks already fit: plain while no research is active, or grey while
    // one is.
    if (research().isResearchActive() == isGrey_)
        return;
    if (!isGrey_)
        return setAsNotClickable();
    // The card is grey but nothing is active any more. The grey isn't undone in place; the list is
    // refreshed instead, and the poll ends so that this is asked for only once.
    unschedule(&ResearchCard::checkStatus);
    refreshListSoon();
}

bool ResearchCard::hasBeenClicked() {
    // Locks and reads the old state in one step. A second tap within 1.1 seconds still counts as
    // handled but has no effect, so it can't buy twice.
    if (std::exchange(clickLocked_, true))
        return true;
    gxAfter(this, kSecondsBetweenTaps, [this] { clickLocked_ = false; });
    if (isRunningResearch())
        offerToFinishNow();
    else if (status_ == ResearchManager::kNotStarted)
        research().isResearchActive() ? setAsNotClickable() : startResearch();
    return true;
}

void ResearchCard::startResearch() {
    // The list may be older than the manager's state, so this is asked before coins are taken.
    if (!research().isOnOffer(researchData_))
        return refreshListSoon();
    if (!Player::get()->substractCoins(researchData_.getInt("priceInCoins")))
        return;
    GxAudio::get()->playEffect("spellSound.mp3");
    // The manager must know of the research before setAsStarted(), whose immediate update asks
    // whether it is running. The other way round the card would show itself as completed at once.
    research().startResearchCategory(category_, itemIndex_);
    setAsStarted();
}

bool ResearchCard::isRunningResearch() const {
    // The card's own status is not enough, as the manager may have ended this research or raised
    // the category's level in the meantime.
    return status_ == ResearchManager::kStarted && research().isResearchActive() &&
           research().getLevelIndexForString(category_) == level_ &&
           research().getStatusOfResearchOfCategory(category_, itemIndex_) == ResearchManager::kStarted;
}

void ResearchCard::updateResearchStatus() {
    const RHDict running = research().getCurrentResearch();
    const double start = running.getDouble("startDate");
    const double time = running.getDouble("time");
    const double elapsed = PlatformInterface::getCurrentTime() - start;
    // With a start at 1000 and a time of 600, the bar stands at 0.25 at 1150, and the card
    // finishes at 1600.
    if (!isRunningResearch() || elapsed >= time)
        return finishNow();
    // A time of 0 gets this far only if the clock stands before the start date. The test avoids
    // dividing by it.
    countdown_->show(time > 0 ? static_cast<float>(elapsed / time) : 0, start, time);
}

void ResearchCard::offerToFinishNow() {
    finishNowLayer* popup = finishNowLayer::create(
        GxCallFunc::create(this, &ResearchCard::speedUp), GxCallFunc::create(this, &ResearchCard::skipTime),
        [] { return research().getSecondsLeft(); },
        [] { return SpeedUpPrices::ofResearch(research().getSecondsLeft()); });
    Player::get()->addPopupWindow(popup, 0);
}

// A video may end when this research is over, and another one runs. That one gets its half an hour.

void ResearchCard::speedUp() {
    // The popup may answer after the research has ended, and then there is nothing left to
    // complete.
    if (!research().isResearchActive())
        return;
    // The title is read before the research is completed, while it is still the current one.
    GameManager::get()->logGameEvent("SPEEDUP_TECH",
                                     {{"RESEARCH_NAME", RHDict(research().getCurrentResearch()).getString("title")}});
    GxAudio::get()->playEffect("speedUpRay.mp3", false, 1, 0.5f, 0.8f);
    research().completeCurrentResearch();
    finishNow();
}

void ResearchCard::skipTime() {
    research().skipTime(finishNowLayer::kSecondsPerVideo);
}

void ResearchCard::finishNow() {
    if (isRunningResearch()) // The manager's own clock may have been first.
        research().completeCurrentResearch();
    setAsComplete();
    refreshListSoon();
}

void ResearchCard::refreshListSoon() {
    // The parents are searched when the delay is over, not now: init() can lead here before the
    // card has been put into a list. Without a list above it, nothing is refreshed.
    gxAfter(this, kSecondsUntilListRefresh, [this] {
        for (GxNode* above = getParent(); above && !menuSender_; above = above->getParent())
            setMenuSender(above);
        if (menuSender_)
            menuSender_->refreshAllCard();
    });
}

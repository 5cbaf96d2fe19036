/*
 * Keeps a small card for the running campaign on the factory layer, with its title, progress bar,
 * countdown and, at the end, rank. init builds the card once, then schedules a countdown refresh
 * each second and a check of whether the factory is in front. The figures are asked of
 * CampaignManager at each refresh, so the card has no copy of the progress to keep in step.
 * Entering the scene captures touches and runs updateBar, which needs the nodes that makeCard and
 * initBar have made. A tap ends in validateClick, which opens the campaign's main window.
 */
#include "campaigns/CampaignMiniWindow.h"

#include "actions/GxActions.h"
#include "addons/DeviceInfo.h"
#include "campaigns/CampaignEventPreview.h"
#include "campaigns/CampaignManager.h"
#include "ext/GxLocalize.h"
#include "factory/MainGameLayer.h"
#include "player/Player.h"
#include "services/GameManager.h"
#include "ui/Layout.h"

#include <algorithm>

namespace {

constexpr float kStripHeight = 16;
constexpr GxColor3B kFillColor{63, 174, 73};

CampaignManager& campaigns() {
    return *CampaignManager::get();
}

std::string titleText() {
    return RHDict(campaigns().getCurrentCampaignDic()).getLocalizedString(Campaign::kTitle) + ' ' +
           campaigns().getStageProgressString();
}

float filledShare() {
    // A goal of 0 gives an empty bar without asking for a percentage. Despite the name, that value
    // is a share where 1 means full; 1.3 is cut to 1, so the fill can't outgrow its background.
    const bool hasGoal = campaigns().getCurrentProgression().second != 0;
    return hasGoal ? std::min(campaigns().getCurrentProgressionPercentage(), 1.0f) : 0;
}

/// At the end of the progress text.
Place iconPlace() {
    return ofParent(1, 0.5f) + GxPoint{4, 0};
}

/// Beyond the goal, what was delivered counts by itself.
std::string progressText() {
    // With 12 of 10 the text is "12"; with exactly 10 of 10 it is still the manager's own string.
    const auto [done, goal] = campaigns().getCurrentProgression();
    return done > goal ? std::to_string(done) : campaigns().getCurrentProgressString();
}

} // namespace

CampaignMiniWindow* CampaignMiniWindow::create() {
    return gxCreate<CampaignMiniWindow>();
}

bool CampaignMiniWindow::init() {
    MainGameLayer* factory = Player::get()->getMainGameLayer();
    if (!factory)
        return false;
    if (CampaignEventPreview* preview = campaigns().getCurrentEventPreview())
        preview->eraseObject();
    // The card must be complete before it is added below: entering the scene runs updateBar, which
    // uses the title, the fill, the label and the icon.
    makeCard();
    setTag(kTag);
    factory->addPopupWindow(this, 0); // Not the player's: a stage may also end while another scene is in front.
    return true;
}

void CampaignMiniWindow::makeCard() {
    const bool isTablet = DeviceInfo::isTabletDevice();
    card_ = GxSprite::createOrEmpty("campaignMiniWindow.png");
    cardSize_ = card_->getContentSize();
    cardScale_ = isTablet ? 1.1f : 1;
    CampaignCard::hangOnEdge(this, card_, isTablet ? 164 : 120);
    card_->setScale(cardScale_);
    taps_.add(card_, &CampaignMiniWindow::validateClick);

    // Dividing by cardScale_ cancels the card's own scale, so the title has the same size on
    // tablets: 0.5 / 1.1 * 1.1 = 0.5.
    title_ = addLabel(card_, titleText(), 16, ofParent(0.5f, 1) + GxPoint{0, -7}, {2 * cardSize_.width, 18})
                 .scale(0.5f / cardScale_)
                 .color({0, 206, 255})
                 .z(1);
    // Comes before refreshTimer, which places the countdown relative to barBackground_.
    initBar();
    refreshTimer();
    updateVisibility();
    schedule(&CampaignMiniWindow::refreshTimer, 1);
    schedule(&CampaignMiniWindow::updateVisibility);
}

void CampaignMiniWindow::initBar() {
    gxLog("Campaign Progress: %s", campaigns().getCurrentProgressString().c_str());
    // A card built with a full bar in the final stage records the achievement here.
    // showCurrentRank tests that flag, so this has to happen before onEnter leads there.
    if (campaigns().isFinalStage() && filledShare() >= 1)
        campaigns().setIsFinalGoalAchieved(true);

    const GxSize bar{cardSize_.width - 11, kStripHeight};
    barBackground_ = addBand(card_, bar, {81, 88, 115}, centered()).z(1);
    // Leaves a rim of 2 at the sides and 1 above and below. The anchor at the left makes the
    // horizontal scale grow the fill to the right.
    barFill_ = addBand(barBackground_, {bar.width - 4, bar.height - 2}, kFillColor, {2, 1})
                   .anchor(0, 0)
                   .scale(filledShare(), 1);
    progressLabel_ =
        addLabel(barBackground_, progressText(), 16 * cardScale_, centered()).scale(0.875f / cardScale_).shadow().z(10);
    icon_ = addSprite(progressLabel_, "miniCarIcon.png", iconPlace()).anchor(0, 0.5f).shadow();
}

void CampaignMiniWindow::updateBar() {
    gxLog("CAMPAIGN UPDATE BAR");
    GxSpriteExt::updateShadowedLabelText(title_, titleText());
    barFill_->runAction(GxScaleTo::create(0.5f, filledShare(), 1));
    barFill_->setColor(kFillColor);
    GxSpriteExt::makeSpriteBlink(barFill_, kGxWhite, kFillColor, 2, 0.2f);
    GxSpriteExt::updateShadowedLabelText(progressLabel_, progressText());
    icon_->setPosition(iconPlace().within(*progressLabel_));
    showCurrentRank();
}

void CampaignMiniWindow::showCurrentRank() {
    if (!campaigns().isFinalStage() || !campaigns().isFinalGoalAchieved())
        return;
    // displayRank also lowers the whole window by the strip's height, so it must run once; later
    // calls just replace the text.
    if (!rankBackground_)
        displayRank();
    const int rank = campaigns().getRankForCurrentEvent();
    updateRank(rank > 0 ? std::to_string(rank) : "???");
}

void CampaignMiniWindow::displayRank() {
    gxLog("DISPLAY RANK");
    rankBackground_ = addSprite(card_, "campaignRankPlate.png", ofParent(0, 1)).anchor(0, 0);
    setPositionY(getPosition().y - kStripHeight);
}

void CampaignMiniWindow::updateRank(const std::string& rank) {
    gxLog("UPDATE RANK %s", rank.c_str());
    discard(rankLabel_);
    const TextLook look{{92, 44, 8}, /*shadow*/ false};
    rankLabel_ = addColoredText(rankBackground_, GxLocalize("lbl_campaign_rank") + rank, 24, centered(),
                                2 * cardSize_.width, look)
                     .scale(0.5f);
}

void CampaignMiniWindow::refreshTimer() {
    discard(countdown_);
    const std::string time = CampaignCard::timeLeft(campaigns().getStartDateInSecond(), campaigns().getLengthInHours());
    // The old label is already gone, so an empty text leaves the card without a countdown.
    if (time.empty())
        return;
    const GxPoint place{cardSize_.width / 2 + 8, barBackground_->getPosition().y - 15};
    countdown_ = addColoredText(card_, time, 8 * cardScale_, place, cardSize_.width / 2,
                                {CampaignCard::kCountdownColor, /*shadow*/ false})
                     .scale(1 / cardScale_);
}

void CampaignMiniWindow::updateVisibility() {
    setScale(CampaignCard::isFactoryInFront() ? 1 : 0);
}

void CampaignMiniWindow::onEnter() {
    GxNode::onEnter();
    touchCapture_.capture();
    // Catches up with progress made while the card was out of the scene.
    updateBar();
}

void CampaignMiniWindow::onExit() {
    touchCapture_.release();
    GxNode::onExit();
}

bool CampaignMiniWindow::onTouchBegan(const GxTouch& touch) {
    return CampaignCard::isFactoryInFront() && taps_.isHit(touch);
}

void CampaignMiniWindow::onTouchEnded(const GxTouch& touch) {
    if (GameManager::get()->isLogin())
        taps_.tap(touch);
}

void CampaignMiniWindow::validateClick() {
    campaigns().displayCampaignMainWindow();
    // Hides the card at once; updateVisibility brings it back when the factory is in front.
    setScale(0);
}

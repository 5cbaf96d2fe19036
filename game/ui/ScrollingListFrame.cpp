/*
 * Draws the panel with its title bar, tabs and background, and keeps their texts, badges and
 * markings up to date. `drawPanel` has to run first, since the rest is attached to `panel_` and
 * the cards are placed by the `halfHeight_` and `cardNode_` it sets. A tab's place in
 * `categoryButtons_` is its category number and also its place in the `kTabs` row of the mode.
 * After each fill of the column `updateCatButtonVisual` marks the current tab and then refreshes
 * the badges and the title.
 */
#include "ui/ScrollingList.h"

#include "actions/GxMoveActions.h"
#include "base/GxText.h"
#include "ext/GxLocalize.h"
#include "ext/RHArray.h"
#include "graphics/GxLayerGradient.h"
#include "player/Player.h"
#include "research/ResearchManager.h"
#include "social/SocialManager.h"
#include "ui/ListPanel.h"
#include "workers/WorkerManager.h"

namespace {

constexpr GxColor3B kOrange{255, 155, 0}, kGreen{57, 180, 29}, kCyan{0, 211, 255};
constexpr int kCardNodeTag = 1000;
constexpr int kTabSpacing = 40;

int countBoosters() {
    return WorkerManager::getQuantityOfItemInPool(WorkerManager::get()->getItemPool());
}

int countSkills() {
    return WorkerManager::getQuantityOfItemInPool(WorkerManager::get()->getSkillPool());
}

int getResearchPercent() {
    const auto all = static_cast<float>(ResearchManager::get()->getNumberOfTotalResearch());
    const auto done = static_cast<float>(ResearchManager::get()->getNumberOfTotalCompleteResearch());
    // Divided as floats, since whole numbers would give 0 until everything is done. The cast drops
    // the fraction: 2 of 3 gives 66. With no research at all the result is 0 and nothing is
    // divided.
    return all > 0 ? static_cast<int>(done / all * 100) : 0;
}

struct Tab {
    // A key for `GxLocalize`, not the text that is shown.
    const char* text;
    GxColor3B color;
    // Returns the number for the badge; null for a tab without one, which `refreshCatButton` then
    // skips. Being a plain function pointer, it takes only lambdas that capture nothing.
    int (*badge)() = nullptr;
};

/// In the order of `Mode`.
const std::vector<Tab> kTabs[] = {
    {{"btn_scrolling_playing", kOrange}},
    {{"btn_scrolling_booster", kOrange, countBoosters}, {"btn_scrolling_skills", kGreen, countSkills}},
    {{"btn_scrolling_car", kOrange}, {"btn_scrolling_factory", kGreen}, {"btn_scrolling_shop", kCyan}},
    {{"btn_scrolling_all", kOrange},
     {"btn_scrolling_gift", kGreen, [] { return SocialManager::get()->getNumberOfGiftNotification(); }},
     {"btn_scrolling_job", kCyan, [] { return SocialManager::get()->getNumberOfJobNotification(); }},
     {"btn_scrolling_race", {200, 0, 200}, [] { return SocialManager::get()->getNumberOfRaceNotification(); }},
     {"btn_scrolling_mail", {200, 200, 0}, [] { return SocialManager::get()->getNumberOfMailNotification(); }}},
};

std::string getItemsTitle(int requiredSelection, int category) {
    // When browsing, the title gives the number of boosters, whichever category is shown.
    if (requiredSelection == 0)
        return gxFormat("%i %s", countBoosters(), GxLocalize("title_scrolling_items").c_str());
    // Without a battle scene a relic can't be picked, as `validateStandardCard` ignores the tap,
    // so the title doesn't ask for a number of them.
    if (category == ScrollingList::kRelics && !Player::get()->getCurrentBattleScene())
        return GxLocalize("title_scrolling_relics");
    const char* kind = category == ScrollingList::kSkills   ? "msg_skill"
                       : category == ScrollingList::kRelics ? "msg_relic"
                                                            : "msg_item";
    // The "%s" places need C strings, hence `c_str()`; the temporary strings live until the call
    // is over.
    return gxFormat("%s %i %s", GxLocalize("msg_select").c_str(), requiredSelection, GxLocalize(kind).c_str());
}

std::string getFriendsTitle(int requiredSelection, int category) {
    // What the friends are picked for outranks the category. Browsing and inviting fall through to
    // the title of the category.
    if (requiredSelection == ScrollingList::kOfferingJob || requiredSelection == ScrollingList::kOfferingWork)
        return GxLocalize("title_scrolling_recruite_friends");
    if (requiredSelection == ScrollingList::kKeepingTicks)
        return GxLocalize("title_scrolling_select_friends");
    return GxLocalize(category == ScrollingList::kInvitation ? "title_scrolling_invite_friends"
                                                             : "title_scrolling_friends");
}

} // namespace

void ScrollingList::drawPanel() {
    panel_ =
        addSprite(this, mode_ == Mode::Requests ? "menuBackgroundFullScreen.png" : "rankingMenuBackground.png", {0, 0})
            .color(ListPanel::kColor)
            .scale(ListPanel::kScale);
    // The content size leaves the scale out, so at scale 2 this is half of the height on screen.
    // It has to be known before the two positions below and before any card is placed.
    halfHeight_ = panel_->getContentSize().height;
    // Together these put the panel on the screen's lower edge, or as high as it is lifted.
    panel_->setPositionY(halfHeight_ / 2 - 2);
    // With `halfHeight_` at 300 and no lift, the panel is at 148 in the list and the list at 152,
    // which puts the panel's centre at 300. It is 600 high on screen, so its lower edge is at 0.
    setPosition({screenSize().width / 2, halfHeight_ / 2 + 2 + ListPanel::getLift()});
    ListPanel::fillBelow(panel_);

    // The scale of 0.5 cancels the panel's 2, so cards appear at their own size. `placeCard` and
    // `scrollTo` reckon with this factor, and have to change along with it.
    cardNode_ = addAt(panel_, GxNode::create(), ofParent(0.5f, 0)).scale(0.5f).z(2).tag(kCardNodeTag);
    topStrip_ = ListPanel::addTopStrip(panel_, *panel_);
}

void ScrollingList::drawHeader() {
    ListPanel::addTitleBar(panel_);
    // Lifts a point on the panel's top edge to the middle of the title bar above it.
    const GxPoint inBar{0, ListPanel::kBarHeight / 2};
    titleLabel_ =
        addLabel(panel_, getTitle(), 16, ofParent(0.5f, 1) + inBar).scale(0.5f).color(ListPanel::kTitleColor).z(200);
    // The label exists in these two modes only, and `refreshMainTitle` has to keep to the same
    // two. It stays blank until that method fills it. Anchored at its right end, it grows to the
    // left as the number gets longer.
    if (mode_ == Mode::Research || mode_ == Mode::Requests) {
        counterLabel_ =
            addLabel(panel_, "", 14, ofParent(0.86f, 1) + inBar).scale(0.5f).anchor(1, 0.5f).color(kOrange).z(200);
    }
    if (mode_ == Mode::Requests)
        addSprite(panel_, "mailIcon.png", ofParent(0.05f, 1) + inBar).scale(0.7f).z(200);
    ListPanel::addCloseButton(panel_, this, ofParent(1, 1) + inBar + GxPoint(-9.5f, 0)).z(203);
}

void ScrollingList::drawDarkBg() {
    // The corner is in the panel's own units, so the lift is divided by the scale: a lift of 40 at
    // scale 2 counts as 20.
    const GxPoint corner = ofScreen(-0.5f, 0) - GxPoint(0, ListPanel::getLift() / ListPanel::kScale);
    if (mode_ == Mode::Friends) // It has words beside the panel.
        ListPanel::addCurtain(panel_, corner);
    else
        addAt(panel_, GxSpriteExt::createDarkBackground(), corner).anchor(0, 0).z(-1);
}

bool ScrollingList::isOnHeader(const GxTouch& touch) const {
    return ListPanel::isOnOrAbove(topStrip_, touch);
}

// Tabs

void ScrollingList::initCatButton() {
    for (const Tab& tab : kTabs[static_cast<int>(mode_)])
        createCategoryButton(GxLocalize(tab.text), tab.color);
}

GxSprite* ScrollingList::createCategoryButton(const std::string& text, GxColor3B color) {
    // Taken before the new button is stored, so the size is the number of tabs to its left: 0 for
    // the first and 40 * 2 = 80 for the third.
    const GxPoint offset(kTabSpacing * categoryButtons_.size(), 0);
    const float fontSize = 12 * Player::get()->getFontSizeMultiplier("Categories");
    GxSprite* button = ListPanel::addTab(panel_, text, fontSize, color, ofParent(0.15f, 0.935f) + offset).z(200);
    categoryButtons_.emplace_back(button);
    return button;
}

void ScrollingList::refreshCatButton() {
    const std::vector<Tab>& tabs = kTabs[static_cast<int>(mode_)];
    for (std::size_t category = 0; category < categoryButtons_.size(); ++category) {
        // `tabs` is indexed by button, so there must never be more buttons than the mode has tabs.
        if (tabs[category].badge)
            Player::get()->makeNotificationSpriteForSprite(categoryButtons_[category], tabs[category].badge(), false);
    }
}

void ScrollingList::updateCatButtonVisual() {
    // A category without a tab of its own, such as the relics or the invitations, leaves every tab
    // unmarked.
    for (int category = 0; category < static_cast<int>(categoryButtons_.size()); ++category)
        ListPanel::markTab(categoryButtons_[category], category == shownCategory_);
    if (mode_ == Mode::Friends) {
        gxLog("requiredSelection_ %i", requiredSelection_);
        if (shownCategory_ == kPlayingFriends || shownCategory_ == kInvitation || requiredSelection_ == kOfferingJob ||
            requiredSelection_ == kOfferingWork) {
            displayInviteButton();
            // Moves add up, so one that is under way has to end.
            constexpr int kMoveTag = 1;
            stopActionByTag(kMoveTag);
            // Slides the list from the middle to the left and keeps its height. On a screen 1000
            // wide it goes from 500 to 324.
            runAction(GxMoveTo::create(0.5f, {0.32f * screenSize().width + 4, getPosition().y}), kMoveTag);
        }
    }
    if (mode_ == Mode::Requests)
        ListPanel::showEmptyNote(panel_, cards_->isEmpty() ? GxLocalize("lbl_scrolling_no_request") : "");
    refreshCatButton();
    // The title depends on `shownCategory_`, which `callAllCard` has set by now.
    refreshMainTitle();
}

// Title

std::string ScrollingList::getTitle() const {
    if (mode_ == Mode::Friends)
        return getFriendsTitle(requiredSelection_, shownCategory_);
    if (mode_ == Mode::Items)
        return getItemsTitle(requiredSelection_, shownCategory_);
    return GxLocalize(mode_ == Mode::Research ? "title_scrolling_research" : "title_scrolling_requests");
}

void ScrollingList::refreshMainTitle() {
    titleLabel_->setString(getTitle());
    if (mode_ == Mode::Research)
        counterLabel_->setString(std::to_string(getResearchPercent()) + GxLocalize("lbl_percent_sign"));
    // Counts the whole pool, so the number stays the same whichever tab is open.
    if (mode_ == Mode::Requests)
        counterLabel_->setString(std::to_string(RHArray(SocialManager::get()->getRequestPool()).count()));
}

void ScrollingList::updateFacebookRequestTicker() {
    // The reference is weak and the ticker isn't part of every list, so there may be nothing to
    // update.
    if (!requestTicker_)
        return;
    const char* picture = Player::get()->getFacebookRequestEnabled() ? "cardTickerValidated.png" : "cardTicker.png";
    // Only the picture is swapped; the sprite keeps its place and its parent.
    requestTicker_->setDisplayFrame(GxSprite::createOrEmpty(picture)->getDisplayFrame());
}

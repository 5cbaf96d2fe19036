/*
 * Shows ranking lists for four boards and three circles of players, and keeps the rows in step
 * with values that arrive late. A tap changes `currentCat_` or `categoryTarget_` and leads to
 * `callAllCard`, which clears the old list, sends requests and draws what `GameManager` already
 * holds. From then on scheduled methods describe the data as text, compare it with the text of the
 * last drawing and rebuild only on a difference. Clearing must come first, because friends and
 * boards have different followers and the old ones have to stop.
 */
#include "social/RankingMenu.h"

#include "actions/GxActions.h"
#include "base/GxText.h"
#include "brand/BrandManager.h"
#include "brand/ReputationManager.h"
#include "events/EventManager.h"
#include "ext/GxCallLambda.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "ext/GxUtils.h"
#include "online/GameTypes.h"
#include "player/MarkTags.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "quests/TutorialMenu.h"
#include "services/GameManager.h"
#include "social/FriendCard.h"
#include "social/RHGameCenterManager.h"
#include "social/SocialManager.h"
#include "ui/ListPanel.h"

#include <algorithm>

namespace {

constexpr const char* kTutorial = "rankings";
constexpr float kSecondsBetweenBoardChecks = 0.2f;
constexpr float kSecondsBetweenRankChecks = 0.1f;
// Requests go out again at this pace only while rows or rank are still missing.
constexpr float kSecondsBetweenRequests = 5;
constexpr float kColumnButtonWidth = 58;
constexpr float kNarrowestScreen = 480;
constexpr float kChosenButtonShift = 10;
constexpr GxPoint kHandOffset{-35, 0};

/// The key is also the name of the board.
constexpr struct {
    // Also the field of a person's record that is sorted and shown, so `describePlayer` must fill
    // one for each key here.
    const char* key;
    const char* label;
    GxColor3B color;
} kCategories[] = {{"reputation", "btn_ranking_fans", {255, 155, 0}},
                   {"carBuiltTotal", "btn_ranking_cars", {57, 180, 29}},
                   {"totalPlayTime", "btn_ranking_time", {70, 187, 196}},
                   {"raceVictory", "btn_ranking_races", {200, 0, 200}}};

/// In the order of `RankingMenu::Category`, which is also each button's tag.
constexpr struct Target {
    RankingMenu::Category value;
    const char* label;
    const char* button;
    float height;
    const char* title;
    const char* name;
} kTargets[] = {
    {RankingMenu::kWorld, "btn_ranking_world", "blueButton.png", 45, "title_ranking_world", "world"},
    {RankingMenu::kFriends, "btn_ranking_friends", "greenButton.png", 70, "title_ranking_friends", "friends"},
    {RankingMenu::kTop50, "btn_ranking_top50", "blueButton.png", 20, "title_ranking_top50", "top50"}};

// The categories count from 1: `kFriends` is 2 and finds entry 1. A new one must keep enum and
// table in the same order without gaps.
const Target& lookOf(RankingMenu::Category target) {
    return kTargets[target - 1];
}

// Gives the player the same fields as a friend's record, so that he can be sorted and drawn among
// the friends.
GxDictionary* describePlayer() {
    const GameManager& services = *GameManager::get();
    const RHDict player = RHDict::create();
    player.setString("name", services.getCurrentUserNickname());
    player.setString("id", services.getCurrentUserId());
    player.setString("friendType", services.getBuildFriendType());
    player.setString("reputation",
                     gxFormat("%.0f", ReputationManager::get()->getGeneralReputation() / FriendCard::kFansPerPoint));
    player.setInt("carBuiltTotal", CarLockManager::get()->getTotalNumberOfCarBuilt());
    player.setDouble("totalPlayTime", EventManager::get()->getFullTimeSpent());
    player.setInt("raceVictory", Player::get()->getNumberOfRaceVictory());
    const RHDict brand = BrandManager::get()->getCurrentBrandInfo();
    player.setString("logoItem", brand.getString("brandLogoItem"));
    player.setString("color1", brand.getString("colorIndex1"));
    player.setString("color2", brand.getString("colorIndex2"));
    player.setBool("isPlayer", true);
    return player;
}

// These differ whenever the rows would.

std::string describeFriendsOn(const std::string& board) {
    std::string text;
    for (const RHDict person : GxForeach<GxDictionary>(GameManager::get()->getAllGamePlayingFriends()))
        text += gxFormat("%s %i\n", person.getString("name").c_str(), person.getInt(board));
    return text;
}

std::string describeRows(const GxArray* rows) {
    // Keeps no answer apart from an empty board. Both have no rows, but when an empty answer comes
    // the text changes from "missing" to "", and `followBoard` ends the waiting.
    std::string text = rows ? "" : "missing";
    for (const game::Score* row : GxForeach<game::Score>(rows))
        text += gxFormat("%s %i %.0f\n", row->userNickname().c_str(), row->rank(), row->scoreValue());
    return text;
}

/// Empty until the answer has come. Whoever has no score has the rank 0.
std::string describeWorldRank(const std::string& board) {
    const RHDict results = GameManager::get()->getAllWorldLeaderboardResults();
    // For `raceVictory` it reads `raceVictory_rank`: 7 gives "# 7", 0 gives "# -", and no entry
    // gives an empty text.
    const std::string key = board + "_rank";
    if (!results.hasObject(key))
        return "";
    const int rank = results.getInt(key);
    return rank > 0 ? gxFormat("# %i", rank) : "# -";
}

void displayGameCenterLeaderBoard() {
    if (RHGameCenterManager::isGameCenterAvailable())
        RHGameCenterManager::showLeaderboard([] {});
}

} // namespace

// The order counts: the buttons are placed on the panel, and `callAllCard` marks the tabs and
// draws friends' rows only if `menuName_` is already set.
bool RankingMenu::init(const std::string& name) {
    menuName_ = name;
    drawPanel();
    initCatButton();
    drawColumn();
    callAllCard();
    if (!Player::get()->isTutorialFinished(kTutorial))
        Player::get()->addPopupWindowDelayed(TutorialMenu::create(kTutorial, 0, this), 1);
    return true;
}

void RankingMenu::performTutorialActionByName(const std::string& action) {
    gxLog("RankingMenu::performTutorialActionByName() does not support any action. Passed: %s", action.c_str());
}

// Drawing

void RankingMenu::drawPanel() {
    ListPanel::addCurtain(this);
    background_ =
        addSprite(this, "rankingMenuBackground.png", {0, 0}).color(ListPanel::kColor).scale(ListPanel::kScale);
    const GxSize size = background_->getContentSize();
    // On a phone it begins at the edge. A wide screen leaves as much room before it as behind the buttons.
    const float margin = std::max(0.0f, screenSize().width - kNarrowestScreen) / 3;
    background_->setPosition(toPoint(size) + GxPoint(margin, ListPanel::getLift()));
    ListPanel::fillBelow(background_);
    // At scale 0.5 a length inside counts half outside, which `callCard` and `scrollTo` make up
    // for.
    cardZone_ = addAt(background_, GxNode::create(), ofParent(0.5f, 0)).scale(0.5f).z(2);
    topStrip_ = ListPanel::addTopStrip(background_, *background_);
    ListPanel::addTitleBar(background_);
    titleLabel_ = addLabel(background_, GxLocalize("title_ranking_friends_rankings"), 16, ofParent(0.5f, 1.065f))
                      .scale(0.5f)
                      .color(ListPanel::kTitleColor)
                      .z(2001);
    ListPanel::addCloseButton(background_, this, ofParent(0.94f, 1.065f)).z(203);
}

void RankingMenu::initCatButton() {
    for (int category = 0; category < static_cast<int>(std::size(kCategories)); ++category) {
        const auto& look = kCategories[category];
        const Place place = ofParent(0.135f, 0.935f) + GxPoint(38 * category, 0);
        GxSprite* button = ListPanel::addTab(background_, GxLocalize(look.label), 12, look.color, place).z(200);
        catButtons_.emplace_back(button);
        switches_.add(button, [this, category] { selectCategory(category); })
            .when([this, category] { return category != currentCat_; })
            .sound("click.mp3")
            .withoutPress();
    }
}

// Middle of the gap between the panel's right edge and the screen's, in the panel's own units.
// With a panel 800 wide at scale 0.5, its middle at 200 on a screen of 480, the screen ends at 280
// / 0.5 + 400 = 960 and the column is at 880.
float RankingMenu::getColumnX() const {
    const float width = background_->getContentSize().width;
    const float screenEdge = (screenSize().width - background_->getPosition().x) / ListPanel::kScale + width / 2;
    return (width + screenEdge) / 2;
}

void RankingMenu::drawColumn() {
    const float x = getColumnX();
    taps_.add(addSprite(background_, "googlePlayIconLeaderboardsOn.png", {x, 100}).shadow(),
              displayGameCenterLeaderBoard);
    for (const Target& target : kTargets) {
        GxSprite* button = addButton(background_, target.button, GxLocalize(target.label), 12, {x, target.height})
                               .scale(0.7f)
                               .shrinkToWidth(kColumnButtonWidth)
                               .tag(target.value);
        // The captured reference leads into `kTargets`, not to a copy in the loop, so it stays
        // valid afterwards.
        switches_.add(button, [this, &target] { moveHandTo(target.value); }).when([this, &target] {
            return target.value != categoryTarget_;
        });
    }
    hand_ = addSprite(background_, "rpgHand.png", GxPoint{x, lookOf(kFriends).height} + kHandOffset).scale(0.65f);
}

void RankingMenu::displayConnectButton() {
    if (Player::get()->shallConnectToSocialPlatform())
        return;
    facebookButton_ = addAt(background_, SocialManager::get()->getFacebookConnectButton(), {getColumnX(), 120})
                          .shrinkToWidth(kColumnButtonWidth);
    taps_.add(facebookButton_, [this] {
        gxLog("Validate FACEBOOK CONNECT");
        discard(facebookButton_);
        SocialManager::get()->connect(true);
    });
}

// Touches

void RankingMenu::onEnter() {
    PopupWindow::onEnter();
    scrollTo(cardZone_->getPosition().y);
}

bool RankingMenu::onTouchBegan(const GxTouch& touch) {
    // Tabs and target buttons answer only if the touch also began on one, and not while the hand
    // is moving.
    touchOnButton_ = targetButtonsEnabled_ && switches_.isHit(touch);
    return acceptsTouches();
}

void RankingMenu::onTouchMoved(const GxTouch& touch) {
    if (!cards_.empty())
        scrollTo(cardZone_->getPosition().y + touch.getDelta().y);
}

void RankingMenu::onTouchEnded(const GxTouch& touch) {
    if ((touchOnButton_ && switches_.tap(touch)) || taps_.tap(touch))
        return;
    // Rows scrolled under the strip still lie there and would take the tap.
    if (ListPanel::isOnOrAbove(topStrip_, touch))
        return;
    for (FriendCard* card : cards_) {
        if (card->getIsOnScreen() && !card->getIsPlayer() && GxSpriteExt::doStandardCheck(card->getBg(), touch))
            GxSpriteExt::validateButton(card->getBg(), card, &FriendCard::hasBeenClicked);
    }
}

void RankingMenu::scrollTo(float y) {
    // The zone may rise until the last row has the place of the first: 11 cards of texture height
    // 100 give 10 * 50 = 500. The half comes from the zone's scale. The first card's height counts
    // for all rows.
    const int lastRowAtTop =
        cards_.empty() ? 0 : static_cast<int>(cards_.size() - 1) * (cards_[0]->getTextureHeight() / 2);
    cardZone_->setPositionY(std::clamp(y, 0.0f, static_cast<float>(lastRowAtTop)));
    for (FriendCard* card : cards_)
        card->checkIsOnScreen();
}

// Switching

void RankingMenu::selectCategory(int category) {
    currentCat_ = category;
    cardZone_->setPositionY(0);
    callAllCard();
    GxSpriteExt::pressButton(catButtons_[category], nullptr);
}

void RankingMenu::moveHandTo(Category target) {
    // Off until `setCategoryTarget` turns them on again, so that no second move starts while the
    // hand is under way.
    targetButtonsEnabled_ = false;
    for (const Target& each : kTargets) {
        const float shift = each.value == target ? kChosenButtonShift : 0;
        background_->getChildByTag(each.value)->setPositionX(getColumnX() + shift);
    }
    const GxPoint place = background_->getChildByTag(target)->getPosition() + kHandOffset;
    hand_->runAction(GxSequence::create(
        {GxMoveTo::create(0.1f, place), GxCallLambda::create([this, target] { setCategoryTarget(target); })}));
}

void RankingMenu::setCategoryTarget(Category target) {
    categoryTarget_ = target;
    titleLabel_->setString(GxLocalize(lookOf(target).title));
    cardZone_->setPositionY(0);
    callAllCard();
    targetButtonsEnabled_ = true;
}

// The rows

std::string RankingMenu::getCurrentKey() const {
    return kCategories[currentCat_].key;
}

// Starts the list anew after a switch: whatever the old one left is cleared, new values are asked
// for, and what `GameManager` already holds is drawn without waiting. Drawing notes what it
// showed, so the followers are scheduled after it.
void RankingMenu::callAllCard() {
    emptyAllCard();
    askForFreshValues();
    if (categoryTarget_ == kFriends) {
        callFriendCards();
        schedule(&RankingMenu::followFriendsValues, kSecondsBetweenBoardChecks);
        displayConnectButton();
    } else {
        displayYourRank();
        schedule(&RankingMenu::followYourRank, kSecondsBetweenRankChecks);
        callBoardCards();
        schedule(&RankingMenu::followBoard, kSecondsBetweenBoardChecks);
        schedule(&RankingMenu::askForWhatIsMissing, kSecondsBetweenRequests);
    }
    for (int category = 0; category < static_cast<int>(catButtons_.size()); ++category)
        ListPanel::markTab(catButtons_[category], category == currentCat_);
}

// Stops all four followers, as it isn't known here which list was shown.
void RankingMenu::emptyAllCard() {
    unschedule(&RankingMenu::followBoard);
    unschedule(&RankingMenu::askForWhatIsMissing);
    unschedule(&RankingMenu::followYourRank);
    unschedule(&RankingMenu::followFriendsValues);
    background_->removeChildByTag(MarkTags::kWaiting);
    discard(yourRankNode_);
    discard(facebookButton_);
    removeRows();
}

void RankingMenu::removeRows() {
    // Emptied before the cards are erased, so `cards_` holds none that is gone.
    for (FriendCard* card : std::exchange(cards_, {}))
        card->eraseObject();
    rowsHeight_ = 0;
    ListPanel::showEmptyNote(background_, "");
}

void RankingMenu::finishRows() {
    if (cards_.empty())
        ListPanel::showEmptyNote(background_, GxLocalize("lbl_ranking_empty"));
    // Followers rebuild the rows without resetting the scroll; with fewer rows than before, the
    // old place may be out of range and is clamped here.
    scrollTo(cardZone_->getPosition().y);
}

void RankingMenu::askForFreshValues() {
    GameManager& services = *GameManager::get();
    // Asked for whatever the target is, but not without a board of that title.
    if (game::GameLeaderboard* board = services.getLeaderboardForTitle(getCurrentKey()))
        services.getAllFriendsScoreOnLeaderBoard(board);
    askForBoard();
}

void RankingMenu::askForBoard() {
    GameManager& services = *GameManager::get();
    if (categoryTarget_ == kTop50)
        services.getBestLeaderBoardScoreForTitle(getCurrentKey());
    if (categoryTarget_ == kWorld)
        services.getWorldLeaderBoardScoreForTitle(getCurrentKey());
    if (categoryTarget_ != kFriends)
        services.getScoreOfUserOnLeaderBoardTitle(services.getLeaderboardForTitle(getCurrentKey()));
}

// Once rows and rank are both there, it goes on being called but asks for nothing.
void RankingMenu::askForWhatIsMissing() {
    if (!findBoardRows() || describeWorldRank(getCurrentKey()).empty())
        askForBoard();
}

// Highest first. Values are compared as whole numbers, also the play time, which is kept as a
// double.
GxArray* RankingMenu::sortArray(const GxArray* records, const std::string& key) {
    const auto valueOf = [&](GxObject* record) { return RHDict(dynamic_cast<GxDictionary*>(record)).getInt(key); };
    return gxSortedArray(records, [&](GxObject* a, GxObject* b) { return valueOf(a) > valueOf(b); });
}

void RankingMenu::callFriendCards() {
    if (menuName_ != "Ranking")
        return;
    GameManager& services = *GameManager::get();
    // A copy, so that the player isn't added to the friends of `GameManager`.
    GxArray* everybody = GxArray::createWithArray(services.getAllGamePlayingFriends());
    gxLog("allBrandata count %i", static_cast<int>(everybody->count()));
    everybody->addObject(describePlayer());
    int rank = 0;
    for (const RHDict person : GxForeach<GxDictionary>(sortArray(everybody, getCurrentKey()))) {
        // Whoever has nothing on this board gets no row and uses up no rank: 5, 0 and 3 give rank
        // 1 for 5 and rank 2 for 3. Equal values still get different ranks.
        if (person.getDouble(getCurrentKey()) == 0)
            continue;
        // A copy: with a rank in his own record he would be no friend to the friends list any more.
        const RHDict row = person.copy();
        row.setInt("rankingNumber", ++rank);
        row.setString("displayString", getCurrentKey());
        if (row.getString("id") == services.getCurrentUserId())
            services.setFansFriendRank(std::to_string(rank));
        callCard(FriendCard::createWithCompanyData(row));
    }
    shownRows_ = describeFriendsOn(getCurrentKey());
    finishRows();
}

void RankingMenu::followFriendsValues() {
    // While clicks are forbidden `shownRows_` keeps its old text, so the change is still found at
    // a later check.
    if (describeFriendsOn(getCurrentKey()) == shownRows_ || Player::get()->getForbidClicks())
        return; // A pressed row must stay until it has opened.
    removeRows();
    callFriendCards();
}

GxArray* RankingMenu::findBoardRows() const {
    const GameManager& services = *GameManager::get();
    const RHDict results =
        categoryTarget_ == kWorld ? services.getAllWorldLeaderboardResults() : services.getAllTop50LeaderboardResults();
    // Null when the results hold no rows for the board, which callers take as an answer still to
    // come.
    return results.getObject<GxArray>(getCurrentKey());
}

void RankingMenu::callBoardCards() {
    const GxArray* rows = findBoardRows();
    shownRows_ = describeRows(rows);
    // Without an answer it leaves before `finishRows`, or the list would be called empty too
    // early.
    if (!rows)
        return;
    for (game::Score* score : GxForeach<game::Score>(rows))
        callCard(FriendCard::createWithScore(score, getCurrentKey()));
    finishRows();
}

void RankingMenu::followBoard() {
    const GxArray* rows = findBoardRows();
    // The tag check keeps a new loading sign from being put there at each call.
    if (!rows && !background_->getChildByTag(MarkTags::kWaiting))
        Player::get()->displayLoadingOnTopOfSprite(background_);
    if (describeRows(rows) == shownRows_ || Player::get()->getForbidClicks())
        return;
    background_->removeChildByTag(MarkTags::kWaiting);
    removeRows();
    callBoardCards();
}

void RankingMenu::callCard(FriendCard* card) {
    // The first row stands at 0.775 of the panel's height, doubled for the zone's scale. With a
    // panel 300 high that is 465; after a card 100 high the next stands at 365.
    const float y = 2 * background_->getContentSize().height * 0.775f - rowsHeight_;
    card->setCategoryTarget(lookOf(categoryTarget_).name);
    card->setOriginPositionY(static_cast<int>(y));
    addAt(cardZone_, card, {0, y}).z(5);
    rowsHeight_ += static_cast<float>(card->getTextureHeight());
    cards_.emplace_back(card);
}

// The player's rank in the world

void RankingMenu::displayYourRank() {
    // The rank hangs on this node, so one discard takes away caption and number.
    discard(yourRankNode_);
    const GxNode* button = background_->getChildByTag(kFriends);
    const float width = 1.7f * button->getContentSize().width;
    yourRankNode_ = addColoredText(background_, GxLocalize("lbl_ranking_your_rank"), 8,
                                   button->getPosition() + GxPoint{0, 56}, width)
                        .scale(0.5f);
    shownRank_ = describeWorldRank(getCurrentKey());
    // Before an answer the caption stands alone; `followYourRank` redraws once the text differs.
    if (!shownRank_.empty())
        addColoredText(yourRankNode_, shownRank_, 12, {0, -20}, width, {{255, 127, 0}});
}

void RankingMenu::followYourRank() {
    if (describeWorldRank(getCurrentKey()) != shownRank_)
        displayYourRank();
}

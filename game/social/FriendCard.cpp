/*
 * Makes the cards that show a person with a rank and a statistic, and answers their taps. All
 * begin with a record, `companyData_`: initData() reads the fields from it and drawCard() draws
 * them. Cards for a leaderboard or the match maker start with a placeholder name and no id, ask
 * for the person, and are filled by showPlayer(), which writes into the record and draws again. An
 * empty `userId_` thus means that nobody has been found yet, and the picture, the timeout and the
 * race all test for it.
 */
#include "social/FriendCard.h"

#include "base/GxNumbers.h"
#include "brand/ReputationManager.h"
#include "ext/GxAfter.h"
#include "ext/GxLocalize.h"
#include "ext/StringUtils.h"
#include "online/GameTypes.h"
#include "online/MatchMaker.h"
#include "platform/PlatformInterface.h"
#include "player/Player.h"
#include "racing/RacingManager.h"
#include "services/GameManager.h"
#include "social/FriendsDetails.h"
#include "social/SocialManager.h"
#include "ui/ScrollingList.h"
#include "workers/EmployeesMenu.h"

namespace {

// Higher than the scores expected on a board, so that the rows asked for begin at its top.
constexpr int kScoreAboveAll = 1'000'000'000;
constexpr float kSecondsToFindOpponent = 10;

// Lays down what the records share. The statistic's key stays in "displayString", while a
// translated text goes under a key of its own; describeStatistic() needs the first to find the
// value when the second is shown.
RHDict describeRank(int rank, const std::string& statisticKey, const std::string& localizedReference = {}) {
    const RHDict record = RHDict::create();
    record.setString("friendType", GameManager::get()->getBuildFriendType());
    record.setInt("rankingNumber", rank);
    record.setString("displayString", statisticKey);
    if (!localizedReference.empty())
        record.setString(GxLocalizedKey("displayString"), localizedReference);
    record.setBool("needToFetchData", true);
    return record;
}

/// "score" is what the board holds, and the board's key what that stands for.
void storeScore(const RHDict& record, const std::string& board, double score) {
    // For fans the board's entry is scaled, while "score" keeps the board's own number, which
    // describeStatistic() prefers.
    record.setDouble(board, board == FriendCard::kFansKey ? score * FriendCard::kFansPerPoint : score);
    record.setInt("score", gxSaturatedInt(score));
}

} // namespace

FriendCard* FriendCard::createWithCompanyData(GxDictionary* record, ScrollingList* list) {
    return gxCreate<FriendCard>(record, list);
}

// A missing score gives no card, so the caller must be ready for null.
FriendCard* FriendCard::createWithScore(game::Score* score, const std::string& category) {
    if (!score)
        return nullptr;
    const RHDict record = describeRank(score->rank(), category);
    record.setString("id", score->userId());
    record.setString("name", score->userNickname());
    storeScore(record, category, score->scoreValue());
    return createWithCompanyData(record);
}

FriendCard* FriendCard::createWithUserId(const std::string& userId, double value, const std::string& statisticKey,
                                         const std::string& localizedReference, int rank) {
    const RHDict record = describeRank(rank, statisticKey, localizedReference);
    record.setString("id", userId);
    record.setString("name", GxLocalize("msg_loading_with_dots"));
    record.setDouble(statisticKey, value);
    // initData() asks whether the key is there, not what it holds, so it is left out for others
    // instead of being set to false.
    if (userId == GameManager::get()->getCurrentUserId())
        record.setBool("isPlayer", true);
    return createWithCompanyData(record);
}

// Leaves out the "id" on purpose: until a fetch brings one, the card counts as unfilled.
RHDict FriendCard::createLeaderboardDict(const std::string& leaderboardTitle, int rank, const std::string& statisticKey,
                                         const std::string& localizedReference) {
    const RHDict record = describeRank(rank, statisticKey, localizedReference);
    record.setString("leaderboardTitle", leaderboardTitle);
    record.setString("name", "? " + GxLocalize("msg_loading_with_dots"));
    return record;
}

FriendCard* FriendCard::createForLeaderboard(const std::string& leaderboardTitle, int rank,
                                             const std::string& statisticKey, const std::string& localizedReference) {
    FriendCard* card =
        createWithCompanyData(createLeaderboardDict(leaderboardTitle, rank, statisticKey, localizedReference));
    // The card is complete with its placeholder before the fetch starts, as the answer works on
    // what has been drawn.
    card->getDataFromLeaderboard();
    return card;
}

FriendCard* FriendCard::createForMatchMaking(const std::string& leaderboardTitle, int rank,
                                             const std::string& statisticKey, const std::string& localizedReference) {
    FriendCard* card =
        createWithCompanyData(createLeaderboardDict(leaderboardTitle, rank, statisticKey, localizedReference));
    card->getDataFromMatchMaker();
    return card;
}

bool FriendCard::initWithCompanyData(GxDictionary* record, GxNode* sender) {
    companyData_ = record;
    sender_ = sender;
    // The fields must be filled before drawCard(), which shows what they hold.
    isRecruitMoreFriend_ = companyData_.getInt("isRecruitMoreFriend") != 0;
    initData();
    drawCard();
    return true;
}

// The record

void FriendCard::initData() {
    rankingNumber_ = companyData_.getInt("rankingNumber");
    displayString_ = companyData_.getLocalizedString("displayString");
    userId_ = companyData_.getString("id");
    // The empty id is ruled out first. After a logout the network's player id is empty as well,
    // and a card still waiting for its person would pass for the player's own.
    const bool hasOwnId = !userId_.empty() && (userId_ == GameManager::get()->getCurrentUserId() ||
                                               userId_ == SocialManager::get()->getPlayerID());
    isPlayer_ = hasOwnId || companyData_.hasObject("isPlayer");
    if (!getIsFriend())
        valueText_ = describeStatistic();
    else if (companyData_.hasObject("social"))
        valueText_ = companyData_.getDictionaryEx("social").getString("name");
    else
        valueText_ = GxLocalize("msg_friend_card_tap_to_race");
}

std::string FriendCard::describeStatistic() const {
    const auto grouped = [this](const std::string& key) {
        return ReputationManager::returnAmericanString(std::to_string(companyData_.getLongLongInt(key)));
    };
    if (displayString_ == kFansKey) {
        // The number counts in thousands: a "score" of 12 is passed on as 12000. A record made by
        // createWithUserId has no "score", so its value under the fans' key is taken instead.
        const double thousands = companyData_.getDouble(companyData_.hasObject("score") ? "score" : kFansKey);
        return Player::get()->getLocalizedBigValueStringString(static_cast<float>(1000 * thousands))->getText();
    }
    // A translated unit is no key of the record, unless a fetch has made it one.
    const std::string key =
        companyData_.hasObject(displayString_) ? displayString_ : companyData_.getString("displayString");
    if (displayString_ == "totalPlayTime") {
        const double now = PlatformInterface::getCurrentTime();
        const auto seconds = static_cast<double>(companyData_.getLongLongInt(key));
        return Player::get()->getLocalizedStringForStartDate(now, seconds, {}, false, now);
    }
    return grouped(key);
}

// Hands out a copy, so changes by the caller don't reach the card. A recruiting card and an empty
// record give null.
GxDictionary* FriendCard::getFriendData() const {
    return isRecruitMoreFriend_ || companyData_.count() == 0 ? nullptr : companyData_.copy();
}

std::string FriendCard::getFirstLetter() const {
    return StringUtils::getFirstUpperLetter(companyData_.getString("name"));
}

// Fetching

void FriendCard::getDataFromLeaderboard() {
    game::GameLeaderboard* board =
        GameManager::get()->getLeaderboardForTitle(companyData_.getString("leaderboardTitle"));
    if (!board)
        return;
    // The answer may come after the card has gone, so it holds a weak reference; a card without
    // its `bg_` has nothing to draw on and is skipped too.
    const auto answer = [card = GxWeakRef<FriendCard>(this)](bool success, game::Error*, GxArray* answered) {
        if (!card || !card->bg_)
            return;
        if (!success)
            return card->showNoAnswer();
        const RHArray rows = answered;
        auto* last = dynamic_cast<game::Score*>(rows.getObjectAt(rows.count() - 1));
        // The card for rank 5 asks for 5 rows and takes the last. If 3 come back, the board has no
        // fifth player, and the card changes to its other form instead of showing the third.
        if (last && rows.count() == card->rankingNumber_)
            card->initWithScore(*last);
        else
            card->changeDataForFullLeaderboard();
    };
    board->getScoresByScore(/*count*/ rankingNumber_, kScoreAboveAll, answer);
}

void FriendCard::getDataFromMatchMaker() {
    GameManager& services = *GameManager::get();
    if (!services.isCurrentUserValid() || !services.getLeaderboardForTitle(companyData_.getString("leaderboardTitle")))
        return;
    // Opponents are numbered from 0 and ranks from 1, so the card of rank 1 registers for number
    // 0.
    services.getMatchMaker()->registerOpponentCallback(
        rankingNumber_ - 1, [card = GxWeakRef<FriendCard>(this)](const tulvex::MatchMakingEntity& opponent) {
            if (card && card->bg_)
                card->initWithMatchMakingEntity(opponent);
        });
    // An opponent found in time has filled `userId_` through showPlayer(), and then the timer does
    // nothing.
    gxAfter(this, kSecondsToFindOpponent, [this] {
        if (userId_.empty())
            showNoAnswer();
    });
}

void FriendCard::initWithScore(game::Score& score) {
    // The rank in the score replaces the one that was asked for, since the two may differ.
    companyData_.setInt("rankingNumber", score.rank());
    showPlayer(score.userId(), score.userNickname(), score.scoreValue());
}

void FriendCard::initWithMatchMakingEntity(const tulvex::MatchMakingEntity& entity) {
    showPlayer(entity.getGUID(), entity.getUserName(), entity.getProperties().getRanking());
}

// Both kinds of fetch end here. The record is changed first and the card is rebuilt from it, so
// initData() must run before drawCard() and before requestPicture(), which reads the new
// `userId_`.
void FriendCard::showPlayer(const std::string& id, const std::string& name, double score) {
    const std::string board = companyData_.getString("leaderboardTitle");
    if (!id.empty())
        companyData_.setString("id", id);
    companyData_.setString("name", name);
    storeScore(companyData_, board, score);
    // The value is stored once more under the text on display, which may be a translation.
    // describeStatistic() looks there first.
    companyData_.setDouble(displayString_, companyData_.getDouble(board));
    bg_->removeAllChildren();
    pictureSprite_ = nullptr;
    // Without this the request made for an earlier id would keep the new person's picture from
    // being fetched.
    pictureRequested_ = false;
    initData();
    drawCard();
    requestPicture();
}

// The picture

void FriendCard::checkIsOnScreen() {
    ListCard::checkIsOnScreen();
    // Pictures are fetched for cards that come into view, which spares a long list from loading
    // them all at once.
    if (getIsOnScreen())
        requestPicture();
}

void FriendCard::requestPicture() {
    // The id is tested before the flag is set, so a card still without a person doesn't use up its
    // one request.
    if (userId_.empty() || std::exchange(pictureRequested_, true))
        return;
    checkIfPictureIsLoaded(); // That of the last visit, until the new one has come.
    GameManager::get()->preloadUserImage(userId_, "", [card = GxWeakRef<FriendCard>(this)](bool ok, const auto&) {
        if (ok && card && card->bg_)
            card->checkIfPictureIsLoaded();
    });
}

// A tap

int FriendCard::getRequiredSelection() const {
    // A card whose sender is no list, or which has none, behaves as one that is being browsed.
    const auto* list = dynamic_cast<ScrollingList*>(sender_.data());
    return list ? list->getRequiredSelection_() : ScrollingList::kBrowsing;
}

// The first case that fits wins, so the order counts: recruiting comes before the test for
// clickable cards, and the employees' menu before the choice between details and ticking. A
// friend's card without a ticker does nothing, yet the tap still counts as handled.
bool FriendCard::hasBeenClicked() {
    Player& player = *Player::get();
    if (isRecruitMoreFriend_)
        tapRecruitCard();
    else if (!isClickable_)
        player.shakeSprite(bg_, 2, GxPoint{-2, 0}, 0.1f);
    else if (dynamic_cast<EmployeesMenu*>(sender_.data()))
        player.addPopupWindowDelayed(FriendsDetails::createForFriendDic(companyData_), 0);
    else if (!getIsFriend() || getRequiredSelection() == ScrollingList::kInviting)
        player.addPopupWindow(FriendsDetails::createForFriendDic(companyData_), 0);
    else if (tickerSprite_)
        setTicked(!isPartOfSelection_);
    return true;
}

// A player who is already connected gets his referral code; otherwise the list that sent the card
// starts the connection. With any other sender nothing happens.
void FriendCard::tapRecruitCard() {
    if (Player::get()->shallConnectToSocialPlatform())
        GameManager::get()->displayReferalCode();
    else if (auto* list = dynamic_cast<ScrollingList*>(sender_.data()))
        list->validateFacebookConnect();
}

// Races

void FriendCard::startRaceTournament() {
    startRace(race::kCampaignStake, {}, nullptr);
}

void FriendCard::startRaceForLeaderboard(const std::string& leaderboard, GxDictionary* raceData) {
    gxLog("START RACE FOR LEADERBOARD %s", leaderboard.c_str());
    startRace(race::kLeaderboardStake, leaderboard, raceData);
}

void FriendCard::startRace(int stake, const std::string& leaderboard, GxDictionary* raceData) {
    const GameManager& services = *GameManager::get();
    const bool cheats = Player::get()->cheatAreOn();
    // No race starts against a person who hasn't been found yet, nor against oneself unless cheats
    // are on.
    if (userId_.empty() || (!cheats && userId_ == services.getCurrentUserId()))
        return;
    // There may be no user object, and then the stored id stands in for it. With cheats on, the
    // opponent is the current player too, whoever the card shows, though the name passed along is
    // still the card's.
    const game::User* user = services.getCurrentUser();
    RacingManager::get()->startRound1Between(
        user ? user->uid() : services.getCurrentUserId(), cheats ? services.getCurrentUserId() : userId_, stake,
        /*startFlag*/ true, services.getBuildFriendType(), companyData_.getString("name"), leaderboard, raceData);
}

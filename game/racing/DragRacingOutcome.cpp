/*
 * Ends a race: judges who won, books what the result brings and shows it. checkTheWinner drives
 * the sequence: it fixes playerWon_, books through settle, hands the race over, saves the player
 * and draws a banner that stays hidden until resumeAll. A replay comes in another way:
 * settleReplay judges and books it beforehand from the recordings and leaves the fans in
 * settledFans_, which makes checkTheWinner keep that verdict and pay nothing more. So playerWon_
 * must be set before settle runs, and settle must run once for a race, since a second call would
 * pay again.
 */
#include "racing/DragRacing.h"

#include "actions/GxActions.h"
#include "audio/GxAudio.h"
#include "base/GxNumbers.h"
#include "base/GxText.h"
#include "brand/ReputationManager.h"
#include "campaigns/CampaignManager.h"
#include "customers/CustomerManager.h"
#include "events/EventManager.h"
#include "ext/GxAfter.h"
#include "ext/GxDecimals.h"
#include "ext/GxLocalize.h"
#include "factory/JumpingIcon.h"
#include "factory/JumpingText.h"
#include "online/MatchMaker.h"
#include "player/Player.h"
#include "quests/QuestManager.h"
#include "racing/RacingManager.h"
#include "racing/SimpleCar.h"
#include "scene/GxDirector.h"
#include "services/CashReport.h"
#include "services/GameManager.h"
#include "social/RHGameCenterManager.h"
#include "ui/Layout.h"
#include "ui/Palette.h"

namespace {

constexpr float kPhotoFinishSeconds = 1.2f;
constexpr float kSecondsUntilEnding = 4;
constexpr int kScreenWithHudTag = 558;

constexpr int kFansForCoinStake = 5000;
constexpr int kFansPerCash = 10000;
constexpr int kPointsForTakingPart = 1;
/// Against another player, on top of the point that every win brings.
constexpr int kWeeklyPointsForWin = 4;

} // namespace

void DragRacing::checkTheWinner() {
    raceActive_ = false;
    // A filled settledFans_ means that settleReplay has given the verdict, and it stands. A first
    // run has nobody to beat, so it doesn't count as won.
    if (!settledFans_)
        playerWon_ = isAhead() && round_ != race::kFirstRound;
    // An opponent still on the road needs a finishing time: the recorded one if it fits the
    // verdict, else his time so far plus what is left. At 11.0 seconds with 0.8 to go he gets
    // 11.8.
    if (cpuCar_ && !hasReachedFinish(*cpuCar_))
        opponentTime_ =
            recordedTime_ > 0 && !contradictsRecordings_ ? recordedTime_ : opponentTime_ + getSecondsToGo(*cpuCar_);

    GxAudio::get()->playEffect("cameraFlash.mp3");
    addBand(this, screenSize(), kGxWhite, ofScreen(0.5f, 0.5f))
        .opacity(0)
        .run(GxSequence::create({GxFadeIn::create(0.3f), GxFadeOut::create(0.3f), GxRemoveSelf::create()}));
    // Running actions are stopped first, or one that scales a control could bring it back after it
    // was set to 0.
    for (GxSprite* control : {tachometer_.data(), shiftUpButton_.data(), shiftDownButton_.data()}) {
        if (control) {
            control->stopAllActions();
            control->setScale(0);
        }
    }
    if (round_ >= race::kSecondRound) {
        if (!hudHolder_) {
            addCurrencyHud("CarShopLayer");
            discard(miniMapBar_); // It would lie under the bars.
        }
        setTag(kScreenWithHudTag);
    }

    const int fans = settledFans_ ? *settledFans_ : settle();
    // At once: a kill must not part what was won from what the opponent hears.
    handOverRace();
    // Comes after settling, so that what was just won is part of what is saved.
    Player::get()->saveAllData(/*force*/ true);
    if (round_ != race::kReplayRound && !isQuestRace_)
        postTimeOnGameCenter(raceTime_, stakeIndex_);
    GameManager::get()->getMatchMaker()->hasJustFinishedRace();

    drawResultBanner();
    if (round_ != race::kFirstRound)
        showReaction(fans);
    playerCar_->setCurShift(2);
    // Both delays below count from here: the racers stand still for 1.2 seconds and then have 2.8
    // seconds to roll out before the ending is due.
    holdRacers(true);
    gxAfter(this, kPhotoFinishSeconds, &DragRacing::resumeAll);
    gxAfter(this, kSecondsUntilEnding, &DragRacing::displayEndingInterface);
}

/// Who was through in an earlier step has won, even if he is overtaken behind the line.
bool DragRacing::isAhead() const {
    // Without an opponent the player is ahead. With times of 12.4 for the player and 12.1 for the
    // opponent he isn't, wherever the cars stand now.
    return !cpuCar_ || (opponentTime_ >= raceTime_ && playerCar_->getPosition().x > cpuCar_->getPosition().x);
}

void DragRacing::resumeAll() {
    // drawResultBanner left the banner at scale 0, so it becomes visible here, together with the
    // release of the racers.
    bannerPanel_->setScale(1);
    if (timeLabel_)
        timeLabel_->runAction(GxBlink::create(0.3f, 4));
    holdRacers(false);
    playerCar_->stopEngine();
    GxAudio::get()->playEffect("decelerate.mp3");
    playerCar_->goToArrival();
}

// What it brings

void DragRacing::settleReplay(bool rewarded) {
    isRewarded_ = rewarded;
    // Both recordings must be loaded by now: recordedTime_ comes from loadDataForCPUCar, the
    // player's run from loadDataForPlayerCar. An equal time is no win.
    const bool isRecordedWin = timeRun(*playerCar_) < recordedTime_;
    // A verdict stored in the challenge outranks the recordings. With 12.4 against a recorded 12.1
    // and creatorWon true, the player wins and contradictsRecordings_ is set, so checkTheWinner
    // won't use the 12.1 for an opponent still on the road.
    playerWon_ = challenge_.getBool(race::kCreatorWon, isRecordedWin);
    contradictsRecordings_ = playerWon_ != isRecordedWin;
    // An unrewarded replay gets 0, not an empty value: that still counts as settled, so
    // checkTheWinner neither judges nor books it again.
    settledFans_ = rewarded ? settle() : 0;
}

/// As the replay runs it, but without a screen.
double DragRacing::timeRun(const SimpleCar& racer) {
    // Ends the loop for a recording that doesn't reach the finish. Such a run comes out at about
    // 600 seconds and loses to any shorter one.
    constexpr double kLongestSeconds = 600;
    // A separate car repeats the run from the racer's index, power and recording, so the racer on
    // the screen isn't moved. Fixed steps keep the result independent of the frame rate.
    SimpleCar* car = createSimpleCar(racer.getCarIndex(), kOpponentColor, false);
    car->setPosition(kPlayerStart);
    car->setPower(racer.getPerfomance());
    car->loadRecordedRace(racer.getRecordedRace());
    car->doUpdate(kStepSeconds); // It stands at the start first, like any other.
    car->startEngine();
    car->playRecordedRace();
    double seconds = 0;
    for (car->doUpdate(kStepSeconds); !hasReachedFinish(*car) && seconds < kLongestSeconds; seconds += kStepSeconds)
        car->doUpdate(kStepSeconds);
    car->cleanup();
    return seconds;
}

// Books the race by its kind and returns the fans won, which stay 0 unless rewardWin pays a stake.
// Quest races are taken out first, so they touch neither stakes nor campaign points here.
int DragRacing::settle() {
    CampaignManager* campaigns = CampaignManager::get();
    if (isQuestRace_) {
        playerWon_ ? QuestManager::get()->questSuccessed() : failQuest();
    } else if (round_ == race::kFirstRound) {
        // A first run earns its point in the campaign running now, whereas later rounds credit the
        // campaign named in the challenge.
        if (stakeIndex_ == race::kCampaignStake)
            campaigns->incrementRacingObjectiveForCampaignId(campaigns->getCurrentCampaignId(),
                                                             campaigns->getCurrentStage(), kPointsForTakingPart);
    } else if (playerWon_) {
        return rewardWin();
    } else {
        Player::get()->addRaceIsWin(false, getOpponentId(), challenge_.getString("friendType"));
        // A lost replay brings no point: it belongs to the creator, who had his in the first
        // round.
        if (round_ == race::kSecondRound && stakeIndex_ == race::kCampaignStake)
            advanceCampaign(kPointsForTakingPart);
    }
    return 0;
}

int DragRacing::rewardWin() {
    drawLoot();
    if (!isPvERace_)
        Player::get()->addRaceIsWin(true, getOpponentId(), challenge_.getString("friendType"));
    if (stakeIndex_ == race::kCampaignStake && challenge_.hasObject("campaignID"))
        advanceCampaign(kCampaignPointsForWin);
    // A leaderboard win is worth 1 point against the computer and 1 + 4 = 5 against another
    // player.
    if (stakeIndex_ == race::kLeaderboardStake && challenge_.hasObject("leaderboard")) {
        const std::string board = challenge_.getString("leaderboard");
        GameManager::get()->incrementScoreForWeeklyLeaderboard(board, kPointsForTakingPart);
        if (!isPvERace_)
            GameManager::get()->incrementScoreForWeeklyLeaderboard(board, kWeeklyPointsForWin);
    }
    return isPvERace_ ? 0 : payStake();
}

/// Saved from now on, though it appears only with the result.
void DragRacing::drawLoot() {
    constexpr int kMaxLoot = 20;
    // A campaign race brings loot while its campaign is still the running one. Leaderboard races
    // aren't tied to that, and priced races bring none.
    const bool isOfRunningCampaign =
        stakeIndex_ == race::kCampaignStake &&
        challenge_.getString("campaignID") == CampaignManager::get()->getCurrentCampaignId();
    const RHDict raceData = challenge_.getDictionaryEx("raceData");
    GxArray* loots = raceData.getArray("racingLoot");
    if ((stakeIndex_ != race::kLeaderboardStake && !isOfRunningCampaign) || loots->isEmpty())
        return;
    // A missing number means 1 piece, 0 or less means none, and 50 is cut to 20.
    for (int left = std::min(raceData.getInt("racingLootNumber", 1), kMaxLoot); left > 0; --left) {
        // The mark goes on a copy, so that the entry in the race data stays without it.
        const RHDict piece = RHDict(CampaignManager::get()->getRandomLootFromArray(loots)).copy();
        piece.setBool(JumpingIcon::kComesByItself, true);
        loot_->addObject(piece.data());
    }
    // Hands over all of loot_, so loot_ must be empty when drawLoot starts, or older pieces would
    // be handed over again.
    Player::get()->getLootToPickUp()->addObjectsFromArray(loot_);
    Player::get()->setShallSavePlayerData(true);
}

void DragRacing::advanceCampaign(int points) const {
    CampaignManager::get()->incrementRacingObjectiveForCampaignId(challenge_.getString("campaignID"),
                                                                  challenge_.getInt("currentStage"), points);
}

// Pays twice the price and returns the fans to show. A price of 500 coins gives 1000 coins and
// 5000 fans; a price of 2 cash gives 4 cash and 20000 fans.
int DragRacing::payStake() {
    const race::Price price = RacingManager::get()->getPrice(stakeIndex_);
    int fans = 0;
    if (price.coins != 0) {
        Player::get()->addCoins(gxSaturatedInt(2.0 * price.coins));
        fans = kFansForCoinStake;
        ReputationManager::get()->increaseReputation(fans);
    }
    if (price.cash != 0) {
        reportCashGain(price.cash, "race reward");
        Player::get()->addCash(gxSaturatedInt(2.0 * price.cash));
        // Multiplied as double, since 10000 times 214749 would already overflow an int.
        fans = gxSaturatedInt(static_cast<double>(kFansPerCash) * price.cash);
        ReputationManager::get()->increaseReputation(fans);
    }
    return fans;
}

// The discount is used as a percentage on top: 4 points with 100 become 8, and with 0 they stay 4.
int DragRacing::withBonus(int points, const std::string& itemType) {
    return gxSaturatedInt(points * (1 + EventManager::get()->getDiscountForItemType(itemType, 0) / 100));
}

void DragRacing::postTimeOnGameCenter(double seconds, int difficulty) {
    constexpr const char* kBoards[] = {"bestTimeEasy_id", "bestTimeMedium_id", "bestTimeHard_id"};
    // isPriced alone lets negative stakes through, so the lower bound is needed to keep the index
    // inside kBoards. The time goes out in whole hundredths, cut off: 12.347 becomes 1234.
    if (difficulty >= race::kEasyStake && race::isPriced(difficulty))
        RHGameCenterManager::reportScoreForCategory(static_cast<long long>(seconds * 100), kBoards[difficulty]);
}

// What it shows

void DragRacing::drawResultBanner() {
    const bool isAlone = round_ == race::kFirstRound;
    const char* title = isAlone      ? "lbl_drag_racing_run_complete"
                        : playerWon_ ? "lbl_drag_racing_you_win"
                                     : "lbl_drag_racing_you_lose";
    // Takes the place of the intro banner in bannerPanel_, so from here on resumeAll and
    // addHeading work on this one.
    bannerPanel_ =
        addBand(this, {screenSize().width, 92}, kBannerColor, ofScreen(0.5f, 0.75f) + GxPoint(0, 4)).z(1).scale(0);
    addSprite(bannerPanel_, "chequeredStrip.png", ofParent(0.5f, 1)).anchor(0.5f, 1);
    addSprite(bannerPanel_, "chequeredStrip.png", ofParent(0.5f, 0)).anchor(0.5f, 0);
    bannerTitleLabel_ = addLabel(bannerPanel_, GxLocalize(title), 24, ofParent(0.5f, 0.66f)).z(100).get();
    if (isAlone)
        GxSpriteExt::makeSpriteBlink(bannerTitleLabel_, kBrightGold, kGxWhite, 10, 0.1f);
    else if (isQuestRace_ && !playerWon_)
        GxSpriteExt::makeSpriteBlink(bannerTitleLabel_, {255, 0, 0}, kGxWhite, 4, 0.1f);

    if (round_ != race::kReplayRound) {
        const Place belowTitle = ofParent(0.5f, 0.66f) + GxPoint(0, -26);
        timeLabel_ = addLabel(bannerPanel_, gxDecimalText(raceTime_, 3), 24, belowTitle).z(2).shadow().get();
    }
    if (!race::isPriced(stakeIndex_))
        addHeading(getResultHeading(), 16);
}

// Looks for a title from the most specific source to the most general: the race's own for a
// leaderboard, then the one in the challenge, then the running campaign's. A fixed text stands in
// where the first or last of these is empty.
std::string DragRacing::getResultHeading() const {
    if (stakeIndex_ == race::kLeaderboardStake) {
        const std::string title = challenge_.getDictionaryEx("raceData").getLocalizedString("raceTitle");
        return title.empty() ? GxLocalize("btn_scrolling_race") : title;
    }
    if (challenge_.hasObject("campaignTitle"))
        return challenge_.getLocalizedString("campaignTitle");
    const std::string title = CampaignManager::get()->getLocalizedCampaignTitle();
    return title.empty() ? GxLocalize("lbl_drag_racing_campaign") : title;
}

void DragRacing::showReaction(int fans) {
    GxSprite* speaker = playerCar_->getSpeaker();
    GxSprite* bubble = CustomerManager::get()->getBubbleContentForText(
        GxLocalize(playerWon_ ? "msg_drag_racing_the_best" : "msg_drag_racing_oh_no"), speaker);
    if (!bubble)
        return;
    bubble->setPositionY(bubble->getPosition().y + 15);
    // A loss, a quest race and an unrewarded replay show the bubble without any gain.
    if (!playerWon_ || isQuestRace_ || !isRewarded_)
        return;

    const auto showPoints = [&](int points, const std::string& itemType) {
        const std::string text = gxFormatText(GxLocalize("lbl_drag_racing_race_points"), withBonus(points, itemType));
        speaker->addChild(JumpingText::createWithText(text, "", bubble->getPosition()));
    };
    // A campaign win shows its points in place of the fans.
    if (stakeIndex_ == race::kCampaignStake)
        return showPoints(kCampaignPointsForWin, CampaignManager::get()->getCurrentCampaignId());
    speaker->addChild(JumpingText::createWithText("+" + ReputationManager::returnAmericanString(std::to_string(fans)),
                                                  "reputationSymbol.png", bubble->getPosition()));
    if (stakeIndex_ == race::kLeaderboardStake && !isPvERace_)
        showPoints(kWeeklyPointsForWin, challenge_.getString("leaderboard"));
}

/*
 * Takes a race from its decided result to the moment it is left, and handles touches and the back
 * key while it runs. displayEndingInterface() stops the updates and frees the race's GUI level.
 * Rounds below the second then leave by themselves after a delay, while later ones show the reward
 * and offer a rematch, a message or the way out. handOverRace() stands apart from the screen: it
 * passes the recorded shifts and the result to RacingManager, or erases a race that was only
 * watched.
 */
#include "racing/DragRacing.h"

#include "audio/GxAudio.h"
#include "base/GxText.h"
#include "campaigns/CampaignManager.h"
#include "events/EventManager.h"
#include "ext/GxAfter.h"
#include "ext/GxForeach.h"
#include "ext/GxLocalize.h"
#include "ext/GxParticleEffects.h"
#include "factory/JumpingIcon.h"
#include "player/Player.h"
#include "racing/DragRacingChooseStake.h"
#include "racing/RacingManager.h"
#include "racing/SimpleCar.h"
#include "services/GameManager.h"
#include "social/MessageReader.h"
#include "ui/GuiInfo.h"
#include "ui/Palette.h"
#include "ui/Plate.h"

#include <algorithm>

namespace {

constexpr float kSecondsUntilLeaving = 3;
constexpr GxPoint kLootOrigin{40, -10};
constexpr int kButtonZ = 2000;

} // namespace

bool DragRacing::onTouchBegan(const GxTouch& touch) {
    // With cheats on, a tap on the rev counter or on the other car stops that car's engine. The
    // touch isn't used up by this and still reaches the buttons.
    if (Player::get()->cheatAreOn() && cpuCar_ &&
        (GxSpriteExt::doStandardCheck(tachometer_, touch) ||
         GxSpriteExt::doStandardCheck(cpuCar_->getCarSprite(), touch)))
        cpuCar_->stopEngine();
    taps_.tap(touch);
    return true;
}

void DragRacing::keyBackClicked() {
    // A settled replay has already been paid, so it may be left while it runs. In other running
    // races the key does nothing, because closeButton_ is empty until the ending screen draws it.
    if (settledFans_ && raceActive_)
        return exitDragRacing();
    if (closeButton_ && GuiInfo::isLesserOrEqualGuiLevel(endingGuiLevel_))
        exitDragRacing();
}

// Handing the race over

void DragRacing::raceIsFinish() {
    resumeFactory();
    raceLevel_.unlock();
    // Read after the unlock, so that the race's own level isn't counted. A higher level later on
    // means that a window has been opened over the ending, and then neither the back key nor the
    // timer leaves the race.
    endingGuiLevel_ = GuiInfo::get()->getIsInMenuLevel();
}

void DragRacing::handOverRace() {
    if (isQuestRace_ || isPvERace_)
        return;
    RacingManager* races = RacingManager::get();
    // A replay only has its stored entry erased. Returning here keeps it out of the player's race
    // count and sends no recording.
    if (round_ == race::kReplayRound) {
        logRaceEvent("RACE_WATCHED");
        return races->eraseRacingDicForPlayerId(challenge_.getString("PlayerID"), getOpponentId(), "round2");
    }

    const bool isCreator = round_ == race::kFirstRound;
    logRaceEvent(isCreator ? "RACE_STARTED" : "RACE_REPLIED");
    Player* player = Player::get();
    player->setNumberOfRace(player->getNumberOfRace() + 1);
    player->setShallSavePlayerData(true);
    if (isCreator && stakeIndex_ == race::kCampaignStake)
        describeCampaign();
    // The first round tells the stake, the reply tells who won. The flag is seen from the
    // creator's side, and whoever replies is the other racer, so it is the opposite of playerWon_:
    // a win here stores false.
    if (isCreator)
        challenge_.setInt("currentStakeIndex", stakeIndex_);
    else
        challenge_.setBool(race::kCreatorWon, !playerWon_);
    // Comes after the entries above are written, since challenge_ goes along with the recording.
    // The last argument is true only for a first round that belongs to a leaderboard.
    races->addRecordedInput(recordedInputs_, challenge_, isCreator && challenge_.hasObject("leaderboard"));
}

void DragRacing::logRaceEvent(const char* name) const {
    const RHDict properties = RHDict::create();
    properties.setInt("STAKE_INDEX", stakeIndex_);
    properties.copyKeysFromDict({"leaderboard"}, challenge_);
    GameManager::get()->logGameEvent(name, properties);
}

// Const, yet it changes the challenge: the setters of RHDict can be called on a const object.
void DragRacing::describeCampaign() const {
    CampaignManager* campaigns = CampaignManager::get();
    challenge_.setArray("selectBar", campaigns->getSelectBarDic());
    challenge_.setString("campaignTitle", campaigns->getCampaignTitle());
    challenge_.setString(GxLocalizedKey("campaignTitle"), campaigns->getLocalizedCampaignTitle());
    challenge_.setString("campaignID", campaigns->getCampaignId());
    challenge_.setInt("currentStage", campaigns->getCurrentStage());
}

// The ending screen

void DragRacing::displayEndingInterface() {
    GxAudio::get()->stopMusic();
    // moveMiniMapMarkers() tests for the bar, so it may be called after this without harm.
    discard(miniMapBar_);
    unscheduleUpdate();
    raceIsFinish();
    // These rounds get no buttons, and with closeButton_ empty the back key doesn't work either.
    // The timer is what ends them.
    if (round_ < race::kSecondRound) {
        gxAfter(this, kSecondsUntilLeaving, &DragRacing::checkExitDragRacing);
        return;
    }

    if (!isPvERace_)
        drawSocialButtons();
    if (!playerWon_) {
        GxAudio::get()->playEffect("fart3.mp3");
        GxSpriteExt::makeSpriteBlink(bannerTitleLabel_, {255, 0, 0}, kGxWhite, 4, 0.1f);
        // The reward text depends on the stake and not on the winner, so the same amount reads as
        // the friend's gain here and as the player's below.
        return makeEndingInterfaceGFX(isPvERace_
                                          ? GxLocalize("lbl_drag_racing_no_luck")
                                          : gxFormatText(GxLocalize("msg_drag_racing_friend_won"), getRewardText()));
    }
    celebrate(bannerTitleLabel_, bannerPanel_);
    makeEndingInterfaceGFX(gxFormatText(GxLocalize("msg_drag_racing_congratulations"), getRewardText()));
    // Every win gets celebrate(), but these extras are left out for the leaderboard stake and for
    // a race that isn't rewarded.
    if (stakeIndex_ != race::kLeaderboardStake && isRewarded_) {
        Player::get()->makeRayOfLight2ForSprite(bannerTitleLabel_);
        JumpingIcon::create(bannerTitleLabel_, kLootOrigin, JumpingIcon::kDonuts, 1);
    }
}

void DragRacing::checkExitDragRacing() {
    // A quest leaves at the first look. Other races wait for windows above the ending to close and
    // look again each second: if one closes 1.5 seconds after the first look, the race is left at
    // the third, 5 seconds after the ending began.
    if (isQuestRace_ || GuiInfo::isLesserOrEqualGuiLevel(endingGuiLevel_))
        exitDragRacing();
    else
        gxAfter(this, 1, &DragRacing::checkExitDragRacing);
}

std::string DragRacing::getRewardText() const {
    if (stakeIndex_ == race::kCampaignStake)
        return gxFormatText(GxLocalize("lbl_drag_racing_race_points_full"),
                            withBonus(kCampaignPointsForWin, CampaignManager::get()->getCurrentCampaignId()));
    // A stake without a price gives a single space, so the message is still filled in but names no
    // reward.
    const race::Price price = RacingManager::get()->getPrice(stakeIndex_);
    if (price.cash != 0)
        return gxFormat("&G%d &CH&", price.cash);
    return price.coins != 0 ? gxFormat("&Y%d &CS&", price.coins) : " ";
}

void DragRacing::celebrate(GxSprite* title, GxSprite* stage) {
    GxAudio::get()->playEffect("victoryFXA.mp3");
    GxSpriteExt::makeSpriteBlink(title, kBrightGreen, kGxWhite, 4, 0.1f);
    Player::get()->makeRayOfLight2ForSprite(stage);
    addAt(stage, GxParticleExplosionStars::create(40), centered());
    dropLoot(title);
}

GxPoint DragRacing::getLootPlace(const GxNode& title, int index) const {
    // All loot falls on one spot here. The parameters are there for overrides that spread it out.
    return kLootOrigin;
}

void DragRacing::dropLoot(GxNode* title) {
    int index = 0;
    // loot_ is swapped for an empty array before the loop starts, so a second call drops nothing
    // twice.
    for (GxDictionary* loot : GxForeach<GxDictionary>(std::exchange(loot_, GxArray::create()))) {
        Player::get()->getLootToPickUp()->removeObject(loot); // It enters itself again.
        // The index also grows when no icon comes back, so a place depends only on the loot's
        // position in the array.
        RewardObjectInterface* icon = EventManager::get()->makeLootAppear(loot, getLootPlace(*title, index++), title);
        if (icon && stakeIndex_ == race::kLeaderboardStake)
            icon->multiplyFinalScale(2);
    }
}

void DragRacing::drawSocialButtons() {
    const GxPoint middle = ofScreen(0.5f, 0.5f);
    GxSprite* message =
        addButton(this, "blueButton.png", "  " + GxLocalize("btn_drag_racing_message"), 8, middle - GxPoint(0, 40))
            .z(kButtonZ);
    addSprite(message, "mailIcon.png", {10, 15}).rotation(-15);
    taps_.add(message, &DragRacing::validateMessageButton);

    const std::string friendType = GameManager::get()->getBuildFriendType();
    const bool isStranger = Player::get()->getDictionaryOfFriendNumber(getOpponentId(), friendType)->isEmpty();
    if (isStranger) {
        addFriendButton_ =
            addButton(this, "blueButton.png", GxLocalize("btn_drag_racing_add_friend"), 8, middle - GxPoint(0, 80))
                .z(kButtonZ);
        // One tap is enough: disableAddFriendButton() fills the id, and from then on this
        // condition turns further taps away.
        taps_.add(addFriendButton_, &DragRacing::disableAddFriendButton).when([this] {
            return addedFriendId_.empty();
        });
    }

    // The plate lies behind the buttons, which stand 40 points apart. For a stranger it is three
    // rows high and centred on the message button, the middle one. Otherwise it has two rows and
    // moves up by 20, halfway to the button above.
    const GxSize button = message->getContentSize();
    addPlate(this, {1.2f * button.width, 1.4f * button.height * (isStranger ? 3 : 2)}, {16, 41, 74},
             message->getPosition() + GxPoint(0, isStranger ? 0 : 20), 10)
        .opacity(200)
        .z(900);
}

void DragRacing::makeEndingInterfaceGFX(const std::string& text) {
    const GxPoint middle = ofScreen(0.5f, 0.5f);
    addColoredText(bannerPanel_, text, 10, ofParent(0.5f, 0.18f), 0.9f * screenSize().width).z(50);
    const char* caption = canRematch_ ? "btn_drag_racing_rematch" : "btn_drag_racing_close";
    GxSprite* action = addButton(this, "greenButton.png", GxLocalize(caption), 8, middle).z(kButtonZ);
    // One handler serves both captions, because doRematch() simply leaves when no rematch is
    // possible.
    taps_.add(action, &DragRacing::doRematch).withoutPress();
    if (canRematch_) {
        GxSpriteExt::makeButtonScaleToAttract(action);
        addSprite(this, "rpgHand.png", middle - GxPoint(45, 0)).z(2500);
    }
    // Once this field is set, the back key can leave the race as well.
    closeButton_ = addSprite(this, "closeButton.png", ofScreen(1, 0.85f) - GxPoint(20, 20)).scale(2).z(100).shadow();
    taps_.add(closeButton_, &DragRacing::exitDragRacing).withoutPress();
}

void DragRacing::validateMessageButton() {
    const RHDict recipient = RHDict::create();
    recipient.setString("id", getOpponentId());
    recipient.setString("name", opponentName_);
    const RHDict message = RHDict::create();
    message.setDictionary("to", recipient);
    MessageReader::create(message, /*reading*/ false);
}

void DragRacing::disableAddFriendButton() {
    GameManager::get()->logGameEvent("FriendAddedByRace");
    addedFriendId_ = getOpponentId();
    // The children are faded one by one, so that the caption dims together with the button.
    addFriendButton_->setOpacity(100);
    for (const GxPointer<GxNode>& child : addFriendButton_->getChildren())
        child->setOpacity(100);
}

void DragRacing::doRematch() {
    if (!canRematch_)
        return exitDragRacing();
    // A priced race isn't left yet. It stays behind the chooser, which leaves it once a stake is
    // paid or the choice is declined.
    if (race::isPriced(stakeIndex_)) {
        DragRacingChooseStake* chooser = DragRacingChooseStake::createChallengeForUniqueID(
            getOpponentId(), challenge_.getString("friendType"), opponentName_);
        chooser->setRaceSceneAs(this);
        return Player::get()->addPopupWindow(chooser, 0);
    }

    // Leaving can drop the last reference to this layer, while its challenge and names are still
    // read below. This pointer holds it until the method returns.
    const GxPointer<DragRacing> keptAlive = this;
    exitDragRacing();
    const GameManager* services = GameManager::get();
    const bool isWeekly = stakeIndex_ == race::kLeaderboardStake;
    // A leaderboard race starts again with its leaderboard and race data but without the start
    // flag. Any other unpriced stake gets the flag, an empty leaderboard name and no data. Against
    // the computer the opponent's id comes from the challenge itself.
    RacingManager::get()->startRound1Between(
        services->getCurrentUserId(), isPvERace_ ? challenge_.getString("ChallengerID") : getOpponentId(), stakeIndex_,
        /*startFlag*/ !isWeekly, services->getBuildFriendType(), opponentName_,
        isWeekly ? challenge_.getString("leaderboard") : "", isWeekly ? challenge_.getDictionary("raceData") : nullptr);
}

/*
 * Prepares a race, from its data to the start signal. The setters choose the kind of race, the
 * opponent and the permitted cars; the intro then shows a banner and, except in a replay, a car
 * picker. The chosen car enters through selectPlayerCar, which notes it in challenge_, loads the
 * cars and starts the count that ends in startRace. A replay counts down straight from drawIntro.
 * setStake fills challenge_ and so comes before setRound, which reads it; round_ must be set
 * before the opponent's recording is loaded.
 */
#include "racing/DragRacing.h"

#include "actions/GxActions.h"
#include "base/GxNumbers.h"
#include "base/GxRandom.h"
#include "campaigns/CampaignManager.h"
#include "collection/CarSelectBar.h"
#include "customers/CustomerManager.h"
#include "ext/ColoredLabelWord.h"
#include "ext/GxAfter.h"
#include "ext/GxLabelTTFUtil.h"
#include "ext/GxLocalize.h"
#include "ext/GxUtils.h"
#include "ext/StringUtils.h"
#include "player/Player.h"
#include "products/CarLockManager.h"
#include "racing/RacingManager.h"
#include "racing/SimpleCar.h"
#include "services/GameManager.h"
#include "ui/Layout.h"
#include "ui/Palette.h"

namespace {

constexpr int kCountdownSeconds = 3;
constexpr GxColor3B kCounterColor{255, 200, 0};
/// Of customerData.plist.
constexpr int kComputerCharacter = 2;

struct IntroTexts {
    const char* title;
    const char* subtitle;
};

/// By round.
constexpr IntroTexts kIntros[] = {{"title_drag_racing", "lbl_drag_racing_objective_race"},
                                  {"title_drag_racing_round1", "lbl_drag_racing_you_run_first"},
                                  {"title_drag_racing_round2", "lbl_drag_racing_objective_race"},
                                  {"title_drag_racing_result", nullptr}};

int basePowerOf(int carIndex) {
    return CarLockManager::get()->getPerformanceForCarIndex(carIndex, 1);
}

/// A colour code counts for one word only.
std::string versusLine(const std::string& opponent) {
    // Escaped before the codes are put in, or they would be escaped as well. "Red Fox" becomes
    // "Red &2Fox", and the line ends in "&2Red &2Fox".
    std::string name = escapeColoredLabelCodes(opponent);
    StringUtils::replace(name, " ", " &2");
    return GxLocalize("lbl_drag_racing_you_vs") + " &2" + name;
}

} // namespace

// The kinds of race

void DragRacing::setStake(int stakeIndex, GxDictionary* challenge) {
    stakeIndex_ = stakeIndex;
    if (stakeIndex == race::kMediumStake)
        Player::get()->setHasRaceFor1Cash(true);
    if (stakeIndex == race::kExpertStake)
        Player::get()->setHasRaceFor2Cash(true);
    challenge_ = GxDictionary::createWithDictionary(challenge);
    // A priced stake is an index into the reward table. Campaign and leaderboard races get their
    // cars from getTournamentEntries instead.
    if (race::isPriced(stakeIndex))
        allowedCarIndexes_ =
            RHArray(RacingManager::get()->getRewardTable()).getDictionaryExAt(stakeIndex).getArray("carIndex");
    addSpectators();
}

void DragRacing::setRound(int round) {
    round_ = round;
    // In a replay the player is the creator, so his car comes from the fields that selectPlayerCar
    // filled in the first round.
    if (round == race::kReplayRound) {
        playerCarIndex_ = challenge_.getInt("c");
        playerCarPower_ = challenge_.getInt("ch");
    }
    // The second round takes the name from the challenge in any case; other rounds look the
    // opponent up among the player's friends if the challenge has no name.
    const bool isNamed = challenge_.hasObject("name") || round == race::kSecondRound;
    const RHDict opponent =
        isNamed ? challenge_.data()
                : Player::get()->getDictionaryOfFriendNumber(getOpponentId(), challenge_.getString("friendType"));
    opponentName_ = opponent.getString("name");
    drawIntro();
}

void DragRacing::setQuestRacingForDic(GxDictionary* data) {
    const RHDict quest = data;
    const RHDict condition = quest.getArrayEx("questCondition").getDictionaryExAt(0);
    const int character = quest.getInt("character1");
    const int model = condition.getInt("cpuCarIndex");
    CustomerManager* people = CustomerManager::get();

    // Must be set before drawIntro, which locks a further level for a quest race.
    isQuestRace_ = true;
    canRematch_ = false; // The quest is taken again from its list.
    allowedCarIndexes_ = condition.getArray("carIndex");
    opponentName_ = people->getLocalizedNameForCharacterIndex(character);
    addOpponent(
        createSimpleCarWithDict(model, kOpponentColor, people->generateDictionaryForCharacterIndex(character), false),
        basePowerOf(model));
    // Only possible after addOpponent, as the handicap is set on cpuCar_.
    cpuCar_->setCpuHandicap(static_cast<float>(condition.getDouble("cpuHandicap")));
    drawIntro();
}

void DragRacing::setPvERaceData(const RHDict& raceData) {
    const std::vector<std::string> models = StringUtils::split(raceData.getString("cpuCarIndex"), ',');
    // One model is picked at random: "3,7,12" lets the computer come with any of the three.
    const int model = StringUtils::parseInt(models[gxRandomBelow(models.size())]);
    const auto powerIndex = static_cast<float>(raceData.getDouble("cpuPowerIndex"));
    GxDictionary* driver = CustomerManager::get()->generateDictionaryForCharacterIndex(kComputerCharacter);

    isPvERace_ = true;
    round_ = race::kSecondRound;
    canRematch_ = raceData.getBool("canRematch", true);
    opponentName_ = raceData.getLocalizedString("name");
    // A cpuPowerIndex of 0 counts as factor 1, so the car keeps its base power. With a base of
    // 500, an index of 1.5 gives 750.
    addOpponent(createSimpleCarWithDict(model, kOpponentColor, driver, false),
                gxSaturatedInt(basePowerOf(model) * (powerIndex != 0 ? powerIndex : 1)));
    cpuCar_->setCpuHandicap(static_cast<float>(raceData.getDouble("cpuHandicap")));
}

void DragRacing::loadDataForCPUCar(GxArray* inputs) {
    // In the second round the opponent is the creator, whose car is under c and ch. In a replay he
    // is the one who answered, with p and ph.
    const bool isCreator = round_ == race::kSecondRound;
    addOpponent(createSimpleCar(challenge_.getInt(isCreator ? "c" : "p"), kOpponentColor, false),
                challenge_.getInt(isCreator ? "ch" : "ph"));
    cpuCar_->loadRecordedRace(inputs);
    // Timed after the recording is loaded, since timeRun reads it from the car. settleReplay
    // compares the player's run with this time.
    recordedTime_ = timeRun(*cpuCar_);
}

void DragRacing::loadDataForPlayerCar(GxArray* inputs) {
    // playerCar_ is needed by the next two calls, so the cars are loaded first. For a replay,
    // setRound must have set the car's index and power by then.
    loadCars();
    playerCar_->setAsNotPlayer();
    playerCar_->loadRecordedRace(inputs);
}

// The intro

void DragRacing::drawIntro() {
    // Before the picker takes its own level, which must be the top one.
    if (!isStaked())
        extraLevels_[0].lock();
    if (isQuestRace_)
        extraLevels_[1].lock();

    drawIntroPanel();
    // No car is chosen in a replay, so the count starts at once, and the result interface is due
    // when it ends.
    if (round_ == race::kReplayRound) {
        gxAfter(this, kCountdownSeconds, &DragRacing::drawResultInterface);
        return startCounting();
    }
    openPicker();
    // Needs the banner from drawIntroPanel, whose lower edge decides how high the band behind the
    // tips reaches.
    drawTips();
}

void DragRacing::drawIntroPanel() {
    constexpr float kHeadingBelowTop = 9;
    const RHDict raceData = challenge_.getDictionaryEx("raceData");
    // round_ is the index here, so it must lie between 0 and 3. The last entry has no subtitle,
    // which is checked before the label is made.
    IntroTexts texts = kIntros[round_];
    if (raceData.hasObject("cpuHandicap")) // The computer runs along.
        texts.subtitle = "lbl_drag_racing_select_your_car";
    const float width = screenSize().width;
    bannerPanel_ =
        addBand(this, {width, 80}, kBannerColor, ofScreen(0.5f, 0.75f) - GxPoint(0, 40)).anchor(0.5f, 0).z(1);
    addSprite(bannerPanel_, "chequeredStrip.png", ofParent(0.5f, 1)).anchor(0.5f, 0);
    addBand(bannerPanel_, {width, 16}, {0, 63, 99}, ofParent(0.5f, 0.4f));

    // The first round names the running campaign, later rounds the one that came with the
    // challenge. Priced races get no heading.
    if (stakeIndex_ == race::kLeaderboardStake)
        addHeading(raceData.getLocalizedString("raceTitle"), kHeadingBelowTop);
    else if (stakeIndex_ == race::kCampaignStake && round_ == race::kFirstRound)
        addHeading(CampaignManager::get()->getLocalizedCampaignTitle(), kHeadingBelowTop);
    else if (stakeIndex_ == race::kCampaignStake)
        addHeading(challenge_.getLocalizedString("campaignTitle"), kHeadingBelowTop);

    addOpponentPicture(bannerPanel_, {0.85f * width, 40}, 50);
    addLabel(bannerPanel_, GxLocalize(texts.title), 24, ofParent(0.5f, 0.65f)).scale(0.75f).z(100).shadow();
    addColoredText(bannerPanel_, versusLine(opponentName_), 10, ofParent(0.5f, 0.385f), 0.6f * width,
                   {{156, 231, 255}});
    if (texts.subtitle)
        addLabel(bannerPanel_, GxLocalize(texts.subtitle), 16, ofParent(0.5f, 0.16f))
            .scale(0.75f)
            .shrinkToWidth(0.55f * width);
}

void DragRacing::addHeading(const std::string& text, float belowTop) {
    addColoredText(bannerPanel_, text, 12, ofParent(0.5f, 1) + GxPoint(0, -belowTop), screenSize().width,
                   {kBrightGold});
}

void DragRacing::addOpponentPicture(GxNode* parent, GxPoint place, float width) {
    const std::string id = getOpponentId();
    // The intro doesn't wait for a picture: one that isn't loaded yet is left out.
    if (id.empty() || !GameManager::get()->isUserPictureLoaded(id))
        return;
    GxSprite* picture = GameManager::get()->getUserPicture(id, "");
    // The width is checked because it is the divisor. A picture 100 wide that should be 50 wide is
    // scaled by 0.5.
    if (picture && picture->getContentSize().width > 0)
        addAt(parent, picture, place).scale(width / picture->getContentSize().width);
}

void DragRacing::openPicker() {
    const std::string title = GxLocalize("lbl_drag_racing_select_your_car");
    CarSelectBar* picker = nullptr;
    if (race::isPriced(stakeIndex_)) {
        picker = CarSelectBar::create(allowedCarIndexes_, title, nullptr);
    } else {
        picker = CarSelectBar::createForRaceTournament(getTournamentEntries(), title, nullptr);
        addCurrencyHud("dragRacing");
    }
    if (!picker)
        return;
    picker->setSender(this);
    addAt(this, picker, {0, -40}).z(100);
    picker->setBlackBgOpacity(255);
}

// The race's own entries come first, then those of the challenge, and last those of the running
// campaign.
GxArray* DragRacing::getTournamentEntries() const {
    if (challenge_.hasObject("raceData"))
        return challenge_.getDictionaryEx("raceData").getArray("selectBar");
    if (challenge_.hasObject("selectBar"))
        return challenge_.getArray("selectBar");
    return GxArray::createWithArray(CampaignManager::get()->getSelectBarDic());
}

void DragRacing::drawTips() {
    const float width = screenSize().width;
    // The node is drawn at double scale, so lengths inside are halved: on a screen 480 wide the
    // band measures 240. The text wraps at 460 and has a scale of 0.5, so it ends up 460 wide on
    // the screen.
    tipsNode_ = addAt(this, GxNode::create(), {0, 0}).scale(2);
    // On a tablet the picker doesn't fill the room between tips and banner.
    addBand(tipsNode_, {width / 2, bannerPanel_->getPosition().y / 2}, CarSelectBar::kStripColor, {0, 0}).anchor(0, 0);
    GxSprite* bar = addSprite(tipsNode_, "shopBottomBar.png", {0, 0}).anchor(0, 0);
    const float height = 20; // Up to the picker.
    gxScaleNodeToFitSize(bar, {width / 2, height});
    addColoredText(tipsNode_, Player::get()->getLocalizedTipsStringForCategory("dragRacing")->getText(), 8,
                   {width / 4 + 5, height / 2}, width - 20, {kTipBlue, true, GxTextAlignment::Left})
        .scale(0.5f)
        .z(10);
}

// The start

void DragRacing::selectPlayerCar(int carIndex) {
    // A second choice, or one that arrives after the player has left, must not load cars and start
    // another count.
    if (playerCar_ || hasLeft_)
        return;
    const CarLockManager* catalogue = CarLockManager::get();
    playerCarIndex_ = carIndex;
    playerCarPower_ = catalogue->getPerformanceForCarIndex(carIndex, catalogue->getStageKitForCarIndex(carIndex));
    // Whoever runs first is stored under c and ch, whoever answers under p and ph.
    // loadDataForCPUCar and setRound rely on these keys.
    const bool isCreator = round_ == race::kFirstRound;
    challenge_.setInt(isCreator ? "c" : "p", playerCarIndex_);
    challenge_.setInt(isCreator ? "ch" : "ph", playerCarPower_);

    loadCars();
    drawRacingInterface();
    startCounting();
}

void DragRacing::startCounting() {
    discard(tipsNode_);
    uncoverRacers();
    // left = 3, 2, 1 appears after 0, 1 and 2 seconds; the start signal and startRace follow after
    // 3.
    for (int left = kCountdownSeconds; left > 0; --left)
        gxAfter(this, kCountdownSeconds - left,
                [this, left] { displayCounterWithString(std::to_string(left), false); });
    gxAfter(this, kCountdownSeconds, [this] {
        displayCounterWithString(GxLocalize("msg_grag_racing_go_race"), true);
        startRace();
    });
}

/// The banner leaves upwards. Before a replay nobody has read it yet.
void DragRacing::uncoverRacers() {
    // In a replay the banner waits 1.5 seconds and moves for 0.4, so it is gone at 1.9, before the
    // start at 3.
    const float seconds = round_ == race::kReplayRound ? 1.5f : 0;
    Placed<GxSprite>(bannerPanel_)
        .run(GxSequence::create(
            {GxDelay::create(seconds), GxEase::in(GxMoveBy::create(0.4f, {0, screenSize().height / 2}), 2)}));
}

void DragRacing::displayCounterWithString(const std::string& text, bool isStartSignal) {
    HDLabelTTF* label = GxLabelTTFUtil::createUpscaled(text, 40, 2.5f);
    // The label removes itself after 1 second, when the next number is due, so the numbers don't
    // pile up.
    addAt(this, label, ofScreen(0.5f, 0.4f))
        .color(kCounterColor)
        .opacity(0)
        .z(2000)
        .run(GxFadeIn::create(0.3f))
        .run(GxEase::elasticOut(GxScaleTo::create(0.4f, 2.5f)))
        .run(GxSequence::create({GxDelay::create(1), GxRemoveSelf::create()}));
    GxSprite* shadow = GxSpriteExt::makeShadowSprite(label);
    // The shadow's own opacity is read as the target before it is set to 0. The other way round it
    // would fade to 0 and stay invisible.
    shadow->runAction(GxFadeTo::create(0.3f, shadow->getOpacity()));
    shadow->setOpacity(0);
    if (isStartSignal) {
        GxSpriteExt::makeSpriteBlink(label, kGxWhite, kCounterColor, 3, 0.1f);
        label->runAction(GxMoveBy::create(1, {-200, 0}));
    }
}

#pragma once

#include "app/FrameBufferOwner.h"
#include "base/GxWeakRef.h"
#include "ext/RHArray.h"
#include "racing/RaceRules.h"
#include "scene/GxLayer.h"
#include "ui/GUILevelLocker.h"
#include "ui/TapTargets.h"

#include <optional>

class GxScene;
class SimpleCar;
class Sky;

/// The race screen: the player in the lower lane, a recording or the computer in the upper one (docs/races.md).
/// `RacingManager` opens it and says which kind of race it is. Each topic below names the source file that holds it.
class DragRacing : public GxLayer, public FrameBufferOwner {
public:
    /// By which the layer is found in its scene.
    static constexpr int kLayerTag = 100;

    // ---- Life and the running race (DragRacing.cpp)

    static GxScene* scene();
    static DragRacing* create() { return gxCreate<DragRacing>(); }
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void cleanup() override;
    void update(float seconds) override;

    /// Every way out ends here. It wakes the factory, stops the music and gives back all GUI levels that the race has
    /// taken, so the caller pops none. Safe to repeat.
    void exitDragRacing();
    void exitMenu() { exitDragRacing(); }

    SimpleCar* getPlayerCar() const { return playerCar_; }
    SimpleCar* getCpuCar() const { return cpuCar_; }
    double getRaceTime() const { return raceTime_; }

    // ---- What kind of race it is, and its intro (DragRacingSetUp.cpp)

    void setStake(int stakeIndex, GxDictionary* challenge);
    void setRound(int round);
    void setQuestRacingForDic(GxDictionary* quest);
    /// Turns a first round into a race against the computer.
    void setPvERaceData(const RHDict& raceData);
    void loadDataForCPUCar(GxArray* inputs);
    void loadDataForPlayerCar(GxArray* inputs);
    /// The stake chooser of a rematch was closed.
    virtual void declineRematch() { exitDragRacing(); }
    /// The picker's choice. It starts the countdown; a second one is ignored.
    void selectPlayerCar(int carIndex);

    // ---- The outcome (DragRacingOutcome.cpp)

    /// Decides a replay and pays it at once: the race only shows it. A challenge that was settled before gives nothing.
    void settleReplay(bool rewarded);

    // ---- The road (DragRacingRoad.cpp)

    void refreshTexture() override;

    // ---- Touches and the back key (DragRacingEnding.cpp)

    bool onTouchBegan(const GxTouch& touch) override;
    void keyBackClicked() override;

protected:
    static constexpr float kRoadScale = 2;
    static constexpr float kRoadLeft = -140;
    static constexpr int kRoadSegments = 35;
    /// From one segment of the road to the next.
    static constexpr float kSegmentSpacing = 462;
    static constexpr float kStartLineX = 190;
    static constexpr GxPoint kPlayerStart{100, 60};
    /// Like the two above, in the road's own units.
    static constexpr float kFinishDistance = kStartLineX + 25 * 400;
    /// However long the frames are, a race runs in these steps. So a replay ends in the same one as the run.
    static constexpr float kStepSeconds = 1.0f / 960;
    static constexpr int kPlayerColor = 3;
    static constexpr int kOpponentColor = 9;

    // DragRacing.cpp
    static GxScene* createSceneWith(DragRacing* layer);
    void initRace(Sky* sky);
    virtual SimpleCar* createSimpleCarWithDict(int carIndex, int color, GxDictionary* driver, bool updatesItself);
    virtual SimpleCar* createSimpleCar(int carIndex, int color, bool updatesItself);
    virtual void loadCars();
    virtual void setCpuCar(SimpleCar* car);
    /// Whether the player has paid to race another one.
    bool isStaked() const { return !isQuestRace_ && race::isPriced(stakeIndex_); }
    bool isRacing() const { return raceStarted_ && raceActive_; }
    static bool hasReachedFinish(const SimpleCar& car);
    /// At its present speed.
    static float getSecondsToGo(const SimpleCar& car);
    void checkACarCrossedFinishLine(float seconds);
    /// Holds or frees the shifts that the racers have scheduled.
    void holdRacers(bool held);
    void resumeFactory();

    // DragRacingRoad.cpp
    virtual void drawBG();
    void drawStartAndFinishLines();

    // DragRacingHud.cpp
    virtual void drawRacingInterface();
    virtual void drawTachyInterface();
    virtual void updateTachyInterface();
    virtual void updateTachyShiftUp();
    virtual void checkPerfectShift();
    virtual void drawShiftUpBtn();
    virtual void drawShiftDownBtn();
    virtual void shiftUpBtnTouched();
    /// Records it and hands it to the racer.
    void shiftPlayerUp();

    // DragRacingOutcome.cpp
    virtual void checkTheWinner();

    // DragRacingEnding.cpp
    virtual void displayEndingInterface();
    bool isVictory() const { return round_ >= race::kSecondRound && playerWon_; }
    void celebrate(GxSprite* title, GxSprite* stage);
    /// Where the loot of that number falls, in the title's points.
    virtual GxPoint getLootPlace(const GxNode& title, int index) const;
    void doRematch();

    GxWeakRef<GxNode> raceNode_;
    GxWeakRef<GxSprite> roadStrip_;
    GxWeakRef<GxSprite> bannerPanel_;
    GxWeakRef<SimpleCar> playerCar_;
    GxWeakRef<SimpleCar> cpuCar_;
    std::string opponentName_;
    double raceTime_ = 0;
    double opponentTime_ = 0;
    bool raceStarted_ = false;
    /// Until the winner is decided.
    bool raceActive_ = true;
    bool playerWon_ = false;
    bool canRematch_ = true;

private:
    static constexpr GxColor3B kBannerColor{0, 145, 222};
    static constexpr int kHudZ = 1000;
    static constexpr int kCampaignPointsForWin = 3;

    // DragRacing.cpp
    void startRace();
    void addOpponent(SimpleCar* car, int power);
    void moveCamera();
    void keepSettledOrder();
    static float getShareRun(const SimpleCar& car);
    void addCurrencyHud(const char* screenName);
    bool canRecord() const;
    void storeInput(race::Input code);
    std::string getOpponentId() const;
    void failQuest();
    void giveBackGuiLevels();

    // DragRacingSetUp.cpp
    void drawIntro();
    void drawIntroPanel();
    void addHeading(const std::string& text, float belowTop);
    void addOpponentPicture(GxNode* parent, GxPoint place, float width);
    void openPicker();
    GxArray* getTournamentEntries() const;
    void drawTips();
    void startCounting();
    void uncoverRacers();
    void displayCounterWithString(const std::string& text, bool isStartSignal);

    // DragRacingRoad.cpp
    void addSpectators();
    int countSpectators() const { return 3 * stakeIndex_ + 3; }

    // DragRacingHud.cpp
    void drawMiniMap();
    void moveMiniMapMarkers();
    void drawResultInterface();
    void displayNeedShiftUp();
    void shiftDownBtnTouched();

    // DragRacingOutcome.cpp
    /// These three give the fans that were won.
    int settle();
    bool isAhead() const;
    /// What a recorded run took.
    double timeRun(const SimpleCar& racer);
    int rewardWin();
    int payStake();
    void drawLoot();
    void advanceCampaign(int points) const;
    void drawResultBanner();
    std::string getResultHeading() const;
    void showReaction(int fans);
    static int withBonus(int points, const std::string& itemType);
    void resumeAll();
    static void postTimeOnGameCenter(double seconds, int difficulty);

    // DragRacingEnding.cpp
    void raceIsFinish();
    /// Counts the race, and sends its round to the opponent.
    void handOverRace();
    void logRaceEvent(const char* name) const;
    void describeCampaign() const;
    void checkExitDragRacing();
    std::string getRewardText() const;
    void drawSocialButtons();
    void makeEndingInterfaceGFX(const std::string& text);
    void dropLoot(GxNode* title);
    void validateMessageButton();
    void disableAddFriendButton();

    int round_ = race::kQuestRound;
    int stakeIndex_ = race::kEasyStake;
    bool isQuestRace_ = false;
    bool isPvERace_ = false;
    bool isRewarded_ = true;
    /// The fans that a replay brought when it was settled.
    std::optional<int> settledFans_;
    /// What the opponent's recording takes; 0 for the computer.
    double recordedTime_ = 0;
    /// By their recordings the other one would have won.
    bool contradictsRecordings_ = false;
    /// What the last frame has left over.
    double secondsToRun_ = 0;
    RHDict challenge_;
    GxPointer<GxArray> allowedCarIndexes_ = GxArray::create();
    GxPointer<GxArray> recordedInputs_ = GxArray::create();
    int playerCarIndex_ = 1;
    int playerCarPower_ = 0;
    std::string addedFriendId_;
    /// Won, but not on the screen yet.
    GxPointer<GxArray> loot_ = GxArray::create();

    GUILevelLocker raceLevel_{false};
    /// One more for a tournament, two for a quest.
    GUILevelLocker extraLevels_[2]{GUILevelLocker(false), GUILevelLocker(false)};
    int endingGuiLevel_ = 0;
    bool isFactoryPaused_ = false;
    bool hasLeft_ = false;
    GxColor4F clearColorBefore_;

    GxWeakRef<Sky> sky_;
    GxWeakRef<GxLayer> hudHolder_;
    GxWeakRef<GxNode> tipsNode_;
    GxWeakRef<GxSprite> bannerTitleLabel_;
    GxWeakRef<GxSprite> timeLabel_;
    GxWeakRef<GxNode> miniMapBar_;
    GxWeakRef<GxSprite> playerMarker_;
    GxWeakRef<GxSprite> cpuMarker_;
    GxWeakRef<GxSprite> tachometer_;
    GxWeakRef<GxSprite> tachometerNeedle_;
    GxWeakRef<HDLabelTTF> gearLabel_;
    GxWeakRef<GxSprite> shiftUpButton_;
    GxWeakRef<GxSprite> shiftDownButton_;
    GxWeakRef<GxSprite> addFriendButton_;
    GxWeakRef<GxSprite> closeButton_;
    bool shiftHintShown_ = false;
    TapTargets taps_{this};
};

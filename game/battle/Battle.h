#pragma once

#include "ext/RHDict.h"
#include "ui/Window.h"

#include <functional>
#include <vector>

class GxMotionStreak;
class GxScene;
class HDLabelTTF;
class HUDLayer;
class OnlineEventWindow;
class RHArray;
class SimpleCar;
class Sky;
class Worker;

/// The dungeon battle: the player's workers against waves of monsters, turn by turn. `docs/dungeon.md` describes its
/// dictionary. Only the reward of a won battle and paid revivals are saved. Each topic below names the source file that
/// holds it.
class Battle : public MenuScreen {
public:
    /// Team A is the player's side, team B the monsters of the current wave.
    enum Side { kTeamA, kTeamB };
    using Team = std::vector<GxPointer<Worker>>;

    // ---- Life and waves (Battle.cpp)

    static GxScene* scene(const RHDict& battle);
    static Battle* create(const RHDict& battle);
    Battle();
    ~Battle() override;
    using MenuScreen::init;
    bool init(const RHDict& battle);
    /// Not while a ball is on its way, which would be lost with its catch.
    bool canExit() override { return closeButton_ && !awaitsWinPage_ && !captureTarget_; }
    void exitMenu() override;

    /// Holds the fighters, their cars, popups and effects.
    GxNode* getBattleNode() const { return battleNode_; }
    void setBattleNode(GxNode* node) { battleNode_ = node; }
    GxNode* getCameraNode() const { return cameraNode_; }
    void setCameraNode(GxNode* node) { cameraNode_ = node; }
    int getCurrentWave() const { return currentWave_; }
    const Team& getTeam(Side side) const { return side == kTeamA ? teamA_ : teamB_; }
    /// From 0 to 99, the same throughout the battle.
    float getCurrentRandomNumber() const;

    // ---- Turns (BattleTurns.cpp)

    void startLightAttackOnCPU();
    void startMediumAttackOnCpu();
    void startDefendForTeamA();
    void startDefendForTeamB();
    /// A fighter calls it once for each attack that is over.
    void performNextAttack();
    void workerDied(Worker* fighter);
    /// Goes on after a capture, with the monsters' turn.
    void refresh();

    // ---- Bars, panel and banners (BattleDisplay.cpp)

    void updateLifeBar();
    /// Whether it is the player's turn.
    bool isInterfaceVisible() const { return interfaceVisible_; }
    void displayChest();

    // ---- Gestures (BattleGestures.cpp)

    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchMoved(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;
    void onTouchCancelled(const GxTouch& touch) override;

    // ---- Winning, losing and reviving (BattleEnding.cpp)

    /// The revive offers made so far.
    int getDeathCount() const { return deathCount_; }
    /// 0 for one that was paid in a battle which never ended.
    int getRespawnCost() const;
    bool isRevivalPaid() const;
    /// The caller has paid.
    void payToReliveTeam();
    void drawYouLose();
    void addLoot() {}

    // ---- Relics (BattleItems.cpp, BattleCapture.cpp)

    /// True when the relic is used up.
    bool applyItemConsequence(const RHDict& item);

private:
    static constexpr int kCarZ = -2000;
    static constexpr int kSuperAttackFuel = 3;
    static constexpr const char* kAttackTutorial = "attackButton";
    static constexpr GxColor3B kOrange{255, 127, 0};
    static constexpr GxColor3B kPink{239, 79, 154};

    // Battle.cpp
    void drawLoading();
    void makeBackground();
    void useBattleDic(const RHDict& battle);
    void loadBattleDic();
    void drawIntro();
    void checkIfStartUpMessage();
    void checkIfNeedToChangeBackground();
    void changeBgTexture();
    void loadNextWave();
    RHDict getWave() const;
    int getWaveCount() const;
    int getStarCount() const;

    // BattleFighters.cpp
    void loadTeam(Side side, GxArray* records);
    void addWorkers(const RHArray& workers);
    /// Null when the record isn't meant for this player, or can't be drawn.
    Worker* addWorker(const RHDict& record, Side side);
    void walkIn(Worker* fighter, GxPoint place);
    void dropIn(Worker* monster, GxPoint place, const RHDict& record);
    /// Where the side's next fighter stands.
    GxPoint getWorkerBattlePositionForTeam(Side side) const;
    void setTeam(const Team& team, int defenseMode);
    static void callOut(Worker* fighter, const std::string& text);
    static void dismiss(Team& team);
    void loadSupportCar(Side side, const RHDict& record);
    void eraseCarA();
    void eraseCarB();

    // BattleTurns.cpp
    void startAttackOnPlayer();
    void startAttackForTeam(Side side);
    void attackWith(Worker* fighter);
    void endTurn();
    /// Whom the player has chosen, else anybody who still stands. He is marked as the target.
    Worker* getBestTargetInTeam(Side side, bool catchableOnly);
    bool isTeamAttackedAlive() const;
    bool isTeamAttackingAlive() const;
    void checkTheWinner();
    void startCarAttackOnCPU();
    void carAttackForTeam(Side side);
    void payForSuperAttack();
    void applyDamageByCarOnTeamIndex(Side side);
    void restoreOldZForCar(SimpleCar* car);

    // BattleDisplay.cpp
    void drawInterface();
    void drawAttackButtons();
    void drawLifeBar();
    void drawCurrentProgress();
    static void callBlinkForCurrentDungeon(GxSprite* marker);
    void hideInterface();
    void unHideInterface();
    void enableInterface() { interfaceLocked_ = false; }
    float getButtonScale() const;
    void restButtons();
    void finishAttackTutorial();
    static void displayTargetingInterfaceForSprite(GxNode* node, Side side);
    void displayPlayerTargetCircle(GxNode* node);
    /// Plays the entrance, stays for two seconds, goes, and then runs `next`.
    HDLabelTTF* showBanner(const std::string& text, GxSize box, float fontSize, GxAction* entrance,
                           void (Battle::*next)());
    void dropBanner(const std::string& text, GxSize box, float fontSize, void (Battle::*next)());
    void flashBG(GxColor3B first, GxColor3B second, int count, float period);
    void flashBGWhite();
    void shakeCamera();

    // BattleGestures.cpp
    void initControlArrow(GxPoint point);
    void pointArrowAt(GxPoint finger);
    void removeControlArrow();
    bool finishSlide(GxPoint finger);
    void tapMonsters(const GxTouch& touch);
    void tapButtons(const GxTouch& touch);
    void chooseAction(GxSprite* button, void (Battle::*action)());
    bool canChooseAction() const;
    static bool hasFuelForSuperAttack();
    void selectTarget(Worker* monster);
    void dropTarget();

    // BattleEnding.cpp
    void winBattle();
    /// After the last wave nobody leaves before the page with the reward. From now on it is also among the player's
    /// events, and opens in the factory if the game ends before he has taken it.
    void oweReward();
    void loadPaidRevivals();
    int countRevivalsLeft() const;
    void useUpRevivals();
    static void savePaidRevivals(int count);
    void loseBattle();
    void drawRestoreLife();
    void restoreTeamLife();
    void restoreAliveTeamLife();
    void displayLoseMessage();
    void drawRewardScene();
    void dropChest();
    void callExplosionStars();
    void displayWinMessage();
    /// Null when the battle has no such page.
    OnlineEventWindow* displayPage(const char* key);

    // BattleItems.cpp
    void validateItemButton();
    bool callAlly(const RHDict& record);
    void throwItem(const RHDict& item, Side side, void (Battle::*onLanding)());
    /// `landing` runs on the picture when it has come to rest above the target.
    void launch(GxSprite* picture, const RHDict& item, GxPoint start, GxPoint target, int zOrder, GxAction* landing);
    void updateMysteryBallStreak();
    void stopStreak();
    void changeOpponentCar();
    void addDelayRoundToOpponent();

    // BattleCapture.cpp
    void tryToCaptureWorker(Worker* monster, const RHDict& ball);
    void testCapture();
    bool stepCaptureIsOkay();
    void captureSuccess();
    void captureFail();
    void showCapturedDetail();

    RHDict battleDic_ = RHDict::create();
    GxSize winSize_;
    float randomNumber_ = 0;
    int currentWave_ = 0;
    int deathCount_ = 0;
    /// Those that his team has had in this battle.
    int revivals_ = 0;
    /// In battles that never ended.
    int revivalsPaidBefore_ = 0;
    bool closed_ = false;
    /// What was shown when the battle began, and is again after it.
    GxWeakRef<OnlineEventWindow> onlineEventWindow_;

    GxWeakRef<GxNode> battleNode_, cameraNode_, interfaceNode_;
    GxWeakRef<GxSprite> background_, nextBackground_;
    GxWeakRef<Sky> sky_;
    GxWeakRef<HUDLayer> hudLayer_;

    Team teamA_, teamB_;
    /// What a full life bar stands for.
    float totalLifeA_ = 0, totalLifeB_ = 0;
    GxWeakRef<SimpleCar> carA_, carB_, attackingCar_;
    bool carAttackDisabled_ = false;

    const Team* currentAttackingTeam_ = nullptr;
    /// Of the fighter who comes next.
    std::size_t lastAttackingWorkerIndex_ = 0;
    bool isTeamAAttacking_ = false;
    float attackStrength_ = 0;
    /// A side is wiped out, and the turns stand still.
    bool battleOver_ = false;
    bool awaitsWinPage_ = false;
    /// The event with the reward, once the battle is won.
    std::string reward_;
    GxWeakRef<Worker> selectedTarget_;

    GxWeakRef<GxSprite> closeButton_, attackButton_, defendButton_, superAttackButton_, itemButton_;
    GxWeakRef<GxSprite> bottomBar_, lifeBarA_, lifeBarB_, progressIndicator_, targetCircle_;
    bool interfaceVisible_ = false;
    /// An action was chosen, and the panel hasn't left yet.
    bool interfaceLocked_ = false;

    GxWeakRef<GxSprite> controlArrow_, controlArrowTip_;
    GxWeakRef<HDLabelTTF> actionLabel_;
    /// (0, 0) unless the touch began in the player's turn.
    GxPoint touchStart_;
    bool touchOnCar_ = false;

    RHDict currentItem_ = RHDict::create();
    GxWeakRef<GxSprite> thrownItemSprite_;
    GxWeakRef<GxMotionStreak> itemStreak_;
    RHDict captureItem_ = RHDict::create();
    GxWeakRef<Worker> captureTarget_;
    float captureTargetScale_ = 0;
    int captureStep_ = 0;
};

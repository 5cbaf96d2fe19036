#pragma once

#include "app/FrameBufferOwner.h"
#include "base/GxArray.h"
#include "base/GxDictionary.h"
#include "base/GxWeakRef.h"
#include "ext/TargetedTouchHandlerCapture.h"
#include "scene/GxNode.h"
#include "scene/GxTouch.h"

#include <memory>
#include <string>

class Battle;
class Car;
class DisplayWorkingPointInterface;
class GxSprite;
class RHDict;
class WorkerFigure;

struct Stats {
    int quality = 0, speed = 0, wp = 0, stamina = 0;
};
Stats operator-(const Stats& one, const Stats& other);

/// An employee on the factory floor, or a fighter in a battle. What lasts of him is his record, a dictionary in the
/// player's worker line. Each topic below names the source file that holds it.
class Worker : public GxNode, public GxTouchDelegate, public FrameBufferOwner {
public:
    enum State { kIdle, kWorking, kGoing, kHungry, kEating, kLeaving, kClicked, kInTheAir, kDropped };
    enum DefenseMode { kPlain, kDefending };

    // ---- Life (Worker.cpp)

    // A new hire gets a record and is thrown in. With `fromSavedData` the worker takes the record of his model that
    // `Player::getWorkerCreationIndex` points at. Null when there is no such record, or no figure can be drawn.
    static Worker* create(int modelIndex, GxPoint position, bool fromSavedData);
    static Worker* createWithSprite(int modelIndex, GxPoint position, bool fromSavedData, GxDictionary* figure);
    static Worker* createWithWorkerData(int modelIndex, GxPoint position, bool fromSavedData, GxDictionary* data);
    /// A fighter stays out of the roster; with `fromSavedData`, `data` is his record.
    static Worker* createWithModel(int modelIndex, GxPoint position, bool fromSavedData, GxDictionary* data,
                                   bool isBattleWorker);
    Worker();
    ~Worker() override;
    using GxNode::init;
    bool init(int modelIndex, GxPoint position, bool fromSavedData, GxDictionary* data, bool isBattleWorker);
    void onEnter() override;
    void onExit() override;
    void update(float seconds) override;
    void visit(const GxTransform& parentToTarget) override;
    /// Takes him off the scene for good.
    void killWorker();

    // Call these through the worker manager, which keeps the record in step.
    /// Takes him off the floor, for others to have room. It restores no stamina: only donuts do.
    void setToRest();
    void setBackToWork();

    /// A new picture of him without his hammer; null when it can't be drawn.
    GxSprite* getStaticSprite();
    void refreshTexture() override;
    /// Whether all of his downloadable pictures have arrived.
    bool isAllDataAvailable() const;
    void refreshSprite();
    /// 1 in the middle of the screen, 0 at its sides and beyond.
    float isOnScreen() const;
    /// Softer towards the sides of the screen, and silent behind a popup.
    void playSound(const std::string& file) const;

    // ---- Record and stats (WorkerStats.cpp)

    /// Works out level and stats anew, from experience, model, permanent changes and running effects.
    void getCurrentGDValue();
    /// Ends the effects whose time is up.
    void updateCurrentModificator();
    /// Up to date, and for the product that he works on.
    float getCurQuality();
    float getCurentWp();
    void initStamina();
    void saveStamina();
    bool isTempWorker() const;
    int getBattleForce() const;
    /// A copy of the model whose quality and speed are left to chance.
    static GxDictionary* customizeWorkerModelData(GxDictionary* model);

    // `stat` is "quality", "speed", "wp" or "stamina". The fake ones grow half as fast.
    int getStatForLevel(const std::string& stat, float level) const;
    int getFakeStatForLevel(const std::string& stat, float level) const;
    Stats getStatsForWF(int score) const;
    Stats getFakeStatsForWF(int score) const;
    /// Saves from before version 1.702 hold the score that a fusion gave, but not its stats.
    void patchFor1701Modificator();

    // ---- Work (WorkerWork.cpp). A target is a product, a building site, a chest or an opposing fighter.

    bool canGoToCar(GxNode* target) const;
    /// Also joins the target's worker pool. `power` counts only against a fighter.
    void goToCar(GxNode* target, float power);
    bool belongsToSender(const DisplayWorkingPointInterface* receiver) const;
    static int getStateIsWorking() { return kWorking; }
    /// Starts what belongs to the state, which `changeState` doesn't.
    void switchState(int state);
    void changeState(int state) { curState_ = state; }
    void assignCurrentWorkingCar(int carIndex) { currentWorkingCar_ = carIndex; }
    /// Tires him for that long, and gives his working points a second.
    float workOnCar(float seconds);
    /// The factor is how good he is at this kind of work.
    float getPointsPerSecond(float factor) const;
    void callDisplayMinusWorkingPointForCar();
    void jumpInsideSender();
    /// The pitch rises with `progress`, from 0 to 1.
    void playHitSoundForWp(int wp, float progress) const;
    // He jumps back to the floor: at leisure, or at once.
    void stopWorking();
    void cancelWorking();

    float calculateSpeedFactorForCar(Car* car) const;
    float calculateSpeedFactorOfMovingToChest() const;
    float calculateTimeToReachNode(GxNode* node, float speedFactor) const;
    float distanceToNode(const GxNode* node) const;

    // ---- Hunger (WorkerHunger.cpp)

    /// For a fighter, the knock-out.
    void makeWorkerHungry();
    void setDonutAlert();
    void makeBubbleAppear();
    /// The caller has paid the donut.
    void makeWorkerEat();

    // ---- Movement (WorkerMovement.cpp)

    /// He strolls, or falls hungry when his stamina is used up.
    void setIdleSequence();
    /// One beat of the limbs, for the present state.
    void updateAnim();
    /// The flight always takes 2.1 seconds.
    void MakeWorkerThrow(GxPoint landing, float unusedDuration = 0);
    void flipX();
    void setDirectionRight();
    void setDirectionLeft();
    void makeWorkerStopWalking();

    // ---- Touches (WorkerTouches.cpp)

    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchMoved(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;
    void onTouchCancelled(const GxTouch& touch) override;
    void dropOnGround();
    void checkIfNeedToDropAfterResumeActive();
    void stateIsClicked();
    /// Pauses him; the window lets him go on.
    void validateDisplayDetails();
    void displayName();
    /// In a bubble of the usual size, whatever his own.
    void say(const std::string& text);
    void displayLevel();
    void displayRemainingStamina();

    // ---- Clouds, flames and what items do to him (WorkerEffects.cpp)

    void spawnCloud();
    void addRunningCloud(int count);
    void spawnRunningCloud();
    void makeGreenFire();
    void applyItemAnimation(GxDictionary* item);
    /// The kind is that of the reward icons; 0 leaves it to chance each time.
    void startFartSequence(int kind, int seconds);
    void makeAFart(int kind);
    void resetEffect(GxDictionary* effect);

    // ---- Battle (WorkerBattle.cpp)

    /// Refills his stamina, which is his life there.
    void setBattleScene(Battle* battle);
    Battle* getBattleScene() const { return battleScene_; }
    /// He is hit by a fighter or by a support car.
    void displayMinusStaminaPoint(GxNode* attacker);
    void goBackToBattlePositionAndPerformNextAttack(bool performNext);
    void goBackToBattlePosition() { goBackToBattlePositionAndPerformNextAttack(true); }
    void squash();
    void popMiss();
    void popCritical();
    void popCounterAttack();
    void popText(const std::string& text, GxColor3B color);
    void setDelayRound(int rounds);
    /// Replaces the rounds that are left, and keeps the maximum.
    void addDelayRound(int rounds);
    void updateDelayRound();
    void setDefenseMode(int mode);
    void setRunningForLength(float seconds);
    void raiseHand();
    void restoreAllPositionAfterBattleDied();

    // ---- What he is

    GxDictionary* getWorkerData() const { return workerData_; }
    void setWorkerData(GxDictionary* record) { workerData_ = record; }
    /// The experience at which each level begins.
    GxArray* getWorkerLevelData() const { return workerLevelData_; }
    void setWorkerLevelData(GxArray* thresholds) { workerLevelData_ = thresholds; }
    /// The running effects of items.
    GxArray* getWorkerModificator() const { return workerModificator_; }
    void setWorkerModificator(GxArray* effects) { workerModificator_ = effects; }
    const std::string& getName() const { return name_; }
    void setName(const std::string& name) { name_ = name; }
    /// His place in the roster when he joined, from 1.
    int getWorkerIndex() const { return workerIndex_; }
    void setWorkerIndex(int index) { workerIndex_ = index; }
    int getWorkerModelIndex() const { return workerModelIndex_; }
    void setWorkerModelIndex(int index) { workerModelIndex_ = index; }
    int getCurXp() const { return curXp_; }
    void setCurXp(int xp) { curXp_ = xp; }
    /// The last two thresholds of his experience only fill the bar.
    int getShownLevel() const;
    /// More of it while an item helps him learn.
    void gainXp(int points);
    int getCurLevel() const { return curLevel_; }
    void setCurLevel(int level) { curLevel_ = level; }

    // The stats as last worked out. A bonus is the part of one that comes from running effects.
    /// Working points a minute.
    int getCurWp() const { return stats_.wp; }
    void setCurWp(int value) { stats_.wp = value; }
    /// The maximum; `getStamina` is what is left.
    int getCurStamina() const { return stats_.stamina; }
    void setCurStamina(int value) { stats_.stamina = value; }
    int getCurSpeed() const { return stats_.speed; }
    void setCurSpeed(int value) { stats_.speed = value; }
    int getCurWpBonus() const { return bonus_.wp; }
    void setCurWpBonus(int value) { bonus_.wp = value; }
    int getCurStaminaBonus() const { return bonus_.stamina; }
    void setCurStaminaBonus(int value) { bonus_.stamina = value; }
    int getCurSpeedBonus() const { return bonus_.speed; }
    void setCurSpeedBonus(int value) { bonus_.speed = value; }
    int getCurQualityBonus() const { return bonus_.quality; }
    void setCurQualityBonus(int value) { bonus_.quality = value; }
    float getStamina() const { return stamina_; }
    void setStamina(float stamina) { stamina_ = stamina; }

    int getCurState() const { return curState_; }
    bool isIdle() const { return idle_; }
    void setIdle(bool idle) { idle_ = idle; }
    bool getIsRest() const { return isRest_; }
    void setIsRest(bool rests) { isRest_ = rests; }
    /// 1 when he is mirrored, and so faces left, else 0. Once a text has popped up over him, -1 and 1.
    int getDirection() const { return direction_; }
    void setDirection(int direction) { direction_ = direction; }
    /// The size to which the next item makes him grow or shrink.
    float getTargetScale() const { return targetScale_; }
    /// Fighters are drawn so much larger than workers on the floor.
    static constexpr float kFighterScale = 2;
    void setTargetScale(float scale) { targetScale_ = scale; }
    /// Points a second, before his own speed is added.
    float getWorkerWalkingPixelRatio() const { return workerWalkingPixelRatio_; }
    void setWorkerWalkingPixelRatio(float speed) { workerWalkingPixelRatio_ = speed; }

    GxSprite* getWorkerSprite() const;
    GxSprite* getLeftArmSprite() const;
    GxSprite* getRightArmSprite() const;
    GxSprite* getHelmetSprite() const;
    /// In the air he casts none on what lies behind.
    void setShadowVisible(bool visible);

    GxPoint getBattlePosition() const { return battlePosition_; }
    void setBattlePosition(GxPoint position) { battlePosition_ = position; }
    float getAttackPower() const { return attackPower_; }
    void setAttackPower(float power) { attackPower_ = power; }
    bool isCatchable() const { return catchable_; }
    void setCatchable(bool catchable) { catchable_ = catchable; }
    int getCurDelayRound() const { return curDelayRound_; }
    void setCurDelayRound(int rounds) { curDelayRound_ = rounds; }
    int getMaxDelayRound() const { return maxDelayRound_; }
    void setMaxDelayRound(int rounds) { maxDelayRound_ = rounds; }
    int getCurAttackPerTurn() const { return curAttackPerTurn_; }
    void setCurAttackPerTurn(int attacks) { curAttackPerTurn_ = attacks; }
    int getMaxAttackPerTurn() const { return maxAttackPerTurn_; }
    void setMaxAttackPerTurn(int attacks) { maxAttackPerTurn_ = attacks; }

private:
    static constexpr int kAnimationTag = 100;
    static constexpr int kResizeTag = 101;

    RHDict record() const;
    RHDict model() const;
    void createRecord(GxDictionary* randomLook);
    bool takeRecord(GxDictionary* saved);
    void throwIn();
    int touchPriority() const;
    bool dropExpiredEffects();

    GxPoint landingPointOn(GxNode* target) const;
    void startWorking();
    void leaveTarget();
    void jumpToFloor(float seconds, float height, int jumps);
    void removeDonutAlerts();
    void knockOut();
    void eatDonut();

    /// Ends all that the node itself does, also in the middle of a turn. Only growing and shrinking go on.
    void standStill();
    void takeSizeOfEffects();
    void resize();
    /// `updateAnim` at that interval: for the first time after one interval, or at once.
    void animateEvery(float seconds);
    void animateNowAndEvery(float seconds);
    GxAction* soundAction(const std::string& file);
    void pickUp();
    Car* findProductToJoin() const;

    bool dodges(const Worker& attacker) const;
    void dodge(Worker& attacker);
    void takeDamage(int damage);
    void strikeAgain(Worker& defender);

    GxPointer<GxDictionary> workerData_;
    GxPointer<GxArray> workerLevelData_;
    GxPointer<GxArray> workerModificator_;
    std::string name_;
    int workerIndex_ = 0;
    int workerModelIndex_ = 0;
    int curXp_ = 0;
    int curLevel_ = 0;
    Stats stats_;
    Stats bonus_;
    float stamina_ = 0;

    int curState_ = kIdle;
    bool idle_ = false;
    bool isRest_ = false;
    GxWeakRef<GxNode> workingTarget_;
    int currentWorkingCar_ = 0;

    std::unique_ptr<WorkerFigure> figure_;
    int direction_ = 0;
    int animationPhase_ = 0;
    double age_ = 0;
    double lastAnimationTime_ = 0;
    float targetScale_ = 1;
    float workerWalkingPixelRatio_ = 96;
    int runningClouds_ = 0;

    TargetedTouchHandlerCapture touchCapture_{this, 0, true};
    bool ownsTouch_ = false;
    bool isDragged_ = false;

    bool isBattleWorker_ = false;
    GxWeakRef<Battle> battleScene_;
    GxPoint battlePosition_;
    float attackPower_ = 0;
    int defenseMode_ = kPlain;
    bool catchable_ = true;
    int curDelayRound_ = 0;
    int maxDelayRound_ = 0;
    int curAttackPerTurn_ = 0;
    int maxAttackPerTurn_ = 0;
};

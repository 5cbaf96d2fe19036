#pragma once

#include "app/FrameBufferOwner.h"
#include "base/GxWeakRef.h"
#include "ext/RHDict.h"
#include "ext/TargetedTouchHandlerCapture.h"
#include "graphics/GxSprite.h"

#include <string>
#include <vector>

class CommercialShop;

/// A passer-by who belongs to one shop at a time. It adds itself to the street; its maker puts it on the shop's
/// customer line. Each topic below names the source file that holds it.
class Customer : public GxNode, public GxTouchDelegate, public FrameBufferOwner {
public:
    enum Model { kOrdinary = 1, kZombie = 2 };
    enum Activity {
        kStroll = 0,
        kLookAtProduct = 1,
        kTalk = 2,
        kChangeShop = 3,
        kVisit = 4,
        kTalkedTo = 15,
        kWalkIn = 999
    };

    /// A stretch of a walk, in the street's coordinates.
    struct Step {
        GxPoint location;
        float duration = 0;
    };

    // ---- Life and looks (Customer.cpp)

    /// The shop is the one at that index of the commercial line; the node isn't used. Null when there is no such shop.
    static Customer* createWithModel(int model, GxNode* shopNode, int shopIndex);
    /// A friend, with the data and look of that dictionary.
    static Customer* createWithDict(GxDictionary* data, GxNode* shopNode, int shopIndex);
    bool initWithModel(int model, GxNode* shopNode, int shopIndex);
    bool initWithDict(GxDictionary* data, GxNode* shopNode, int shopIndex);
    void initCustomerData();
    /// Leaves the street and its shop at once.
    void killNow();
    void eraseObject() { killNow(); }
    void cleanup() override;

    std::string getCustomerSex() const;
    bool isFemale() const { return isFemale_; }
    /// Without legs.
    GxSprite* getCopyOfVisual() const;
    /// With legs, and anchored at the hips.
    GxSprite* getAFullCopyOfVisual() const;
    void refreshTexture() override;

    void flipX();
    void setDirectionRight();
    void setDirectionLeft();
    void callUpdateAnim(float interval);
    void updateAnim();
    void callStopAnim();
    void resetLegPosition();
    void reorderZ();
    /// 1 in the middle of the screen, falling to 0 at its sides.
    float isOnScreen() const;
    void visit(const GxTransform& parentToTarget) override;

    // ---- Walks and activities (CustomerActivities.cpp)

    void goToPosition(const Step& step);
    /// Chooses the next activity at the end.
    void followPath(const std::vector<Step>& steps);
    void makeAppear();
    void shouldChangeActivity();
    void setActivity(int code);
    void setIdleSequence();
    void lookAtParkingSpot(GxDictionary* spot);
    void discussWithCustomer(Customer* other);
    void lookAtCustomer(const Customer* other);
    void goToPointOfInterest();
    void waitAnimationForDuration(float seconds);
    void changeShop();
    void exitArea();
    /// Runs to the stocked product's figure and hops there until the shop removes it.
    void buyCar(GxNode* product);
    void update(float seconds) override;

    // ---- Talk (CustomerTalk.cpp)

    void askQuestion();
    void setQuestion(int index);
    void answerQuestion(int questionIndex);
    void setAnswer(int poolIndex);
    void displayCurrentDesire();
    void displayAJoke();
    void displayShopTalk();
    void displayCurrentEmotion();
    void displayEmotionType(const std::string& type, int index);
    /// For show: the player gets nothing.
    void giveMoney();

    // ---- Zombies and the wanted customer, the only ones that take touches (CustomerRoles.cpp)

    /// The reward is 1 cash, or else a donut.
    void setAsFindMeCustomer(bool paysCash);
    bool isFindMe() const { return isFindMe_; }
    bool isZombie() const { return isZombie_; }
    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;
    void validateKillZombie();
    void destroyIfZombieModeEnded();
    void validateDisplayDetails();

    // ---- State

    bool isIdle() const { return idle_; }
    void setIdle(bool on) { idle_ = on; }
    bool isDead() const { return dead_; }
    void setDead(bool on) { dead_ = on; }
    bool isMustNotBeClicked() const { return mustNotBeClicked_; }
    void setMustNotBeClicked(bool on) { mustNotBeClicked_ = on; }
    int getWorkerIndex() const { return workerIndex_; }
    void setWorkerIndex(int index) { workerIndex_ = index; }
    /// 1 while it faces left, else 0.
    int getDirection() const { return direction_; }
    void setDirection(int direction) { direction_ = direction; }
    int getCurrentActivity() const { return currentActivity_; }
    /// Starts nothing.
    void setCurrentActivity(int code) { currentActivity_ = code; }
    int getShopIndex() const { return shopIndex_; }
    void setShopIndex(int index) { shopIndex_ = index; }
    /// The product that it is buying.
    GxObject* getSender() const { return sender_; }
    void setSender(GxObject* product) { sender_ = product; }
    GxDictionary* getLocalCustomerData() const { return localCustomerData_; }
    void setLocalCustomerData(GxDictionary* data) { localCustomerData_ = data; }

private:
    static constexpr int kTouchPriority = 500;

    struct Leg {
        GxWeakRef<GxSprite> sprite;
        GxPoint origin;
    };

    bool enterStreet(GxDictionary* look, int shopIndex);
    void takePicture(GxSprite* picture);
    void standAtEntry();

    RHDict getLane() const;
    /// A point of the lane's path of that name, on the street.
    GxPoint getLanePoint(const char* path, const char* point) const;
    std::vector<Step> planWalk(const std::vector<GxPoint>& points, float timeFactor = 1) const;
    void dropEverything();
    void chooseInShop();
    void chooseInParking();
    void lookForPartner();
    bool isFreeToTalk() const;
    /// A buyer, a shot zombie and one who is leaving take up nothing else.
    bool isSpokenFor() const { return dead_ || leaving_ || sender_; }
    bool isInFrontOfShop() const;
    void leaveCustomerLine();

    /// Null when there was nothing to say.
    GxSprite* say(GxDictionary* words);
    void stopAndSayOneOf(GxArray* sayings);

    void getCaught();
    void fallApart();
    void throwLeg(const Leg& leg, int leastJumps);
    bool dropQuestLoot();

    GxPointer<GxDictionary> localCustomerData_;
    GxWeakRef<CommercialShop> shop_;
    int shopIndex_ = 0;
    int shopChanges_ = 0;
    int workerIndex_ = 0;

    GxPointer<GxSprite> visual_;
    Leg leg1_, leg2_;
    bool isFemale_ = false;
    int direction_ = 0;
    int stepPhase_ = 0;
    float speed_ = 0;

    int currentActivity_ = kStroll;
    bool idle_ = false;
    bool leaving_ = false;
    GxWeakRef<GxObject> sender_;
    GxWeakRef<Customer> talkPartner_;
    float talkTimer_ = 0;

    bool isZombie_ = false;
    bool dead_ = false;
    bool isFindMe_ = false;
    bool paysCash_ = false;
    bool mustNotBeClicked_ = false;
    TargetedTouchHandlerCapture touchCapture_{this, kTouchPriority, /*swallows*/ false};
};

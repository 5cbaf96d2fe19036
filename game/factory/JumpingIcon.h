#pragma once

#include "base/GxWeakRef.h"
#include "ext/RHDict.h"
#include "ext/TargetedTouchHandlerCapture.h"
#include "factory/RewardObjectInterface.h"
#include "graphics/GxSprite.h"

#include <string>

/// A reward that pops out of the scene and waits to be picked up. It adds itself to the parent.
/// One that nobody collects in the factory fades after about twenty seconds; on other screens it then comes by itself.
/// Until then it is saved with the player's goods.
class JumpingIcon : public RewardObjectInterface {
public:
    /// Data files hold these numbers.
    enum Kind {
        kNamed = -1,
        kCoins = 1,
        kXp = 2,
        kDonuts = 3,
        kMysteryCard = 4, // The amount is the card's index, or 0 for one drawn by weight.
        kBooster = 5,
        kSkill = 6,
        kCash = 7,
        kMessage = 8,
        kFuel = 9,
        kChest = 10,
        kGoldenCard = 11,
        kEnginePart = 15, // For the four parts the amount is the model's index.
        kFramePart = 16,
        kPanelPart = 17,
        kWheelsPart = 18,
        kZombieChicken = 19
    };

    /// In a save, marks what never fades.
    static constexpr const char* kComesByItself = "comesByItself";

    // ---- Appearing and waiting (JumpingIcon.cpp). Null for a kind that is no reward.

    /// It drops from `heightOffset` above the origin. A deferred one doesn't age while a popup is open.
    static JumpingIcon* create(GxNode* parent, GxPoint origin, int kind, int amount, float heightOffset = 0,
                               bool deferWhilePopup = false);
    /// With the data of a message or a golden card; for `kChest` the result is a `TreasureChest`.
    static RewardObjectInterface* create(GxNode* parent, GxPoint origin, int kind, int amount, float heightOffset,
                                         GxDictionary* data, bool silent = false);
    /// Collecting this one applies an event's consequence.
    static JumpingIcon* create(GxNode* parent, GxPoint origin, const std::string& imageName, double scale,
                               GxDictionary* consequence, const std::string& labelText);
    bool init(GxNode* parent, GxPoint origin, int kind, int amount, float heightOffset, bool deferWhilePopup,
              GxDictionary* data, bool silent);
    bool init(GxNode* parent, GxPoint origin, const std::string& imageName, double scale, GxDictionary* consequence,
              const std::string& labelText);

    /// For what still has to be reached, and isn't the player's yet.
    void leaveSave();
    /// For one from a save, which he may not have seen yet: it doesn't age while a popup is open.
    void waitForPlayer(const RHDict& saved);
    /// For what can't be had again: it never fades, but is collected in the end.
    void comeByItself();

    GxSprite* getSprite() const { return sprite_; }
    void multiplyFinalScale(float factor) override;
    void setJumpSequence();
    /// It waits that long, pulses, and waits as long again.
    void setDeathSequence(int seconds);
    void setDeathSequenceIfPossible(int seconds);
    void animatePotion();
    void animateSkill();
    void eraseObject();

    void onEnter() override;
    void onExit() override;
    void cleanup() override;

    // ---- Being collected (JumpingIconCollection.cpp)

    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchMoved(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;
    void onTouchCancelled(const GxTouch& touch) override;
    /// Pulls the factory's icons towards this one, and collects the first that has arrived.
    void gatherAllOtherRewardTowardFinger();
    /// Grants the reward, once, and flies off.
    void collectNow();
    /// For a screen that closes.
    static void collectAllOn(GxNode* screen);
    void callAds();

private:
    static constexpr int kTouchPriority = -1000;

    GxSprite* makePicture(bool silent);
    void appear(GxNode* parent, GxSprite* picture);
    void endWait();
    void showFrame(const char* name);
    /// As `EventManager::makeLootAppear` takes it.
    GxDictionary* describe() const;
    bool canGather() const;
    void grantReward();
    void openMessage();
    void flyAway();
    void showWhatWasWon();

    int kind_ = 0;
    int amount_ = 0;
    RHDict data_;
    std::string imageName_;
    std::string labelText_;
    bool collected_ = false;

    GxWeakRef<GxSprite> sprite_;
    GxPoint origin_;
    float heightOffset_ = 0;
    float finalScale_ = 1;
    TargetedTouchHandlerCapture touchCapture_{this, kTouchPriority, /*swallows*/ false};
    /// Its entry in the save, until it is collected or gone.
    RHDict saved_;
};

#pragma once

#include "app/FrameBufferOwner.h"
#include "quests/TutorialMenuDelegate.h"
#include "ui/Window.h"

class GxScene;
class HDLabelTTF;
class JumpingIcon;
class MarketingMenu;
class ReputationManager;
class TutorialMenu;
class WorldMapTapChecker;

/// The map on which the brand's fame spreads. On the first visit a tutorial has the player place his factory; on each
/// later one the fans gained since spread out, and new blots drop rewards.
class WorldMapLayer : public MenuScreen, public TutorialMenuDelegate, public FrameBufferOwner {
public:
    /// The layer's tag in its scene.
    static constexpr int kTag = 1;

    // ---- The screen (WorldMapLayer.cpp)

    static GxScene* scene();
    static WorldMapLayer* create() { return gxCreate<WorldMapLayer>(); }
    WorldMapLayer();
    ~WorldMapLayer() override;
    bool init() override;
    /// Its buttons are drawn anew when the map closes.
    void setSenderAs(MarketingMenu* sender);

    bool canExit() override;
    void exitMenu() override;
    void refreshTexture() override;
    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchMoved(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;
    void onTouchCancelled(const GxTouch& touch) override;

    // ---- Tutorial and spread (WorldMapLayerSpread.cpp)

    void performTutorialActionByName(const std::string& action) override;
    /// An older way to paint the spread, with stamps around the cursor.
    void reputationHasChanged();

private:
    static constexpr const char* kTutorial = "worldMap";

    // WorldMapLayer.cpp
    void drawTopBar();
    float getTopBarHeight() const;
    void displayCloseButton();
    void displayPositionMarker();
    void displayReputationLabel();
    void showFans(double fans, float symbolDistance);
    void validatePositionMarker();
    void setWorlMapRightPositionY();
    void addReward(GxPoint place, int kind, int amount);
    void gatherRewardTowardFinger();

    // WorldMapLayerSpread.cpp
    void displayTutorialStep(int page);
    void beginPlacing();
    void touchWhilePlacing(const GxTouch& touch);
    void confirmFactoryPosition();
    void demonstrate();
    void increaseReputationForDemo();
    void endTutorial();
    void updateWorldMap();
    void increaseReputationForWorldMapUpdate();
    void celebrateBlot(GxPoint place);

    GxWeakRef<GxNode> container_;
    GxWeakRef<GxSprite> map_;
    GxWeakRef<GxSprite> topBar_;
    GxWeakRef<GxSprite> closeButton_;
    GxWeakRef<GxSprite> marker_;
    GxWeakRef<HDLabelTTF> fansLabel_;
    GxWeakRef<MarketingMenu> sender_;
    std::vector<GxWeakRef<JumpingIcon>> rewards_;
    GxPoint lastTouch_;
    int spreadStep_ = 0;

    GxWeakRef<TutorialMenu> tutorial_;
    /// Only while the factory is being placed.
    GxPointer<WorldMapTapChecker> landChecker_;
    GxWeakRef<GxNode> cursor_;
    GxWeakRef<GxSprite> okButton_;
    /// The demonstration's fans are only shown, so they have a manager of their own, which nobody saves or asks.
    GxPointer<ReputationManager> demo_;
    float demoGrowth_ = 1;

    GxWeakRef<GxSprite> stampedMap_;
    std::vector<GxPointer<GxSprite>> stamps_;
};

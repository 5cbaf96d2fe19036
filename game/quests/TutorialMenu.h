#pragma once

#include "app/FrameBufferOwner.h"
#include "ext/RHArray.h"
#include "quests/TutorialMenuDelegate.h"
#include "ui/Window.h"

#include <string>

class HDLabelTTF;
class HUDLayer;

/// The overlay that shows the pages of a tutorial (`tutorialData.plist`): a speaker with a bubble and buttons, between
/// two bars. It claims only the touches on its buttons. What a page asks for may be done at once: a touch beside
/// it closes a last page, or counts as the button of one that is `handsOn`, and goes on to what it is meant for. A
/// button turns the page, closes the tutorial, or names an action to the delegate, which typically hides the speaker
/// and turns the page once the player has done his part.
class TutorialMenu : public PopupWindow, public FrameBufferOwner {
public:
    /// The caller shows it as a popup. A page that the table lacks closes the tutorial.
    static TutorialMenu* create(const std::string& name, int pageIndex, TutorialMenuDelegate* delegate);
    TutorialMenu();
    ~TutorialMenu() override;
    using PopupWindow::init;
    bool init(const std::string& name, int pageIndex, TutorialMenuDelegate* delegate);

    // ---- Pages (TutorialMenu.cpp)

    void setData();
    const std::string& getTutorialName() const { return tutorialName_; }
    int getTutorialIndex() const { return pageIndex_; }
    /// Also brings back whatever was hidden.
    void displayNextPage();
    /// Leaves the screen beneath to the player, until the next page.
    void hideCharacter();
    /// Finishes the tutorial. Safe to repeat.
    void exitMenu() override;

    void onEnter() override;
    void onExit() override;
    void cleanup() override;
    bool onTouchBegan(const GxTouch& touch) override;
    /// Presses no button: it asks whether the player leaves the game, as in the factory, once he has had his first egg.
    void keyBackClicked() override;

    // ---- Drawing (TutorialMenuDrawing.cpp)

    void hideBottomPart();
    void displayBottomPart();
    void hideUpperPart();
    void displayUpperPart();
    /// Whether the top bar has ever been hidden.
    bool isBarHidden() const { return topBarHidden_; }
    /// Of the bottom bar, on the screen.
    float getLowerHeight() const;
    bool isTouchOnBottomOrTopBar(const GxTouch& touch) const;
    void displayDarkBg();
    void hideDarkBg();
    void refreshTexture() override;
    static float getDeviceScale();
    /// Where a page's subject stands, as a part of the window's width.
    static constexpr float kBesideBubble = 0.75f;
    /// Null unless the factory is on the screen.
    static HUDLayer* getCurrentHudlayer();

private:
    static constexpr float kButtonScale = 0.25f;

    // TutorialMenu.cpp
    void onMainButton();
    bool isMeantForScreen(const GxTouch& touch) const;
    void stepAside();
    void unHideCharacter();
    void putInWaitUpdateMode();
    void endRun();
    static void enableCommunityButton(bool enabled);

    // TutorialMenuDrawing.cpp
    void drawMenu();
    void drawTopBar();
    void drawSpeaker();
    void redrawPage();
    void displayStepTitle();
    /// Where the page wants the camera.
    void viewSubject();
    void displayBubble();
    void displayBubbleButton();
    void displayTipString();
    void slideSpeaker(float direction);
    GxSprite* makeSpeaker() const;
    static void makeArmAnimation(GxNode* arm);
    static void makeArm2Animation(GxNode* arm);

    std::string tutorialName_;
    RHArray pages_;
    int pageIndex_ = 0;
    RHDict page_;
    RHDict speakerPage_; // The first one shown: its speaker stays.
    GxWeakRef<TutorialMenuDelegate> delegate_;
    bool ownsRunningFlag_ = false; // False when another tutorial was running already.
    bool finished_ = false;

    GxWeakRef<GxNode> darkBackground_, tipLabel_;
    GxWeakRef<GxSprite> topBar_, bottomBar_, speaker_, bubble_, mainButton_, secondButton_;
    GxWeakRef<HDLabelTTF> titleLabel_, stepLabel_;
    bool characterHidden_ = false;
    bool bottomBarHidden_ = false;
    bool topBarHidden_ = false;
};

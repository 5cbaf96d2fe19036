#pragma once

#include "app/FrameBufferOwner.h"
#include "ext/NotificationListener.h"
#include "quests/TutorialMenuDelegate.h"
#include "ui/GuiInfo.h"
#include "ui/Window.h"

#include <vector>

class GxScene;
class HDLabelTTF;
class TutorialMenu;

/// The social hub: a strip of cards that open the social screens, above a view of the world map.
/// Each topic below names the source file that holds it.
class MarketingMenu : public MenuScreen,
                      private TutorialMenuDelegate,
                      private GuiLevelChangeListener,
                      public FrameBufferOwner {
public:
    /// Also a card's tag, and its place from the left.
    enum Card { kAvatar, kBrand, kRequests, kRankings, kFriends, kShareCode };

    // ---- Life and touches (MarketingMenu.cpp)

    static GxScene* scene();
    MarketingMenu();
    ~MarketingMenu() override;
    bool init() override;
    void onEnter() override;
    /// Leads to the world map instead, until its tutorial is finished.
    void exitMenu() override;

    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchMoved(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;

    /// The brand's logo and the map.
    void refreshAllButton();
    /// The cards, with their counts and badges.
    void refreshAllNotification();
    void refreshTexture() override;

private:
    /// What was open above the hub may have changed what its cards tell.
    void onChangedGuiLevel() override;

    // MarketingMenu.cpp
    void buildBackground();
    void addCardStrip();
    /// The nearest place that leaves no gap at an edge. The hints then point to the cards that it hides.
    float settleStripAt(float x);
    void addWorldMapButton(float screenScale);
    void validateClick(int tag);
    void displayWorldMap();
    void displayLeaderBoard();
    void pushWorldMap();

    // MarketingMenuCards.cpp
    void drawButton();
    GxSprite* makeCardWithUpperTitle(const std::string& title, int tag);
    void fillAvatarCard(GxSprite* card);
    void refreshBrandLogo();
    void onChangeUserName();

    // MarketingMenuTutorial.cpp
    void beginTutorials();
    void initFirstRequest();
    void performTutorialActionByName(const std::string& action) override;
    void connectFromTutorial();
    void inviteFromTutorial();
    void closeTutorial();
    void checkIfSessionIsValid();

    GxWeakRef<GxNode> cardStrip_, leftHint_, rightHint_;
    std::vector<GxWeakRef<GxSprite>> cards_;
    GxWeakRef<HDLabelTTF> nicknameLabel_;
    GxWeakRef<GxSprite> worldMapButton_;
    GxWeakRef<TutorialMenu> tutorialMenu_;
    NotificationListener userNameListener_, requestsListener_, friendsListener_;
};

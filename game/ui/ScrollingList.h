#pragma once

#include "base/GxArray.h"
#include "ext/NotificationListener.h"
#include "quests/TutorialMenuDelegate.h"
#include "ui/Window.h"

#include <string>
#include <vector>

class CardInterface;
class FriendCard;
class GxDictionary;
class HDLabelTTF;
class ItemCard;
class TutorialMenu;

/// The popup column of friend, item, research or request cards, with a tab for each category.
/// Each topic below names the source file that holds it.
class ScrollingList : public PopupWindow, public TutorialMenuDelegate {
public:
    enum ItemCategory { kBoosters, kSkills, kRelics };
    enum FriendCategory { kPlayingFriends, kInvitation };
    /// What friends are picked for.
    enum FriendSelection { kBrowsing, kOfferingJob, kOfferingWork, kInviting, kKeepingTicks };

    // ---- Life, touches and categories (ScrollingList.cpp)

    /// The mode is "Friends", "Items", "Research" or "Requests"; null for any other. `requiredSelection` says what the
    /// player picks for, and is 0 for browsing.
    static ScrollingList* create(const std::string& modeName, int requiredSelection = 0, GxNode* sender = nullptr);
    ScrollingList();
    ~ScrollingList() override;
    using PopupWindow::init;
    bool init(const std::string& mode, int required, GxNode* sender) { return initWithItems(mode, required, sender); }
    bool initWithItems(const std::string& modeName, int requiredSelection, GxNode* sender);
    void setSenderAs(GxNode* sender) { sender_ = sender; }
    void performTutorialActionByName(const std::string& action) override;
    void onEnter() override;
    void exitMenu() override;
    void cleanup() override;

    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchMoved(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;

    void switchCategoryTo(int category);
    /// For good.
    void lockCategory() { categoryLocked_ = true; }

    int getRequiredSelection_() const { return requiredSelection_; }
    void setRequiredSelection_(int selection) { requiredSelection_ = selection; }
    int getCurrentlySelectedCategory() const { return currentlySelectedCategory_; }
    void setCurrentlySelectedCategory(int category) { currentlySelectedCategory_ = category; }
    GxObject* getSelectedCard() const { return selectedCard_; }
    void setSelectedCard(GxObject* card) { selectedCard_ = card; }
    GxSprite* getFriendsInvitedBar() const { return friendsInvitedBar_; }
    void setFriendsInvitedBar(GxSprite* bar) { friendsInvitedBar_ = bar; }

    // ---- Panel, title and tabs (ScrollingListFrame.cpp)

    void refreshMainTitle();
    void refreshCatButton();
    void updateFacebookRequestTicker();

    // ---- Filling the column (ScrollingListCards.cpp)

    void refreshAllCard();

    // ---- Friends (ScrollingListFriends.cpp) and their buttons (ScrollingListInvitations.cpp)

    /// A new array, by the bytes of the text under the key.
    static GxArray* sortArray(const GxArray* records, const std::string& key);
    void validateFacebookConnect();

private:
    enum class Mode { Friends, Items, Research, Requests };

    // ScrollingList.cpp
    void setUpMode();
    /// Unless it is finished.
    void openTutorial(const std::string& name, int zOffset);
    void tapCards(const GxTouch& touch);
    void tapCategoryButtons(const GxTouch& touch);
    void validateCategoryButton();

    // ScrollingListFrame.cpp
    void drawPanel();
    void drawHeader();
    void drawDarkBg();
    bool isOnHeader(const GxTouch& touch) const;
    void initCatButton();
    GxSprite* createCategoryButton(const std::string& text, GxColor3B color);
    void updateCatButtonVisual();
    std::string getTitle() const;

    // ScrollingListCards.cpp
    void initData();
    /// Expects an empty column.
    void callAllCard(int category);
    void callFriendCards();
    void callCards(const GxArray* records, const std::string& displayString);
    void callCard(GxDictionary* record, const std::string& displayString);
    CardInterface* createCard(GxDictionary* record);
    CardInterface* createFriendCard(GxDictionary* record);
    void placeCard(CardInterface* card, int zOrder);
    /// At the end of the column, and without a number.
    void placeGetMoreCard(CardInterface* card);
    void addGetMoreCard();
    void emptyAllCard();
    /// No further than the column goes.
    void scrollTo(double y);
    void onlyDrawCardOnScreen();

    // ScrollingListActions.cpp
    void tapItemCards(const GxTouch& touch);
    void buyGetMoreCard(ItemCard* card);
    void validateGetMoreCard();
    void validateStandardCard();
    void displayWorkerMenu();
    void tapResearchCards(const GxTouch& touch);
    void tapRequestCards(const GxTouch& touch);

    // ScrollingListFriends.cpp
    void tapFriendCards(const GxTouch& touch);
    void toggleSelectionOf(const FriendCard& card);
    void loadNextFriendCard();
    void addGetMoreFriend();
    /// Until the social network has named them.
    void waitForFriends();
    void checkFBFriendsDic();
    void showNewFriend();

    // ScrollingListInvitations.cpp
    void displayInviteButton();
    void drawFacebookConnectButton();
    void drawSendButton();
    void showSelectionCount();
    void drawRequestTickerButton();
    void drawFriendCodeButton();
    void sendOffer();
    void inviteFriends();
    void validateToggleFacebookRequestTicker();

    Mode mode_ = Mode::Items;
    int requiredSelection_ = 0;
    GxWeakRef<GxNode> sender_;
    GxWeakRef<TutorialMenu> tutorialMenu_;
    NotificationListener requestsListener_, socialLoginListener_, newFriendListener_;

    GxWeakRef<GxSprite> panel_, topStrip_;
    /// The panel's own size, since it is shown at scale 2.
    float halfHeight_ = 0;
    GxWeakRef<HDLabelTTF> titleLabel_, counterLabel_;
    std::vector<GxWeakRef<GxSprite>> categoryButtons_;
    int shownCategory_ = 0;
    int currentlySelectedCategory_ = 0;
    bool categoryLocked_ = false;

    GxWeakRef<GxNode> cardNode_;
    GxPointer<GxArray> cards_ = GxArray::create();
    float cardCursor_ = 0;
    GxWeakRef<GxObject> selectedCard_;

    // Friends
    GxPointer<GxArray> brandList_, pendingCards_;
    GxPointer<GxArray> selectedFriends_ = GxArray::create();
    int nextPendingIndex_ = 0;
    std::string lastFirstLetter_;
    GxWeakRef<GxSprite> requestTicker_, inviteButton_, connectButton_, friendCodeButton_, requestTickerButton_;
    GxWeakRef<GxSprite> friendsInvitedBar_;
};

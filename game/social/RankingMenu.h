#pragma once

#include "quests/TutorialMenuDelegate.h"
#include "ui/Window.h"

#include <string>
#include <vector>

class FriendCard;
class GxArray;
class GxDictionary;
class HDLabelTTF;

/// Ranks the player by fans, dinosaurs, time or victories: among his friends, around his place in the world, or under
/// the fifty best. It asks the game services for fresh values and shows what they hold.
class RankingMenu : public PopupWindow, public TutorialMenuDelegate {
public:
    enum Category { kWorld = 1, kFriends = 2, kTop50 = 3 };

    /// Only the menu named "Ranking" lists friends.
    static RankingMenu* create(const std::string& name) { return gxCreate<RankingMenu>(name); }
    using PopupWindow::init;
    bool init(const std::string& name);
    void performTutorialActionByName(const std::string& action) override;
    void onEnter() override;

    void onTouchMoved(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;
    bool onTouchBegan(const GxTouch& touch) override;

    /// A new array, by falling whole values. Records that lack the key get a 0.
    static GxArray* sortArray(const GxArray* records, const std::string& key);

private:
    void drawPanel();
    void initCatButton();
    void drawColumn();
    float getColumnX() const;
    void displayConnectButton();

    void selectCategory(int category);
    void moveHandTo(Category target);
    void setCategoryTarget(Category target);

    /// Replaces the rows by those of the present category and target.
    void callAllCard();
    void askForFreshValues();
    /// The rows of the world or of the best, and the player's rank there.
    void askForBoard();
    void askForWhatIsMissing();
    void callFriendCards();
    /// They come after the rows are drawn.
    void followFriendsValues();
    void callBoardCards();
    void followBoard();
    void callCard(FriendCard* card);
    void finishRows();
    void emptyAllCard();
    void removeRows();
    void scrollTo(float y);
    void displayYourRank();
    /// It comes after the menu is open, and changes with the board.
    void followYourRank();
    std::string getCurrentKey() const;
    GxArray* findBoardRows() const;

    std::string menuName_;
    int currentCat_ = 0;
    Category categoryTarget_ = kFriends;
    bool targetButtonsEnabled_ = true;
    bool touchOnButton_ = false;
    TapTargets switches_{this};

    GxWeakRef<GxSprite> background_, topStrip_, hand_, facebookButton_;
    GxWeakRef<HDLabelTTF> titleLabel_;
    GxWeakRef<GxNode> cardZone_, yourRankNode_;
    std::vector<GxWeakRef<GxSprite>> catButtons_;
    std::vector<GxWeakRef<FriendCard>> cards_;
    float rowsHeight_ = 0;
    std::string shownRows_, shownRank_;
};

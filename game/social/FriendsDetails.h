#pragma once

#include "ext/RHDict.h"
#include "ui/Window.h"

class HDLabelTTF;

/// The window that shows another player, and from which he is challenged, given a gift or written to.
class FriendsDetails : public PopupWindow {
public:
    /// The caller shows it as a popup.
    static FriendsDetails* createForFriendDic(GxDictionary* person);
    FriendsDetails() : PopupWindow(/*touchPriority*/ -100) {}
    using PopupWindow::init;
    bool init(GxDictionary* person);
    void exitMenu() override;

    /// His job and the shop, for a friend who works in one.
    static std::string describeJobOf(const std::string& friendId);
    /// A player's picture, or a silhouette while there is none. It has that width; less, if it would be much higher.
    static GxSprite* createPortrait(const std::string& userId, float width);

private:
    void drawBG();
    void displayUserPicture();
    void displayName();
    void displayInfo();
    void displayButtonZone();
    void displaySendMessageButton();

    void validateRace();
    void validateSendGift();
    void displayWriteMessage();

    RHDict friendDic_;
    std::string friendId_;
    GxWeakRef<GxSprite> dialogSprite_, picture_, giftButton_;
    GxWeakRef<HDLabelTTF> giftsSentLabel_;
};

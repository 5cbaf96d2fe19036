#pragma once

#include "app/FrameBufferOwner.h"
#include "ext/RHDict.h"
#include "ui/Window.h"

class Customer;

/// Shows a customer as if it were another player, whom one can ask to be a friend. A touch beside it closes it.
class customerDetails : public PopupWindow, public FrameBufferOwner {
public:
    static customerDetails* createForCustomer(Customer* customer);
    customerDetails() : PopupWindow(/*touchPriority*/ 0) {}
    bool initForCustomer(Customer* customer);
    void eraseObject() { exitMenu(); }

    void onTouchEnded(const GxTouch& touch) override;
    void refreshTexture() override;

private:
    void drawBG();
    void displayLoading();
    void displayNoInternet();
    void displayInfo();
    void drawHeading();
    void drawFigures();
    void displayButtonZone();
    void validateAddFriend();
    void drawPendingFriendRequest();

    RHDict data_;
    GxWeakRef<GxSprite> box_, picture_, button_;
};

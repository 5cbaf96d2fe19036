#pragma once

#include "app/FrameBufferOwner.h"
#include "ui/Window.h"

#include <string>

class Customer;

/// The poster of the wanted customer. The hunt goes on when it is closed.
class CustomerFindMeBox : public PopupWindow, public FrameBufferOwner {
public:
    /// The flag only chooses the reward's picture: cash, or else a donut.
    static CustomerFindMeBox* create(Customer* customer, bool cashReward);
    bool init(Customer* customer, bool cashReward);
    void validateSearch();
    void exitMenu() override;
    void refreshTexture() override;

    /// Turns the first "he", "his" and "himself" that stand between blanks into their female forms.
    static std::string makeFemale(std::string felony);

private:
    void initData();
    void drawWindow();
    void drawMugShot(GxSprite* box);

    GxWeakRef<Customer> customer_;
    bool cashReward_ = false;
    std::string name_;
    std::string felony_;
    GxWeakRef<GxSprite> picture_;
    GxWeakRef<GxSprite> pictureShadow_;
};

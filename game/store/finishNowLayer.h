#pragma once

#include "ext/NotificationListener.h"
#include "ui/Window.h"

#include <functional>

class GxCallFunc;
class NeedThisItem;

/// The popup that sells the rest of a wait, for cash or for a video. It closes by itself when the wait is over.
class finishNowLayer : public MenuScreen {
public:
    /// What a video takes off the wait.
    static constexpr double kSecondsPerVideo = 1800;

    // `onDone` ends the caller's wait; it runs once at most, and not when the time runs out. `onUpdate` takes
    // `kSecondsPerVideo` off the caller's timer; without it no video is offered. The price is in cash. A video may end
    // after the player has closed the popup, and still counts.
    static finishNowLayer* create(GxCallFunc* onDone, double endTime, int price);
    static finishNowLayer* create(GxCallFunc* onDone, GxCallFunc* onUpdate, double endTime, int price);
    /// For a wait whose end moves: with the crew's pace, or by a video that was begun in an earlier popup. Negative
    /// seconds mean that it is over. The price is asked again after each video. What both of them need lives as long as
    /// the popup.
    static finishNowLayer* create(GxCallFunc* onDone, GxCallFunc* onUpdate, std::function<double()> secondsLeft,
                                  std::function<int()> price);

    finishNowLayer();
    ~finishNowLayer() override;
    using MenuScreen::init;
    bool init(GxCallFunc* onDone, GxCallFunc* onUpdate, double endTime, int price);
    /// Safe to repeat.
    void exitMenu() override;
    /// For a wait that has ended by itself: closes without charging for a press that is under way.
    void withdrawOffer();
    void keyBackClicked() override;
    void update(float seconds) override;

    /// The popup that offers the missing cash, which closes with this one.
    void setNeedThisMenu(NeedThisItem* popup);
    /// Moves the window down; the dark background stays.
    void lowerWindow(float points);
    bool isSkipButtonAvailaible() const;

    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;
    void onTouchCancelled(const GxTouch& touch) override;

private:
    double getSecondsLeft() const;

    void addTexts();
    void createBuyButton();
    void createSkipButton();
    void createCloseButton();
    void lookForVideo();
    void updateSkipButton();

    void order();
    void settleOrder();
    void showRewardedVideo();
    void onVideoWatched();
    void showNewPrice();
    void validateSpeedUp();

    GxPointer<GxCallFunc> doneCallback_;
    GxPointer<GxCallFunc> updateCallback_;
    double endTime_ = 0;
    int price_ = 0;
    // Empty for a wait that ends at `endTime_`.
    std::function<double()> askSecondsLeft_;
    std::function<int()> askPrice_;
    NotificationListener videoListener_;
    bool hasVideo_ = false;
    /// The buy button is on its way down and up; cash and wait are settled at its end.
    bool isOrdered_ = false;
    bool isClosed_ = false;

    GxWeakRef<GxSprite> windowSprite_;
    GxWeakRef<HDLabelTTF> timeLabel_;
    GxWeakRef<GxSprite> buyButton_;
    GxWeakRef<HDLabelTTF> priceLabel_;
    GxWeakRef<GxSprite> skipButton_;
    GxWeakRef<HDLabelTTF> skipLabel_;
    GxWeakRef<GxSprite> skipIcon_;
    GxWeakRef<GxSprite> closeButton_;
    GxWeakRef<NeedThisItem> needThisMenu_;
};

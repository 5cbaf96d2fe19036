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

    finishNowLayer();
    ~finishNowLayer() override;
    using MenuScreen::init;
    bool init(GxCallFunc* onDone, GxCallFunc* onUpdate, double endTime, int price);
    /// A video makes the rest of the wait cheaper, also one that was begun in an earlier popup. The callbacks' receiver
    /// lives as long as this may be asked.
    void askPriceAfterVideo(std::function<int()> price);
    /// For a wait without a date, since work rests in the background: what is left at the crew's pace. Also where the
    /// next wait may have begun when a video ends. Negative once it is over.
    void followWork(std::function<double()> secondsLeft);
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
    std::function<int()> getNewPrice_;
    NotificationListener videoListener_;
    std::function<double()> getSecondsOfWork_;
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

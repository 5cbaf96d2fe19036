#pragma once

#include "ext/RHArray.h"
#include "ui/Window.h"

class GxCallFunc;
class RHCloseButton;
class ShopCardCar;
class ShopCardInterface;

/// A strip of model cards that slides under the finger. The choice goes to its sender: a race or the breeding window.
class CarSelectBar : public PopupWindow {
public:
    static constexpr GxColor3B kStripColor{13, 28, 54};

    static CarSelectBar* create(GxArray* modelIndices, const std::string& title, GxCallFunc* onExit);
    /// An entry has a "carIndex" and its prices, or names a store card. This picker has a close button.
    static CarSelectBar* createForRaceTournament(GxArray* entries, const std::string& title, GxCallFunc* onExit);
    CarSelectBar();
    ~CarSelectBar() override;
    using PopupWindow::init;
    bool init(GxArray* entries, GxCallFunc* onExit, bool forTournament);

    void setSender(GxObject* sender);
    void setBlackBgOpacity(float opacity);
    void displayCloseButton();

    /// Without a choice it also leaves the race that it picks for.
    void exitMenu() override;
    /// The back key works where there is a close button.
    bool canExit() override { return closeButton_ && !hasChosen_; }

    void onTouchMoved(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;

private:
    void loadNextCard();
    void addStoreCards(const RHDict& entry);
    void addCard(ShopCardInterface* card, TapTargets::Action action);
    /// Up to the first and the last card. Cards that all fit stand in the middle.
    void scrollTo(float x);
    void validateCard(ShopCardCar* card);

    GxWeakRef<GxObject> sender_;
    GxPointer<GxCallFunc> onExit_;
    bool isTournament_ = false;
    /// Those that have no card yet, models first.
    std::deque<RHDict> entries_;
    int nextSlot_ = 0;
    bool hasChosen_ = false;
    GxWeakRef<GxSprite> strip_;
    GxWeakRef<GxNode> scrollNode_;
    GxWeakRef<RHCloseButton> closeButton_;
};

#pragma once

#include "ext/RHDict.h"
#include "quests/TutorialMenuDelegate.h"
#include "ui/Window.h"

/// The window that lists what unlocks a model. A tap on an objective leads to where it can be worked on; a tap on
/// anything else closes the window. The opener adds it to the screen.
class CarIsLocked : public PopupWindow, public TutorialMenuDelegate {
public:
    static CarIsLocked* create(int carIndex);
    using PopupWindow::init;
    bool init(int carIndex);

    void eraseObject() { PopupWindow::exitMenu(); }
    /// Closes the store and the album behind it too.
    void exitMenu() override;
    void keyBackClicked() override;
    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;
    void performTutorialActionByName(const std::string& action) override;

protected:
    /// Of an objective's bar: the label that counts what was built, where there is one.
    static constexpr int kProgressTag = 1;

    virtual GxSprite* makeObjectiveBoxForDic(const RHDict& objective, int position, int count);

private:
    void drawBg();
    void validateObjective(int position);
    void showModel(int carIndex);

    int carIndex_ = 0;
    bool touchBeganOnControl_ = false;
    GxWeakRef<GxSprite> dialog_;
};

#pragma once

#include "ext/RHDict.h"
#include "ui/Window.h"

#include <vector>

class EventOutcomeWindow;

/// A story of "eventData.plist" that interrupts the game until the player picks one of its answers.
class EventBigWindow : public PopupWindow {
public:
    /// The index is one of `EventManager::getAllEventPool`.
    static EventBigWindow* create(int eventIndex) { return gxCreate<EventBigWindow>(eventIndex); }
    using PopupWindow::init;
    bool init(int eventIndex);
    /// Only for a player who can pay none of the answers.
    bool canExit() override;

    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchMoved(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;
    void onTouchCancelled(const GxTouch& touch) override { highlight(nullptr, 1); }

private:
    struct Answer {
        RHDict record;
        GxWeakRef<GxSprite> button;
        bool hasAppeared() const { return button->getScaleX() >= 1; }
    };

    void drawBG();
    void drawStory();
    void drawAnswers();
    GxSprite* makeAnswerButtonForDic(const RHDict& answer, int index);

    const Answer* answerAt(const GxTouch& touch) const;
    void highlight(const Answer* touched, float scale);
    void selectAnswer(const Answer& answer);
    void showChoice(const Answer& chosen);
    void settle(const RHDict& outcome);
    void callOutcomeWindow();

    RHDict eventDictionary_;
    GxWeakRef<GxSprite> background_;
    std::vector<Answer> answers_;
    GxWeakRef<EventOutcomeWindow> outcomeWindow_;
    bool controlLocked_ = true;
    bool isAnswered_ = false;
};

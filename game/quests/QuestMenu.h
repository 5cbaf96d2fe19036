#pragma once

#include "quests/TutorialMenuDelegate.h"
#include "ui/Window.h"

class QuestCard;

/// The list of the current level's quests, a card for each.
class QuestMenu : public PopupWindow, public TutorialMenuDelegate {
public:
    static QuestMenu* create();
    bool init() override;

    void eraseObject();
    /// For the back key, which may bring an ad.
    void exitMenu() override;
    void onExit() override;
    void onTouchEnded(const GxTouch& touch) override;
    void performTutorialActionByName(const std::string& action) override;

    GxSprite* getBg() const { return background_; }

private:
    void drawFrame();
    void callQuest(int index);
    void selectCard(QuestCard* card);
    void tapCheatCorners(GxPoint location);

    GxWeakRef<GxSprite> background_;
};

#pragma once

#include "app/FrameBufferOwner.h"
#include "quests/Quest.h"
#include "ui/Window.h"

/// One quest, told by its giver, with the buttons that accept or abandon it.
class QuestDetailsBox : public PopupWindow, public FrameBufferOwner {
public:
    /// A quest of the table.
    static QuestDetailsBox* create(int level, int index);
    /// The running quest, or a friend's request.
    static QuestDetailsBox* create(const RHDict& quest);
    QuestDetailsBox();
    using PopupWindow::init;
    bool init(int level, int index);
    bool init(const RHDict& quest);

    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override;
    void refreshTexture() override;
    void eraseObject() { exitMenu(); }

private:
    // What the buttons do (QuestDetailsBox.cpp)
    void validateAccept();
    void acceptHandedQuest();
    void validateAbandon();
    void validateDismiss();
    void validateObjSprite(int model);
    void closeWithList();
    bool isRowPressable(int index) const;

    // The picture (QuestDetailsBoxDrawing.cpp)
    void makeCard();
    void drawTitles();
    void drawDescription();
    void makeObjectiveBox(const QuestObjective& objective, int index);
    void drawRewards();
    void drawButtons();
    void drawGiver();

    Quest quest_;
    int questIndex_ = 0;
    RHDict giverLook_; // Null for a story character.
    bool isFriendRequest_ = false;
    GxWeakRef<GxSprite> frame_;
    std::vector<GxWeakRef<GxSprite>> rows_;
};

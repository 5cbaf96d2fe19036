#pragma once

#include "base/GxWeakRef.h"
#include "scene/GxNode.h"

#include <string>
#include <vector>

class GxSprite;
class Quest;

/// A quest of the current level in the quest list: open, dimmed while another one runs, or done.
class QuestCard : public GxNode {
public:
    static QuestCard* create(int index);
    using GxNode::init;
    bool init(int index);

    /// Opens the quest's window.
    void hasBeenSelected();

    bool getIsClickable() const { return isClickable_; }
    void setIsClickable(bool clickable) { isClickable_ = clickable; }
    GxSprite* getBg() const { return background_; }
    GxSprite* getGreenButton() const { return greenButton_; }
    int getTextureWidth() const;
    /// A little less than it is, so that stacked cards touch.
    int getTextureHeight() const;

private:
    void drawCard(const Quest& quest);
    void drawReward(const Quest& quest);
    void setVisualState();
    void close(std::uint8_t textOpacity);

    int questIndex_ = 0;
    bool isClickable_ = true;
    GxWeakRef<GxSprite> background_, greenButton_;
    GxWeakRef<GxNode> icon_, titleLabel_, subtitleLabel_, viewLabel_;
    std::vector<GxWeakRef<GxSprite>> rewardSprites_;
};

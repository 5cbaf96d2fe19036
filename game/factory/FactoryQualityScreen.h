#pragma once

#include "base/GxWeakRef.h"
#include "scene/GxNode.h"

#include <string>

class GxProgressTimer;
class GxSprite;
class HDLabelTTF;

/// The television that drops in over a finished product, rates it and flies off. It takes no touches.
class FactoryQualityScreen : public GxNode {
public:
    /// The quality is in percent. Without a picture of its own the screen takes the default television.
    static FactoryQualityScreen* create(int quality, GxPoint position, GxSprite* tv);
    using GxNode::init;
    bool init(int quality, GxPoint position, GxSprite* tv);

protected:
    virtual void initOffsets();

    // In fractions of the television's size
    GxPoint titleOffset_;
    GxPoint barOffset_; // The middle of its left end.
    GxPoint barSize_;
    GxPoint noteOffset_;

private:
    GxPoint onTv(GxPoint fractions) const { return {fractions.x * tvWidth_, fractions.y * tvHeight_}; }
    void openingAnimation();
    void updateNoteLabel();
    /// Shows the verdict too.
    void changeStringLabel1(const std::string& title);
    void closingAnimation();
    void eraseObject();

    int quality_ = 0;
    GxPoint targetPosition_;
    int tvWidth_ = 0;
    int tvHeight_ = 0;
    GxWeakRef<GxSprite> tvSprite_;
    GxWeakRef<HDLabelTTF> titleLabel_;
    GxWeakRef<GxProgressTimer> progressBar_;
    GxWeakRef<HDLabelTTF> noteLabel_;
};

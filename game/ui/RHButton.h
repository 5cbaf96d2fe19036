#pragma once

#include "base/GxWeakRef.h"
#include "scene/GxNode.h"
#include "scene/GxTouch.h"

#include <functional>
#include <string>

class GxSprite;
class HDLabelTTF;

/// A push button with a caption and an optional icon, centred on its position. It doesn't ask the GUI level and lets
/// others see its touches.
class RHButton : public GxNode, public GxTouchDelegate {
public:
    using Callback = std::function<void()>;

    /// The icon may be null.
    static RHButton* create(const std::string& text, const std::string& backgroundFile, GxSprite* icon,
                            Callback callback);
    static RHButton* create(const std::string& text, GxSprite* icon, Callback callback);
    static RHButton* create(const std::string& text, Callback callback);
    static RHButton* createForCoins(int coins, Callback callback);
    static RHButton* createForCash(int cash, Callback callback);
    using GxNode::init;
    bool init(const std::string& text, const std::string& backgroundFile, GxSprite* icon, Callback callback);

    /// Adds a background; an earlier one stays beneath it.
    void setSprite(const std::string& file);
    void setTextLabel(const std::string& text);
    void setIconLabel(GxSprite* icon);
    void setIconLabel(const std::string& frameName);
    /// Takes the present container off the button. The caller adds the new one.
    void setContent(GxNode* content);
    virtual GxSprite* getbackground() const { return background_; }
    /// Makes another sprite the one that is pressed. The caller adds it.
    virtual void setbackground(GxSprite* sprite);
    void setEnabled(bool enabled);
    void scaleToAttract();
    void onClick();

    void onEnter() override;
    void onExit() override;
    bool onTouchBegan(const GxTouch& touch) override { return isHitBy(touch); }
    void onTouchEnded(const GxTouch& touch) override;

private:
    bool isHitBy(const GxTouch& touch) const;

    GxPointer<GxNode> content_;
    GxWeakRef<HDLabelTTF> textLabel_;
    GxWeakRef<GxSprite> iconLabel_;
    GxWeakRef<GxSprite> background_;
    Callback clickCallback_;
    bool enabled_ = true;
};

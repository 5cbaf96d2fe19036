#pragma once

#include "base/GxWeakRef.h"
#include "graphics/GxSprite.h"

#include <functional>

class Button;
class LayoutContainer;

struct RacingPopupParams {
    virtual ~RacingPopupParams() = default;

    bool retryEnabled = false;
    std::function<void()> onRetry;
    std::function<void()> onQuit;
};

/// A dialog of the race screen. It fades in; the first button that is pressed fades it out, and acts when it has gone.
class RacingPopup : public GxNode {
public:
    void initWithParams(const RacingPopupParams& params);
    GxSprite* getTitleLabel() const { return titleLabel_; }
    void hide(const std::function<void()>& onHidden);
    /// Of all that it was built with.
    void setOpacity(std::uint8_t opacity) override;

protected:
    virtual GxSprite* createBg();
    /// The content's origin is the window's middle.
    virtual void internalInit(GxNode* content, const RacingPopupParams& params) = 0;
    GxSize getWindowSize() const { return background_->getContentSize(); }
    GxSprite* addTitle(GxNode* content, const std::string& text);
    Button* createButton(const std::string& picture, const std::string& text, const std::function<void()>& choice);
    /// Retry, if it is allowed, and quit. They still have to be lined up.
    LayoutContainer* createChoices(const RacingPopupParams& params);

private:
    void collectParts(const GxNode& node);

    GxWeakRef<GxSprite> background_;
    GxWeakRef<GxSprite> titleLabel_;
    std::vector<GxWeakRef<GxNode>> parts_;
    bool isHiding_ = false;
};

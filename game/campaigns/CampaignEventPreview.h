#pragma once

#include "campaigns/CampaignCard.h"
#include "ext/RHDict.h"
#include "ui/Window.h"

#include <string>
#include <vector>

/// Advertises an event at the edge of the factory: its pictures in turn, and the time left. A tap opens its page.
/// It takes no GUI level, and hides while a window is open.
class CampaignEventPreview : public TouchedMenuNode {
public:
    static constexpr const char* kPicturesKey = "eventPreviewImage";

    /// The card adds itself to the factory. Null when the event is over.
    static CampaignEventPreview* create(const std::string& eventIdentifier);
    CampaignEventPreview() : TouchedMenuNode(/*lockNow*/ false) {}
    using TouchedMenuNode::init;
    bool init(const std::string& eventIdentifier);

    static int getPrioOf(const RHDict& event) { return event.getInt("eventPreviewPrio"); }
    int getPrio() const { return getPrioOf(event_); }
    void eraseObject();
    void exitMenu() override { eraseObject(); }

    void onEnter() override;
    void onExit() override;
    void cleanup() override;
    bool onTouchBegan(const GxTouch& touch) override;
    void onTouchEnded(const GxTouch& touch) override { taps_.tap(touch); }

private:
    void makeCard();
    void drawBg();
    void updateBg();
    void refreshTimer();
    void drawCountdown(const std::string& text);
    void validateClick();

    TargetedTouchHandlerCapture touchCapture_{this, CampaignCard::kTouchPriority, /*swallows*/ true};
    TapTargets taps_{this};
    GxWeakRef<GxSprite> picture_; // Null until the first one is on the device.
    GxWeakRef<GxNode> countdown_;
    std::string eventIdentifier_;
    RHDict event_;
    std::vector<std::string> pictureNames_;
    std::size_t pictureIndex_ = 0;
    std::string fontName_; // Empty for the default font.
    bool isErased_ = false;
};

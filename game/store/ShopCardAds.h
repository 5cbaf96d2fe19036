#pragma once

#include "store/ShopCardPack.h"

/// Fills up the donuts for a video. Its badge counts the videos left; without any, its button counts down to the next.
class ShopCardAds : public ShopCardPack {
public:
    static ShopCardAds* create(int number);
    bool init() override;

    /// It then closes its popup after the video.
    void setIsNeedThisCard() { isNeedThisCard_ = true; }
    void update(float seconds) override;
    /// Asks for the video. Always false.
    bool hasBeenSelected(RHMenuInterface* menu) override;

private:
    void showCaption(const std::string& text, bool isAvailable);
    void afterVideo();

    GxWeakRef<HDLabelTTF> buttonLabel_;
    GxWeakRef<RHMenuInterface> selectingMenu_;
    int videosShown_ = -1;
    bool isNeedThisCard_ = false;
};

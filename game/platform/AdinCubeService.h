#pragma once

#include <string>

/// The standard edition's ad network. Only AdsService calls it; its events come back through the ad callbacks.
class AdinCubeService {
public:
    static AdinCubeService* get();
    void init();

    void requestInterstitial(const std::string& placement);
    bool isInterstitialLoaded() const;
    void showInterstitial(const std::string& placement);

    void requestRewardedVideo(const std::string& placement);
    bool isRVAvailable() const;
    void showRewardedVideo(const std::string& placement);
    bool isRewardedAvailable() const { return rewardedAvailable_; }
    void setRewardedAvailable(bool available) { rewardedAvailable_ = available; }

    bool isLoadedBanner() const;
    void showBanner(bool show);
    void setBannerShift(int x, int y);
    /// What was last asked for, whether or not the network had a banner.
    bool isBannerShown() const { return bannerShown_; }
    void setBannerShown(bool shown) { bannerShown_ = shown; }

    // This network takes no parameters, and looks after its banner itself.
    void setUserParam(const std::string& key, const std::string& value) {}
    void createBanner() {}
    void loadBanner() {}
    void deleteBanner() {}

private:
    AdinCubeService() { init(); }

    bool rewardedAvailable_ = false;
    bool bannerShown_ = false;
};

#pragma once

#include "ext/RHDict.h"

#include <array>

/// Decides whether an ad may be shown to this player now, and has the edition's ad network show it.
class AdsService {
public:
    // Interstitial packages
    /// The player leaves a screen.
    static constexpr int kRegularPackage = 1;
    /// The game starts, or the player was just rewarded.
    static constexpr int kExtraPackage = 2;

    static AdsService* get();
    void init();

    /// Whether the player passes a rule set of the server's interstitial parameters, or its defaults.
    bool getRulesResult(const std::string& ruleSetKey) const;
    /// 1, 2 or 3; 0 for a country that is in no tier.
    int getCountryTier() const;
    void setUserParam(const std::string& key, const std::string& value);

    // Interstitials. Callers ask both questions before they show one.
    void requestInterstitialVideo(const std::string& placement);
    bool isInterstitialLoaded() const;
    bool isShowInterstitialPackage(int package) const;
    void showInterstitial(const std::string& placement);
    void onInterstitialAdOpened() {}
    void onInterstitialAdClosed();
    /// When the last one closed.
    double getLastShowInterstitialTime() const { return lastShowInterstitialTime_; }
    void setLastShowInterstitialTime(double time) { lastShowInterstitialTime_ = time; }

    // Rewarded videos
    void requestRewardedVideo(const std::string& placement);
    bool isRVAvailable() const;
    void showRewardedVideo(const std::string& placement);

    // The banner
    bool isShowBanner() const;
    bool isLoadedBanner() const;
    bool isBannerShown() const;
    /// Hides it instead until the player has built a first dinosaur.
    void showBanner(bool show, int xShift = 0, int yShift = 0);

private:
    AdsService();

    double lastShowInterstitialTime_ = 0;
    bool firstRewardedRequest_ = true;
    /// Country codes are the keys, tier 1 first.
    std::array<RHDict, 3> countriesByTier_;
};

#pragma once

#include <string>

/// A second ad network, which no edition asks for ads at present. Its callbacks act all the same.
class SupersonicService {
public:
    static SupersonicService* get();
    void init();

    void setUserParam(const std::string& key, const std::string& value);

    void requestInterstitial(const std::string& placement);
    bool isInterstitialVideoAvailable() const;
    void showInterstitial(const std::string& placement);
    bool isInterstitialLoaded() const { return interstitialLoaded_; }
    void setInterstitialLoaded(bool loaded) { interstitialLoaded_ = loaded; }

    bool isRewardedVideoAvailable() const;
    void showRewardedVideo(const std::string& placement);
    bool isRVAvailable() const { return rvAvailable_; }
    void setRVAvailable(bool available) { rvAvailable_ = available; }

private:
    SupersonicService() { init(); }

    bool interstitialLoaded_ = false;
    bool rvAvailable_ = false;
};

#pragma once

#include <string>

/// The publisher edition's network for interstitials. On this platform it never has one.
class MopubService {
public:
    static MopubService* get() {
        static MopubService instance;
        return &instance;
    }

    void init() {}
    void setUserParam(const std::string& key, const std::string& value) {}
    void requestInterstitial(const std::string& placement) {}
    bool isInterstitialLoaded() const { return false; }
    void showInterstitial(const std::string& placement) {}
};

#pragma once

#include <string>

/// The publisher edition's network for rewarded videos. On this platform it never has one.
class FyberService {
public:
    static FyberService* get() {
        static FyberService instance;
        return &instance;
    }

    void init() {}
    void setUserParam(const std::string& key, const std::string& value) {}
    void requestInterstitial(const std::string& placement) {}
    bool isInterstitialLoaded() const { return false; }
    void showInterstitial(const std::string& placement) {}
    void requestRewardedVideo(const std::string& placement) {}
    bool isRVAvailable() const { return false; }
    void showRewardedVideo(const std::string& placement) {}
    void showIntegrationAnalyzer() {}
    void logTestSuiteAnalysis() {}
};

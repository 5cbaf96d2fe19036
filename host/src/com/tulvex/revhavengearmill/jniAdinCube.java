package com.tulvex.revhavengearmill;

import com.tulvex.revhavengearmill.device.Journal;

/** The standard edition's ad network. */
public final class jniAdinCube {
    private static final AdNetwork NETWORK = new AdNetwork(
        new AdNetwork.Callbacks(jniAdinCube::onRewardedVideoAdOpened, jniAdinCube::onRewardedVideoAdRewarded,
                                jniAdinCube::onRewardedVideoAdClosed, jniAdinCube::onInterstitialVideoAdOpened,
                                jniAdinCube::onInterstitialVideoAdClosed));

    private jniAdinCube() {}

    public static void requestInterstitial(String placement) {
        Journal.record("jniAdinCube.requestInterstitial", placement);
    }

    public static boolean isInterstitialLoaded() {
        return NETWORK.hasInterstitial();
    }

    public static void showInterstitial(String placement) {
        Journal.record("jniAdinCube.showInterstitial", placement);
        NETWORK.showInterstitial();
    }

    public static void requestRewardedVideo(String placement) {
        Journal.record("jniAdinCube.requestRewardedVideo", placement);
        NETWORK.fetchVideo();
    }

    public static boolean isRVAvailable() {
        return NETWORK.hasVideo();
    }

    public static void showRewardedVideo(String placement) {
        Journal.record("jniAdinCube.showRewardedVideo", placement);
        NETWORK.fetchVideo(); // The finish-now popup offers a video without having asked for one.
        NETWORK.showVideo();
    }

    public static boolean isLoadedBanner() {
        return NETWORK.hasBanner();
    }

    public static void showBanner(boolean show) {
        Journal.record("jniAdinCube.showBanner", show);
    }

    public static void setBannerShift(int x, int y) {
        Journal.record("jniAdinCube.setBannerShift", x, y);
    }

    private static native void onRewardedVideoAdOpened();

    private static native void onRewardedVideoAdRewarded();

    private static native void onRewardedVideoAdClosed();

    private static native void onInterstitialVideoAdOpened();

    private static native void onInterstitialVideoAdClosed();
}

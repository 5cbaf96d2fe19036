package com.tulvex.revhavengearmill;

import com.tulvex.revhavengearmill.device.Journal;

/** The second ad network. It fetches its videos unasked. */
public final class jniSupersonic {
    private static final AdNetwork NETWORK = new AdNetwork(
        new AdNetwork.Callbacks(jniSupersonic::onRewardedVideoAdOpened, jniSupersonic::onRewardedVideoAdRewarded,
                                jniSupersonic::onRewardedVideoAdClosed, jniSupersonic::onInterstitialVideoAdOpened,
                                jniSupersonic::onInterstitialVideoAdClosed));

    private jniSupersonic() {}

    public static void init() {
        Journal.record("jniSupersonic.init");
    }

    public static void setUserParam(String key, String value) {
        Journal.record("jniSupersonic.setUserParam", key, value);
    }

    public static void requestInterstitial(String placement) {
        Journal.record("jniSupersonic.requestInterstitial", placement);
    }

    public static boolean isInterstitialVideoAvailable() {
        return NETWORK.hasInterstitial();
    }

    public static void showInterstitial(String placement) {
        Journal.record("jniSupersonic.showInterstitial", placement);
        NETWORK.showInterstitial();
    }

    public static boolean isRewardedVideoAvailable() {
        NETWORK.fetchVideo();
        return NETWORK.hasVideo();
    }

    public static void showRewardedVideo(String placement) {
        Journal.record("jniSupersonic.showRewardedVideo", placement);
        NETWORK.fetchVideo();
        NETWORK.showVideo();
    }

    private static native void onRewardedVideoAdOpened();

    private static native void onRewardedVideoAdRewarded();

    private static native void onRewardedVideoAdClosed();

    private static native void onInterstitialVideoAdOpened();

    private static native void onInterstitialVideoAdClosed();
}

package com.tulvex.revhavengearmill;

import com.tulvex.revhavengearmill.device.Commands;
import com.tulvex.revhavengearmill.device.Device;
import com.tulvex.revhavengearmill.device.UiThread;
import java.util.Locale;

/**
 * What the two ad networks have in common. An ad takes no time here: it opens and closes as soon as it is shown. Only a
 * test may keep a video running.
 */
final class AdNetwork {
    record Callbacks(Runnable videoOpened, Runnable videoRewarded, Runnable videoClosed, Runnable interstitialOpened,
                     Runnable interstitialClosed) {}

    private enum Video { WATCHED, CLOSED, MISSING, RUNNING }

    private static volatile Video video = Video.WATCHED;
    private static volatile AdNetwork showing;
    // Nobody misses these two, so they come only when a test asks for them.
    private static volatile boolean hasInterstitials;
    private static volatile boolean hasBanner;

    private final Callbacks callbacks;
    private volatile boolean videoFetched;

    AdNetwork(Callbacks callbacks) {
        this.callbacks = callbacks;
    }

    void fetchVideo() {
        videoFetched = Device.isConnected();
    }

    boolean hasVideo() {
        return videoFetched && video != Video.MISSING;
    }

    void showVideo() {
        if (!hasVideo())
            return;
        videoFetched = false;
        showing = this;
        endVideo();
    }

    /** The game rests behind a video, so it hears of the beginning only now. */
    private static void endVideo() {
        AdNetwork network = showing;
        if (network == null || video == Video.RUNNING)
            return;
        showing = null;
        UiThread.post(network.callbacks.videoOpened());
        if (video == Video.WATCHED)
            UiThread.post(network.callbacks.videoRewarded());
        UiThread.post(network.callbacks.videoClosed());
    }

    boolean hasInterstitial() {
        return hasInterstitials && Device.isConnected();
    }

    void showInterstitial() {
        if (!hasInterstitial())
            return;
        UiThread.post(callbacks.interstitialOpened());
        UiThread.post(callbacks.interstitialClosed());
    }

    boolean hasBanner() {
        return hasBanner && Device.isConnected();
    }

    /**
     * `video watched|closed|missing|running` says what becomes of the next videos, and of one that is running;
     * `interstitials` and `banner` go on or off.
     */
    static void addCommands(Commands commands) {
        commands.add("video", arguments -> {
            video = Video.valueOf(arguments.text(0).toUpperCase(Locale.ROOT));
            endVideo();
        });
        commands.add("interstitials", arguments -> hasInterstitials = arguments.flag(0));
        commands.add("banner", arguments -> hasBanner = arguments.flag(0));
    }
}

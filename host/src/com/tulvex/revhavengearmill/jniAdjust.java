package com.tulvex.revhavengearmill;

import com.tulvex.revhavengearmill.device.Commands;
import com.tulvex.revhavengearmill.device.Device;
import com.tulvex.revhavengearmill.device.Journal;
import com.tulvex.revhavengearmill.device.UiThread;
import java.util.Map;
import java.util.concurrent.ConcurrentHashMap;

/** The attribution service. */
public final class jniAdjust {
    private record Attribution(String network, String adGroup, String campaign, String creative) {}

    /** Tokens are secret, so the journal shows the name that the service has for each. */
    private static final Map<String, String> EVENTS_BY_TOKEN = new ConcurrentHashMap<>();
    private static volatile Attribution attribution = new Attribution("Organic", "", "", "");

    /** The number of an instance's native peer; the library fills it in. */
    private long m_addr;

    public static void init() {
        Journal.record("jniAdjust.init");
    }

    public static void reportEvent(String token) {
        Journal.record("jniAdjust.reportEvent", eventOf(token));
    }

    public static void reportPurchase(String token, double price) {
        Journal.record("jniAdjust.reportPurchase", eventOf(token), price);
    }

    /** Without a network the answer is four empty texts, and the game asks again. */
    public static void retreiveAttributions() {
        Journal.record("jniAdjust.retreiveAttributions");
        Attribution answer = Device.isConnected() ? attribution : new Attribution("", "", "", "");
        UiThread.post(
            () -> setAttributionDataJNI(answer.network(), answer.adGroup(), answer.campaign(), answer.creative()));
    }

    /**
     * `attribution NETWORK [AD_GROUP CAMPAIGN CREATIVE]` is how the player came; `eventToken TOKEN NAME` issues one.
     */
    static void addCommands(Commands commands) {
        commands.add("attribution", jniAdjust::setAttribution);
        commands.add("eventToken", arguments -> EVENTS_BY_TOKEN.put(arguments.text(0), arguments.text(1)));
    }

    private static void setAttribution(Commands.Arguments words) {
        attribution = new Attribution(words.text(0), words.text(1, ""), words.text(2, ""), words.text(3, ""));
    }

    private static String eventOf(String token) {
        return EVENTS_BY_TOKEN.getOrDefault(token, "unknown event");
    }

    private static native void setAttributionDataJNI(String network, String adGroup, String campaign, String creative);
}

package com.tulvex.revhavengearmill;

import com.tulvex.revhavengearmill.device.Journal;
import org.json.JSONObject;

/** The product analytics service. Its key, receipts and signatures stay out of the journal. */
public final class jniAmplitude {
    private jniAmplitude() {}

    public static void init(String apiKey) {
        Journal.record("jniAmplitude.init");
    }

    public static void startSession() {
        Journal.record("jniAmplitude.startSession");
    }

    public static void endSession() {
        Journal.record("jniAmplitude.endSession");
    }

    public static void setUserProperties(JSONObject properties) {
        Journal.record("jniAmplitude.setUserProperties", properties);
    }

    public static void reportEvent(String type, JSONObject properties) {
        Journal.record("jniAmplitude.reportEvent", type, properties);
    }

    public static void reportPurchase(String productId, double price, String receipt, String signature) {
        Journal.record("jniAmplitude.reportPurchase", productId, price);
    }
}

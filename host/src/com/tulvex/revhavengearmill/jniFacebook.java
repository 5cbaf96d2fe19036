package com.tulvex.revhavengearmill;

import com.tulvex.revhavengearmill.device.Journal;
import org.json.JSONObject;

/** The social network. */
public final class jniFacebook {
    private jniFacebook() {}

    // Analytics

    public static void startSession() {
        Journal.record("jniFacebook.startSession");
    }

    public static void endSession() {
        Journal.record("jniFacebook.endSession");
    }

    public static void reportEvent(String type, JSONObject properties) {
        Journal.record("jniFacebook.reportEvent", type, properties);
    }

    public static void reportPurchase(String productId, double price) {
        Journal.record("jniFacebook.reportPurchase", productId, price);
    }
}

package com.tulvex.revhavengearmill.server;

import com.tulvex.revhavengearmill.device.Secrets;
import java.io.IOException;
import java.util.Map;
import org.json.JSONException;
import org.json.JSONObject;

/** Checks the store's receipts, and knows the exchange rates. */
final class Purchases implements Call.Handler {
    private static final Map<String, Double> RATES = Map.of("USD", 1.0, "EUR", 0.92, "GBP", 0.79, "JPY", 157.0);

    volatile LocalServer.Receipts treatment = LocalServer.Receipts.CHECKED;

    private final BackendKeys keys;

    Purchases(BackendKeys keys) {
        this.keys = keys;
    }

    @Override
    public Object answer(Call call) throws IOException, JSONException {
        if (call.is("GET", "exchange", "rates"))
            return new JSONObject(RATES);
        if (!call.is("POST"))
            throw Call.notFound();
        if (treatment == LocalServer.Receipts.UNANSWERED)
            throw new IOException("line cut"); // Makes the server drop the connection.
        if (treatment == LocalServer.Receipts.REFUSED || !isGenuine(call.body()))
            throw new Call.Refusal(402, "The receipt is not valid.");
        return new JSONObject();
    }

    private boolean isGenuine(JSONObject purchase) throws JSONException {
        String receipt = purchase.getString("json");
        return Secrets.same(Secrets.sign(keys.receiptKey(), receipt), purchase.getString("signature")) &&
            new JSONObject(receipt).getString("orderId").equals(purchase.optString("transactionId"));
    }
}

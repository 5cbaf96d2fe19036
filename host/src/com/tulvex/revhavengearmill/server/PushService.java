package com.tulvex.revhavengearmill.server;

import static java.nio.charset.StandardCharsets.UTF_8;

import com.sun.net.httpserver.HttpExchange;
import com.tulvex.revhavengearmill.device.Journal;
import java.io.IOException;
import java.security.MessageDigest;
import java.security.SecureRandom;
import java.util.Base64;
import java.util.List;
import java.util.Locale;
import java.util.Map;
import java.util.UUID;
import org.json.JSONException;
import org.json.JSONObject;

/** The push service's REST endpoint. Messages that it accepts go into the journal, and to no device. */
final class PushService implements Service {
    private static final int KEY_BYTES = 36;
    private static final int MAX_BODY_SIZE = 64 << 10;

    private final String appId = UUID.randomUUID().toString();
    private final String key;

    PushService() {
        byte[] random = new byte[KEY_BYTES];
        new SecureRandom().nextBytes(random);
        key = Base64.getEncoder().encodeToString(random);
    }

    @Override
    public Map<String, String> gameSettings(int port) {
        return Map.of(addressSetting(), "http://127.0.0.1:" + port, "push_app_id", appId, "push_rest_key", key);
    }

    @Override
    public String addressSetting() {
        return "push_server";
    }

    @Override
    public boolean accepts(HttpExchange request) {
        return request.getRequestMethod().equals("POST") &&
            request.getRequestURI().getPath().equals("/api/v1/notifications");
    }

    @Override
    public Answer answer(HttpExchange request) throws IOException {
        if (!MessageDigest.isEqual(Requests.header(request, "Authorization").getBytes(UTF_8),
                                   ("Basic " + key).getBytes(UTF_8)))
            return Answer.empty(401);
        String body = new String(request.getRequestBody().readNBytes(MAX_BODY_SIZE), UTF_8);
        if (!Requests.header(request, "Content-Type").startsWith("application/json") || !isMessage(body))
            return Answer.empty(400);
        Journal.record("PushService.accept", withoutSecrets(ownHeaders(request).toString()), withoutSecrets(body));
        return Answer.text(200, "application/json", "{\"id\":\"" + UUID.randomUUID() + "\"}");
    }

    private boolean isMessage(String body) {
        try {
            JSONObject message = new JSONObject(body);
            return message.getString("app_id").equals(appId) && message.getJSONObject("contents").has("en") &&
                message.getJSONArray("filters").getJSONObject(0).has("value");
        } catch (JSONException malformed) {
            return false;
        }
    }

    private String withoutSecrets(String text) {
        return text.replace(key, "KEY").replace(appId, "APP_ID");
    }

    /** Without the two that every request has. Sorted and in small letters: the server keeps neither order nor case. */
    private static List<String> ownHeaders(HttpExchange request) {
        var headers = request.getRequestHeaders();
        return headers.keySet()
            .stream()
            .map(name -> name.toLowerCase(Locale.ROOT))
            .filter(name -> !name.equals("host") && !name.equals("content-length"))
            .sorted()
            .map(name -> name + ": " + String.join(", ", headers.get(name)))
            .toList();
    }
}

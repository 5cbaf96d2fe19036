package com.tulvex.revhavengearmill.server;

import static java.nio.charset.StandardCharsets.UTF_8;

import com.sun.net.httpserver.HttpExchange;
import com.tulvex.revhavengearmill.device.DeviceClock;
import java.io.IOException;
import java.nio.file.Path;
import java.time.Instant;
import java.util.Arrays;
import java.util.List;
import java.util.Map;
import java.util.TreeMap;
import org.json.JSONArray;
import org.json.JSONException;
import org.json.JSONObject;

/** The makers' backend: its configuration, and the JSON services at /api/NAME that it lists. */
final class BackendService implements Service {
    private static final String ROOT = "/api/";
    private static final int MAX_BODY_SIZE = 256 << 10;

    final Purchases purchases;

    private final Records records;
    private final BackendKeys keys;
    private final MatchMaking matchMaking;
    private final Map<String, Call.Handler> handlers = new TreeMap<>();

    BackendService(Path folder) throws IOException {
        records = new Records(folder);
        keys = BackendKeys.of(records);
        purchases = new Purchases(keys);
        matchMaking = new MatchMaking(records, keys);
        handlers.put("users", new Users(records, keys));
        handlers.put("friend-codes", new FriendCodes(records));
        handlers.put("leaderboards", new Leaderboards(records));
        handlers.put("purchase", purchases);
    }

    @Override
    public Map<String, String> gameSettings(int port) {
        return Map.of(addressSetting(), address(port), "backend_sandbox_server", address(port), "backend_app_id",
                      keys.appId(), "backend_salt", keys.salt(), "backend_registration_text", keys.registrationText(),
                      "store_receipt_key", keys.receiptKey(), "social_token_key", keys.socialKey());
    }

    @Override
    public String addressSetting() {
        return "backend_server";
    }

    @Override
    public boolean accepts(HttpExchange request) {
        return request.getRequestURI().getRawPath().startsWith(ROOT);
    }

    @Override
    public Answer answer(HttpExchange request) throws IOException {
        byte[] body = request.getRequestBody().readNBytes(MAX_BODY_SIZE);
        if (request.getRequestURI().getRawPath().startsWith(MatchMaking.ROOT))
            return matchMaking.answer(request, body);
        try {
            return reply(200, Map.of("successful", true, "data", records.inTurn(() -> perform(request, body))));
        } catch (Call.Refusal refusal) {
            return refusal(refusal.code, refusal.getMessage());
        } catch (IllegalArgumentException malformed) {
            return refusal(400, "The request is malformed.");
        }
    }

    private Object perform(HttpExchange request, byte[] body) throws IOException, JSONException {
        String rawPath = request.getRequestURI().getRawPath().substring(ROOT.length());
        List<String> path = Arrays.stream(rawPath.split("/", -1)).map(Bucket::percentDecode).toList();
        if (path.equals(List.of("application", keys.appId(), "configuration")))
            return configuration(request.getLocalAddress().getPort());

        Call.Handler handler = handlers.get(path.get(0));
        if (handler == null)
            throw Call.notFound();
        if (!Requests.header(request, "X-ZK-AppId").equals(keys.appId()))
            throw new Call.Refusal(403, "Unknown application.");
        return handler.answer(new Call(request.getRequestMethod(), path.subList(1, path.size()),
                                       Requests.query(request),
                                       body.length == 0 ? new JSONObject() : new JSONObject(new String(body, UTF_8)),
                                       keys.ownerOf(Requests.header(request, "Authorization"))));
    }

    private JSONObject configuration(int port) throws JSONException {
        JSONArray endpoints = new JSONArray();
        for (String name : handlers.keySet())
            endpoints.put(new JSONObject().put("service", name).put("endpoint", address(port) + ROOT + name));
        String time = StorageService.TIME_FORMAT.format(Instant.ofEpochMilli((long)(DeviceClock.now() * 1000)));
        return new JSONObject().put("applicationId", keys.appId()).put("endpoints", endpoints).put("time", time);
    }

    private static String address(int port) {
        return "http://127.0.0.1:" + port;
    }

    private static Answer refusal(int code, String message) {
        return reply(code, Map.of("successful", false, "errorCode", code, "message", message));
    }

    private static Answer reply(int status, Map<String, Object> envelope) {
        return Answer.text(status, "application/json", new JSONObject(envelope).toString());
    }
}

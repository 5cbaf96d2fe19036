package com.tulvex.revhavengearmill.device;

import static java.nio.charset.StandardCharsets.UTF_8;

import java.io.IOException;
import java.io.InputStream;
import java.net.HttpURLConnection;
import java.net.Proxy;
import java.net.URI;
import java.net.URLEncoder;
import java.util.Map;
import java.util.UUID;
import org.json.JSONObject;

/** A made-up account of the social network. The same owner always has the same one. */
public record SocialAccount(String owner) {
    private static final long SMALLEST_ID = 100_000_000_000_000L;
    private static final int TIMEOUT_MILLISECONDS = 2000;

    public String id() {
        long hash = UUID.nameUUIDFromBytes(owner.getBytes(UTF_8)).getLeastSignificantBits();
        return String.valueOf(SMALLEST_ID + Math.floorMod(hash, SMALLEST_ID));
    }

    public String name() {
        return owner.equals("default") ? "Robin Keeper"
                                       : Character.toUpperCase(owner.charAt(0)) + owner.substring(1) + " Keeper";
    }

    public String profile() {
        return new JSONObject(Map.of("id", id(), "name", name())).toString();
    }

    public void makeKnownTo(String server) throws IOException {
        ask(server, "PUT", "account?name=" + URLEncoder.encode(name(), UTF_8));
    }

    public String friendsOn(String server) throws IOException {
        return ask(server, "GET", "friends");
    }

    private String ask(String server, String method, String path) throws IOException {
        if (!server.startsWith("http://127.0.0.1:"))
            throw new IOException("made-up accounts exist on the local server only");
        var request =
            (HttpURLConnection)URI.create(server + "/" + id() + "/" + path).toURL().openConnection(Proxy.NO_PROXY);
        request.setRequestMethod(method);
        request.setConnectTimeout(TIMEOUT_MILLISECONDS);
        request.setReadTimeout(TIMEOUT_MILLISECONDS);
        try (InputStream reply = request.getInputStream()) {
            return new String(reply.readAllBytes(), UTF_8);
        } finally {
            request.disconnect();
        }
    }
}

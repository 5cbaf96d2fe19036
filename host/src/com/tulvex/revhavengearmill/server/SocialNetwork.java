package com.tulvex.revhavengearmill.server;

import com.sun.net.httpserver.HttpExchange;
import java.awt.Color;
import java.awt.image.BufferedImage;
import java.io.ByteArrayOutputStream;
import java.io.IOException;
import java.nio.file.Path;
import java.util.List;
import java.util.Map;
import javax.imageio.ImageIO;
import org.json.JSONArray;
import org.json.JSONObject;

/**
 * The social network's server, where everybody is everybody's friend. {@code PUT /ID/account?name=NAME} makes an
 * account known, {@code GET /ID/friends} lists the others, and {@code GET /ID/picture} is its portrait.
 */
final class SocialNetwork implements Service {
    private static final String KIND = "accounts";
    private static final int PICTURE_SIZE = 128;

    private final Records records;

    SocialNetwork(Path folder) {
        records = new Records(folder);
    }

    @Override
    public Map<String, String> gameSettings(int port) {
        return Map.of(addressSetting(), "http://127.0.0.1:" + port);
    }

    @Override
    public String addressSetting() {
        return "facebook_graph_server";
    }

    @Override
    public boolean accepts(HttpExchange request) {
        return request.getRequestURI().getRawPath().matches("/\\d{1,20}/(account|friends|picture)");
    }

    @Override
    public Answer answer(HttpExchange request) throws IOException {
        String[] path = request.getRequestURI().getRawPath().split("/");
        String id = path[1];
        return switch (request.getRequestMethod() + " " + path[2]) {
            case "PUT account" -> remember(id, Requests.query(request).getOrDefault("name", id));
            case "GET friends" -> friendsOf(id);
            case "GET picture" -> new Answer(200, Map.of("Content-Type", "image/png"), portraitOf(id));
            default -> Answer.empty(405);
        };
    }

    private Answer remember(String id, String name) throws IOException {
        return records.inTurn(() -> {
            records.put(KIND, id, new JSONObject(Map.of("id", id, "name", name)));
            return Answer.empty(200);
        });
    }

    private Answer friendsOf(String id) throws IOException {
        List<JSONObject> others = records.inTurn(() -> records.all(KIND));
        others.removeIf(account -> account.optString("id").equals(id));
        return Answer.text(200, "application/json", new JSONObject(Map.of("data", new JSONArray(others))).toString());
    }

    /** Head and shoulders, on a colour of the account's own. */
    private static byte[] portraitOf(String id) throws IOException {
        float hue = Math.floorMod(id.hashCode(), 360) / 360f;
        BufferedImage picture = new BufferedImage(PICTURE_SIZE, PICTURE_SIZE, BufferedImage.TYPE_INT_RGB);
        for (int y = 0; y < PICTURE_SIZE; y++) {
            for (int x = 0; x < PICTURE_SIZE; x++) {
                double depth = Math.max(25 - Math.hypot(x - 64, y - 50), 48 - Math.hypot(x - 64, y - 128));
                float figure = (float)Math.max(0, Math.min(1, depth));
                picture.setRGB(x, y, Color.HSBtoRGB(hue, 0.6f - 0.5f * figure, 0.85f + 0.15f * figure));
            }
        }
        ByteArrayOutputStream png = new ByteArrayOutputStream();
        ImageIO.write(picture, "png", png);
        return png.toByteArray();
    }
}

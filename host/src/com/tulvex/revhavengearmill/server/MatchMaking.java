package com.tulvex.revhavengearmill.server;

import com.sun.net.httpserver.HttpExchange;
import java.io.IOException;
import java.util.ArrayList;
import java.util.Arrays;
import java.util.Comparator;
import java.util.List;
import java.util.Map;
import java.util.UUID;
import org.json.JSONException;
import org.json.JSONObject;

/** Keeps each racer's standing, and names the others who are closest to it. It speaks MessagePack. */
final class MatchMaking {
    static final String ROOT = "/api/matchmaking/async";

    private static final String KIND = "racers";
    private static final int MAX_OPPONENTS = 20;

    private record Request(String appId, String room, String playerId, int ranking, int trophies) {
        /** Null for a body of another shape. */
        static Request of(byte[] body) {
            try {
                List<?> fields = (List<?>)MessagePack.read(body);
                List<?> id = (List<?>)fields.get(2);
                Map<?, ?> properties = (Map<?, ?>)fields.get(3);
                return new Request((String)fields.get(0), (String)fields.get(1),
                                   new UUID((Long)id.get(0), (Long)id.get(1)).toString(),
                                   Integer.parseInt((String)properties.get("ranking")),
                                   Integer.parseInt((String)properties.get("trophies")));
            } catch (IOException | ClassCastException | IndexOutOfBoundsException | NumberFormatException malformed) {
                return null;
            }
        }
    }

    private final Records records;
    private final BackendKeys keys;

    MatchMaking(Records records, BackendKeys keys) {
        this.records = records;
        this.keys = keys;
    }

    Answer answer(HttpExchange exchange, byte[] body) throws IOException {
        Request request = Request.of(body);
        if (request == null)
            return Answer.empty(400);
        if (!request.playerId().equals(keys.ownerOf(Requests.header(exchange, "Authorization"))))
            return Answer.empty(401);

        String call = exchange.getRequestMethod() + exchange.getRequestURI().getRawPath().substring(ROOT.length());
        String count = Requests.query(exchange).getOrDefault("count", "");
        if (call.equals("PUT"))
            return reply(records.inTurn(() -> publish(request)));
        if (call.equals("POST/match") && count.matches("\\d{1,9}"))
            return reply(records.inTurn(() -> match(request, Math.min(Integer.parseInt(count), MAX_OPPONENTS))));
        return Answer.empty(404);
    }

    private Object publish(Request request) throws IOException, JSONException {
        records.put(KIND, request.playerId(),
                    new JSONObject()
                        .put("id", request.playerId())
                        .put("room", request.room())
                        .put("ranking", request.ranking())
                        .put("trophies", request.trophies()));
        return null;
    }

    private Object match(Request request, int count) throws IOException, JSONException {
        List<JSONObject> racers = records.all(KIND);
        racers.removeIf(racer -> racer.optString("id").equals(request.playerId()));
        racers.removeIf(racer -> !racer.optString("room").equals(request.room()));
        racers.sort(Comparator.comparingLong(racer -> Math.abs(racer.optLong("ranking") - request.ranking())));
        for (String name : HouseRacers.NAMES) // They fill the places that no player takes.
            racers.add(houseRacer(name));

        List<Object> entities = new ArrayList<>();
        for (JSONObject racer : racers.subList(0, Math.min(count, racers.size()))) {
            UUID id = UUID.fromString(racer.getString("id"));
            entities.add(List.of(
                request.appId(), request.room(), List.of(id.getMostSignificantBits(), id.getLeastSignificantBits()),
                Map.of("ranking", racer.optString("ranking", "0"), "trophies", racer.optString("trophies", "0"))));
        }
        return List.of(entities);
    }

    /** He gets a profile, where the game looks his name up. */
    private JSONObject houseRacer(String name) throws IOException, JSONException {
        String id = HouseRacers.idOf(name);
        if (records.get(Users.KIND, id) == null)
            records.put(Users.KIND, id, new JSONObject().put("profileId", id).put("username", name));
        return new JSONObject().put("id", id);
    }

    private static Answer reply(Object result) throws IOException {
        return new Answer(200, Map.of("Content-Type", "application/x-msgpack"),
                          MessagePack.write(Arrays.asList(true, 0, "", result)));
    }
}

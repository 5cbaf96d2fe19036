package com.tulvex.revhavengearmill.server;

import com.tulvex.revhavengearmill.device.Json;
import java.io.IOException;
import java.util.ArrayList;
import java.util.Comparator;
import java.util.List;
import java.util.Map;
import java.util.Objects;
import java.util.stream.Stream;
import org.json.JSONArray;
import org.json.JSONException;
import org.json.JSONObject;

/** Boards of any id, each a record of its players' scores. Of equal scores the player who came first ranks higher. */
final class Leaderboards implements Call.Handler {
    private record Row(String playerId, int score, int rank) {
        JSONObject toJson() {
            return new JSONObject(Map.of("playerId", playerId, "score", score, "rank", rank));
        }
    }

    private static final String KIND = "boards";

    private final Records records;

    Leaderboards(Records records) {
        this.records = records;
    }

    @Override
    public Object answer(Call call) throws IOException, JSONException {
        String caller = call.requireLogin();
        if (call.is("POST", "*", caller))
            return post(call.path().get(0), caller, call.body().getInt("score"));
        if (call.is("GET", "*", "players"))
            return entries(rows(call).filter(row -> row.playerId().equals(call.query().get("players"))));
        if (call.is("GET", "*", "rows", "range"))
            return entries(rows(call).filter(row -> row.rank() >= number(call, "score")).limit(number(call, "count")));
        if (call.is("GET", "*", "rows", "around"))
            return entries(rows(call).filter(row -> row.score() <= number(call, "score")).limit(number(call, "count")));
        throw new Call.Refusal(403, "That is not allowed.");
    }

    private JSONObject post(String boardId, String playerId, int score) throws IOException, JSONException {
        JSONObject scores = scoresOf(boardId).put(playerId, score);
        records.put(KIND, boardId, scores);
        return ranked(scores).filter(row -> row.playerId().equals(playerId)).findAny().orElseThrow().toJson();
    }

    private Stream<Row> rows(Call call) throws IOException {
        return ranked(scoresOf(call.path().get(0)));
    }

    private JSONObject scoresOf(String boardId) throws IOException {
        return Objects.requireNonNullElse(records.get(KIND, boardId), new JSONObject());
    }

    private static Stream<Row> ranked(JSONObject scores) {
        List<String> players = new ArrayList<>(Json.entriesOf(scores).keySet());
        players.sort(Comparator.comparingInt((String player) -> scores.optInt(player)).reversed());
        List<Row> rows = new ArrayList<>();
        for (String player : players)
            rows.add(new Row(player, scores.optInt(player), rows.size() + 1));
        return rows.stream();
    }

    private static JSONObject entries(Stream<Row> rows) throws JSONException {
        return new JSONObject().put("entries", new JSONArray(rows.map(Row::toJson).toList()));
    }

    private static long number(Call call, String name) {
        return Long.parseLong(call.query().get(name));
    }
}

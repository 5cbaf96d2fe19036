package com.tulvex.revhavengearmill.server;

import com.tulvex.revhavengearmill.device.Secrets;
import java.io.IOException;
import org.json.JSONException;
import org.json.JSONObject;

/** The codes by which players invite each other, one for each profile. */
final class FriendCodes implements Call.Handler {
    private static final String KIND = "codes";
    /** Without the padding letter, and without what is easily taken for something else. */
    private static final String ALPHABET = "bcdefghjkmnpqrstuvwxyz23456789";
    private static final int LENGTH = 6;
    private static final String PADDING = "aaaaa";

    private final Records records;

    FriendCodes(Records records) {
        this.records = records;
    }

    @Override
    public Object answer(Call call) throws IOException, JSONException {
        if (call.is("POST"))
            return issue(call.body().getString("profileId"));
        if (call.is("GET") && call.query().containsKey("profileId")) {
            JSONObject code = records.get(KIND, call.query().get("profileId"));
            return code == null ? new JSONObject() : code;
        }
        JSONObject code = call.is("GET") ? find(call.query().get("code")) : null;
        if (code == null)
            throw Call.notFound();
        return code;
    }

    private JSONObject issue(String profileId) throws IOException, JSONException {
        if (records.get(Users.KIND, profileId) == null)
            throw Call.notFound();
        while (records.get(KIND, profileId) == null) {
            String code = Secrets.randomText(ALPHABET, LENGTH) + PADDING;
            if (find(code) == null)
                records.put(KIND, profileId, new JSONObject().put("profileId", profileId).put("code", code));
        }
        return records.get(KIND, profileId);
    }

    private JSONObject find(String code) throws IOException {
        return records.all(KIND)
            .stream()
            .filter(one -> one.optString("code").equalsIgnoreCase(code))
            .findAny()
            .orElse(null);
    }
}

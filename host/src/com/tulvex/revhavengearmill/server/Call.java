package com.tulvex.revhavengearmill.server;

import java.io.IOException;
import java.util.List;
import java.util.Map;
import org.json.JSONException;
import org.json.JSONObject;

/**
 * One request to a service of the backend.
 *
 * @param path what follows the service's name, decoded
 * @param caller the profile whose session token came with it; null without a valid one
 */
record Call(String method, List<String> path, Map<String, String> query, JSONObject body, String caller) {
    /** A service of the backend. It has the records to itself while it answers. */
    interface Handler {
        /** The reply's data: a JSONObject or a JSONArray. */
        Object answer(Call call) throws IOException, JSONException;
    }

    /** Ends a call with that error code. */
    static final class Refusal extends RuntimeException {
        final int code;

        Refusal(int code, String message) {
            super(message);
            this.code = code;
        }
    }

    /** In the pattern, * stands for any one name: {@code is("POST", "*", "resetPassword")}. */
    boolean is(String wantedMethod, String... pattern) {
        if (!method.equals(wantedMethod) || path.size() != pattern.length)
            return false;
        for (int i = 0; i < pattern.length; i++) {
            if (!pattern[i].equals("*") && !pattern[i].equals(path.get(i)))
                return false;
        }
        return true;
    }

    /** The caller's profile id. */
    String requireLogin() {
        if (caller == null)
            throw new Refusal(401, "Not logged in.");
        return caller;
    }

    static Refusal notFound() {
        return new Refusal(404, "Not found.");
    }
}

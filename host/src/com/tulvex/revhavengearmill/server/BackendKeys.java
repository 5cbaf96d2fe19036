package com.tulvex.revhavengearmill.server;

import static java.nio.charset.StandardCharsets.UTF_8;

import com.tulvex.revhavengearmill.device.Secrets;
import java.io.IOException;
import java.util.HexFormat;
import java.util.UUID;
import org.json.JSONException;
import org.json.JSONObject;

/** The backend's secrets, made once for its folder. */
record BackendKeys(String appId, String salt, String registrationText, String sessionKey, String receiptKey,
                   String socialKey) {
    private static final int SALT_LENGTH = 11;
    private static final int KEY_LENGTH = 40;

    /**
     * A key that is missing or empty is made anew, as a damaged file is; the others stay, with the accounts that need
     * them.
     */
    static BackendKeys of(Records records) throws IOException {
        return records.inTurn(() -> {
            JSONObject kept = records.get("keys", "backend");
            JSONObject keys = kept == null ? new JSONObject() : kept;
            String before = keys.toString();
            BackendKeys made = new BackendKeys(
                key(keys, "appId", UUID.randomUUID().toString()), key(keys, "salt", random(SALT_LENGTH)),
                key(keys, "registrationText", random(KEY_LENGTH)), key(keys, "sessionKey", random(KEY_LENGTH)),
                key(keys, "receiptKey", random(KEY_LENGTH)), key(keys, "socialKey", random(KEY_LENGTH)));
            if (!keys.toString().equals(before))
                records.put("keys", "backend", keys);
            return made;
        });
    }

    private static String key(JSONObject keys, String name, String fresh) throws JSONException {
        if (!(keys.opt(name) instanceof String kept) || kept.isEmpty())
            keys.put(name, fresh);
        return keys.getString(name);
    }

    private static String random(int length) {
        return Secrets.randomText(Secrets.LETTERS_AND_DIGITS, length);
    }

    /** Whether that is the password which the game derives from the text. */
    boolean isPasswordOf(String text, String password) {
        return Secrets.same(HexFormat.of().formatHex(Secrets.md5((text + salt).getBytes(UTF_8))), password);
    }

    String tokenFor(String profileId) {
        return Secrets.tokenFor(sessionKey, profileId);
    }

    /** Null for anything that isn't one of our tokens. */
    String ownerOf(String token) {
        return Secrets.ownerOf(sessionKey, token);
    }

    /** Who has signed in to the social network, by the token that it gave him; null for anything else. */
    String socialAccountOf(String token) {
        return Secrets.ownerOf(socialKey, token);
    }
}

package com.tulvex.revhavengearmill.server;

import static java.nio.charset.StandardCharsets.UTF_8;

import com.tulvex.revhavengearmill.device.Secrets;
import java.io.IOException;
import java.util.HexFormat;
import java.util.UUID;
import org.json.JSONObject;

/** The backend's secrets, made once for its folder. */
record BackendKeys(String appId, String salt, String registrationText, String sessionKey, String receiptKey) {
    private static final int SALT_LENGTH = 11;
    private static final int KEY_LENGTH = 40;

    static BackendKeys of(Records records) throws IOException {
        return records.inTurn(() -> {
            JSONObject keys = records.get("keys", "backend");
            if (keys == null) {
                keys = new JSONObject()
                           .put("appId", UUID.randomUUID().toString())
                           .put("salt", Secrets.randomText(Secrets.LETTERS_AND_DIGITS, SALT_LENGTH));
                for (String name : new String[] {"registrationText", "sessionKey", "receiptKey"})
                    keys.put(name, Secrets.randomText(Secrets.LETTERS_AND_DIGITS, KEY_LENGTH));
                records.put("keys", "backend", keys);
            }
            return new BackendKeys(keys.getString("appId"), keys.getString("salt"), keys.getString("registrationText"),
                                   keys.getString("sessionKey"), keys.getString("receiptKey"));
        });
    }

    /** Whether that is the password which the game derives from the text. */
    boolean isPasswordOf(String text, String password) {
        return Secrets.same(HexFormat.of().formatHex(Secrets.md5((text + salt).getBytes(UTF_8))), password);
    }

    String tokenFor(String profileId) {
        return profileId + "." + Secrets.sign(sessionKey, profileId);
    }

    /** Null for anything that isn't one of our tokens. */
    String ownerOf(String token) {
        String profileId = token.split("\\.", 2)[0];
        return Secrets.same(tokenFor(profileId), token) ? profileId : null;
    }
}

package com.tulvex.revhavengearmill.server;

import java.io.IOException;
import java.util.HashMap;
import java.util.List;
import java.util.Map;
import java.util.UUID;
import java.util.stream.IntStream;
import org.json.JSONArray;
import org.json.JSONException;
import org.json.JSONObject;

/** The players' profiles, their sessions, and their links to outside accounts. */
final class Users implements Call.Handler {
    static final String KIND = "users";

    /** For each profile, the store accounts whose credential came with one of its logins. */
    private static final String PROVEN_KIND = "proven-store-accounts";
    private static final String STORE_DOMAIN = "google";
    private static final String STORE_FIELD = "googleId";
    private static final String SOCIAL_DOMAIN = "facebook";
    private static final String SOCIAL_FIELD = "facebookId";
    /** An outside account belongs to one profile at most, which holds its id in this field. */
    private static final Map<String, String> LINK_FIELDS =
        Map.of(STORE_DOMAIN, STORE_FIELD, SOCIAL_DOMAIN, SOCIAL_FIELD);
    private static final String DEVICES_FIELD = "deviceIds";
    private static final List<String> TEXT_FIELDS = List.of("username", "pictureUrl");
    private static final int MAX_TEXT_LENGTH = 1000;
    /** The ids of the store account and of the devices would let anybody log in as their owner. */
    private static final String[] PUBLIC_FIELDS = {"profileId", "username", "pictureUrl", SOCIAL_FIELD};

    private final Records records;
    private final BackendKeys keys;

    Users(Records records, BackendKeys keys) {
        this.records = records;
        this.keys = keys;
    }

    @Override
    public Object answer(Call call) throws IOException, JSONException {
        if (call.is("POST"))
            return register(call.body());
        if (call.is("POST", "session", "auto"))
            return logIn(call.body().getJSONArray("domainsCredentials"));
        if (call.is("POST", "*", "resetPassword")) // Passwords are derived from ids, so there is none to store.
            return new JSONObject(profile(call.path().get(0)), new String[] {"profileId"});

        String caller = call.requireLogin();
        if (call.is("PUT", caller))
            return update(profile(caller), call.body());
        if (call.is("GET"))
            return lookUp(call.query().getOrDefault("profileIds", "").split(","));
        if (call.is("GET", "*"))
            return publicPart(profile(call.path().get(0)));
        if (call.is("GET", "*", "links"))
            return links(call.path().get(0), call.query());
        if (call.is("DELETE", "links", "*", "*"))
            return unlink(caller, fieldOf(call.path().get(1)), call.path().get(2));
        throw new Call.Refusal(403, "That is not allowed.");
    }

    private JSONObject register(JSONObject request) throws IOException, JSONException {
        if (!keys.isPasswordOf(keys.registrationText(), request.optString("password")))
            throw new Call.Refusal(401, "The password is wrong.");
        // A game also registers when its login got lost on the way. Refused, it tries the login again.
        return update(new JSONObject().put("profileId", UUID.randomUUID().toString()), request);
    }

    /** The profile that he names, if it opens for him. Only where there is none, that of his store account. */
    private JSONObject logIn(JSONArray credentials) throws IOException, JSONException {
        Map<String, String> proven = new HashMap<>();
        for (int i = 0; i < credentials.length(); i++) {
            JSONObject credential = credentials.getJSONObject(i);
            String domain = credential.getString("domain");
            String id = credential.getString("identifier");
            String auth = credential.getString("auth");
            if (domain.equals(SOCIAL_DOMAIN))
                id = keys.socialAccountOf(auth);
            else if (!keys.isPasswordOf(id, auth))
                continue;
            proven.put(domain, id);
        }
        String storeId = proven.getOrDefault(STORE_DOMAIN, "");
        JSONObject profile = records.get(KIND, proven.getOrDefault("profile", ""));
        if (profile != null && !mayOpen(profile, proven))
            throw new Call.Refusal(403, "That profile is somebody else's.");
        if (profile == null)
            profile = linkedProfile(STORE_FIELD, storeId);
        if (profile == null)
            throw new Call.Refusal(401, "No profile has these credentials.");

        String profileId = profile.getString("profileId");
        if (!storeId.isEmpty())
            records.put(PROVEN_KIND, profileId, provenStoreAccounts(profileId).put(storeId, true));
        return new JSONObject().put("profile", profile).put("token", keys.tokenFor(profileId));
    }

    /**
     * Every friend knows a profile's id, so that proves nothing. A player on somebody else's device comes by his social
     * account once, and later by the store account that came with it, or by the device itself, where that can change.
     */
    private boolean mayOpen(JSONObject profile, Map<String, String> proven) throws IOException {
        String owner = profile.optString(STORE_FIELD);
        String storeId = proven.getOrDefault(STORE_DOMAIN, "");
        return owner.isEmpty() || owner.equals(storeId) ||
            profile.optString(SOCIAL_FIELD).equals(proven.get(SOCIAL_DOMAIN)) ||
            provenStoreAccounts(profile.optString("profileId")).has(storeId) ||
            hasDevice(profile, proven.get("device"));
    }

    private static boolean hasDevice(JSONObject profile, String deviceId) {
        JSONArray devices = profile.optJSONArray(DEVICES_FIELD);
        return devices != null &&
            IntStream.range(0, devices.length()).anyMatch(i -> devices.optString(i).equals(deviceId));
    }

    private JSONObject provenStoreAccounts(String profileId) throws IOException {
        JSONObject proven = records.get(PROVEN_KIND, profileId);
        return proven == null ? new JSONObject() : proven;
    }

    private JSONObject update(JSONObject profile, JSONObject changes) throws IOException, JSONException {
        String profileId = profile.getString("profileId");
        // Nobody loses the account by which he finds his factory: another profile gets it only once it is unlinked.
        for (String field : LINK_FIELDS.values()) {
            JSONObject holder = linkedProfile(field, changes.optString(field));
            if (holder != null && !holder.getString("profileId").equals(profileId))
                throw new Call.Refusal(409, "That account has another profile.");
        }
        for (String field : TEXT_FIELDS)
            profile.putOpt(field, shortText(changes, field));
        profile.putOpt(DEVICES_FIELD, changes.opt(DEVICES_FIELD));
        for (String field : LINK_FIELDS.values()) {
            if (!changes.optString(field).isEmpty())
                profile.put(field, changes.getString(field));
        }
        records.put(KIND, profileId, profile);
        return profile;
    }

    /** What others may see. Anything but short texts could make a whole board unreadable for them. */
    private static JSONObject publicPart(JSONObject profile) throws JSONException {
        JSONObject shown = new JSONObject();
        for (String field : PUBLIC_FIELDS)
            shown.putOpt(field, shortText(profile, field));
        return shown;
    }

    /** Null for anything else. */
    private static String shortText(JSONObject record, String field) {
        return record.opt(field) instanceof String text && text.length() <= MAX_TEXT_LENGTH ? text : null;
    }

    private JSONArray lookUp(String[] ids) throws IOException, JSONException {
        JSONArray found = new JSONArray();
        for (String id : ids) {
            JSONObject profile = records.get(KIND, id);
            if (profile != null)
                found.put(publicPart(profile));
        }
        return found;
    }

    private JSONObject links(String domain, Map<String, String> query) throws IOException, JSONException {
        String field = fieldOf(domain);
        JSONObject links = new JSONObject();
        for (String id : query.getOrDefault(field + "s", "").split(",")) {
            JSONObject profile = linkedProfile(field, id);
            if (profile != null)
                links.put(id, profile.getString("profileId"));
        }
        return links;
    }

    /** From another profile than his own, the caller unlinks only a store account that he has logged in with. */
    private JSONObject unlink(String caller, String field, String id) throws IOException, JSONException {
        JSONObject holder = linkedProfile(field, id);
        if (holder == null)
            return new JSONObject();
        String holderId = holder.getString("profileId");
        boolean isProven = field.equals(STORE_FIELD) && provenStoreAccounts(caller).has(id);
        if (!holderId.equals(caller) && !isProven)
            throw new Call.Refusal(403, "That account is somebody else's.");
        holder.remove(field);
        records.put(KIND, holderId, holder);
        return new JSONObject();
    }

    private JSONObject linkedProfile(String field, String id) throws IOException {
        if (id.isEmpty())
            return null;
        return records.all(KIND).stream().filter(profile -> profile.optString(field).equals(id)).findAny().orElse(null);
    }

    private JSONObject profile(String id) throws IOException {
        JSONObject profile = records.get(KIND, id);
        if (profile == null)
            throw Call.notFound();
        return profile;
    }

    private static String fieldOf(String domain) {
        if (!LINK_FIELDS.containsKey(domain))
            throw Call.notFound();
        return LINK_FIELDS.get(domain);
    }
}

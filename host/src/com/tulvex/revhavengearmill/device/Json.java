package com.tulvex.revhavengearmill.device;

import java.util.LinkedHashMap;
import java.util.Map;
import org.json.JSONArray;
import org.json.JSONObject;

public final class Json {
    private Json() {}

    /** The object's entries, in its order. */
    public static Map<String, Object> entriesOf(JSONObject object) {
        Map<String, Object> entries = new LinkedHashMap<>();
        JSONArray names = object.names();
        for (int i = 0; i < object.length(); i++)
            entries.put(names.optString(i), object.opt(names.optString(i)));
        return entries;
    }
}

package com.tulvex.revhavengearmill.device;

import java.util.ArrayDeque;
import java.util.Arrays;
import java.util.Deque;
import java.util.List;
import java.util.StringJoiner;
import java.util.function.Consumer;
import java.util.stream.Collectors;
import org.json.JSONObject;

/** What the game asked of the device and the outside services. Keys and tokens don't belong here. */
public final class Journal {
    private static final int MAX_ENTRIES = 10_000;

    private static final Deque<String> ENTRIES = new ArrayDeque<>();
    private static Consumer<String> reader = entry -> {};

    private Journal() {}

    /** Adds `Class.method(argument, argument)`. A JSON object reads `{key=value, key=value}`, an array `[a, b]`. */
    public static synchronized void record(String call, Object... arguments) {
        String entry = call + "(" + describeAll(arguments) + ")";
        if (ENTRIES.size() == MAX_ENTRIES)
            ENTRIES.removeFirst();
        ENTRIES.addLast(entry);
        reader.accept(entry);
    }

    public static synchronized List<String> entries() {
        return List.copyOf(ENTRIES);
    }

    public static synchronized void clear() {
        ENTRIES.clear();
    }

    /** Hands each later entry to the reader as well. */
    public static synchronized void follow(Consumer<String> newReader) {
        reader = newReader;
    }

    private static String describeAll(Object[] values) {
        return Arrays.stream(values).map(Journal::describe).collect(Collectors.joining(", "));
    }

    private static String describe(Object value) {
        if (value instanceof Object[] array)
            return "[" + describeAll(array) + "]";
        if (value instanceof JSONObject object) {
            StringJoiner entries = new StringJoiner(", ", "{", "}");
            Json.entriesOf(object).forEach((key, entry) -> entries.add(key + "=" + describe(entry)));
            return entries.toString();
        }
        return String.valueOf(value);
    }
}

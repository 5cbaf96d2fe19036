package com.tulvex.revhavengearmill.play;

import java.util.ArrayList;
import java.util.List;

/** The lines of the log or of the journal, through all the starts of a script. Any thread may call. */
final class Transcript {
    private final List<String> lines = new ArrayList<>();
    private int forgotten;

    synchronized void add(String line) {
        lines.add(line);
    }

    /** Later questions are about later lines only. */
    synchronized void forget() {
        forgotten = lines.size();
    }

    /** The first of the texts that doesn't follow the ones before it, each in a line of its own; null when all do. */
    synchronized String firstMissing(List<String> texts) {
        int found = 0;
        for (int i = forgotten; i < lines.size() && found < texts.size(); i++) {
            if (lines.get(i).contains(texts.get(found)))
                found++;
        }
        return found < texts.size() ? texts.get(found) : null;
    }

    synchronized List<String> lines() {
        return List.copyOf(lines);
    }
}

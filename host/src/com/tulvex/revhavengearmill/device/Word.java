package com.tulvex.revhavengearmill.device;

import java.util.ArrayList;
import java.util.List;
import java.util.regex.Matcher;
import java.util.regex.Pattern;

/**
 * A word of a command line. In double quotes it may hold blanks, \" and \n. "#2" after it sets its ordinal; any other
 * "#" before a word begins a comment.
 */
public record Word(String text, boolean quoted, int ordinal) {
    private static final Pattern WORD =
        Pattern.compile("\\s*(?:\"((?:[^\"\\\\]++|\\\\.)*+)\"|([^\\s\"#]+))(?:\\s*#([1-9][0-9]{0,5})(?!\\S))?");
    private static final Pattern ESCAPE = Pattern.compile("\\\\(.)");

    public static List<Word> split(String line) {
        List<Word> words = new ArrayList<>();
        Matcher match = WORD.matcher(line);
        while (match.lookingAt()) {
            boolean quoted = match.group(1) != null;
            int ordinal = match.group(3) == null ? 1 : Integer.parseInt(match.group(3));
            words.add(new Word(quoted ? unescape(match.group(1)) : match.group(2), quoted, ordinal));
            match.region(match.end(), line.length());
        }
        if (line.substring(match.regionStart()).strip().startsWith("\""))
            throw new IllegalArgumentException("a quote isn't closed");
        return words;
    }

    private static String unescape(String text) {
        return ESCAPE.matcher(text).replaceAll(
            escape -> escape.group(1).equals("n") ? "\n" : Matcher.quoteReplacement(escape.group(1)));
    }

    /** Whether this is that keyword, and not a text that reads the same. */
    public boolean is(String keyword) {
        return !quoted && text.equals(keyword);
    }

    @Override
    public String toString() {
        return (quoted ? '"' + text + '"' : text) + (ordinal == 1 ? "" : "#" + ordinal);
    }
}

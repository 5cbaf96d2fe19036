package com.tulvex.revhavengearmill.play;

import com.tulvex.revhavengearmill.device.DeviceClock;
import com.tulvex.revhavengearmill.device.Word;
import java.util.ArrayList;
import java.util.List;

/** The words of a command, taken from the left. */
final class Line {
    private final List<Word> words;
    private int position;

    Line(List<Word> words) {
        this.words = words;
    }

    int left() {
        return words.size() - position;
    }

    Word word(String what) {
        if (left() == 0)
            throw new Failure(what + " is missing");
        return words.get(position++);
    }

    String text(String what) {
        return word(what).text();
    }

    double number(String what) {
        String text = text(what);
        if (!Comparison.isNumber(text))
            throw new Failure("expected " + what + ", not " + text);
        return Double.parseDouble(text);
    }

    /** Takes a number of seconds. */
    long frames() {
        double seconds = number("a number of seconds");
        if (seconds < 0)
            throw new Failure("time doesn't run backwards");
        return Math.round(seconds * DeviceClock.FRAMES_PER_SECOND);
    }

    /** Takes the keyword if it comes next. */
    boolean skip(String keyword) {
        boolean comes = left() > 0 && words.get(position).is(keyword);
        position += comes ? 1 : 0;
        return comes;
    }

    void expect(String keyword) {
        if (!skip(keyword))
            throw new Failure("expected the word " + keyword);
    }

    /** The texts in quotes that come next: one at least. */
    List<String> quotedTexts() {
        List<String> texts = new ArrayList<>();
        while (left() > 0 && words.get(position).quoted())
            texts.add(words.get(position++).text());
        if (texts.isEmpty())
            throw new Failure("expected a text in quotes");
        return texts;
    }

    List<Word> rest() {
        List<Word> rest = words.subList(position, words.size());
        position = words.size();
        return rest;
    }

    void expectEnd() {
        if (left() > 0)
            throw new Failure("didn't expect " + words.get(position));
    }
}

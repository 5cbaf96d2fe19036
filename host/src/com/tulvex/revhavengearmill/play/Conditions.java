package com.tulvex.revhavengearmill.play;

import java.nio.file.Files;
import java.nio.file.Path;
import java.util.HashMap;
import java.util.List;
import java.util.Map;
import java.util.function.Supplier;

/** The commands that ask: each can stand alone, behind `not`, or behind `until`. */
final class Conditions {
    /** The explanation says what was found, whether or not that was wanted. */
    record Finding(boolean holds, Supplier<String> explanation) {}

    interface Condition {
        Finding check();
    }

    private final Stage stage;
    private final Map<String, String> remembered = new HashMap<>();

    Conditions(Stage stage) {
        this.stage = stage;
    }

    /** Keeps what the value is now, for the condition `same`. */
    void remember(String name) {
        remembered.put(name, valueOf(name));
    }

    // The formatter loses its place at an arrow case.
    // clang-format off
    Condition read(String name, Line line) {
        return switch (name) {
            case "not" -> not(read(line.text("a condition"), line));
            case "see" -> see(Target.read(line));
            case "like" -> like(line.text("a shot's file name"));
            case "value" -> value(line.text("a value's name"), Comparison.read(line));
            case "same" -> same(line.text("a value's name"));
            case "total" -> total(line.text("a value's name"), Comparison.read(line));
            case "saved" -> saved(line.text("a file"), line.text("a key"), Comparison.read(line));
            case "log" -> holds("the log", stage.log, line.quotedTexts());
            case "journal" -> holds("the journal", stage.journal, line.quotedTexts());
            default -> throw new Failure("unknown command " + name);
        };
    }

    private static Condition not(Condition condition) {
        return () -> {
            Finding finding = condition.check();
            return new Finding(!finding.holds(), finding.explanation());
        };
    }

    private Condition see(Target target) {
        return () -> {
            if (target.find(stage.game()) == null)
                return new Finding(false, () -> target.describeAbsence(stage.game()));
            return new Finding(true, () -> target.word() + " is on the screen");
        };
    }

    private Condition like(String shot) {
        return () -> {
            boolean same = stage.looksLike(shot);
            String verdict = same ? ", is like " : ", isn't like ";
            return new Finding(same, () -> "the screen, saved as now-" + shot + verdict + shot);
        };
    }

    private Condition value(String name, Comparison comparison) {
        return () -> {
            String value = valueOf(name);
            return new Finding(comparison.holdsFor(value), () -> name + " is " + value);
        };
    }

    private Condition total(String name, Comparison comparison) {
        double before = Double.parseDouble(recall(name));
        return () -> {
            String total = String.valueOf(before + Double.parseDouble(valueOf(name)));
            return new Finding(comparison.holdsFor(total), () -> "the total of " + name + " is " + total);
        };
    }

    private String recall(String name) {
        String before = remembered.get(name);
        if (before == null)
            throw new Failure(name + " wasn't remembered");
        return before;
    }

    private Condition same(String name) {
        String before = recall(name);
        return () -> {
            String value = valueOf(name);
            return new Finding(value.equals(before), () -> name + " was " + before + " and is " + value);
        };
    }

    private String valueOf(String name) {
        Object value = switch (name) {
            case "running" -> stage.isRunning() ? 1 : 0;
            case "secondsSinceStart" -> stage.secondsSinceStart();
            case "survivors" -> stage.survivors();
            default -> stage.game().ask("value", name);
        };
        return value.toString();
    }

    private Condition saved(String name, String key, Comparison comparison) {
        return () -> {
            Path file = stage.savedFile(name);
            if (!Files.exists(file))
                return new Finding(false, () -> "there is no file " + name);
            String value = SaveFile.read(file, key);
            if (value == null)
                return new Finding(false, () -> name + " has no key " + key);
            return new Finding(comparison.holdsFor(value), () -> key + " is " + value);
        };
    }

    private static Condition holds(String name, Transcript transcript, List<String> texts) {
        return () -> {
            String missing = transcript.firstMissing(texts);
            if (missing == null)
                return new Finding(true, () -> name + " holds it");
            return new Finding(false, () -> name + " lacks \"" + missing + (texts.size() > 1 ? "\" there" : "\""));
        };
    }
}

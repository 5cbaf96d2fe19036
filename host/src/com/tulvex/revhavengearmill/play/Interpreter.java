package com.tulvex.revhavengearmill.play;

import static com.tulvex.revhavengearmill.device.DeviceClock.FRAMES_PER_SECOND;

import com.tulvex.revhavengearmill.device.Word;
import com.tulvex.revhavengearmill.play.Conditions.Condition;
import com.tulvex.revhavengearmill.play.Conditions.Finding;
import com.tulvex.revhavengearmill.play.Target.Point;
import com.tulvex.revhavengearmill.server.LocalServer;
import java.io.IOException;
import java.util.ArrayList;
import java.util.HashMap;
import java.util.List;
import java.util.Locale;
import java.util.Map;
import java.util.stream.Stream;

/** Carries out the commands of docs/play-scripts.md. */
final class Interpreter {
    private static final int TAP_FRAMES = 3;
    private static final int FRAMES_BETWEEN_CHECKS = 6;

    private final Stage stage;
    private final Conditions conditions;
    private Map<String, String> settings = Map.of();

    Interpreter(Stage stage) {
        this.stage = stage;
        conditions = new Conditions(stage);
    }

    // The formatter loses its place at an arrow case.
    // clang-format off
    void run(List<Word> words) throws IOException {
        Line line = new Line(words);
        String name = line.text("a command");
        switch (name) {
        case "start" -> start(line);
        case "step" -> stage.step((long)line.number("a number of frames"));
        case "wait" -> stage.step(line.frames());
        case "clock" -> stage.shiftClock(line.number("a number of seconds"));
        case "reboot" -> stage.reboot();
        case "tap" -> hold(Target.read(line), TAP_FRAMES);
        case "hold" -> hold(Target.read(line), line.frames());
        case "drag" -> drag(line);
        case "back", "enter" -> input(name);
        case "type" -> input(name, line.text("a text"));
        case "pause" -> stage.game().ask("focus", false);
        case "resume" -> input("focus", true);
        case "quit" -> stage.game().ask("quit");
        case "kill" -> stage.kill();
        case "lose" -> loseContext(line);
        case "until" -> until(line);
        case "let" -> let(line);
        case "forget" -> forget(line);
        case "give" -> input(name, line.text("what to give"), restOf(line));
        case "spend" -> input(name, line.text("a currency"), (int)line.number("an amount"));
        case "remember" -> conditions.remember(line.text("a value's name"));
        case "damage" -> stage.damage(line.text("a file"));
        case "disk" -> fillDisk(line);
        case "keep" -> stage.keep(line.text("a folder"));
        case "restore" -> stage.restore(line.text("a folder"));
        case "report" -> report(conditions.read(line.text("a condition"), line).check());
        case "say" -> System.out.println(restOf(line));
        case "java" -> java(line);
        case "server" -> server(line);
        case "shot" -> stage.shoot(line.text("a file name"));
        default -> require(conditions.read(name, line).check());
        }
        line.expectEnd();
    }

    private void start(Line line) throws IOException {
        boolean fresh = false;
        settings = new HashMap<>();
        for (Word word : line.rest()) {
            String[] setting = word.text().split("=", 2);
            if (word.is("fresh"))
                fresh = true;
            else if (setting.length == 2)
                settings.put(setting[0], setting[1]);
            else
                throw new Failure("expected fresh or key=value, not " + word);
        }
        stage.start(fresh, settings);
    }

    private void fillDisk(Line line) throws IOException {
        boolean full = line.skip("full");
        if (!full && !line.skip("ok"))
            throw new Failure("the disk is either full or ok");
        stage.game().setDiskFull(full);
    }

    /** A frame follows, so that the next command sees what came of it. */
    private void input(Object... request) {
        stage.game().ask(request);
        stage.step(1);
    }

    private void hold(Target target, long frames) {
        Point place = target.locate(stage.game());
        stage.game().ask("down", place.x(), place.y());
        stage.step(frames);
        lift(place);
    }

    /** Each stretch takes the same time. The targets are found before the finger goes down. */
    private void drag(Line line) {
        List<Point> path = new ArrayList<>();
        while (line.left() > 1)
            path.add(Target.read(line).locate(stage.game()));
        if (path.size() < 2)
            throw new Failure("a drag needs two targets and its seconds");
        long framesPerStretch = Math.max(1, line.frames() / (path.size() - 1));
        long reportsPerStretch = Math.max(1, framesPerStretch * mouseReportsPerSecond() / FRAMES_PER_SECOND);

        input("down", path.get(0).x(), path.get(0).y());
        for (int stretch = 1; stretch < path.size(); stretch++) {
            long reported = 0;
            for (int frame = 1; frame <= framesPerStretch; frame++) {
                while (reported < reportsPerStretch * frame / framesPerStretch) {
                    Point place = path.get(stretch - 1).toward(path.get(stretch), (double)++reported / reportsPerStretch);
                    stage.game().ask("move", place.x(), place.y());
                }
                stage.step(1);
            }
        }
        lift(path.get(path.size() - 1));
    }

    private long mouseReportsPerSecond() {
        return Long.parseLong(settings.getOrDefault("mouse", String.valueOf(FRAMES_PER_SECOND)));
    }

    private void lift(Point place) {
        if (stage.isRunning())
            input("up", place.x(), place.y());
    }

    private void loseContext(Line line) {
        line.expect("context");
        input("context");
    }

    private void until(Line line) throws IOException {
        Condition condition = conditions.read(line.text("a condition"), line);
        line.expect("within");
        long deadline = stage.frames() + line.frames();
        List<Word> repeated = line.skip("doing") ? line.rest() : null;
        line.expectEnd();

        Finding finding = condition.check();
        for (; !finding.holds() && stage.frames() < deadline; finding = condition.check()) {
            if (repeated != null)
                run(repeated);
            stage.step(Math.max(1, Math.min(FRAMES_BETWEEN_CHECKS, deadline - stage.frames())));
        }
        require(finding);
    }

    /** When he ends the game, it is started again. His moves go to the journal. */
    private void let(Line line) throws IOException {
        String hand = line.text("who plays");
        line.expect("play");
        for (long end = stage.frames() + line.frames(); stage.frames() < end;) {
            for (String command : ((String)stage.game().ask("hand", hand)).split("\n")) {
                stage.journal.add(hand + ": " + command);
                try {
                    run(Word.split(command));
                } catch (Failure failure) {
                    if (stage.isRunning() || !stage.hasQuit())
                        throw failure;
                }
            }
            if (!stage.isRunning())
                stage.start(false, settings);
        }
    }

    private static void report(Finding finding) {
        System.out.println(finding.explanation().get());
        require(finding);
    }

    private static void require(Finding finding) {
        if (!finding.holds())
            throw new Failure(finding.explanation().get());
    }

    private void forget(Line line) {
        if (line.skip("log"))
            stage.log.forget();
        else if (line.skip("journal"))
            stage.journal.forget();
        else
            throw new Failure("expected log or journal");
    }

    private static String restOf(Line line) {
        return String.join(" ", line.rest().stream().map(Word::text).toList());
    }

    private void java(Line line) {
        stage.game().ask(Stream.concat(Stream.of("java"), line.rest().stream().map(Word::text)).toArray());
    }

    private void server(Line line) throws IOException {
        String what = line.text("put, receipts, ok, slow, cut, garbled, dead or shaky");
        if (what.equals("put"))
            stage.publish(line.text("a file"), line.text("its path on the server"));
        else if (what.equals("receipts"))
            stage.setReceipts(LocalServer.Receipts.valueOf(line.text("their treatment").toUpperCase(Locale.ROOT)));
        else
            stage.setServerBehaviour(LocalServer.Behaviour.valueOf(what.toUpperCase(Locale.ROOT)),
 line.skip("for") ? line.text("a part of a path") : "");
    }
}

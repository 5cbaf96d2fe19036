package com.tulvex.revhavengearmill.play;

import com.tulvex.revhavengearmill.Installation;
import java.io.BufferedReader;
import java.io.IOException;
import java.io.Writer;
import java.nio.charset.StandardCharsets;
import java.nio.file.Path;
import java.util.Arrays;
import java.util.List;
import java.util.Map;
import java.util.Optional;
import java.util.concurrent.BlockingQueue;
import java.util.concurrent.LinkedBlockingQueue;
import java.util.concurrent.TimeUnit;
import java.util.regex.Pattern;
import org.json.JSONArray;
import org.json.JSONException;
import org.json.JSONObject;

/** The driver's end of one {@link ScriptedGame}. A crash, a sanitizer's report or a hang is a {@link Failure}. */
final class GameProcess {
    static final Pattern CRASH_REPORT =
        Pattern.compile("ERROR: \\w+Sanitizer|: runtime error: |A fatal error has been detected");
    private static final int SECONDS_TO_REPLY = 120;

    private final Process process;
    private final Writer requests;
    private final Transcript log;
    private final Transcript journal;
    private final Thread reader = new Thread(this::readOutput, "game output");
    /** The empty one is the end of the output. */
    private final BlockingQueue<Optional<String>> replies = new LinkedBlockingQueue<>();
    private volatile boolean reportedCrash;
    private int survivors = -1;
    private boolean killed;

    GameProcess(Path workingFolder, Transcript log, Transcript journal) throws IOException {
        this.log = log;
        this.journal = journal;
        ProcessBuilder builder = new ProcessBuilder(command()).directory(workingFolder.toFile());
        prepare(builder.environment());
        process = builder.redirectErrorStream(true).start();
        requests = process.outputWriter(StandardCharsets.UTF_8);
        reader.setDaemon(true);
        reader.start();
    }

    private static List<String> command() {
        return List.of(Path.of(System.getProperty("java.home"), "bin", "java").toString(), "-Xss8m", "-Xmx128m",
                       "-Xmn4m", "-XX:+UseSerialGC", "-XX:TieredStopAtLevel=1", "-XX:-UsePerfData",
                       "-XX:-CreateCoredumpOnCrash", "-XX:ErrorFile=" + Installation.BUILD.resolve("hs_err.log"), "-cp",
                       Installation.jar().toString(), ScriptedGame.class.getName());
    }

    private static void prepare(Map<String, String> environment) {
        environment.keySet().removeIf(name -> name.startsWith("DINO_"));
        environment.put("ALSOFT_DRIVERS", "null");
        environment.put("no_proxy", "localhost,127.0.0.1");
        String sanitizers = System.getProperty("preload", "");
        if (sanitizers.isEmpty())
            return;
        environment.put("LD_PRELOAD", sanitizers);
        // Java provokes segmentation faults on purpose, and keeps memory that the leak check can't follow.
        environment.put("ASAN_OPTIONS", "handle_segv=0:detect_leaks=0:handle_abort=1");
        environment.put("UBSAN_OPTIONS", "print_stacktrace=1");
    }

    /** The reply's result; null when it has none. */
    Object ask(Object... request) {
        try {
            requests.write(new JSONArray(Arrays.asList(request)) + "\n");
            requests.flush();
        } catch (IOException gameIsGone) {
            throw crashed();
        }
        JSONObject reply = awaitReply();
        DeviceState.restore(reply.optJSONArray("device"));
        if (reply.has("survivors")) {
            survivors = reply.optInt("survivors");
            if (awaitExit() != 0)
                throw crashed();
        }
        if (reportedCrash)
            throw new Failure("the game crashed, or a sanitizer reported a fault");
        if (reply.has("problem"))
            throw new Failure(reply.optString("problem"));
        return reply.opt("result");
    }

    /** False after an orderly end or `kill`. A crash shows at the next request. */
    boolean isRunning() {
        return survivors < 0 && !killed;
    }

    /** The engine objects that were alive after an orderly end; negative when there was none. */
    int survivors() {
        return survivors;
    }

    void kill() {
        killed = true;
        process.toHandle().destroyForcibly();
        awaitExit();
    }

    /** Until there is room again, whatever the game writes to a file fails. */
    void setDiskFull(boolean full) throws IOException {
        String limit = "--fsize=" + (full ? "0" : "unlimited") + ":";
        new ProcessBuilder("prlimit", "--pid", Long.toString(process.pid()), limit).inheritIO().start().onExit().join();
    }

    private JSONObject awaitReply() {
        try {
            Optional<String> reply = replies.poll(SECONDS_TO_REPLY, TimeUnit.SECONDS);
            if (reply == null)
                throw new Failure("the game hangs");
            return new JSONObject(reply.orElseThrow(this::crashed));
        } catch (InterruptedException | JSONException problem) {
            throw new Failure("no reply from the game: " + problem);
        }
    }

    private Failure crashed() {
        return new Failure("the game crashed with status " + awaitExit());
    }

    private int awaitExit() {
        try {
            if (!process.waitFor(SECONDS_TO_REPLY, TimeUnit.SECONDS))
                process.destroyForcibly();
            reader.join();
            return process.waitFor();
        } catch (InterruptedException interruption) {
            throw new Failure("interrupted");
        }
    }

    private void readOutput() {
        try (BufferedReader output = process.inputReader(StandardCharsets.UTF_8)) {
            for (String line; (line = output.readLine()) != null;)
                sort(line);
        } catch (IOException closed) {
            log.add("The game's output broke off: " + closed.getMessage());
        }
        replies.add(Optional.empty());
    }

    /** A mark can stand behind the beginning of a line that another thread is logging. */
    private void sort(String line) {
        int mark = Math.max(line.indexOf(ScriptedGame.REPLY_MARK), line.indexOf(ScriptedGame.JOURNAL_MARK));
        if (mark < 0) {
            reportedCrash |= CRASH_REPORT.matcher(line).find();
            log.add(line);
        } else if (line.charAt(mark) == ScriptedGame.REPLY_MARK && line.startsWith("{\"", mark + 1)) {
            replies.add(Optional.of(line.substring(mark + 1)));
        } else {
            journal.add(line.substring(mark + 1));
        }
    }
}

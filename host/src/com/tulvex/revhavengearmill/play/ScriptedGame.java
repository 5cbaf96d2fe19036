package com.tulvex.revhavengearmill.play;

import com.tulvex.revhavengearmill.GameSurface;
import com.tulvex.revhavengearmill.GearmillBox2D;
import com.tulvex.revhavengearmill.Installation;
import com.tulvex.revhavengearmill.StandIns;
import com.tulvex.revhavengearmill.device.Device;
import com.tulvex.revhavengearmill.device.DeviceClock;
import com.tulvex.revhavengearmill.device.Journal;
import com.tulvex.revhavengearmill.device.Json;
import com.tulvex.revhavengearmill.device.LateWriter;
import com.tulvex.revhavengearmill.device.UiThread;
import java.io.BufferedReader;
import java.io.FileDescriptor;
import java.io.FileOutputStream;
import java.io.IOException;
import java.io.InputStreamReader;
import java.io.OutputStream;
import java.io.UncheckedIOException;
import java.nio.charset.StandardCharsets;
import java.nio.file.Path;
import java.util.stream.IntStream;
import org.json.JSONArray;
import org.json.JSONException;
import org.json.JSONObject;

/**
 * The game's process in a script's run. It reads requests from {@link GameProcess}, a JSON array a line. Replies and
 * journal entries share one pipe with the log, so the driver has all that was logged before it gets a reply.
 */
public final class ScriptedGame {
    static final char REPLY_MARK = '\u0001';
    static final char JOURNAL_MARK = '\u0002';

    private final OutputStream pipe = new FileOutputStream(FileDescriptor.out);
    private boolean ended;

    public static void main(String[] arguments) throws IOException, JSONException {
        Thread.setDefaultUncaughtExceptionHandler((thread, problem) -> {
            problem.printStackTrace();
            Runtime.getRuntime().halt(1);
        });
        new ScriptedGame().serve();
        System.exit(0);
    }

    private void serve() throws IOException, JSONException {
        Journal.follow(entry -> send(JOURNAL_MARK, entry.replace('\n', ' ').replace('\r', ' ')));
        BufferedReader requests = new BufferedReader(new InputStreamReader(System.in, StandardCharsets.UTF_8));
        for (String line; !ended && (line = requests.readLine()) != null;) {
            JSONObject reply = new JSONObject();
            try {
                reply.put("result", answer(new JSONArray(line)));
            } catch (RuntimeException problem) {
                reply.put("problem", problem.getMessage() == null ? problem.toString() : problem.getMessage());
            }
            if (ended) {
                GameSurface.close();
                LateWriter.waitForAll();
                reply.put("survivors", Probe.countSurvivors());
            }
            send(REPLY_MARK, reply.put("device", DeviceState.capture()).toString());
        }
    }

    // The formatter loses its place at an arrow case.
    // clang-format off
    private Object answer(JSONArray request) throws JSONException {
        return switch (request.getString(0)) {
            case "find" -> find(request.getString(1), request.getString(2));
            case "describe" -> Probe.describe(request.getString(1));
            case "value" -> Probe.value(request.getString(1));
            case "hand" -> Probe.nextMove(request.getString(1));
            default -> {
                act(request);
                yield null;
            }
        };
    }

    private void act(JSONArray request) throws JSONException {
        switch (request.getString(0)) {
        case "start" -> start(request.getJSONArray(1), request.getString(2), request.getJSONObject(3));
        case "step" -> step(request.getInt(1), request.getBoolean(2));
        case "down" -> input(() -> GameSurface.touchBegan(floatAt(request, 1), floatAt(request, 2)));
        case "move" -> input(() -> GameSurface.touchMoved(floatAt(request, 1), floatAt(request, 2)));
        case "up" -> input(() -> GameSurface.touchEnded(floatAt(request, 1), floatAt(request, 2)));
        case "back" -> input(GameSurface::backKey);
        case "type" -> input(() -> require(GameSurface.replaceText(request.optString(1)), "no field has the keyboard"));
        case "enter" -> input(GameSurface::closeKeyboard);
        case "focus" -> GearmillBox2D.onWindowFocusChanged(request.getBoolean(1));
        case "context" -> require(GameSurface.recreateContext(), "there is no new graphics context");
        case "give" -> Probe.give(request.getString(1), request.getString(2));
        case "spend" -> require(Probe.spend(request.getString(1), request.getInt(2)), "the player is short of that");
        case "java" -> StandIns.run(IntStream.range(1, request.length()).mapToObj(request::optString).toList());
        case "settle" -> settle();
        case "shot" -> require(Probe.saveScreen(request.getString(1)), "the picture couldn't be saved");
        case "quit" -> quit();
        default -> throw new IllegalArgumentException("unknown request " + request.getString(0));
        }
    }

    private void start(JSONArray device, String saveFolder, JSONObject settings) {
        DeviceState.restore(device);
        Probe.load(); // First, so that it can stand between the game and the graphics driver.
        GearmillBox2D.onCreate(Installation.LIBRARY.toString());
        Json.entriesOf(settings).forEach((key, value) -> GameSurface.setSetting(key, value.toString()));
        GearmillBox2D.keepFilesIn(Path.of(saveFolder));
        Device.setConnected(settings.optString("online").equals("yes"));

        Probe.pinRandomSeed(Long.parseLong(settings.optString("seed")));
        if (settings.has("screen"))
            Probe.launchScreen(settings.optString("screen"));
        DeviceClock.advanceFrames(settings.optInt("launchFrames"));
        require(GearmillBox2D.launch(false), "there is no surface to draw on");
    }

    private void step(int frames, boolean waitForAnswers) {
        for (int i = 0; i < frames && !ended; i++) {
            DeviceClock.advanceFrames(1);
            UiThread.waitUntilIdle();
            Probe.settle(waitForAnswers);
            timed(() -> ended = !GameSurface.stepFrame());
            if (!ended)
                Probe.finishFrame();
        }
        UiThread.waitUntilIdle();
    }

    private static void settle() {
        Probe.settle(false);
        LateWriter.waitForAll();
    }

    private void quit() {
        GameSurface.terminate();
        ended = !GameSurface.stepFrame();
        require(ended, "the game didn't end");
    }

    private static JSONArray find(String kind, String name) throws JSONException {
        JSONArray places = new JSONArray();
        for (float coordinate : Probe.find(kind, name))
            places.put(coordinate);
        return places;
    }

    private static void input(Runnable event) {
        require(Device.hasFocus(), "the game is in the background");
        timed(event);
    }

    private static void timed(Runnable work) {
        Probe.startWatch();
        work.run();
        Probe.stopWatch();
    }

    private static float floatAt(JSONArray request, int index) {
        return (float)request.optDouble(index);
    }

    private static void require(boolean condition, String problem) {
        if (!condition)
            throw new IllegalStateException(problem);
    }

    private synchronized void send(char mark, String text) {
        try {
            pipe.write((mark + text + "\n").getBytes(StandardCharsets.UTF_8));
        } catch (IOException driverIsGone) {
            throw new UncheckedIOException(driverIsGone);
        }
    }
}

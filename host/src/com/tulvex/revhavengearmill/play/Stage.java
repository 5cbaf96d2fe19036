package com.tulvex.revhavengearmill.play;

import com.tulvex.revhavengearmill.Installation;
import com.tulvex.revhavengearmill.device.DeviceClock;
import com.tulvex.revhavengearmill.device.DeviceFiles;
import com.tulvex.revhavengearmill.device.Journal;
import com.tulvex.revhavengearmill.server.LocalServer;
import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.time.Instant;
import java.util.Arrays;
import java.util.HashMap;
import java.util.Map;
import java.util.stream.Stream;
import org.json.JSONArray;
import org.json.JSONException;
import org.json.JSONObject;

/** What lasts through a script's run: clock, local server, log, journal, save folders, and the game of the moment. */
final class Stage implements AutoCloseable {
    private static final Instant START_TIME = Instant.parse("2024-06-01T12:00:00Z");
    private static final double START_UPTIME = 3600;
    private static final Map<String, String> DEFAULT_SETTINGS =
        Map.of("lang", "en", "seed", "1", "profile", "default", "log", "debug");
    /** Long waits go in pieces, so that they aren't taken for a hang. */
    private static final int FRAMES_PER_REQUEST = 600;
    private static final Path KEPT_GAMES = Installation.BUILD.resolve("kept");
    private static final String CLOCK_FILE = "clock.json";

    final Transcript log = new Transcript();
    final Transcript journal = new Transcript();
    /** Files that a script names are found from here. */
    final Path scriptFolder;

    private final Path folder = Files.createTempDirectory("dinoworks-play");
    private final LocalServer server = new LocalServer(folder.resolve("server"));
    private boolean serverAnswers = true;
    private final Map<String, Path> shots = new HashMap<>();
    private Path saveFolder;
    private GameProcess game;
    private boolean showsTestScreen;
    private long frames;
    private long framesAtStart;
    private long nanosAtStart;

    Stage(Path scriptFolder) throws IOException {
        this.scriptFolder = scriptFolder;
        DeviceClock.stopAt(START_TIME.getEpochSecond(), START_UPTIME);
        Journal.follow(journal::add); // The server's entries; the game's come from its process.
        server.start();
    }

    void start(boolean fresh, Map<String, String> givenSettings) throws IOException {
        quitIfRunning();
        Map<String, String> settings = new HashMap<>(DEFAULT_SETTINGS);
        settings.putAll(server.gameSettings(givenSettings::containsKey));
        settings.putAll(givenSettings);
        if (!settings.get("profile").matches("[\\w-]+"))
            throw new Failure("a profile's name is made of letters and digits");

        if ("yes".equals(settings.get("published")))
            server.putAll(Installation.PUBLISHED);

        saveFolder = folder.resolve("saves").resolve(settings.get("profile"));
        if (fresh) {
            DeviceFiles.deleteTree(saveFolder);
            Files.deleteIfExists(saveFolder.resolveSibling(saveFolder.getFileName() + ".session"));
        }
        showsTestScreen = settings.containsKey("screen");
        framesAtStart = frames;
        nanosAtStart = System.nanoTime();
        game = new GameProcess(scriptFolder, log, journal);
        game.ask("start", DeviceState.capture(), saveFolder.toString(), new JSONObject(settings));
        step(1);
    }

    boolean isRunning() {
        return game != null && game.isRunning();
    }

    /** Whether the game has come to an orderly end. */
    boolean hasQuit() {
        return game != null && game.survivors() >= 0;
    }

    GameProcess game() {
        if (!isRunning())
            throw new Failure("the game isn't running");
        return game;
    }

    void shoot(String name) throws IOException {
        Path file = Installation.BUILD.resolve("shots").resolve(name);
        Files.createDirectories(file.getParent());
        game().ask("shot", file.toString());
        shots.put(name, file);
    }

    /** Whether the screen is, pixel for pixel, what this script saved under that name. */
    boolean looksLike(String name) {
        if (!shots.containsKey(name))
            throw new Failure("this script has taken no shot " + name);
        Path now = shots.get(name).resolveSibling("now-" + shots.get(name).getFileName());
        game().ask("shot", now.toString());
        try {
            return Files.mismatch(now, shots.get(name)) < 0;
        } catch (IOException problem) {
            throw new Failure(problem.toString());
        }
    }

    /** Time passes also while no game runs. */
    void step(long count) {
        frames += count;
        long left = count;
        for (; left > 0 && isRunning(); left -= FRAMES_PER_REQUEST)
            game.ask("step", Math.min(left, FRAMES_PER_REQUEST), serverAnswers);
        DeviceClock.advanceFrames(Math.max(left, 0));
    }

    /** How many frames were stepped so far. */
    long frames() {
        return frames;
    }

    /** What a player would have waited: the real time that has passed, and that of the stepped frames. */
    double secondsSinceStart() {
        return (System.nanoTime() - nanosAtStart) / 1e9 +
            (double)(frames - framesAtStart) / DeviceClock.FRAMES_PER_SECOND;
    }

    void shiftClock(double seconds) {
        if (isRunning())
            game.ask("java", "clock", seconds);
        else
            DeviceClock.shift(seconds);
    }

    void reboot() {
        quitIfRunning();
        DeviceClock.reboot();
    }

    /** A level that is left over would have locked the player out of the factory. */
    void quitIfRunning() {
        if (!isRunning())
            return;
        int guiLevel = showsTestScreen ? 0 : ((Number)game.ask("value", "guiLevel")).intValue();
        if (guiLevel != 0)
            throw new Failure("the game is left at GUI level " + guiLevel + "; close what is open, or say quit");
        game.ask("quit");
    }

    /** The last frame's writes are waited for, so that a run repeats. */
    void kill() {
        GameProcess victim = game();
        try {
            victim.ask("settle");
        } finally {
            victim.kill();
        }
    }

    int survivors() {
        if (!hasQuit())
            throw new Failure("the game hasn't quit");
        return game.survivors();
    }

    /** A file of the profile that was started last, once the writes under way are done. */
    Path savedFile(String name) {
        if (saveFolder == null)
            throw new Failure("no game was started");
        if (isRunning())
            game.ask("settle");
        return saveFolder.resolve(name);
    }

    /** Leaves the first half of the save file. */
    void damage(String name) throws IOException {
        Path file = savedFile(name);
        byte[] content = Files.readAllBytes(file);
        Files.write(file, Arrays.copyOf(content, content.length / 2));
    }

    /** Copies all save folders, the server's files and the clock, as they are once the writes under way are done. */
    void keep(String name) throws IOException {
        if (isRunning())
            game.ask("settle");
        Files.writeString(folder.resolve(CLOCK_FILE), DeviceState.capture().toString());
        replaceTree(KEPT_GAMES.resolve(name), folder);
    }

    /** Goes back to what {@link #keep} copied. */
    void restore(String name) throws IOException {
        Path kept = KEPT_GAMES.resolve(name);
        if (!Files.exists(kept.resolve(CLOCK_FILE)))
            throw new Failure("no game is kept in " + kept);
        quitIfRunning();
        replaceTree(folder, kept);
        try {
            DeviceState.restore(new JSONArray(Files.readString(kept.resolve(CLOCK_FILE))));
        } catch (JSONException problem) {
            throw new Failure("the kept clock is damaged");
        }
    }

    private static void replaceTree(Path target, Path source) throws IOException {
        DeviceFiles.deleteTree(target);
        Files.createDirectories(target.getParent());
        try (Stream<Path> files = Files.walk(source)) {
            for (Path file : files.toList())
                Files.copy(file, target.resolve(source.relativize(file)));
        }
    }

    void publish(String file, String bucketAndKey) throws IOException {
        server.put(scriptFolder.resolve(file), bucketAndKey);
    }

    void setReceipts(LocalServer.Receipts treatment) {
        server.setReceipts(treatment);
    }

    void setServerBehaviour(LocalServer.Behaviour behaviour, String affectedPaths) {
        server.setBehaviour(behaviour, affectedPaths);
        serverAnswers = behaviour != LocalServer.Behaviour.SLOW;
    }

    @Override
    public void close() throws IOException {
        if (game != null)
            game.kill();
        server.close();
        DeviceFiles.deleteTree(folder);
    }
}

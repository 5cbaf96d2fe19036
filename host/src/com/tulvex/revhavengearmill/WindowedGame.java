package com.tulvex.revhavengearmill;

import com.tulvex.revhavengearmill.device.Desktop;
import com.tulvex.revhavengearmill.device.Device;
import com.tulvex.revhavengearmill.device.DeviceClock;
import com.tulvex.revhavengearmill.device.DeviceFiles;
import com.tulvex.revhavengearmill.device.LateWriter;
import com.tulvex.revhavengearmill.play.Probe;
import com.tulvex.revhavengearmill.server.LocalServer;
import java.io.IOException;
import java.io.UncheckedIOException;
import java.nio.channels.FileChannel;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.Locale;
import java.util.Optional;
import java.util.concurrent.Semaphore;
import java.util.concurrent.TimeUnit;
import java.util.concurrent.locks.LockSupport;
import java.util.stream.Stream;

/** The game as a player meets it: in a window, on this machine's clock, with the local server beside it. */
final class WindowedGame {
    private static final long SECOND = TimeUnit.SECONDS.toNanos(1);
    private static final long FRAME = SECOND / DeviceClock.FRAMES_PER_SECOND;
    private static final int SECONDS_TO_SAVE = 10;
    private static final int ROOM_FOR_SAVES = 2 << 20;
    private static final String CANNOT_SAVE =
        "Your game can't be saved in %s\nIs the disk full, or does this belong to somebody else?";
    private static final String CANNOT_SAVE_FRENCH =
        "Votre partie ne peut pas être sauvegardée dans %s\n"
        + "Le disque est-il plein, ou cela appartient-il à quelqu'un d'autre ?";
    private static final String KNOWN_SETTINGS =
        "lang|size|device|online|data|profile|log|screen|account|device_id|package_name|download_link|http_extra_ca|"
        + "(storage|backend|push|amplitude|adjust|archive|store|facebook|social|twitter)_\\w+|(support|club)_mail";

    private final Semaphore ended = new Semaphore(0);
    private volatile boolean interrupted;

    /** The arguments are settings, as key=value. Answers the exit status. */
    int run(String[] arguments) throws IOException {
        GearmillBox2D.onCreate(Installation.LIBRARY.toString());
        readSettings(arguments);
        describeDevice();
        if (!GameSurface.hasDisplay()) {
            System.err.println("There is no display. A script plays without one: ./play tests/play/SUBJECT/NAME.play");
            return 1;
        }

        Path data = dataFolder();
        String profile = GearmillBox2D.checkSetting("profile", "default", "[\\w-]+", "letters and digits");
        Path saves = data.resolve("saves");
        requireRoomIn(saves.resolve(profile));
        requireOwnFiles(data);
        try (FileChannel claim = DeviceFiles.openLock(saves.resolve(profile + ".lock"));
             LocalServer server = new LocalServer(data.resolve("server"))) {
            if (claim.tryLock() == null) // Two games would mix their saves.
                throw new IOException("the profile " + profile + " is being played; profile=NAME starts another");
            server.start();
            server.putAll(Installation.PUBLISHED);
            server.gameSettings(WindowedGame::isConfigured).forEach(WindowedGame::setUnlessConfigured);
            GearmillBox2D.keepFilesIn(saves.resolve(profile));
            String screen = GameSurface.getSetting("screen", "");
            if (!screen.isEmpty()) {
                Probe.load();
                Probe.launchScreen(screen);
            }
            if (!GearmillBox2D.launch(true))
                return 1;
            play();
        }
        return 0;
    }

    private static void readSettings(String[] arguments) {
        if (Files.exists(Installation.SETTINGS))
            GameSurface.loadSettings(Installation.SETTINGS.toString());
        for (String argument : arguments) {
            String[] setting = argument.split("=", 2);
            if (setting.length < 2)
                throw new IllegalArgumentException("expected a script or key=value, not " + argument);
            if (!setting[0].matches(KNOWN_SETTINGS))
                throw new IllegalArgumentException("there is no setting " + setting[0] + "; ./play --help lists them");
            GameSurface.setSetting(setting[0], setting[1]);
        }
        GearmillBox2D.checkSetting("log", "errors", "debug", "debug or errors");
    }

    private static boolean isConfigured(String key) {
        return !GameSurface.getSetting(key, "").isEmpty();
    }

    private static void setUnlessConfigured(String key, String value) {
        GameSurface.setSetting(key, GameSurface.getSetting(key, value));
    }

    private static void describeDevice() {
        Locale locale = Locale.getDefault(Locale.Category.DISPLAY);
        String anyLanguage = "(" + String.join("|", Locale.getISOLanguages()) + ")([-_].*)?";
        GearmillBox2D.checkSetting("lang", locale.toLanguageTag(), anyLanguage, "a language such as en or fr");
        setUnlessConfigured("lang", locale.toLanguageTag());
        if (!locale.getCountry().isEmpty())
            Device.setCountry(locale.getCountry());
        Device.setConnected(GearmillBox2D.checkSetting("online", "yes", "no", "yes or no").equals("yes"));
        Desktop.useRealPrograms();
    }

    private static Path dataFolder() {
        String shared = System.getenv().getOrDefault("XDG_DATA_HOME", "");
        String home = System.getenv().getOrDefault("HOME", System.getProperty("user.home"));
        Path folder = shared.isEmpty() ? Path.of(home, ".local", "share") : Path.of(shared);
        return Path.of(GameSurface.getSetting("data", folder.resolve("dinoworks").toString())).toAbsolutePath();
    }

    /** The game doesn't start where it couldn't save. */
    static void requireRoomIn(Path folder) throws IOException {
        try {
            Files.createDirectories(folder);
            Path trial = Files.createTempFile(folder, "trial", ".part");
            try {
                Files.write(trial, new byte[ROOM_FOR_SAVES]);
            } finally {
                Files.delete(trial);
            }
        } catch (IOException problem) {
            throw cannotSaveIn(folder);
        }
    }

    /** One run as another user leaves folders and files behind with which no login succeeds any more. */
    static void requireOwnFiles(Path data) throws IOException {
        try (Stream<Path> files = Files.walk(data)) {
            Optional<Path> foreign =
                files.filter(path -> Files.isDirectory(path) ? !Files.isWritable(path) : !Files.isReadable(path))
                    .findAny();
            if (foreign.isPresent())
                throw cannotSaveIn(foreign.get());
        } catch (UncheckedIOException unreadable) {
            throw cannotSaveIn(data);
        }
    }

    private static IOException cannotSaveIn(Path folder) {
        boolean inFrench = GameSurface.getSetting("lang", "").startsWith("fr");
        return new IOException(String.format(inFrench ? CANNOT_SAVE_FRENCH : CANNOT_SAVE, folder));
    }

    private void play() {
        Runtime.getRuntime().addShutdownHook(new Thread(this::letGameSave));
        long nextFrame = System.nanoTime();
        long nextClockCheck = nextFrame;
        while (GameSurface.drawFrame()) {
            if (interrupted)
                GameSurface.terminate();
            long now = System.nanoTime();
            if (now >= nextClockCheck) {
                DeviceClock.noticeSystemChanges();
                nextClockCheck = now + SECOND;
            }
            // The screen's refresh paces us, unless it is quicker than the game or there is none.
            nextFrame = Math.max(nextFrame + FRAME, now - FRAME);
            LockSupport.parkNanos(nextFrame - now);
        }
        GameSurface.close();
        LateWriter.waitForAll();
        ended.release();
    }

    /** Ctrl-C and logging out end the game as closing its window does. */
    private void letGameSave() {
        interrupted = true;
        try {
            ended.tryAcquire(SECONDS_TO_SAVE, TimeUnit.SECONDS);
        } catch (InterruptedException interruption) {
            Thread.currentThread().interrupt();
        }
    }
}

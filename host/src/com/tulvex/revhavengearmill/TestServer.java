package com.tulvex.revhavengearmill;

import com.tulvex.revhavengearmill.server.LocalServer;
import java.io.IOException;
import java.nio.file.Path;
import java.util.stream.Stream;

/** The local server as a C++ test program starts and steers it (tests/support/TestServer.h). */
final class TestServer {
    private static LocalServer server;

    private TestServer() {}

    /** The game's settings, as key, value, key, value... */
    static String[] start(String folder) throws IOException {
        server = new LocalServer(Path.of(folder));
        server.start();
        var settings = server.gameSettings(key -> false).entrySet().stream();
        return settings.flatMap(setting -> Stream.of(setting.getKey(), setting.getValue())).toArray(String[] ::new);
    }

    static void setBehaviour(int ordinal) {
        server.setBehaviour(LocalServer.Behaviour.values()[ordinal]);
    }

    static boolean put(String file, String bucketAndKey) throws IOException {
        server.put(Path.of(file), bucketAndKey);
        return true;
    }
}

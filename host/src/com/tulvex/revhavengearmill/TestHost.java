package com.tulvex.revhavengearmill;

import com.tulvex.revhavengearmill.device.DeviceClock;
import com.tulvex.revhavengearmill.device.Journal;
import java.nio.file.Path;

/** The host as a C++ test program starts and steers it (tests/support/Jvm.h). */
final class TestHost {
    /** Twins of both kinds, for the tests of JavaPeer. */
    static final class IntTwin {
        final int m_addr;

        IntTwin(int handle) {
            m_addr = handle;
        }
    }

    static final class LongTwin { long m_addr; }

    private TestHost() {}

    static boolean start(String library, double time, double uptime) {
        DeviceClock.stopAt(time, uptime);
        GearmillBox2D.onCreate(library);
        return true;
    }

    /** What went wrong; empty when nothing did. */
    static String command(String line) {
        try {
            StandIns.run(line);
            return "";
        } catch (RuntimeException problem) {
            return problem.toString();
        }
    }

    static void keepNotificationsIn(String folder) {
        NotificationsManager.keepIn(Path.of(folder));
    }

    static String[] journal() {
        return Journal.entries().toArray(String[] ::new);
    }
}

package com.tulvex.revhavengearmill;

import com.tulvex.revhavengearmill.device.DeviceClock;
import com.tulvex.revhavengearmill.device.Journal;
import com.tulvex.revhavengearmill.device.LateWriter;
import java.io.IOException;
import java.nio.file.Path;
import java.util.concurrent.CompletableFuture;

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

    /** Why the game wouldn't start on that folder; empty when it would. */
    static String problemWithSaves(String folder) {
        try {
            WindowedGame.requireRoomIn(Path.of(folder));
            return "";
        } catch (IOException problem) {
            return problem.getMessage();
        }
    }

    static void waitForLateWrites() {
        LateWriter.waitForAll();
    }

    static void keepNotificationsIn(String folder) {
        NotificationsManager.keepIn(Path.of(folder));
    }

    /** How many exceptions came of three things that the machine notices through a signal, on two threads. */
    static double provokeFaults() {
        return catchFaults() + CompletableFuture.supplyAsync(TestHost::catchFaults).join();
    }

    private static int catchFaults() {
        int[][] missing = {null};
        Runnable[] faults = {
            () -> missing[0][0]++, () -> Integer.toString(1 / (missing.length - 1)), TestHost::recurse};
        int caught = 0;
        for (Runnable fault : faults) {
            try {
                fault.run();
            } catch (NullPointerException | ArithmeticException | StackOverflowError expected) {
                caught++;
            }
        }
        return caught;
    }

    private static void recurse() {
        recurse();
    }

    static String[] journal() {
        return Journal.entries().toArray(String[] ::new);
    }
}

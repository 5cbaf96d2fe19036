package com.tulvex.revhavengearmill.device;

import java.io.IOException;
import java.nio.file.Path;
import java.util.HashMap;
import java.util.Map;

/** Writes files on a thread of its own, so that no frame waits for the disk. Only a file's newest content counts. */
public final class LateWriter {
    private static final Map<Path, byte[]> WAITING = new HashMap<>();
    private static Thread writer;

    private LateWriter() {}

    public static synchronized void replace(Path file, byte[] content) {
        WAITING.put(file, content);
        if (writer != null)
            return;
        writer = new Thread(LateWriter::writeAll, "late writer");
        writer.setDaemon(true);
        writer.start();
    }

    /** Returns when everything is on disk, or has failed. */
    public static synchronized void waitForAll() {
        try {
            while (writer != null)
                LateWriter.class.wait();
        } catch (InterruptedException interruption) {
            Thread.currentThread().interrupt();
        }
    }

    private static void writeAll() {
        for (Map<Path, byte[]> files = takeWaiting(); !files.isEmpty(); files = takeWaiting()) {
            files.forEach((file, content) -> {
                try {
                    DeviceFiles.replace(file, content);
                } catch (IOException problem) {
                    System.err.println("Cannot write " + file + ": " + problem.getMessage());
                }
            });
        }
    }

    /** With nothing left the writer ends. */
    private static synchronized Map<Path, byte[]> takeWaiting() {
        Map<Path, byte[]> files = new HashMap<>(WAITING);
        WAITING.clear();
        if (files.isEmpty()) {
            writer = null;
            LateWriter.class.notifyAll();
        }
        return files;
    }
}

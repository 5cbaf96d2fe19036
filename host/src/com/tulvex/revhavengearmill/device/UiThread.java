package com.tulvex.revhavengearmill.device;

import java.util.concurrent.Executor;
import java.util.concurrent.Executors;

/** The thread on which the device and the outside services call back. As on a phone, it isn't the game's. */
public final class UiThread {
    private static final Executor EXECUTOR = Executors.newSingleThreadExecutor(work -> {
        Thread thread = new Thread(work, "ui");
        thread.setDaemon(true);
        return thread;
    });
    private static final Object LOCK = new Object();
    private static int pending;

    private UiThread() {}

    /** Callbacks run in the order in which they were posted. */
    public static void post(Runnable callback) {
        synchronized (LOCK) {
            pending++;
        }
        EXECUTOR.execute(() -> {
            try {
                callback.run();
            } catch (RuntimeException | LinkageError problem) {
                Thread.currentThread().getUncaughtExceptionHandler().uncaughtException(Thread.currentThread(), problem);
            } finally {
                synchronized (LOCK) {
                    pending--;
                    LOCK.notifyAll();
                }
            }
        });
    }

    /** Stepped games call this between frames, so that a callback always lands in the same frame. */
    public static void waitUntilIdle() {
        synchronized (LOCK) {
            try {
                while (pending > 0)
                    LOCK.wait();
            } catch (InterruptedException interruption) {
                Thread.currentThread().interrupt();
            }
        }
    }
}

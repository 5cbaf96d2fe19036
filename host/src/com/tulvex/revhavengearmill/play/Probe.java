package com.tulvex.revhavengearmill.play;

import com.tulvex.revhavengearmill.Installation;

/**
 * Looks into the running game (tests/probe/). It is a library of its own, so that the game's holds no test code.
 * A name that it doesn't know gives an IllegalArgumentException.
 */
public final class Probe {
    private Probe() {}

    public static void load() {
        System.load(Installation.PROBE.toString());
    }

    /** The launch will show that test screen instead of the game. */
    public static native void launchScreen(String name);

    static native void pinRandomSeed(long seed);

    /** Lets what runs in real time catch up with the stepped frames: background work, and the server's answers. */
    static native void settle(boolean waitForAnswers);

    /** Around what a frame costs the game: its inputs and its step (tests/probe/Stopwatch.h). */
    static native void startWatch();

    static native void stopWatch();

    static native void finishFrame();

    /** The middles of the visible matches in drawing order, as x, y, x, y... The kind is text, picture or class. */
    static native float[] find(String kind, String name);

    /** The visible things of that kind, for a failure's message. */
    static native String describe(String kind);

    static native double value(String name);

    /** An amount of a currency, or the end of a tutorial, as the game itself would hand it out. */
    static native void give(String what, String argument);

    /** False when the player hasn't that much. */
    static native boolean spend(String currency, int amount);

    /** What that hand does next, as lines of a script. */
    static native String nextMove(String hand);

    static native boolean saveScreen(String file);

    /** After the game's end: empties the engine's caches, and counts the objects that are still alive. */
    static native int countSurvivors();
}

package com.tulvex.revhavengearmill;

/** The library's entry points (platform/android/). One thread calls them all: it becomes the game's main thread. */
public final class GameSurface {
    private GameSurface() {}

    // Before the launch

    static native void setFolders(String resources, String writable);

    public static native void setSetting(String key, String value);

    public static native void loadSettings(String file);

    public static native String getSetting(String key, String fallback);

    public static native boolean hasDisplay();

    /** A window of its own, until the player closes it. Without a display there is none. */
    static native void showProblem(String title, String message);

    /** Opens the surface, shows the launch splash and launches the game. False when there is no surface to be had. */
    public static native boolean open(boolean onScreen, int width, int height);

    static native void hideSplash();

    // Frames. Both answer false once the game has ended.

    /** The window's events, a frame of measured length, and the picture. */
    public static native boolean drawFrame();

    /** A frame of 1/60 s that nobody sees. */
    public static native boolean stepFrame();

    // Input that doesn't come through the window. Places are in points from the bottom left.

    public static native void touchBegan(float x, float y);

    public static native void touchMoved(float x, float y);

    public static native void touchEnded(float x, float y);

    public static native void backKey();

    /** False when no text field has the keyboard. */
    public static native boolean replaceText(String text);

    public static native void closeKeyboard();

    // Life

    static native void pause();

    static native void resume();

    /** Gives the game a new graphics context, as a phone may after a pause. */
    public static native boolean recreateContext();

    /** Lets the game save; the next frame is its last. */
    public static native void terminate();

    /** After the last frame. Returns when everything is on disk. */
    public static native void close();
}

package com.tulvex.revhavengearmill;

import com.tulvex.revhavengearmill.device.Journal;
import com.tulvex.revhavengearmill.device.UiThread;
import java.util.Map;
import java.util.concurrent.ConcurrentSkipListMap;
import org.json.JSONObject;

/** The platform's game service. It signs in at once, and what it is told goes into the journal. */
public final class RHGameCenterManager {
    private static final Map<String, Boolean> UNLOCKED = new ConcurrentSkipListMap<>();
    private static volatile boolean signedIn;
    private static volatile boolean hasSignedOut;

    private RHGameCenterManager() {}

    public static boolean isGPGSupported() {
        return true;
    }

    public static boolean isSignedIn() {
        return signedIn;
    }

    /** Who has signed out stays so until he asks himself. */
    public static void signIn(long handle, boolean askedByPlayer) {
        signedIn |= askedByPlayer || !hasSignedOut;
        UiThread.post(() -> onSignInJNI(handle));
    }

    public static void signOut(long handle) {
        signedIn = false;
        hasSignedOut = true;
        UiThread.post(() -> onSignOutJNI(handle));
    }

    public static void submitScore(String category, int score) {
        Journal.record("RHGameCenterManager.submitScore", category, score);
    }

    public static void postAchievement(String id) {
        Journal.record("RHGameCenterManager.postAchievement", id);
        if (signedIn)
            UNLOCKED.put(id, true);
    }

    public static void loadAchievements(long handle) {
        String achievements = new JSONObject(UNLOCKED).toString();
        UiThread.post(() -> onCompleteloadAchievementsJNI(handle, achievements));
    }

    public static void showLeaderboard(String category) {
        Journal.record("RHGameCenterManager.showLeaderboard", category);
    }

    public static void showAchievements() {
        Journal.record("RHGameCenterManager.showAchievements");
    }

    private static native void onSignInJNI(long handle);

    private static native void onSignOutJNI(long handle);

    private static native void onCompleteloadAchievementsJNI(long handle, String achievements);
}

package com.tulvex.revhavengearmill;

import com.tulvex.revhavengearmill.device.Commands;
import com.tulvex.revhavengearmill.device.Device;
import com.tulvex.revhavengearmill.device.Journal;
import com.tulvex.revhavengearmill.device.Secrets;
import com.tulvex.revhavengearmill.device.SocialAccount;
import com.tulvex.revhavengearmill.device.UiThread;
import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.nio.file.StandardCopyOption;
import org.json.JSONObject;

/** The social network. Each profile has a made-up account; what the player posts goes into the journal. */
public final class jniFacebook {
    private static final String APP_ID = "100000000000042";
    private static final String FAILURE = "{\"is_error\": \"true\"}";
    private static final String SUCCESS = "{\"success\": true}";

    /** Null without a session. */
    private static volatile SocialAccount account;
    private static volatile Path sessionFile;
    private static volatile String chosenOwner;
    private static volatile boolean allowsSignIn = true;
    private static volatile boolean graphAnswers = true;

    final int m_addr;

    /** One graph request. */
    public jniFacebook(int peer) {
        m_addr = peer;
    }

    static void addCommands(Commands commands) {
        commands.add("socialSignIn", arguments -> allowsSignIn = arguments.flag(0));
        commands.add("socialGraph", arguments -> graphAnswers = arguments.flag(0));
        commands.add("socialAccount", arguments -> chosenOwner = arguments.text(0));
    }

    // The session

    /** It lasts over restarts and outlives the game's files: it lies beside their folder. */
    static void keepSessionBeside(Path documents) {
        sessionFile = documents.resolveSibling(documents.getFileName() + ".session");
        Path formerFile = documents.resolve("social.session");
        try {
            if (Files.exists(formerFile))
                Files.move(formerFile, sessionFile, StandardCopyOption.REPLACE_EXISTING);
            String owner = Files.exists(sessionFile) ? Files.readString(sessionFile) : "";
            account = owner.isEmpty() ? null : new SocialAccount(owner);
        } catch (IOException problem) {
            System.err.println("The social session can't be read: " + problem);
        }
    }

    public static boolean isSessionValid() {
        return account != null;
    }

    public static String getAppId() {
        return APP_ID;
    }

    /** The local server shares the key. Without it no backend believes this network. */
    public static String getAccessToken() {
        SocialAccount signedIn = account;
        String key = GameSurface.getSetting("social_token_key", "");
        return signedIn == null || key.isEmpty() ? "" : Secrets.tokenFor(key, signedIn.id());
    }

    public static void connectJNI(boolean login, long handle) {
        Journal.record("jniFacebook.connect", login);
        SocialAccount wanted =
            new SocialAccount(chosenOwner != null ? chosenOwner : GameSurface.getSetting("profile", "default"));
        UiThread.post(() -> onCompletedFacebookLoginJNI(login, signIn(wanted), handle));
    }

    public static boolean logoutJNI() {
        Journal.record("jniFacebook.logout");
        account = null;
        return sessionFile == null || sessionFile.toFile().delete();
    }

    private static boolean signIn(SocialAccount wanted) {
        if (!allowsSignIn || !Device.isConnected())
            return false;
        try {
            wanted.makeKnownTo(server());
            if (sessionFile != null)
                Files.writeString(sessionFile, wanted.owner());
        } catch (IOException problem) {
            return false;
        }
        account = wanted;
        return true;
    }

    private static String server() {
        return GameSurface.getSetting("facebook_graph_server", "");
    }

    private static boolean isReachable() {
        return isSessionValid() && Device.isConnected();
    }

    // The graph

    public boolean runForGraphPathJNI(String path, String method) {
        return runForGraphPathJNI(path, new JSONObject(), method);
    }

    public boolean runForGraphPathJNI(String path, JSONObject parameters, String method) {
        Journal.record("jniFacebook.graph", method, path, parameters);
        SocialAccount asker = graphAnswers && isReachable() ? account : null;
        UiThread.post(() -> onCompletedFacebookGraphPathJNI(asker == null ? FAILURE : reply(asker, path)));
        return true;
    }

    private static String reply(SocialAccount asker, String path) {
        try {
            return path.equals("me")    ? asker.profile()
            : path.equals("me/friends") ? asker.friendsOn(server())
                                        : SUCCESS;
        } catch (IOException problem) {
            return FAILURE;
        }
    }

    // Dialogs

    public static void checkWritePermissionsJNI(long handle) {
        Journal.record("jniFacebook.checkWritePermissions");
        UiThread.post(() -> onCompletedCheckWritePermissionsJNI(isReachable(), handle));
    }

    public static void shareLinkJNI(String link, String picture, String message, long handle) {
        Journal.record("jniFacebook.shareLink", link, picture, message);
        UiThread.post(() -> onCompletedFacebookShareLinkJNI(isReachable(), handle));
    }

    public static void inviteFriendsJNI(long handle) {
        Journal.record("jniFacebook.inviteFriends");
        boolean sent = isReachable();
        UiThread.post(() -> onCompletedFacebookInviteFriendsJNI(sent, sent ? 1 : 0, handle));
    }

    public static void sendRequestJNI(String recipient, JSONObject request, String actionType) {
        Journal.record("jniFacebook.sendRequest", recipient, actionType);
        String sent = request.toString();
        UiThread.post(() -> onCompletedFacebookStartDialogJNI(sent, SUCCESS, isReachable() ? "" : "no network"));
    }

    // Analytics

    public static void startSession() {
        Journal.record("jniFacebook.startSession");
    }

    public static void endSession() {
        Journal.record("jniFacebook.endSession");
    }

    public static void reportEvent(String type, JSONObject properties) {
        Journal.record("jniFacebook.reportEvent", type, properties);
    }

    public static void reportPurchase(String productId, double price) {
        Journal.record("jniFacebook.reportPurchase", productId, price);
    }

    private native void onCompletedFacebookGraphPathJNI(String reply);

    private static native void onCompletedFacebookLoginJNI(boolean login, boolean success, long handle);

    private static native void onCompletedCheckWritePermissionsJNI(boolean granted, long handle);

    private static native void onCompletedFacebookShareLinkJNI(boolean success, long handle);

    private static native void onCompletedFacebookInviteFriendsJNI(boolean success, int invited, long handle);

    private static native void onCompletedFacebookStartDialogJNI(String request, String result, String error);
}

package com.tulvex.revhavengearmill;

import com.tulvex.revhavengearmill.device.Commands;
import com.tulvex.revhavengearmill.device.Journal;
import java.nio.file.Files;
import java.nio.file.Path;

/** Tweets. This device has no account, until a test says `tweets on`. */
public final class tweetSender {
    private static volatile boolean available;
    private static String text = "";
    private static String image = "";

    private tweetSender() {}

    public static boolean canSendTweet() {
        return available;
    }

    public static void setText(String newText) {
        text = newText;
    }

    public static boolean setImage(String path) {
        boolean accepted = Files.isRegularFile(Path.of(path));
        image = accepted ? path : "";
        return accepted;
    }

    public static void show() {
        Journal.record("tweetSender.show", text, image);
        text = "";
        image = "";
    }

    static void addCommands(Commands commands) {
        commands.add("tweets", arguments -> available = arguments.flag(0));
    }
}

package com.tulvex.revhavengearmill;

import com.tulvex.revhavengearmill.device.Commands;
import com.tulvex.revhavengearmill.device.Journal;

/** Text messages. This device sends none, until a test says `sms on`. */
public final class smsSender {
    private static volatile boolean available;
    private static String body = "";

    private smsSender() {}

    public static boolean canSendText() {
        return available;
    }

    public static void setMessageBody(String text) {
        body = text;
    }

    public static void show() {
        Journal.record("smsSender.show", body);
        body = "";
    }

    static void addCommands(Commands commands) {
        commands.add("sms", arguments -> available = arguments.flag(0));
    }
}

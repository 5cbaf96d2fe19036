package com.tulvex.revhavengearmill;

import com.tulvex.revhavengearmill.device.Commands;
import com.tulvex.revhavengearmill.device.Desktop;
import com.tulvex.revhavengearmill.device.Device;
import com.tulvex.revhavengearmill.device.DeviceClock;
import com.tulvex.revhavengearmill.device.UiThread;
import com.tulvex.revhavengearmill.device.Word;
import java.util.List;

/** Lets a test or a play script (`java NAME ARGUMENTS`) make the device and the outside services act. */
public final class StandIns {
    private static final Commands COMMANDS = new Commands();

    static {
        // One line for each stand-in.
        DeviceClock.addCommands(COMMANDS);
        Device.addCommands(COMMANDS);
        Desktop.addCommands(COMMANDS);
        NotificationsManager.addCommands(COMMANDS);
        EmailSender.addCommands(COMMANDS);
        smsSender.addCommands(COMMANDS);
        tweetSender.addCommands(COMMANDS);
        jniEveryplay.addCommands(COMMANDS);
        AdNetwork.addCommands(COMMANDS);
        jniAdjust.addCommands(COMMANDS);
        jniFacebook.addCommands(COMMANDS);
        jniOneSignal.addCommands(COMMANDS);
        jniQV.addCommands(COMMANDS);
    }

    private StandIns() {}

    /** Returns when the callbacks that the command caused have been made. */
    public static void run(List<String> words) {
        COMMANDS.run(words);
        UiThread.waitUntilIdle();
    }

    public static void run(String line) {
        run(Word.split(line).stream().map(Word::text).toList());
    }
}

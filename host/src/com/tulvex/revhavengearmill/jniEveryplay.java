package com.tulvex.revhavengearmill;

import com.tulvex.revhavengearmill.device.Commands;
import com.tulvex.revhavengearmill.device.Journal;
import org.json.JSONObject;

/** The replay service. It makes no video here, so it calls itself unsupported until a test says `recording on`. */
public final class jniEveryplay {
    private static volatile boolean supported;
    private static volatile boolean recording;
    private static volatile boolean cameraActive;

    private jniEveryplay() {}

    public static boolean isRecordingSupported() {
        return supported;
    }

    public static boolean isRecording() {
        return recording;
    }

    public static void setTargetFPS(int framesPerSecond) {
        Journal.record("jniEveryplay.setTargetFPS", framesPerSecond);
    }

    public static void startRecording() {
        Journal.record("jniEveryplay.startRecording");
        recording = supported;
    }

    public static void stopRecording() {
        Journal.record("jniEveryplay.stopRecording");
        recording = false;
    }

    public static void setUserProperties(JSONObject properties) {
        Journal.record("jniEveryplay.setUserProperties", properties);
    }

    public static void showEveryplaySharingModal() {
        Journal.record("jniEveryplay.showEveryplaySharingModal");
    }

    public static void startFrontCameraDisplay() {
        Journal.record("jniEveryplay.startFrontCameraDisplay");
        cameraActive = supported;
    }

    public static boolean isFrontCameraActive() {
        return cameraActive;
    }

    public static void stopFrontCameraDisplay() {
        Journal.record("jniEveryplay.stopFrontCameraDisplay");
        cameraActive = false;
    }

    static void addCommands(Commands commands) {
        commands.add("recording", arguments -> supported = arguments.flag(0));
    }
}

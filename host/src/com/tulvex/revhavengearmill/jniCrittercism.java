package com.tulvex.revhavengearmill;

import com.tulvex.revhavengearmill.device.Journal;

/** The crash reporter. The application's identifier stays out of the journal. */
public final class jniCrittercism {
    private jniCrittercism() {}

    public static void initCrittercism(String appId) {
        Journal.record("jniCrittercism.initCrittercism");
    }

    public static void leaveBreadcrumb(String breadcrumb) {
        Journal.record("jniCrittercism.leaveBreadcrumb", breadcrumb);
    }

    public static void setUsername(String username) {
        Journal.record("jniCrittercism.setUsername", username);
    }
}

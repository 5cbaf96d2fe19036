package com.tulvex.revhavengearmill;

import java.net.URISyntaxException;
import java.nio.file.Path;

/** Where the build puts things, seen from host.jar. */
public final class Installation {
    /** build/check or build/release. */
    public static final Path BINARIES = jar().getParent();
    public static final Path BUILD = BINARIES.getParent();
    public static final Path LIBRARY = BINARIES.resolve("libdinoworks.so");
    public static final Path PROBE = BINARIES.resolve("libprobe.so");
    public static final Path RESOURCES = BUILD.resolve("resources");
    public static final Path PUBLISHED = BUILD.resolveSibling("host/published");
    public static final Path SETTINGS = BUILD.resolveSibling("settings.local.ini");

    private Installation() {}

    public static Path jar() {
        try {
            return Path.of(Installation.class.getProtectionDomain().getCodeSource().getLocation().toURI());
        } catch (URISyntaxException impossible) {
            throw new IllegalStateException(impossible);
        }
    }
}

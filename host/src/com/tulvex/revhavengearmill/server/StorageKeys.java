package com.tulvex.revhavengearmill.server;

import static java.nio.charset.StandardCharsets.ISO_8859_1;
import static java.nio.charset.StandardCharsets.UTF_8;

import com.tulvex.revhavengearmill.device.DeviceFiles;
import com.tulvex.revhavengearmill.device.Secrets;
import java.io.IOException;
import java.nio.channels.FileChannel;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.List;

/**
 * The storage's key pair: made at random on first use or after damage, and kept in a file that only its owner can
 * read.
 */
final class StorageKeys {
    private static final String SECRET_ALPHABET = Secrets.LETTERS_AND_DIGITS + "+/";
    private static final int ID_LENGTH = 20;
    private static final int SECRET_LENGTH = 40;

    final String id;
    final String secret;

    StorageKeys(Path file) throws IOException {
        List<String> lines;
        try (FileChannel turn = DeviceFiles.openLock(file.resolveSibling("keys.lock"))) {
            turn.lock(); // A second game may be starting on this folder.
            lines = Files.exists(file) ? Files.readAllLines(file, ISO_8859_1) : List.of();
            if (lines.size() != 2 || lines.contains("")) {
                lines = List.of(Secrets.randomText(Secrets.CAPITALS_AND_DIGITS, ID_LENGTH),
                                Secrets.randomText(SECRET_ALPHABET, SECRET_LENGTH));
                DeviceFiles.replace(file, String.join("\n", lines).getBytes(UTF_8));
            }
        }
        id = lines.get(0);
        secret = lines.get(1);
    }

    boolean hasSigned(String text, String signature) {
        return Secrets.same(Secrets.sign(secret, text), signature);
    }
}

package com.tulvex.revhavengearmill.server;

import static java.nio.charset.StandardCharsets.ISO_8859_1;
import static java.nio.charset.StandardCharsets.UTF_8;

import com.tulvex.revhavengearmill.device.DeviceFiles;
import java.io.IOException;
import java.nio.channels.FileChannel;
import java.nio.file.Files;
import java.nio.file.Path;
import java.security.GeneralSecurityException;
import java.security.MessageDigest;
import java.security.SecureRandom;
import java.util.Base64;
import java.util.List;
import javax.crypto.Mac;
import javax.crypto.spec.SecretKeySpec;

/**
 * The storage's key pair: made at random on first use or after damage, and kept in a file that only its owner can
 * read.
 */
final class StorageKeys {
    private static final String ID_ALPHABET = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
    private static final String SECRET_ALPHABET = ID_ALPHABET + "abcdefghijklmnopqrstuvwxyz+/";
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
                lines = List.of(randomText(ID_ALPHABET, ID_LENGTH), randomText(SECRET_ALPHABET, SECRET_LENGTH));
                DeviceFiles.replace(file, String.join("\n", lines).getBytes(UTF_8));
            }
        }
        id = lines.get(0);
        secret = lines.get(1);
    }

    boolean hasSigned(String text, String signature) {
        try {
            Mac mac = Mac.getInstance("HmacSHA1");
            mac.init(new SecretKeySpec(secret.getBytes(UTF_8), mac.getAlgorithm()));
            byte[] expected = Base64.getEncoder().encode(mac.doFinal(text.getBytes(UTF_8)));
            return MessageDigest.isEqual(expected, signature.getBytes(UTF_8));
        } catch (GeneralSecurityException e) {
            throw new IllegalStateException(e);
        }
    }

    private static String randomText(String alphabet, int length) {
        StringBuilder text = new StringBuilder();
        new SecureRandom().ints(length, 0, alphabet.length()).forEach(index -> text.append(alphabet.charAt(index)));
        return text.toString();
    }
}

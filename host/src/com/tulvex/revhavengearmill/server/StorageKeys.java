package com.tulvex.revhavengearmill.server;

import static java.nio.charset.StandardCharsets.UTF_8;

import java.io.IOException;
import java.nio.file.FileAlreadyExistsException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.security.GeneralSecurityException;
import java.security.MessageDigest;
import java.security.SecureRandom;
import java.util.Base64;
import java.util.List;
import javax.crypto.Mac;
import javax.crypto.spec.SecretKeySpec;

/** The storage's key pair: made at random on first use, and kept in a file that only its owner can read. */
final class StorageKeys {
    private static final String ID_ALPHABET = "ABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789";
    private static final String SECRET_ALPHABET = ID_ALPHABET + "abcdefghijklmnopqrstuvwxyz+/";
    private static final int ID_LENGTH = 20;
    private static final int SECRET_LENGTH = 40;

    final String id;
    final String secret;

    StorageKeys(Path file) throws IOException {
        if (!Files.exists(file))
            create(file);
        List<String> lines = Files.readAllLines(file);
        if (lines.size() != 2 || lines.contains(""))
            throw new IOException(file + " is damaged; delete it to get new keys");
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

    private static void create(Path file) throws IOException {
        Path draft = Files.createTempFile(file.getParent(), "keys", null);
        try {
            Files.write(draft, List.of(randomText(ID_ALPHABET, ID_LENGTH), randomText(SECRET_ALPHABET, SECRET_LENGTH)));
            Files.move(draft, file);
        } catch (FileAlreadyExistsException another) {
            Files.delete(draft); // A second game on this folder was quicker.
        }
    }

    private static String randomText(String alphabet, int length) {
        StringBuilder text = new StringBuilder();
        new SecureRandom().ints(length, 0, alphabet.length()).forEach(index -> text.append(alphabet.charAt(index)));
        return text.toString();
    }
}

package com.tulvex.revhavengearmill.server;

import static java.nio.charset.StandardCharsets.UTF_8;

import java.io.IOException;
import java.net.URLDecoder;
import java.net.URLEncoder;
import java.nio.file.Files;
import java.nio.file.Path;
import java.nio.file.StandardCopyOption;
import java.time.Instant;
import java.util.ArrayList;
import java.util.Arrays;
import java.util.Comparator;
import java.util.List;
import java.util.stream.Stream;

/** Objects as files in a folder: the key "general/GameValue.plist" is that file, and can be edited by hand. */
final class Bucket {
    record Entry(String key, Instant lastModified, long size) {}

    private static final Comparator<String> KEY_ORDER =
        Comparator.comparing(key -> key.getBytes(UTF_8), Arrays::compareUnsigned);

    private final Path folder;

    Bucket(Path folder) throws IOException {
        this.folder = Files.createDirectories(folder);
    }

    /** Null when there is no such object. */
    synchronized byte[] get(String key) throws IOException {
        Path file = fileOf(key);
        return Files.isRegularFile(file) ? Files.readAllBytes(file) : null;
    }

    synchronized void put(String key, byte[] content) throws IOException {
        Path file = fileOf(key);
        Files.createDirectories(file.getParent());
        // Beside the bucket, where no listing sees it.
        Path draft = Files.createTempFile(folder.getParent(), "upload", null);
        try {
            Files.write(draft, content);
            Files.move(draft, file, StandardCopyOption.ATOMIC_MOVE);
        } finally {
            Files.deleteIfExists(draft);
        }
    }

    synchronized void delete(String key)throws IOException {
        Path file = fileOf(key);
        if (Files.isRegularFile(file))
            Files.delete(file);
    }

    /** The first objects after the marker whose keys begin with the prefix. */
    synchronized List<Entry> list(String prefix, String marker, int limit) throws IOException {
        List<Entry> entries = new ArrayList<>();
        try (Stream<Path> paths = Files.walk(folder)) {
            for (Path file : paths.filter(Files::isRegularFile).toList()) {
                String key = keyOf(file);
                if (key.startsWith(prefix) && KEY_ORDER.compare(key, marker) > 0)
                    entries.add(new Entry(key, Files.getLastModifiedTime(file).toInstant(), Files.size(file)));
            }
        }
        return entries.stream().sorted(Comparator.comparing(Entry::key, KEY_ORDER)).limit(limit).toList();
    }

    // File names are percent-encoded, so that they don't depend on the machine's character set.
    private Path fileOf(String key) {
        Path file = folder;
        for (String name : key.split("/", -1)) {
            if (name.isEmpty() || name.equals(".") || name.equals("..") || name.chars().anyMatch(c -> c < ' '))
                throw new IllegalArgumentException("This key can't be a file's path.");
            file = file.resolve(URLEncoder.encode(name, UTF_8).replace("+", "%20"));
        }
        return file;
    }

    private String keyOf(Path file) {
        return percentDecode(folder.relativize(file).toString());
    }

    static String percentDecode(String text) {
        return URLDecoder.decode(text.replace("+", "%2B"), UTF_8);
    }
}

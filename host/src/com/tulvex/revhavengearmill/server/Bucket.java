package com.tulvex.revhavengearmill.server;

import static java.nio.charset.StandardCharsets.UTF_8;

import com.tulvex.revhavengearmill.device.DeviceFiles;
import java.io.IOException;
import java.net.URLDecoder;
import java.net.URLEncoder;
import java.nio.file.FileVisitResult;
import java.nio.file.Files;
import java.nio.file.NoSuchFileException;
import java.nio.file.Path;
import java.nio.file.SimpleFileVisitor;
import java.nio.file.attribute.BasicFileAttributes;
import java.time.Instant;
import java.util.ArrayList;
import java.util.Arrays;
import java.util.Comparator;
import java.util.List;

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
        DeviceFiles.replace(file, content, folder.getParent()); // No listing sees a draft beside the bucket.
    }

    synchronized void delete(String key)throws IOException {
        Path file = fileOf(key);
        if (Files.isRegularFile(file))
            Files.delete(file);
    }

    /** The first objects after the marker whose keys begin with the prefix. */
    synchronized List<Entry> list(String prefix, String marker, int limit) throws IOException {
        List<Entry> entries = new ArrayList<>();
        Files.walkFileTree(folder, new SimpleFileVisitor<>() {
            @Override
            public FileVisitResult visitFile(Path file, BasicFileAttributes facts) {
                String key = keyOf(file);
                if (facts.isRegularFile() && key.startsWith(prefix) && KEY_ORDER.compare(key, marker) > 0)
                    entries.add(new Entry(key, facts.lastModifiedTime().toInstant(), facts.size()));
                return FileVisitResult.CONTINUE;
            }

            @Override
            public FileVisitResult visitFileFailed(Path file, IOException problem) throws IOException {
                if (problem instanceof NoSuchFileException) // Another window's server has deleted it meanwhile.
                    return FileVisitResult.CONTINUE;
                throw problem;
            }
        });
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

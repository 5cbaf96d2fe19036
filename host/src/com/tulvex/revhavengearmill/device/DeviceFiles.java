package com.tulvex.revhavengearmill.device;

import java.io.IOException;
import java.nio.channels.FileChannel;
import java.nio.file.Files;
import java.nio.file.Path;
import java.nio.file.StandardCopyOption;
import java.nio.file.StandardOpenOption;
import java.util.Comparator;
import java.util.List;
import java.util.stream.Stream;

public final class DeviceFiles {
    private DeviceFiles() {}

    /** The file is the old one or the complete new one, whenever the process ends or the power fails. */
    public static void replace(Path file, byte[] content) throws IOException {
        replace(file, content, file.toAbsolutePath().getParent());
    }

    /** The draft is written in the given folder, on the same disk. Only the owner can read the file. */
    public static void replace(Path file, byte[] content, Path draftFolder) throws IOException {
        Path draft = Files.createTempFile(draftFolder, "draft", ".part");
        try {
            Files.write(draft, content);
            sync(draft);
            Files.move(draft, file, StandardCopyOption.ATOMIC_MOVE);
            sync(file.toAbsolutePath().getParent());
        } finally {
            Files.deleteIfExists(draft);
        }
    }

    private static void sync(Path path) throws IOException {
        try (FileChannel channel = FileChannel.open(path)) {
            channel.force(true);
        }
    }

    /** Opens a file to take a lock on. The lock ends with the channel, or with the process, however that ends. */
    public static FileChannel openLock(Path file) throws IOException {
        Files.createDirectories(file.getParent());
        return FileChannel.open(file, StandardOpenOption.CREATE, StandardOpenOption.WRITE);
    }

    /** The folder's own files whose names have that ending, sorted. */
    public static List<String> namesIn(Path folder, String ending) throws IOException {
        try (Stream<Path> entries = Files.list(folder)) {
            return entries.filter(Files::isRegularFile)
                .map(file -> file.getFileName().toString())
                .filter(name -> name.endsWith(ending))
                .sorted()
                .toList();
        }
    }

    public static void deleteTree(Path folder) throws IOException {
        if (!Files.exists(folder))
            return;
        try (Stream<Path> entries = Files.walk(folder)) {
            for (Path entry : entries.sorted(Comparator.reverseOrder()).toList())
                Files.delete(entry);
        }
    }
}

package com.tulvex.revhavengearmill.device;

import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.nio.file.StandardCopyOption;
import java.util.Comparator;
import java.util.List;
import java.util.stream.Stream;

public final class DeviceFiles {
    private DeviceFiles() {}

    /** The file is the old one or the complete new one, whenever the process ends. */
    public static void replace(Path file, byte[] content) throws IOException {
        Path temporary = file.resolveSibling(file.getFileName() + ".part");
        try {
            Files.write(temporary, content);
            Files.move(temporary, file, StandardCopyOption.ATOMIC_MOVE);
        } finally {
            Files.deleteIfExists(temporary);
        }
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

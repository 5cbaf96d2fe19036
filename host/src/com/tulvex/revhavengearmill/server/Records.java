package com.tulvex.revhavengearmill.server;

import static java.nio.charset.StandardCharsets.UTF_8;

import com.tulvex.revhavengearmill.device.DeviceFiles;
import java.io.IOException;
import java.net.URLEncoder;
import java.nio.channels.FileChannel;
import java.nio.file.Files;
import java.nio.file.NoSuchFileException;
import java.nio.file.Path;
import java.util.ArrayList;
import java.util.List;
import org.json.JSONException;
import org.json.JSONObject;

/**
 * The backend's data: a JSON file for each record, in a folder for each kind. Each window runs a server of its own over
 * the same folder, so nothing is kept in memory, and all work is done in turns.
 */
final class Records {
    interface Work<Result> {
        Result run() throws IOException, JSONException;
    }

    private static final String ENDING = ".json";

    private final Path folder;

    Records(Path folder) {
        this.folder = folder;
    }

    /** No other thread or process works on the records meanwhile. */
    synchronized<Result> Result inTurn(Work<Result> work) throws IOException {
        try (FileChannel turn = DeviceFiles.openLock(folder.resolve("lock"))) {
            turn.lock();
            return work.run();
        } catch (JSONException malformed) {
            throw new IllegalArgumentException(malformed);
        }
    }

    /** Null when there is none, or when it is damaged. */
    JSONObject get(String kind, String id) throws IOException {
        return read(fileOf(kind, id));
    }

    List<JSONObject> all(String kind) throws IOException {
        Path kindFolder = Files.createDirectories(folder.resolve(kind));
        List<JSONObject> records = new ArrayList<>();
        for (String name : DeviceFiles.namesIn(kindFolder, ENDING))
            records.add(read(kindFolder.resolve(name)));
        records.removeIf(record -> record == null);
        return records;
    }

    void put(String kind, String id, JSONObject record) throws IOException {
        Path file = fileOf(kind, id);
        Files.createDirectories(file.getParent());
        DeviceFiles.replace(file, record.toString().getBytes(UTF_8));
    }

    void delete(String kind, String id)throws IOException {
        Files.deleteIfExists(fileOf(kind, id));
    }

    private Path fileOf(String kind, String id) {
        return folder.resolve(kind).resolve(URLEncoder.encode(id, UTF_8) + ENDING);
    }

    private static JSONObject read(Path file) throws IOException {
        try {
            return new JSONObject(new String(Files.readAllBytes(file), UTF_8));
        } catch (NoSuchFileException missing) {
            return null;
        } catch (JSONException damaged) {
            System.err.println("local server: " + file + " is damaged");
            return null;
        }
    }
}

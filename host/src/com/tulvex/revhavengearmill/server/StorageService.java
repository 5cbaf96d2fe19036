package com.tulvex.revhavengearmill.server;

import com.sun.net.httpserver.HttpExchange;
import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.security.MessageDigest;
import java.security.NoSuchAlgorithmException;
import java.time.Instant;
import java.time.ZoneOffset;
import java.time.format.DateTimeFormatter;
import java.util.Arrays;
import java.util.HashMap;
import java.util.HexFormat;
import java.util.List;
import java.util.Map;

/**
 * The cloud storage: the S3 protocol with signed queries, at http://BUCKET.storage.localhost:PORT/KEY.
 * An object that was stored gzipped is sent with "Content-Encoding: gzip", unless its key ends in ".gz".
 */
final class StorageService implements Service {
    private static final String DOMAIN = "storage.localhost";
    private static final String PUBLISHED_BUCKET = "gamedata";
    private static final String SAVE_BUCKET = "saves";
    private static final Map<String, String> BUCKET_SETTINGS = Map.of(
        "storage_data_bucket", PUBLISHED_BUCKET, "storage_save_bucket", SAVE_BUCKET, "storage_crash_bucket", "crashes");
    private static final int PAGE_SIZE = 1000;
    private static final int MAX_OBJECT_SIZE = 16 << 20;
    static final DateTimeFormatter TIME_FORMAT =
        DateTimeFormatter.ofPattern("yyyy-MM-dd'T'HH:mm:ss.SSS'Z'").withZone(ZoneOffset.UTC);

    /** Ends a request with an error document. */
    private static final class Refusal extends Exception {
        private static final long serialVersionUID = 1;
        final int status;
        final String code;

        Refusal(int status, String code, String message) {
            super(message);
            this.status = status;
            this.code = code;
        }
    }

    private final StorageKeys keys;
    private final Map<String, Bucket> buckets = new HashMap<>();
    private final DailyDates dates = new DailyDates();
    private final HouseRacers houseRacers;

    StorageService(Path folder) throws IOException {
        Files.createDirectories(folder);
        keys = new StorageKeys(folder.resolve("keys"));
        for (String name : BUCKET_SETTINGS.values())
            buckets.put(name, new Bucket(folder.resolve(name)));
        houseRacers = new HouseRacers(buckets.get(SAVE_BUCKET));
    }

    /** An object that is the same already keeps its date, so that no game downloads it again. */
    void put(String bucket, String key, byte[] content) throws IOException {
        if (!buckets.containsKey(bucket))
            throw new IllegalArgumentException("no bucket " + bucket + "; there are " + buckets.keySet());
        if (!Arrays.equals(buckets.get(bucket).get(key), content))
            buckets.get(bucket).put(key, content);
    }

    @Override
    public Map<String, String> gameSettings(int port) {
        Map<String, String> settings = new HashMap<>(BUCKET_SETTINGS);
        settings.put("storage_scheme", "http");
        settings.put(addressSetting(), DOMAIN + ":" + port);
        settings.put("storage_access_key", keys.id);
        settings.put("storage_secret_key", keys.secret);
        return settings;
    }

    @Override
    public String addressSetting() {
        return "storage_host";
    }

    @Override
    public boolean accepts(HttpExchange request) {
        return hostName(request).endsWith("." + DOMAIN);
    }

    @Override
    public Answer answer(HttpExchange request) {
        try {
            return perform(request);
        } catch (Refusal refusal) {
            return error(refusal.status, refusal.code, refusal.getMessage());
        } catch (IllegalArgumentException e) {
            return error(400, "InvalidArgument", e.getMessage());
        } catch (IOException e) {
            System.err.println("local server: " + e);
            return error(500, "InternalError", "The object couldn't be read or written.");
        }
    }

    private Answer perform(HttpExchange request) throws Refusal, IOException {
        String host = hostName(request);
        String bucketName = host.substring(0, host.length() - DOMAIN.length() - 1);
        Map<String, String> query = Requests.query(request);
        checkSignature(request, bucketName, query);
        byte[] body = request.getRequestBody().readNBytes(MAX_OBJECT_SIZE + 1);
        if (body.length > MAX_OBJECT_SIZE)
            throw new Refusal(400, "EntityTooLarge", "The upload is larger than an object may be.");

        Bucket bucket = buckets.get(bucketName);
        if (bucket == null)
            throw new Refusal(404, "NoSuchBucket", "There is no such bucket.");
        String key = Bucket.percentDecode(request.getRequestURI().getRawPath().substring(1));
        switch (request.getRequestMethod()) {
        case "GET":
            return key.isEmpty() ? listing(bucketName, query) : download(bucketName, key);
        case "PUT":
            bucket.put(key, body);
            return new Answer(200, Map.of("ETag", "\"no sum, as of a bucket that encrypts\""), new byte[0]);
        case "DELETE":
            bucket.delete(key);
            return Answer.empty(204);
        default:
            throw new Refusal(405, "MethodNotAllowed", "This method is not allowed.");
        }
    }

    private void checkSignature(HttpExchange request, String bucket, Map<String, String> query) throws Refusal {
        String expires = query.getOrDefault("Expires", "");
        if (!query.containsKey("Signature") || !expires.matches("[0-9]{1,18}"))
            throw new Refusal(403, "AccessDenied", "Access Denied");
        if (!keys.id.equals(query.get("AWSAccessKeyId")))
            throw new Refusal(403, "InvalidAccessKeyId", "The access key id is unknown.");
        if (Long.parseLong(expires) < Instant.now().getEpochSecond())
            throw new Refusal(403, "AccessDenied", "Request has expired");

        String signed = String.join("\n", request.getRequestMethod(), Requests.header(request, "Content-MD5"),
                                    Requests.header(request, "Content-Type"), expires,
                                    "/" + bucket + request.getRequestURI().getRawPath());
        if (!keys.hasSigned(signed, query.get("Signature")))
            throw new Refusal(403, "SignatureDoesNotMatch", "The signature doesn't match the request.");
    }

    private Answer download(String bucket, String key) throws Refusal, IOException {
        if (bucket.equals(SAVE_BUCKET))
            houseRacers.answerReaderOf(key);
        byte[] content = buckets.get(bucket).get(key);
        if (content == null)
            throw new Refusal(404, "NoSuchKey", "There is no such key.");
        if (bucket.equals(PUBLISHED_BUCKET) && key.endsWith(".plist"))
            content = dates.fillIn(content);
        Map<String, String> headers =
            new HashMap<>(Map.of("Content-Type", "application/octet-stream", "ETag", '"' + md5Of(content) + '"'));
        boolean gzipped = content.length >= 2 && content[0] == (byte)0x1f && content[1] == (byte)0x8b;
        if (gzipped && !key.endsWith(".gz"))
            headers.put("Content-Encoding", "gzip");
        return new Answer(200, headers, content);
    }

    private Answer listing(String bucket, Map<String, String> query) throws IOException {
        String prefix = query.getOrDefault("prefix", "");
        String marker = query.getOrDefault("marker", "");
        List<Bucket.Entry> entries = buckets.get(bucket).list(prefix, marker, PAGE_SIZE + 1);

        StringBuilder xml = new StringBuilder("<ListBucketResult>");
        xml.append(element("Name", bucket) + element("Prefix", prefix) + element("Marker", marker));
        xml.append(element("MaxKeys", PAGE_SIZE) + element("IsTruncated", entries.size() > PAGE_SIZE));
        for (Bucket.Entry entry : entries.subList(0, Math.min(entries.size(), PAGE_SIZE))) {
            xml.append("<Contents>" + element("Key", entry.key()));
            xml.append(element("LastModified", TIME_FORMAT.format(entry.lastModified())));
            xml.append(element("Size", entry.size()) + "</Contents>");
        }
        return document(200, xml + "</ListBucketResult>");
    }

    private static String md5Of(byte[] content) {
        try {
            return HexFormat.of().formatHex(MessageDigest.getInstance("MD5").digest(content));
        } catch (NoSuchAlgorithmException e) {
            throw new AssertionError("every Java has MD5", e);
        }
    }

    private static Answer error(int status, String code, String message) {
        return document(status, "<Error>" + element("Code", code) + element("Message", message) + "</Error>");
    }

    private static Answer document(int status, String root) {
        return Answer.text(status, "application/xml", "<?xml version=\"1.0\" encoding=\"UTF-8\"?>" + root);
    }

    private static String element(String name, Object content) {
        String text = String.valueOf(content).replace("&", "&amp;").replace("<", "&lt;").replace(">", "&gt;");
        return "<" + name + ">" + text + "</" + name + ">";
    }

    private static String hostName(HttpExchange request) {
        return Requests.header(request, "Host").replaceFirst(":[0-9]*$", "");
    }
}

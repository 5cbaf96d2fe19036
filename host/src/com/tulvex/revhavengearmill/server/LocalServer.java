package com.tulvex.revhavengearmill.server;

import com.sun.net.httpserver.HttpExchange;
import com.sun.net.httpserver.HttpServer;
import java.io.IOException;
import java.io.OutputStream;
import java.net.InetSocketAddress;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.List;
import java.util.Map;
import java.util.TreeMap;
import java.util.concurrent.ExecutorService;
import java.util.concurrent.Executors;
import java.util.function.Predicate;
import java.util.stream.Stream;

/** Stands in for the makers' servers on this machine, with its data in a folder. Any thread may call it. */
public final class LocalServer implements AutoCloseable {
    public enum Behaviour {
        OK,
        /** Requests wait until the behaviour changes. */
        SLOW,
        /** The line breaks half way: downloads stop in the middle, uploads and deletions have no effect. */
        CUT,
        /** Every request is answered with a page that nobody asked for, and has no effect. */
        GARBLED,
        /** Connections are closed without an answer. */
        DEAD,
        /** One request in three is DEAD, every other time after it has taken effect. */
        SHAKY
    }

    /** What becomes of the store's receipts that a game asks about. */
    public enum Receipts { CHECKED, REFUSED, UNANSWERED }

    private static final Answer NONSENSE = Answer.text(200, "text/html", "<html>Welcome to the hotel's network");

    private final Path dataFolder;
    private BackendService backend;
    private StorageService storage;
    private List<Service> services;
    private HttpServer server;
    private ExecutorService threads;
    private Behaviour behaviour = Behaviour.OK;
    private String affectedPaths = "";
    private int shakyRequests;

    public LocalServer(Path dataFolder) {
        this.dataFolder = dataFolder;
    }

    /** Listens on a free loopback port. */
    public synchronized void start() throws IOException {
        storage = new StorageService(dataFolder.resolve("storage"));
        backend = new BackendService(dataFolder.resolve("backend"));
        services = List.of(new SocialNetwork(dataFolder.resolve("social")), storage, new PushService(), backend);
        threads = Executors.newCachedThreadPool(task -> {
            Thread thread = new Thread(task, "local server");
            thread.setDaemon(true);
            return thread;
        });
        server = HttpServer.create(new InetSocketAddress("127.0.0.1", 0), 0);
        server.setExecutor(threads);
        server.createContext("/", this::serve);
        server.start();
    }

    @Override
    public synchronized void close() {
        if (server == null)
            return;
        server.stop(0);
        threads.shutdownNow();
        server = null;
    }

    /**
     * The settings that point a game at this server. They hold its keys: don't log them. A service whose address is
     * configured adds none, or another server would be asked over plain HTTP and with this one's keys.
     */
    public synchronized Map<String, String> gameSettings(Predicate<String> isConfigured) {
        Map<String, String> settings = new TreeMap<>();
        for (Service service : services) {
            if (!isConfigured.test(service.addressSetting()))
                settings.putAll(service.gameSettings(server.getAddress().getPort()));
        }
        return settings;
    }

    public void setBehaviour(Behaviour behaviour) {
        setBehaviour(behaviour, "");
    }

    /** Only for requests whose path holds that text; the others are served as usual. */
    public synchronized void setBehaviour(Behaviour behaviour, String affectedPaths) {
        this.behaviour = behaviour;
        this.affectedPaths = affectedPaths;
        notifyAll();
    }

    public synchronized void setReceipts(Receipts treatment) {
        backend.purchases.treatment = treatment;
    }

    /** Publishes a file, as in {@code put(file, "gamedata/general/GameValue.plist")}. */
    public synchronized void put(Path file, String bucketAndKey) throws IOException {
        String[] parts = bucketAndKey.split("/", 2);
        if (parts.length < 2)
            throw new IllegalArgumentException("not a bucket and a key: " + bucketAndKey);
        storage.put(parts[0], parts[1], Files.readAllBytes(file));
    }

    /** Publishes all that lies in the folder's subfolders, which are named after the buckets. */
    public void putAll(Path folder) throws IOException {
        try (Stream<Path> paths = Files.walk(folder)) {
            for (Path file : paths.filter(Files::isRegularFile).toList()) {
                if (!file.getParent().equals(folder))
                    put(file, folder.relativize(file).toString());
            }
        }
    }

    private void serve(HttpExchange exchange) throws IOException {
        try (exchange) {
            Behaviour now = awaitTurn(exchange.getRequestURI().getRawPath());
            boolean onlyReads = exchange.getRequestMethod().equals("GET");
            if (now == Behaviour.DEAD || (now == Behaviour.CUT && !onlyReads))
                return;
            if (now == Behaviour.SHAKY && losesAnswer(exchange))
                return;
            send(exchange, now == Behaviour.GARBLED ? NONSENSE : answer(exchange), now == Behaviour.CUT);
        } catch (InterruptedException closing) {
            Thread.currentThread().interrupt();
        }
    }

    private boolean losesAnswer(HttpExchange exchange) throws IOException {
        int number;
        synchronized (this) {
            number = ++shakyRequests;
        }
        if (number % 6 == 0)
            answer(exchange);
        return number % 3 == 0;
    }

    private synchronized Behaviour awaitTurn(String path) throws InterruptedException {
        while (behaviour == Behaviour.SLOW && path.contains(affectedPaths))
            wait();
        return path.contains(affectedPaths) ? behaviour : Behaviour.OK;
    }

    private Answer answer(HttpExchange exchange) throws IOException {
        for (Service service : services) {
            if (service.accepts(exchange))
                return service.answer(exchange);
        }
        return Answer.empty(404);
    }

    private static void send(HttpExchange exchange, Answer answer, boolean cut) throws IOException {
        byte[] body = answer.body();
        if (cut && body.length == 0)
            return;
        // Unlike `set`, `putAll` keeps the names' capitals.
        answer.headers().forEach((name, value) -> exchange.getResponseHeaders().putAll(Map.of(name, List.of(value))));
        exchange.sendResponseHeaders(answer.status(), body.length == 0 ? -1 : body.length);
        if (body.length == 0)
            return;
        OutputStream out = exchange.getResponseBody();
        out.write(body, 0, cut ? body.length / 2 : body.length);
        out.flush();
        if (cut)
            throw new IOException("line cut"); // Makes the server drop the connection.
    }
}

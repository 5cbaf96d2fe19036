#pragma once

#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <thread>
#include <vector>

struct LoopbackRequest {
    std::string method;
    std::string target;               // Path and query, as they were sent.
    std::vector<std::string> headers; // Whole lines.
    std::string body;

    /// The value without the blanks before it; the name's case doesn't matter.
    std::optional<std::string> header(const std::string& name) const;
};

struct LoopbackAnswer {
    enum class Delivery {
        Whole,
        Cut,   // The connection closes in the middle of the body.
        Never, // The connection stays open and silent.
    };

    int status = 200;
    std::string body = {};
    std::vector<std::string> headers = {};
    Delivery delivery = Delivery::Whole;

    static LoopbackAnswer cut(std::string body) { return {200, std::move(body), {}, Delivery::Cut}; }
    static LoopbackAnswer never() { return {200, {}, {}, Delivery::Never}; }
};

/// A real HTTP server on a free port of 127.0.0.1. What it wasn't told to answer gets a 404.
///
///     server.answer("/logo.png", {200, bytes});
///     download(server.url("/logo.png"));
///     ASSERT_TRUE(stepUntil([&] { return done; }));
class LoopbackServer {
public:
    using Handler = std::function<LoopbackAnswer(const LoopbackRequest&)>;

    LoopbackServer();
    ~LoopbackServer();

    /// "127.0.0.1:PORT"
    std::string host() const;
    std::string url(const std::string& path = "") const { return "http://" + host() + path; }

    /// For every request of that path, whatever its method and query.
    void answer(const std::string& path, LoopbackAnswer answer);
    /// For the paths that have no answer of their own. Called on the server's threads, one call at a time.
    void answerOthers(Handler handler);
    /// In the order they arrived.
    std::vector<LoopbackRequest> requests() const;

    /// Closes all connections; new ones are refused.
    void stop();

private:
    void acceptConnections();
    void serve(int connection);
    LoopbackAnswer record(const LoopbackRequest& request);

    int listener_ = -1;
    int port_ = 0;
    std::thread acceptor_;
    std::vector<std::pair<int, std::thread>> connections_; // The acceptor's own while it runs.
    mutable std::recursive_mutex mutex_;
    std::map<std::string, LoopbackAnswer> answers_;
    Handler handler_;
    std::vector<LoopbackRequest> requests_;
};

/*
 * Serves HTTP over a loopback socket with one acceptor thread and one thread per connection, each
 * of which handles a single request. A request is read, recorded, matched with an answer and
 * answered in bytes; answers and requests are shared under one lock. Connections are closed in
 * stop, after the threads that use them have ended.
 */
#include "support/LoopbackServer.h"

#include <cerrno>
#include <netinet/in.h>
#include <sstream>
#include <strings.h>
#include <sys/socket.h>
#include <system_error>
#include <unistd.h>

namespace {

bool receiveMore(int connection, std::string& bytes) {
    char buffer[16384];
    const ssize_t count = recv(connection, buffer, sizeof buffer, 0);
    if (count > 0)
        bytes.append(buffer, count);
    return count > 0;
}

std::optional<LoopbackRequest> receiveRequest(int connection) {
    std::string bytes;
    std::size_t headEnd;
    while ((headEnd = bytes.find("\r\n\r\n")) == std::string::npos)
        if (!receiveMore(connection, bytes))
            return {};

    LoopbackRequest request;
    // The two extra bytes keep the last line's break, so each header line ends in a carriage
    // return, which is cut off below. The version after the target is read and dropped.
    std::istringstream head(bytes.substr(0, headEnd + 2));
    std::string line;
    head >> request.method >> request.target;
    std::getline(head, line);
    while (std::getline(head, line))
        request.headers.push_back(line.substr(0, line.size() - 1));

    // Part of the body may have come with the head; the rest is read up to Content-Length, which
    // counts as 0 when missing.
    request.body = bytes.substr(headEnd + 4);
    const std::size_t length = std::stoul(request.header("Content-Length").value_or("0"));
    while (request.body.size() < length)
        if (!receiveMore(connection, request.body))
            return {};
    return request;
}

std::string toBytes(const LoopbackAnswer& answer) {
    std::string bytes = "HTTP/1.1 " + std::to_string(answer.status) + " Status\r\nConnection: close\r\n";
    for (const std::string& line : answer.headers)
        bytes += line + "\r\n";
    const bool isCut = answer.delivery == LoopbackAnswer::Delivery::Cut;
    // A cut body promises more than it sends: of 10 bytes 5 are sent, and an empty body promises 1
    // and sends none.
    const std::size_t promised = isCut && answer.body.empty() ? 1 : answer.body.size();
    bytes += "Content-Length: " + std::to_string(promised) + "\r\n\r\n";
    return bytes + answer.body.substr(0, isCut ? promised / 2 : promised);
}

} // namespace

std::optional<std::string> LoopbackRequest::header(const std::string& name) const {
    // The colon keeps a name from matching a longer one. A header without a value gives an empty
    // string, because npos is limited to the line's length.
    const std::string start = name + ':';
    for (const std::string& line : headers)
        if (strncasecmp(line.c_str(), start.c_str(), start.size()) == 0)
            return line.substr(std::min(line.find_first_not_of(' ', start.size()), line.size()));
    return {};
}

LoopbackServer::LoopbackServer() : listener_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    auto* generic = reinterpret_cast<sockaddr*>(&address);
    // The address asks for port 0, which lets the system choose, so getsockname has to follow bind
    // to learn the number.
    if (bind(listener_, generic, size) || listen(listener_, SOMAXCONN) || getsockname(listener_, generic, &size))
        throw std::system_error(errno, std::generic_category(), "LoopbackServer");
    port_ = ntohs(address.sin_port);
    acceptor_ = std::thread(&LoopbackServer::acceptConnections, this);
}

LoopbackServer::~LoopbackServer() {
    stop();
    close(listener_);
}

std::string LoopbackServer::host() const {
    return "127.0.0.1:" + std::to_string(port_);
}

void LoopbackServer::answer(const std::string& path, LoopbackAnswer answer) {
    const std::lock_guard lock(mutex_);
    answers_[path] = std::move(answer);
}

void LoopbackServer::answerOthers(Handler handler) {
    const std::lock_guard lock(mutex_);
    handler_ = std::move(handler);
}

std::vector<LoopbackRequest> LoopbackServer::requests() const {
    const std::lock_guard lock(mutex_);
    return requests_;
}

void LoopbackServer::stop() {
    // After an earlier stop there is nothing to join, so the destructor may call this again.
    if (!acceptor_.joinable())
        return;
    // Wakes the acceptor out of accept4. Once it is joined, connections_ no longer changes and can
    // be walked without a lock.
    shutdown(listener_, SHUT_RDWR);
    acceptor_.join();
    for (auto& [connection, thread] : connections_) {
        // Wakes a thread blocked in recv. The close waits for the join, so the number can't be
        // reused while the thread still has it.
        shutdown(connection, SHUT_RDWR);
        thread.join();
        close(connection);
    }
}

void LoopbackServer::acceptConnections() {
    for (;;) {
        const int connection = accept4(listener_, nullptr, nullptr, SOCK_CLOEXEC);
        if (connection >= 0)
            connections_.emplace_back(connection, std::thread(&LoopbackServer::serve, this, connection));
        else if (errno != EINTR && errno != ECONNABORTED)
            return;
    }
}

void LoopbackServer::serve(int connection) {
    if (const auto request = receiveRequest(connection)) {
        const LoopbackAnswer answer = record(*request);
        if (answer.delivery == LoopbackAnswer::Delivery::Never)
            return;
        const std::string bytes = toBytes(answer);
        // Without MSG_NOSIGNAL, a client that has gone could end the process by SIGPIPE.
        send(connection, bytes.data(), bytes.size(), MSG_NOSIGNAL);
    }
    // Ends the exchange for the client, but leaves the descriptor for stop to close.
    shutdown(connection, SHUT_RDWR);
}

LoopbackAnswer LoopbackServer::record(const LoopbackRequest& request) {
    // The handler runs under this lock, which is recursive so that it may call answer or requests
    // itself. The request is stored first, so it is listed by the time its answer arrives.
    const std::lock_guard lock(mutex_);
    requests_.push_back(request);
    const auto canned = answers_.find(request.target.substr(0, request.target.find('?')));
    if (canned != answers_.end())
        return canned->second;
    return handler_ ? handler_(request) : LoopbackAnswer{404};
}

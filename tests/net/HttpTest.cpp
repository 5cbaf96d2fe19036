/*
 * Sends real requests through GxHttpClient to a server on the same machine and checks both ends. A
 * request goes out with send, and its answer arrives in a callback on the main thread while frames
 * are stepped, so a test has to step frames to get one. The fixture collects the responses, and
 * fetch wraps the whole round for a single request. The server records what it received, which
 * shows what was sent or that nothing was.
 */
#include "base/GxSettings.h"
#include "base/GxWeakRef.h"
#include "ext/GxLambdaHttpRequest.h"
#include "net/GxHttpClient.h"
#include "support/Frames.h"
#include "support/LogCapture.h"
#include "support/LoopbackServer.h"
#include "support/TestProcess.h"

#include <gmock/gmock.h>

using namespace std::string_literals;
using testing::HasSubstr;

namespace {

class Http : public testing::Test {
protected:
    static GxHttpRequest* get(const std::string& url) { return GxHttpRequest::create(GxHttpMethod::Get, url); }

    void send(GxHttpRequest* request) {
        // The callback writes into the fixture, so a request must be answered or given up before
        // its test ends. The thread is noted while sending, to compare it with the one that
        // answers.
        request->setResponseCallback([this, main = std::this_thread::get_id()](auto*, GxHttpResponse* response) {
            EXPECT_EQ(std::this_thread::get_id(), main);
            // The stored pointer shares ownership, so the response outlives the callback.
            responses.emplace_back(response);
        });
        GxHttpClient::get()->send(request);
    }

    GxPointer<GxHttpResponse> fetch(GxHttpRequest* request) {
        responses.clear();
        send(request);
        // Even a request that cannot be sent is not answered from within send.
        EXPECT_TRUE(responses.empty());
        EXPECT_TRUE(stepUntil([&] { return !responses.empty(); }));
        // Some extra frames, in which a second answer would show up.
        stepFrames(3);
        EXPECT_EQ(responses.size(), 1u);
        // If no answer came, at throws here, where an index would read past the end.
        return responses.at(0);
    }

    LoopbackServer server;
    std::vector<GxPointer<GxHttpResponse>> responses;
};

TEST_F(Http, MethodPathHeadersAndBodyGoOutAsGiven) {
    // Zero, a byte that is no UTF-8 and a line break, followed by 2 MiB, so neither text handling
    // nor a single small write gets it through.
    const std::string bytes = "\0\xff\r\n"s + std::string(2 << 20, 'x');
    const struct {
        GxHttpMethod method;
        std::string name, body;
    } cases[] = {{GxHttpMethod::Get, "GET", ""},
                 {GxHttpMethod::Post, "POST", bytes},
                 {GxHttpMethod::Post, "POST", ""},
                 {GxHttpMethod::Put, "PUT", bytes},
                 {GxHttpMethod::Delete, "DELETE", ""}};
    for (const auto& test : cases) {
        auto* request = GxHttpRequest::create(test.method, server.url("/a%2Fb/../c?d=%20"));
        request->setHeaders({"x-MiXed:tight", "X-Empty: "});
        request->setBody(test.body);
        fetch(request);

        const LoopbackRequest seen = server.requests().back();
        EXPECT_EQ(seen.method, test.name);
        // The escapes and the dots must arrive as given. Tidying the path would turn it into
        // another address.
        EXPECT_EQ(seen.target, "/a%2Fb/../c?d=%20");
        // Not EXPECT_EQ, which would print megabytes on failure.
        EXPECT_TRUE(seen.body == test.body);
        // The complete list, so a header that the client adds by itself fails the test. Only POST
        // and PUT also state the length of their body.
        std::vector<std::string> expected = {"Host: " + server.host(), "x-MiXed:tight", "X-Empty:"};
        if (test.name[0] == 'P')
            expected.push_back("Content-Length: " + std::to_string(test.body.size()));
        EXPECT_EQ(seen.headers, expected);
    }

    auto* typed = GxHttpRequest::create(GxHttpMethod::Post, server.url("/"));
    typed->addHeader("Content-Type: image/png");
    fetch(typed);
    EXPECT_EQ(server.requests().back().header("content-type"), "image/png");
}

TEST_F(Http, AnswersComeUndecodedAndOnlyStatus200IsASuccess) {
    // Announced as gzip but not valid gzip, so an attempt to unpack it would fail instead of
    // passing unnoticed.
    const std::string packed = "\x1f\x8b\0not really"s;
    for (int status : {200, 201, 403, 500}) {
        server.answer("/", {status, packed, {"Content-Encoding: gzip"}});
        const auto response = fetch(get(server.url("/")));
        // 201 is no success either, but it is no error: the answer is complete and its error text
        // stays empty.
        EXPECT_EQ(response->isSuccess(), status == 200);
        EXPECT_EQ(response->getStatusCode(), status);
        EXPECT_EQ(response->getBody(), packed);
        EXPECT_THAT(response->getHeaderText(), HasSubstr("\r\nContent-Encoding: gzip\r\n"));
        EXPECT_EQ(response->getError(), "");
    }
}

TEST_F(Http, EveryBrokenTransferIsAnsweredAndLoggedWithoutItsPath) {
    server.answer("/cut", LoopbackAnswer::cut("half of this arrives"));
    // One byte more than the limit of 1000 set below.
    server.answer("/long", {200, std::string(1001, 'x')});
    server.answer("/never", LoopbackAnswer::never());
    server.answer("/circle", {302, "", {"Location: /circle"}});
    server.answer("/file", {302, "", {"Location: file:///etc/passwd"}});
    LoopbackServer closed;
    // Stopped before use, so nobody listens at its address.
    closed.stop();

    for (const std::string& url : {server.url("/cut"), server.url("/long"), server.url("/never"), server.url("/circle"),
                                   server.url("/file"), closed.url("/")}) {
        SCOPED_TRACE(url);
        LogCapture log;
        GxHttpRequest* request = get(url + "?signature=secret");
        request->setTimeout(1);
        request->setMaxResponseBytes(1000);
        const auto response = fetch(request);
        EXPECT_FALSE(response->isSuccess());
        // Status and body are cleared even where some of the answer had arrived, as with /cut, so
        // half a body cannot be taken for a whole one.
        EXPECT_EQ(response->getStatusCode(), 0);
        EXPECT_EQ(response->getBody(), "");
        EXPECT_NE(response->getError(), "");
        // One line that names the host, while the query stays out of the log.
        EXPECT_EQ(log.count("127.0.0.1 failed"), 1);
        EXPECT_EQ(log.count("secret"), 0);
    }
}

TEST_F(Http, MalformedRequestsAreAnsweredButNeverSent) {
    GxHttpRequest* smuggler = get(server.url("/"));
    // The line break would turn the rest of the value into a header of its own.
    smuggler->addHeader("X-Name: a\r\nX-Admin: 1");
    // The pointers hold the later requests while the earlier ones are fetched over several frames.
    const GxPointer<GxHttpRequest> requests[] = {smuggler,
                                                 get(server.url("/a\r\nb")),
                                                 get(server.url("/a\0b"s)),
                                                 get("file:///etc/passwd"),
                                                 get(""),
                                                 GxHttpRequest::create(GxHttpMethod::Unknown, server.url("/"))};
    for (GxHttpRequest* request : requests)
        EXPECT_NE(fetch(request)->getError(), "");
    // The errors alone could also come from the server's side. An empty list proves that nothing
    // reached it.
    EXPECT_TRUE(server.requests().empty());
}

TEST_F(Http, OnlyPlainDownloadsFollowARedirection) {
    server.answer("/old", {302, "", {"Location: /new"}});
    server.answer("/new", {200, "picture"});
    const auto followed = fetch(get(server.url("/old")));
    EXPECT_EQ(followed->getBody(), "picture");
    // The headers are those of the last answer, without the 302 before it.
    EXPECT_THAT(followed->getHeaderText(), testing::StartsWith("HTTP/1.1 200"));

    GxHttpRequest* withToken = get(server.url("/old"));
    withToken->addHeader("X-Token: secret");
    // A request with headers of its own is not redirected, so these do not travel to an address
    // that the caller did not choose. The caller gets the 302 itself.
    EXPECT_EQ(fetch(withToken)->getStatusCode(), 302);
}

TEST_F(Http, ASilentServerHoldsUpNeitherOtherRequestsNorTheEnd) {
    server.answer("/never", LoopbackAnswer::never());
    // Answers with the path that was asked for, so each answer can be matched with its request
    // below.
    server.answerOthers([](const LoopbackRequest& request) { return LoopbackAnswer{200, request.target}; });
    // A weak reference, so that only the client keeps the request alive and its end can be
    // observed.
    const GxWeakRef<GxHttpRequest> stuck = get(server.url("/never"));
    send(stuck);
    for (int number = 0; number < 20; ++number)
        send(get(server.url("/" + std::to_string(number))));

    // The 20 must finish while the first is still waiting. Handled one after the other, they would
    // be stuck behind it.
    ASSERT_TRUE(stepUntil([&] { return responses.size() == 20; }));
    for (GxHttpResponse* response : responses)
        EXPECT_EQ(server.url(response->getBody()), response->getRequest()->getUrl());
    EXPECT_FALSE(stuck.isNull());
    // Lets go of the waiting request at once, though the server never answers.
    GxHttpClient::get()->shutDown();
    EXPECT_TRUE(stuck.isNull());
}

TEST_F(Http, ALambdaRequestMayBeSentAgainFromItsCallbackAndDiesAfterTheLastAnswer) {
    // Nobody but the client holds the request, first while it is under way and then again when the
    // callback sends it a second time. It may only die after the second answer.
    const GxWeakRef<GxLambdaHttpRequest> request = gxAutorelease(new GxLambdaHttpRequest());
    int answers = 0;
    request->setUrl(server.url("/"));
    request->setLambdaResponseCallback([&](GxHttpClient* client, GxHttpResponse* response) {
        if (++answers == 1)
            client->send(response->getRequest());
    });
    GxHttpClient::get()->send(request);
    EXPECT_TRUE(stepUntil([&] { return request.isNull(); }));
    EXPECT_EQ(answers, 2);
}

TEST_F(Http, ACertificateCountsOnlyFromATrustedAuthorityAndForItsOwnHost) {
    const std::string command =
        "cd " + temporaryFolder() +
        " && openssl req -x509 -newkey ec -pkeyopt ec_paramgen_curve:P-256 -nodes -subj /CN=test"
        " -addext subjectAltName=IP:127.0.0.1 -keyout key.pem -out cert.pem 2>/dev/null"
        " && timeout 60 openssl s_server -www -accept 127.0.0.1:0 -naccept 3 -key key.pem -cert cert.pem 2>/dev/null";
    const std::unique_ptr<FILE, int (*)(FILE*)> tlsServer(popen(command.c_str(), "r"), pclose);
    int port = 0;
    char line[200];
    // The server prints its port once it listens. If openssl fails, the output ends and the port
    // stays 0.
    while (!port && std::fgets(line, sizeof line, tlsServer.get()))
        std::sscanf(line, "ACCEPT 127.0.0.1:%d", &port);
    ASSERT_NE(port, 0);
    const std::string rest = ":" + std::to_string(port) + "/";

    // Has to come before the setting, while the authority is still unknown.
    EXPECT_THAT(fetch(get("https://127.0.0.1" + rest))->getError(), HasSubstr("certificate"));
    GxSettings::set("http_extra_ca", temporaryFolder() + "cert.pem");
    // The authority is accepted now, but the certificate does not name localhost, though it is the
    // same server.
    EXPECT_THAT(fetch(get("https://localhost" + rest))->getError(), HasSubstr("certificate"));
    EXPECT_EQ(fetch(get("https://127.0.0.1" + rest))->getStatusCode(), 200);
}

} // namespace
